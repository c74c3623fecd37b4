import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import '../gen/widgets.ts';
import { facade } from '../app/AppFacade.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { GameRootLayer } from '../app/GameRootLayer.ts';
import { switchDarkMaskForGuide } from '../app/guideMask.ts';
import { LoadingUI } from '../app/loadingScreens.ts';
import { layers } from '../app/layers.ts';
import { startShell } from '../app/testing.ts';
import { Utils } from '../app/Utils.ts';
import { clock } from '../engine/clock.ts';
import { stage } from '../engine/display/Stage.ts';
import { advance, settle, tap, texts } from '../engine/testing.ts';
import { socketDevice } from '../engine/socket.ts';
import { loadGenerated } from '../../tools/generated.ts';
import { serverTime } from '../data/calendar.ts';
import type { Frame } from '../net/FrameCodec.ts';
import { GameMgr } from '../net/GameMgr.ts';
import { LoadingEffect } from '../net/LoadingEffect.ts';
import { LoginMediator } from './LoginMediator.ts';
import { LoginPy } from './LoginPy.ts';
import { NetCheckingPanel } from '../net/NetCheckingPanel.ts';

interface FakeSocket {
  readyState: number;
  onopen(event: object): void;
  onclose(event: object): void;
  onerror(event: object): void;
  onmessage(event: object): void;
}

const { open } = socketDevice;
const restart = vi.fn();
let sockets: FakeSocket[];
let sent: Frame[];
let arriving: () => Frame | undefined;

const connect = (): void => {
  sockets.at(-1)!.readyState = 1;
  sockets.at(-1)!.onopen({});
};
const lose = (how: 'onclose' | 'onerror'): void => {
  sockets.at(-1)!.readyState = 3;
  sockets.at(-1)![how]({});
};
const receive = (read: () => Frame | undefined): void => {
  arriving = read;
  sockets.at(-1)!.onmessage({ data: new ArrayBuffer(0) });
};
const reply = (session: number, body: object = {}, [pkg, message] = ['bag', 'GetPlayerItemR']): void =>
  receive(() => ({ pkg, message, session, body }));
const tick = (seconds: number): void => {
  for (let second = 0; second < seconds; second++) Utils.Socket.intervalUpdate();
};

beforeEach(() => {
  loadGenerated();
  startShell();
  sockets = [];
  socketDevice.open = () => {
    sockets.push({ readyState: 0, send() {}, close() {} } as never);
    return sockets.at(-1) as never;
  };
  restart.mockClear();
  vi.spyOn(Utils.SDKMgr, 'restart').mockImplementation(restart);
  GameMVC.playerPy = { loginStatusVO: { state: 201 }, playerInfoVO: {}, roleVo: {} } as never;
  GameMVC.loginPy = new LoginPy();
  facade().registerMediator(new LoginMediator());
  GameMVC.loginPy.enteredMain = true;
  sent = [];
  // Frames travel as they are.
  Utils.Socket.initServer('game.test', '', '/ws', 'ws://', {
    encode: (frame: Frame) => (sent.push(frame), new Uint8Array()),
    decode: () => arriving(),
  } as never);
  Utils.Socket.connect();
  connect();
});

afterEach(() => {
  Utils.Socket.close();
  socketDevice.open = open;
});

test('what waits on a connection ends with it, and the way back can be chosen', async () => {
  for (const how of ['onclose', 'onerror'] as const) {
    const ended = vi.fn();
    void Utils.Socket.send('bag', 'GetBag' as never).then(ended);
    const before = sockets.length;
    lose(how);
    await settle();
    expect([ended.mock.calls, sockets.length]).toEqual([[[undefined]], before + 1]);
    connect();
  }
  // Whatever the game was about: a step of the tutorial, something that loads, an effect.
  switchDarkMaskForGuide(true);
  layers.loadLayer.add(new LoadingUI()).switchMenLoading(true);
  GameRootLayer.gameLayer.switchTouchEnable(false);
  lose('onclose');
  advance(6000);
  const panel = stage.children.find(child => child instanceof NetCheckingPanel)!;
  const before = sockets.length;
  tap(panel.btn_exit);
  expect(sockets.length).toBe(before + 1);
  advance(6000);
  tap(panel.btn_go);
  expect(restart).toHaveBeenCalled();
});

test('a connection that is lost while the player logs in again comes back without a restart', async () => {
  void GameMVC.loginPy.goLoginGameLoginGame();
  lose('onclose');
  await settle();
  connect();
  await settle(5000);
  expect(restart).not.toHaveBeenCalled();
});

