/*
 * Runs the start of the app through `Main` against a network that is only the table `files`.
 * `device.fetch` notes each address in `asked` and answers from the table, or throws a
 * `LostError`. A test changes the table first, then calls `start()`, and reads the outcome from
 * two mocks: `login` was called if the start went through, `offerReload` if the player was offered
 * another try. One test goes past `Main` and starts the facade directly.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { stage } from '../engine/display/Stage.ts';
import { device, LostError } from '../engine/fetch.ts';
import { resources } from '../engine/resources.ts';
import { settle } from '../engine/testing.ts';
import { EasyLoadingUI } from './loadingScreens.ts';
import { initServices } from '../net/services.ts';
import { AppFacade, facade } from './AppFacade.ts';
import { BaseMediator } from './BaseMediator.ts';
import { checkUrl, Main } from './Main.ts';
import { MainJumpConfig } from './MainJumpConfig.ts';
import { startShell } from './testing.ts';
import { Utils } from './Utils.ts';

const CONFIG = 'config.game.test/agent.json';
const channel = { AgentCode: 'web', HttpSerever: 'http://api.game.test/', JSVer: 42 };
const packaged = { ...channel, AgentCode: 'packaged' };
/**
 * The real function is kept because `device.fetch` is replaced by plain assignment, which
 * `vi.restoreAllMocks` does not undo.
 */
const { fetch } = device;
const login = vi.fn();
const offerReload = vi.fn();
/** What the network has; a function may answer anew each time. */
let files: Record<string, unknown>;
let asked: string[];

beforeEach(() => {
  startShell();
  MainJumpConfig.register({ LOGIN: { clickFunc: login, ignoreStack: true } });
  for (const mock of [login, offerReload]) mock.mockClear();
  asked = [];
  const names = ['agent_json', 't_error_code_json', 't_const_json', 'package_json', 'game_proto'];
  // A resource that an earlier test loaded would otherwise still be there, and the network would
  // not be asked for it.
  for (const name of [...names, 'kit_json']) resources.destroy(name);
  files = {
    [`http://${CONFIG}`]: channel,
    'resource/default.res.json': {
      resources: [...names, 'kit_json'].map(name => ({ name, type: 'json', url: name })),
      groups: [],
    },
    'resource/default.thm.json': { skins: {} },
    'resource/agent_json': packaged,
    ...Object.fromEntries([...names.slice(1), 'kit_json'].map(name => [`resource/${name}`, {}])),
  };
  device.fetch = async url => {
    asked.push(url);
    // The query is cut off for the look-up only: `resource/default.res.json?v=42` finds the entry
    // without `?v=42`, while `asked` keeps the whole address.
    const file = files[url.replace(/\?.*/, '')];
    const answer = typeof file === 'function' ? file() : file;
    // No entry and a function that returns undefined both mean lost, which lets a test fail the
    // first tries and answer a later one.
    if (answer === undefined) throw new LostError(url);
    return answer;
  };
  vi.spyOn(console, 'error').mockImplementation(() => {});
});

afterEach(() => {
  device.fetch = fetch;
  vi.restoreAllMocks();
});

async function start(): Promise<void> {
  const roster = { processors: [], proxies: [], mediators: [] };
  const parts = {
    title: roster,
    loadGame: async () => roster,
    loadingView: new EasyLoadingUI(),
    initServices,
    enterOffline: vi.fn(),
    offerReload,
  };
  const main = new Main(parts, CONFIG);
  stage.add(main);
  let isOver = false;
  // Not awaited here, since the start may wait for timers that move only when the loop below
  // advances the clock. `run()` has to resolve even when the login does not open, or the loop
  // would not end.
  void main.run().then(() => (isOver = true));
  // Scripts load in the machine's own time, whatever the held clock says.
  while (!isOver) await settle(1000);
}

test('the channel decides the version of what is loaded; then the login opens', async () => {
  await start();
  expect(asked).toContain('resource/default.res.json?v=42');
  expect([Utils.agentConfig.AgentCode, login.mock.calls.length, offerReload.mock.calls.length]).toEqual([
    'web',
    1,
    0,
  ]);
});

test('a channel that forgets the version never gets resources that phones keep', async () => {
  files[`http://${CONFIG}`] = { ...channel, JSVer: undefined };
  await start();
  expect(asked.find(url => url.includes('default.res'))).toMatch(/\?v=\d+$/);
});

