import assert from 'node:assert/strict';
import sharp from 'sharp';
import type { Case } from './browser.ts';

const PAPER = [0xf8, 0xee, 0xdc];

/** The developers' page draws every group of parts, and its sample screen answers to real fingers and keys. */
export const gallery: Record<string, Case> = {
  async 'every part is drawn'({ open, keep }) {
    const { page } = await open('dev.html');
    await page.waitForFunction('globalThis.gallery?.created');
    const titles = (await page.evaluate('gallery.titles')) as string[];
    assert.ok(titles.length);
    for (const [index, title] of titles.entries()) {
      await page.evaluate(`gallery.show(${index})`);
      await page.waitForTimeout(400);
      const corner = sharp(await keep(page, `gallery-${title}`)).extract({
        left: 4,
        top: 300,
        width: 1,
        height: 1,
      });
      const [red, green, blue] = await corner.raw().toBuffer();
      assert.deepEqual([red, green, blue], PAPER, `${title}: the sheet is not drawn`);
    }
  },

  async 'a screen answers to touch and keys'({ open }) {
    const { page } = await open('dev.html');
    await page.waitForFunction('globalThis.gallery?.created');
    await page.evaluate('gallery.show(gallery.titles.indexOf("样例"))');
    const sample = 'gallery.page.childAt(0).childAt(1)';
    const centre = (part: string) =>
      page.evaluate(
        `(part => part.localToStage(part.width / 2, part.height / 2))(${sample}.${part})`,
      ) as Promise<{ x: number; y: number }>;
    await page.waitForFunction(`${sample}.model?.stage`);
    const row = await centre('list_heroes.cellAt(2)');
    await page.touchscreen.tap(row.x, row.y);
    assert.equal(await page.evaluate(`${sample}.lb_name.text`), '云上客');
    const field = await centre('ed_search');
    await page.touchscreen.tap(field.x, field.y);
    await page.keyboard.type('千');
    await page.waitForFunction(`${sample}.list_heroes.dataProvider.length === 6`);
    // A word is typed in letters first, and ended by Enter; older iPhones say little about it.
    const typed = await page.evaluate(`(field => {
      const seen = [];
      const tell = (event, value = field.value) => {
        field.value = value;
        field.dispatchEvent(event);
        seen.push(${sample}.ed_search.text);
      };
      tell(new CompositionEvent('compositionstart'), '');
      tell(new InputEvent('input'), 'qian');
      tell(new CompositionEvent('compositionend'), '千');
      tell(new KeyboardEvent('keydown', { key: 'Enter', keyCode: 229 }));
      seen.push(field.isConnected);
      tell(new KeyboardEvent('keydown', { key: 'Enter', keyCode: 13 }));
      return [...seen, field.isConnected];
    })(document.querySelector('input'))`);
    assert.deepEqual(typed, ['千', '千', '千', '千', true, '千', false]);
  },
};
