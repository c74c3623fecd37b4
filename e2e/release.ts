import { startRelease } from '../sample/start.ts';
import type { Case } from './browser.ts';

/** Where a screen of 720 × 1280 shows them: a release has no modules that could be asked. */
const PASSWORD = [360, 650] as const;
const REGISTER = [510, 758] as const;

/** What players get. */
export const release: Record<string, Case> = {
  async 'a release leads a new player from the login to the map'({ open }) {
    const { url, close } = await startRelease();
    try {
      const { page } = await open(`${url}index.html`);
      const isTyping = () => page.evaluate(() => document.activeElement?.tagName === 'INPUT');
      while (!(await isTyping())) {
        await page.touchscreen.tap(...PASSWORD);
        await page.waitForTimeout(500);
      }
      await page.keyboard.type('secret');
      const isOnMap = page.waitForResponse(/zhujiao_/, { timeout: 150_000 });
      await page.touchscreen.tap(...REGISTER);
      await isOnMap;
    } finally {
      await close();
    }
  },
};