test('a channel without a protocol of its own starts with that of the client, lost on the way or not', async () => {
  files[`http://${CONFIG}`] = { ...channel, jsPb: true };
  delete files['resource/game_proto'];
  let tries = 0;
  // `doMock` is not hoisted, so it holds for imports made from here on. The first two attempts
  // throw and the third gets the real module, hence `tries` is 3.
  vi.doMock('../gen/protocol.ts', async load => {
    if (++tries < 3) throw new Error('The script was lost on the way');
    return load();
  });
  await start();
  expect([tries, login.mock.calls.length, offerReload.mock.calls]).toEqual([3, 1, []]);
  vi.doUnmock('../gen/protocol.ts');
});

test('a screen that is asked for before its feature has come opens as soon as it is there', async () => {
  AppFacade.forget();
  const opened = vi.fn();
  class Late extends BaseMediator {
    static readonly N = 'Late';
    static readonly SV = { MAIN: 1 };
    constructor() {
      super(Late.N);
    }
    /**
     * A field, not a method: each instance carries the same mock, so the test sees the call
     * whichever instance the facade makes.
     */
    override showSubView = opened;
  }
  const loadGame = vi.fn(async () => ({ processors: [], proxies: [], mediators: [[Late, 'late'] as const] }));
  facade().startUp(undefined, { processors: [], proxies: [], mediators: [] }, loadGame);
  expect(loadGame).not.toHaveBeenCalled();
  // The mediator is not registered yet, so the request has to be kept. Once `whole()` is done it
  // has arrived with `MAIN` turned into its number 1 from `SV` and an empty object as parameters.
  facade().showSubView('Late' as never, 'MAIN' as never);
  await facade().whole();
  expect([opened.mock.calls, loadGame.mock.calls.length]).toEqual([[[1, {}]], 1]);
});

test('a configuration that is lost on the way is asked for again', async () => {
  let tries = 0;
  files[`http://${CONFIG}`] = () => (++tries < 2 ? undefined : channel);
  await start();
  expect(Utils.agentConfig.AgentCode).toBe('web');
});

test("without the channel's configuration the packaged one serves", async () => {
  // Both answers arrive, but neither is a configuration. That is what lets the packaged one step
  // in; a host that does not answer leads to the offer of another try instead.
  for (const answer of ['<html>gone</html>', '{"error":"gone"}']) {
    files[`http://${CONFIG}`] = answer;
    // The first round has loaded the packaged file, so it is dropped and the login count cleared
    // to make the second round start equal.
    resources.destroy('agent_json');
    login.mockClear();
    await start();
    expect([Utils.agentConfig.AgentCode, login.mock.calls.length]).toEqual(['packaged', 1]);
  }
});

test('while the host of the configuration is away, the player is offered another try', async () => {
  delete files[`http://${CONFIG}`];
  await start();
  expect([login.mock.calls.length, offerReload.mock.calls]).toEqual([0, [['加载失败，请检查网络后重试']]]);
});

test('a start resource is asked for again, and when it stays away the player gets another try', async () => {
  let tries = 0;
  // Lost twice and there at the third try, which is still within the patience of the start.
  files['resource/t_const_json'] = () => (++tries < 3 ? undefined : {});
  await start();
  expect([login.mock.calls.length, offerReload.mock.calls.length]).toEqual([1, 0]);
  login.mockClear();
  resources.destroy('game_proto');
  // The channel has no `jsPb` here, so the client's own protocol does not fill the gap and the
  // start gives up.
  delete files['resource/game_proto'];
  await start();
  expect([login.mock.calls.length, offerReload.mock.calls]).toEqual([0, [['加载失败，请检查网络后重试']]]);
});

test('a device that refuses its storage starts all the same', async () => {
  vi.stubGlobal('localStorage', {
    getItem() {
      throw new Error('denied');
    },
    setItem() {
      throw new Error('denied');
    },
  });
  await start();
  // Writing throws inside the device's storage, yet the value can be read back, so it must be held
  // elsewhere for the running game.
  Utils.LocalStorageUtil.setItem('LAST', 'kept', true);
  expect([login.mock.calls.length, Utils.LocalStorageUtil.getItem('LAST', true)]).toEqual([1, 'kept']);
  vi.unstubAllGlobals();
});

test('addresses are taken only in their plain form', () => {
  const good = ['http://a.game.test', 'HTTPS://a-b.game.test/x/agent.json?v=1&b=2', 'http://a.b/c d%20/'];
  const bad = [
    'a.game.test/agent.json',
    'ftp://a.b',
    'http://a.b/"onload',
    'javascript:alert(1)//http://a.b',
    '',
  ];
  expect(good.filter(checkUrl)).toEqual(good);
  expect(bad.filter(checkUrl)).toEqual([]);
});
