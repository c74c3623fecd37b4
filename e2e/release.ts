import assert from 'node:assert/strict';
import { startRelease } from '../sample/start.ts';
import type { Case } from './browser.ts';

const ACCOUNT = 'of-the-host';
/** A host that knows its players, and a channel that brings no protocol. */
const channel = { AgentCode: 'qqzone', thirdUserSystem: 1, jsPb: true };

/** What players get, under the policy that it brings. */
export const release: Record<string, Case> = {
  async 'a release leads a player whom the host knows to the map'({ open }) {
    const { sample, url, close } = await startRelease(channel);
    try {
      sample.world.accounts.set(ACCOUNT, { password: '', serverId: 1 });
      const { page, errors } = await open(`${url}index.html?game_uin=${ACCOUNT}&token=t`);
      await page.waitForResponse(/zhujiao_/);
      assert.deepEqual(errors, []);
      // In a task of the page's own: what a test evaluates is always allowed to.
      const makesCode = () =>
        new Promise(done => {
          setTimeout(() => {
            try {
              done(new Function('return true')());
            } catch {
              done(false);
            }
          });
        });
      assert.equal(await page.evaluate(makesCode), false);
      errors.length = 0;
    } finally {
      await close();
    }
  },
};
