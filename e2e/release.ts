import assert from 'node:assert/strict';
import { runInThisContext } from 'node:vm';
import { startRelease } from '../sample/start.ts';
import { asServed } from '../tools/bench/phone.ts';
import type { Case } from './browser.ts';
import { Game } from './game.ts';

/** A host that knows its players, and a channel that brings no protocol. */
const channel = { AgentCode: 'qqzone', thirdUserSystem: 1, jsPb: true };
let started: ReturnType<typeof startRelease> | undefined;

/** What players get, under the policy that it brings; the page knows the player of this name. */
async function addressFor(account: string): Promise<string> {
  const { sample, url } = await (started ??= startRelease(channel, asServed));
  sample.world.accounts.set(account, { password: '', serverId: 1 });
  return `${url}index.html?game_uin=${account}&token=t`;
}

/** What iOS 15 and Chrome 89 don't have. */
const TAKE_AWAY = `
  for (const [owner, names] of [
    [Array.prototype, 'at findLast findLastIndex toReversed toSorted toSpliced with'],
    [String.prototype, 'at isWellFormed toWellFormed'],
    [Object.getPrototypeOf(Uint8Array.prototype), 'at findLast findLastIndex toReversed toSorted with'],
    [Object, 'hasOwn groupBy'],
    [Map, 'groupBy'],
    [Promise, 'withResolvers try'],
    [AbortSignal, 'timeout any'],
    [Crypto.prototype, 'randomUUID'],
    [Iterator.prototype, 'map filter take drop flatMap reduce toArray forEach some every find'],
    [globalThis, 'structuredClone OffscreenCanvas'],
  ])
    for (const name of names.split(' ')) delete owner[name];
`;

/** What the client brings instead has to do the same. */
const SAMPLES = `(list => [
  [list.at(0), list.at(-1), list.at(5), 'abc'.at(-1), new Uint8Array(list).at(-2)],
  [list.findLast(item => item < 3), list.findLastIndex((item, index, all) => all[index - 1] === 3)],
  [list.findLastIndex(() => false), list.toReversed(), list.toSorted(), list.toSorted((a, b) => a - b)],
  [list.toSpliced(1, 2, 7, 8, 9), list.toSpliced(-1, 1), list, Object.keys(list)],
  [Object.hasOwn({ a: undefined }, 'a'), Object.hasOwn(Object.create({ a: 1 }), 'a')],
])([3, 1, 2, 1, 10])`;

export const release: Record<string, Case> = {
  async 'a release leads a player whom the host knows to the map'({ open }) {
    const { page, errors } = await open(await addressFor('of-the-host'));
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
  },

  async 'the oldest browsers that are promised play'({ open, keep }) {
    const { page } = await open('about:blank');
    await page.addInitScript(TAKE_AWAY);
    await page.goto(await addressFor('with-an-old-phone'));
    const game = new Game(page);
    await game.arrive();
    assert.deepEqual(await page.evaluate(SAMPLES), runInThisContext(SAMPLES));
    for (const name of ['ShopyMediator.COMMON_SHOP', 'FriendMediator.MAIN', 'ActivityMediator.MAIN']) {
      const screen = `openings.screens().find(({ name }) => name.startsWith('${name}'))`;
      await game.run(`void openings.open(${screen})`);
      await game.until(`openings.viewOf(${screen})?.stage`);
      await keep(page, `old ${name}`);
      await game.closeAll();
    }
  },

  async 'players of older browsers read why nothing comes'({ open }) {
    const { page } = await open('about:blank');
    await page.addInitScript('CSS.supports = () => false');
    const address = await addressFor('too-old');
    for (const name of ['index.html', 'native.html']) {
      await page.goto(address.replace('index.html', name));
      await page.getByText('请更新系统或浏览器').waitFor();
    }
  },
};