test('a host may say twice who plays, and renew the token in the game', async () => {
  const asked = vi.spyOn(Utils.Http, 'toGet').mockImplementation(async () => ({ success: 0 }) as never);
  const login = async (verify_token: string) => {
    Utils.SDKMgr.callJS(JSON.stringify({ method: 'loginCB', game_uin: 'p1', verify_token }));
    await settle();
  };
  for (const token of ['a', 'a', 'b']) await login(token);
  expect(asked.mock.calls.map(([{ token }]) => token)).toEqual(['a', 'b']);
  // What was refused may be tried again.
  asked.mockImplementation(async () => undefined);
  for (const token of ['c', 'c']) await login(token);
  expect(asked).toHaveBeenCalledTimes(4);
  sent = [];
  lose('onclose');
  connect();
  expect(sent.map(({ message }) => message)).toEqual(['LoginGame']);
  asked.mockRestore();
});

test.each([
  ['names another account', { game_uin: 'p2' }, 1],
  ['renews a token without naming an account', {}, 0],
])('a host that %s in the game', async (_what, account, restarts) => {
  GameMVC.loginPy.userVO.uuid = 'p1';
  vi.spyOn(GameMVC.loginPy, 'goHttpLogin').mockResolvedValue(true);
  Utils.SDKMgr.callJS(JSON.stringify({ method: 'loginCB', verify_token: 'b', ...account }));
  expect(restart).toHaveBeenCalledTimes(restarts);
});

test('an answer that comes late does not set the clock back, a real difference does', () => {
  const NOW = 1_600_000_000;
  GameMgr.updateTimeDValue(NOW);
  advance(14_900);
  GameMgr.updateTimeDValue(NOW + 14);
  advance(200);
  expect(serverTime() - NOW).toBe(15);
  GameMgr.updateTimeDValue(NOW);
  expect(serverTime() - NOW).toBe(0);
});

test("when the device's clock is set, the server is asked for the time at once", async () => {
  const NOW = 1_600_000_000;
  GameMgr.updateTimeDValue(NOW);
  sent = [];
  advance(1000);
  expect(sent).toEqual([]);
  const now = clock.now.bind(clock);
  const device = vi.spyOn(clock, 'now').mockImplementation(() => now() + 10_000_000);
  advance(1000);
  const [{ message, session }] = sent as [Frame];
  reply(session, { sysDt: NOW + 2 }, ['loginGame', `${message}R`]);
  await settle();
  expect([message, serverTime() - NOW]).toEqual(['Ping', 2]);
  device.mockRestore();
});

test('a late reply reaches its caller, and what it brings counts, whoever waits for it', async () => {
  const gained = vi.fn();
  GameMVC.backpackPy = { handleClientRewardCore: gained } as never;
  const told = vi.spyOn(Utils.MsgUtils, 'addErrMsg').mockImplementation(() => {});
  const answered = vi.fn();
  void Utils.Socket.send('bag', 'GetPlayerItem').then(answered);
  const { session } = sent.at(-1)!;
  const lost = '请求超时：bag:GetPlayerItem';
  tick(30);
  expect(texts(layers.popMsgLayer)).not.toContain(lost);
  tick(1);
  expect(texts(layers.popMsgLayer)).toContain(lost);
  tick(300);
  // Its number stays its own: another request's reply is not taken for it.
  reply(session, { clientReward: 1 }, ['mail', 'ReadMailR']);
  await settle();
  expect([answered.mock.calls.length, told.mock.calls]).toEqual([0, [[undefined, '，无效的请求']]]);
  reply(session, { clientReward: 2 });
  await settle();
  expect(answered).toHaveBeenCalledWith({ clientReward: 2 });
  reply(session, { clientReward: 3 });
  receive(() => {
    throw new Error('broken frame');
  });
  expect([gained.mock.calls.flat(), told.mock.calls.length]).toEqual([[1, 2, 3], 3]);
});

test('the game darkens only on a line that stays slow, never for a heartbeat', async () => {
  const isDark = () =>
    layers.loadLayer.children.some(child => child instanceof LoadingEffect && child.visible);
  const wait = async (pkg: string, message: string, seconds: number) => {
    void Utils.Socket.send(pkg as never, message as never);
    tick(seconds);
    const wasDark = isDark();
    reply(sent.at(-1)!.session, {}, [pkg, `${message}R`]);
    await settle();
    return wasDark;
  };
  // Each of the 128 numbers comes round again and again.
  for (const [message, expected] of [
    ['Ping', false],
    ['GetGuideInfo', true],
  ] as const) {
    let wasDark = false;
    for (let request = 0; request < 128 * 5; request++) wasDark ||= await wait('loginGame', message, 25);
    expect(wasDark).toBe(expected);
  }
});

test('no text that a request carries stands in the log', () => {
  const log = vi.spyOn(console, 'log').mockImplementation(() => {});
  const ext = JSON.stringify({ openid: 'o-1' });
  void Utils.Socket.send('login', 'Login', { clientPasswd: 'hunter2', ext, serverId: 7 });
  const written = JSON.stringify(log.mock.calls);
  expect([/hunter2|o-1/.test(written), written.includes('serverId')]).toEqual([false, true]);
  log.mockRestore();
});
