import assert from 'node:assert/strict';
import type { Page } from 'playwright-core';
import sharp from 'sharp';
import type { Case } from './browser.ts';

/** When nothing more comes: a busy machine needs several frames for many texts. */
async function stillPicture(page: Page): Promise<Buffer> {
  let last: Buffer;
  let next: Buffer = Buffer.alloc(0);
  do {
    last = next;
    await page.waitForTimeout(1000);
    next = await page.screenshot();
  } while (!last.equals(next));
  return next;
}

/** What only a real browser has. */
export const device: Record<string, Case> = {
  async 'a password is known after a restart, and never lies open'({ open }) {
    const { page } = await open('dev.html');
    const store = `import('/src/engine/credentials.ts').then(({ credentials: { store } }) =>`;
    await page.evaluate(
      `${store} (store.set('me', 'gone'), store.set('you', 'secret 中'), store.remove('me')))`,
    );
    await page.waitForFunction('localStorage.length');
    await page.waitForTimeout(300);
    assert.ok(!String(await page.evaluate('JSON.stringify(localStorage)')).includes('secret'));
    await page.reload();
    await page.waitForFunction(`${store} store.get('you') === 'secret 中' && !store.get('me'))`);
  },

  async 'a sound plays to its end, and can be faded'({ open }) {
    const { page } = await open('dev.html');
    await page.waitForFunction('globalThis.gallery?.created');
    const volume = await page.evaluate(`import('/src/engine/resources.ts').then(async ({ resources }) => {
      const sound = await resources.loadAsync('sound_btn_tap_mp3');
      sound.isMusic = true;
      const channel = sound.play({ volume: 0.5 });
      channel.volume /= 2;
      await new Promise(resolve => channel.once('complete', resolve));
      return channel.volume;
    })`);
    assert.equal(volume, 0.25);
  },

  async 'all is drawn again after the device took the graphics card away'({ open }) {
    const { page } = await open('dev.html');
    await page.waitForFunction('globalThis.gallery?.created');
    // A large picture goes to the card in strips. Each text is one of its own: more of them than the card draws at once.
    for (const texts of [0, 60]) {
      await page.evaluate(`Promise.all([
        import('/src/engine/text/Label.ts'),
        import('/src/engine/ui/Image.ts'),
      ]).then(([{ Label }, { Image }]) => {
        stage.removeAll();
        stage.add(new Image('zhujiemian_bg_3_png'));
        for (let i = 0; i < ${texts}; i++)
          stage.add(Object.assign(new Label(), { text: i, textColor: 0xffffff, x: i * 12, y: i * 20 }));
      })`);
      const before = await stillPicture(page);
      await page.evaluate(`new Promise(done => {
        const canvas = document.querySelector('canvas');
        const card = canvas.getContext('webgl2').getExtension('WEBGL_lose_context');
        canvas.addEventListener('webglcontextrestored', done);
        card.loseContext();
        setTimeout(() => card.restoreContext(), 200);
      }).then(() => undefined)`);
      assert.ok(before.equals(await stillPicture(page)));
    }
  },

  async 'a player whose device can not draw the game reads so'({ open }) {
    const { page, errors } = await open('native.html');
    await page.addInitScript('HTMLCanvasElement.prototype.getContext = () => null');
    await page.goto(new URL('index.html', page.url()).href);
    await page.getByText('游戏画面无法启动').waitFor();
    errors.length = 0;
  },

  async 'a player whose scripts got lost may try again'({ open }) {
    const { page, errors } = await open('native.html');
    await page.route(/main\.ts/, route => route.abort());
    await page.goto(new URL('index.html', page.url()).href);
    const link = page.getByText('请点此刷新游戏');
    assert.equal(await link.isVisible(), false);
    await link.waitFor();
    await page.unroute(/main\.ts/);
    await link.tap();
    await page.locator('canvas').waitFor();
    assert.equal(await link.isVisible(), false);
    errors.length = 0;
  },

  async 'the keyboard leaves the game as it is, and a phone turned meanwhile is followed'({ open }) {
    const { page } = await open('dev.html');
    await page.waitForFunction('globalThis.gallery?.created');
    await page.evaluate('gallery.show(gallery.titles.indexOf("样例"))');
    const field = 'gallery.page.childAt(0).childAt(1).ed_search';
    await page.waitForFunction(`${field}?.stage`);
    for (const multiline of [false, true]) {
      await page.evaluate(`(${field}.multiline = ${multiline}, ${field}.focus())`);
      await page.setViewportSize({ width: 720, height: 700 });
      await page.waitForTimeout(300);
      assert.equal(await page.evaluate('stage.displayHeight'), 1280);
      await page.setViewportSize({ width: 1000, height: 720 });
      await page.evaluate('document.activeElement.blur()');
      await page.waitForFunction('stage.displayWidth === 1000');
      await page.setViewportSize({ width: 720, height: 1280 });
      await page.waitForFunction('stage.displayWidth === 720');
    }
  },

  async 'a mouse let go over the page around the game holds nothing any more'({ open }) {
    const { page } = await open('native.html');
    const game = new URL('dev.html', page.url()).href;
    // The same files under another name are another site's.
    await page.goto(page.url().replace('127.0.0.1', 'localhost'));
    const style = 'position:fixed;left:100px;top:100px;width:500px;height:900px';
    const body = `<iframe src="${game}" style="${style}"></iframe>`;
    await page.evaluate(`document.body.insertAdjacentHTML('beforeend', '${body}')`);
    const frame = await (await page.waitForSelector('iframe')).contentFrame();
    assert.ok(frame);
    await frame.waitForFunction('globalThis.gallery?.created');
    await frame.evaluate(`void stage.on('touchEnd', () => (globalThis.ended = true))`);
    await page.mouse.move(300, 400);
    await page.mouse.down();
    await page.mouse.move(50, 50);
    await page.mouse.up();
    await page.mouse.move(300, 410);
    await frame.waitForFunction('globalThis.ended');
  },

  async 'a text that is higher than any picture is drawn to its end'({ open }) {
    const { page } = await open('dev.html');
    await page.waitForFunction('globalThis.gallery?.created');
    await page.evaluate(`import('/src/engine/text/Label.ts').then(({ Label }) => {
      stage.removeAll();
      const label = stage.add(Object.assign(new Label(), { text: '一\\n'.repeat(999) + '末', textColor: 0xffffff }));
      label.y = 1000 - label.height;
    })`);
    await page.waitForTimeout(1000);
    const { channels } = await sharp(await page.screenshot()).stats();
    assert.ok(channels[0]!.max > 200);
  },

  async 'the app shows how far its runtime is'({ open, keep }) {
    const { page } = await open('native.html');
    const textOf = (id: string) => page.locator(`#${id}`).textContent();
    assert.equal(await textOf('tips'), '正在飞速进入游戏中');
    await page.evaluate(`onLoadingProgress('loadingGame', 60)`);
    assert.equal(await textOf('tips'), '加载游戏');
    await keep(page, 'native');
    // Whoever is asked to turn the phone sees all of it afterwards.
    await page.setViewportSize({ width: 844, height: 390 });
    await page.reload();
    await page.setViewportSize({ width: 390, height: 844 });
    const isSeen =
      '(({ left, right }) => left > 0 && right < 390)(document.querySelector(".bar").getBoundingClientRect())';
    await page.waitForFunction(isSeen);
    // Without news from the runtime the player may try again, whatever else the page shows.
    await page.clock.install();
    await page.reload();
    await page.clock.runFor(40_000);
    assert.equal(await textOf('tips'), '若加载不成功，请点此刷新游戏');
  },

  async 'a plain page tells how far its player is'({ open }) {
    const { page } = await open('index.html?game_uin=me&ticket=a=b');
    const sent = page.waitForRequest(/record_login_info/);
    await page.evaluate(`h5VexSDK.init({ AgentCode: 'x&y', HttpSerever: '/api' }), h5VexSDK.nodeRecord(7)`);
    const query = new URL((await sent).url()).searchParams;
    assert.deepEqual([query.get('platform'), query.get('username'), query.get('node')], ['x&y', 'me', '7']);
    assert.equal(await page.evaluate('h5VexSDK.urlKV.ticket'), 'a=b');
  },
};
