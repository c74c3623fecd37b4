import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import '../gen/widgets.ts';
import { facade } from '../app/AppFacade.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { GameRootLayer } from '../app/GameRootLayer.ts';
import { layers } from '../app/layers.ts';
import { startShell } from '../app/testing.ts';
import { Utils } from '../app/Utils.ts';
import { advance, settle, tap } from '../engine/testing.ts';
import { socketDevice } from '../engine/socket.ts';
import { loadGenerated } from '../../tools/generated.ts';
import { serverTime } from '../app/calendar.ts';
import { GameMgr } from './GameMgr.ts';
import { LoginMediator } from './LoginMediator.ts';
import { LoginPy } from './LoginPy.ts';
import { NetCheckingPanel } from './NetCheckingPanel.ts';

interface FakeSocket {
  readyState: number;
  onopen(event: object): void;
  onclose(event: object): void;
  onerror(event: object): void;
}

const { open } = socketDevice;
const restart = vi.fn();
let sockets: FakeSocket[];

const connect = (): void => {
  sockets.at(-1)!.readyState = 1;
  sockets.at(-1)!.onopen({});
};
const lose = (how: 'onclose' | 'onerror'): void => {
  sockets.at(-1)!.readyState = 3;
  sockets.at(-1)![how]({});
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
  Utils.Socket.initServer('game.test', '', '/ws', 'ws://', { encode: () => new Uint8Array() } as never);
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
  GameRootLayer.gameLayer.switchTouchEnable(false);
  lose('onclose');
  advance(6000);
  const panel = layers.maskLayer.children.find(child => child instanceof NetCheckingPanel)!;
  const before = sockets.length;
  tap(panel.btn_exit);
  expect(sockets.length).toBe(before + 1);
  tap(panel.btn_go);
});

test('a connection that is lost while the player logs in again comes back without a restart', async () => {
  void GameMVC.loginPy.goLoginGameLoginGame();
  lose('onclose');
  await settle();
  connect();
  await settle(5000);
  expect(restart).not.toHaveBeenCalled();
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
