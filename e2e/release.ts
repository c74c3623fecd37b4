import assert from 'node:assert/strict';
import { runInThisContext } from 'node:vm';
import type { Page } from 'playwright-core';
import { payments } from '../sample/server/features/recharge.ts';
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

/** A channel that does what docs/channels.md says. Its payment, `pay`, takes no money. */
const ownChannel = {
  AgentCode: 'my-channel',
  ProjectName: 'tarsevel',
  HttpSerever: '/api',
  thirdUserSystem: 1,
  isChecking: { CloseGuide: 1 },
};
const PAGE = `
  globalThis.login = ({ cb }) => cb();
  globalThis.sdkPay = ({ serialNumber, playerId }) => pay(serialNumber, playerId);
`;
const SHELL = `
  const say = message => callJS(JSON.stringify(message));
  const answers = {
    goLogin: () => say({ method: 'loginCB', game_uin: 'of-the-app', verify_token: 't' }),
    goPurchase: ({ orderId, playerId }) =>
      pay(orderId, playerId).then(() => say({ method: 'buyCB', payResult: 0 })),
  };
  globalThis.callNative = text => {
    const message = JSON.parse(text);
    answers[message.method]?.(message);
  };
`;

/** Comes into the game by the channel's own login, and buys the first goods. */
async function buy(page: Page, address: string, script: string, isRuntime = 0): Promise<void> {
  const { sample } = await started!;
  await page.route(/agent_json/, route => route.fulfill({ json: { ...ownChannel, isRuntime } }));
  await page.exposeFunction('pay', (order_id: string, player: number) =>
    payments.test_pay(sample.world, { order_id, playerID: String(player) }),
  );
  await page.addInitScript(script);
  await page.goto(address);
  const game = new Game(page);
  await game.arrive();
  const diamonds = 'GameMVC.playerPy.playerInfoVO.playerMoney[1]';
  const before = await game.run<number>(diamonds);
  await game.run(`void facade().showSubView('RechargeMediator', 'MAIN')`);
  await game.tap('RechargeSkin#list_recharge#0');
  await game.until(`${diamonds} > ${before}`);
}

export const release: Record<string, Case> = {
  async "a channel's page lets its players in and sells to them, and runs no code of others"({ open }) {
    const { page, errors } = await open('about:blank');
    await buy(page, await addressFor('of-the-page'), PAGE);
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

  async "an app's shell does so with the scripts that it has fetched"({ open }) {
    const address = await addressFor('of-the-app');
    const { page } = await open(new URL('native.html', address).href);
    const { initial, game } = await (await page.request.get(new URL('manifest.json', address).href)).json();
    const missing: string[] = [];
    page.on('request', request => {
      const [script] = /assets\/.*\.js$/.exec(request.url()) ?? [];
      if (script && ![...initial, ...game].includes(script)) missing.push(script);
    });
    await buy(page, new URL('index.html', address).href, SHELL, 1);
    assert.deepEqual(missing, []);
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
