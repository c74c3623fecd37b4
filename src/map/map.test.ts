import { beforeEach, expect, test, vi } from 'vitest';
import { serverTime } from '../data/calendar.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { startShell } from '../app/testing.ts';
import { Utils } from '../app/Utils.ts';
import { Config } from '../data/Config.ts';
import { RiskEventType } from '../data/enums/map.ts';
import { SlidingBoard, StrokeBoard, waysOf, WAYS } from './games/boards.ts';
import { stageOf } from './GoldPile.ts';
import { GuajiPy } from './GuajiPy.ts';
import { needsExperience, slotsOf } from './layers/slots.ts';
import { rowsOf } from './mines/GuajiMinesListPanel.ts';

let guajiPy: GuajiPy;
let reply: object | undefined;
let send: ReturnType<typeof vi.spyOn>;
const layer = {
  uuid: 'a',
  position: { x: 1, y: 1, type: 1, layerId: 1 },
  events: [{ type: RiskEventType.Box, eventId: 1, position: { x: 2, y: 2 } }],
  grids: [],
};
const player = { playerId: 7, level: 5, playerVip: { vipLevel: 0 } };

beforeEach(() => {
  startShell();
  const open = { isOpen: 1, unlockLevel: 1, taskUnlock: 0 };
  Object.assign(Config.pack, {
    t_risk_event: { 1: { descId: 1 } },
    t_risk_event_desc: {},
    t_risk: Object.fromEntries([1, 2, 3, 4, 5].map(id => [id, { type: 0, chapterId: 1, name: `层${id}` }])),
    t_risk_layer: { 1: open, 2: open, 3: { ...open, unlockLevel: 9, taskUnlock: 11 }, 4: open, 5: open },
    t_risk_mine: {
      1: { type: 3, interval: 60, rewards: '[[1,2,500]]' },
      2: { type: 3, interval: 60, rewards: '[[1,2,300]]' },
      3: { type: 1, interval: 60, rewards: '[[2,1,5]]' },
    },
  });
  send = vi.spyOn(Utils.Socket, 'send').mockImplementation(async () => reply);
  send.mockClear();
  GameMVC.backpackPy = { handleClientReward: vi.fn() } as never;
  GameMVC.playerPy = { playerInfoVO: player } as never;
  GameMVC.loginPy = { isSelf: (id: number) => id === player.playerId } as never;
  GameMVC.taskPy = { TaskDone: { 1: [{ code: 11 }] }, getCurGuideTask: () => ({ code: 12 }) } as never;
  guajiPy = GameMVC.guajiPy = new GuajiPy();
});

test('a chest goes when the server says so, and only from its own layer', async () => {
  const { curLayerInfo } = guajiPy;
  guajiPy.updateLayerInfo(layer);
  const gone = { type: RiskEventType.None, position: { x: 2, y: 2 } };
  guajiPy.updateEventInfo('b', gone);
  expect(curLayerInfo.events).toHaveLength(1);
  reply = undefined;
  expect(await guajiPy.TriggerEvent({ x: 2, y: 2 })).toBeUndefined();
  reply = {};
  expect(await guajiPy.TriggerEvent({ x: 2, y: 2 })).toBe(reply);
  guajiPy.updateEventInfo('a', gone);
  expect(curLayerInfo.events).toEqual([]);
});

test('one thing happens at a time: until the server has answered nothing else begins', async () => {
  guajiPy.updateLayerInfo(layer);
  reply = {};
  const first = guajiPy.TriggerEvent({ x: 2, y: 2 });
  await guajiPy.TriggerEvent({ x: 2, y: 2 });
  expect(send).toHaveBeenCalledTimes(1);
  await first;
  send.mockRejectedValueOnce({ err: 1 });
  for (const _refused of [1, 2]) await guajiPy.TriggerEvent({ x: 2, y: 2 });
  expect(send).toHaveBeenCalledTimes(3);
});

test('what another layer brings leaves the progress of this one alone', async () => {
  reply = { riskProgress: { uuid: 'here', datas: [] } };
  await guajiPy.GetLayerProgress();
  reply = { riskProgress: { uuid: 'there', isGot: true, datas: [] } };
  await guajiPy.GetProgressReward('there');
  expect(guajiPy.riskProgress).toMatchObject({ uuid: 'here' });
  reply = { riskProgress: { uuid: 'here', isGot: true, datas: [] } };
  await guajiPy.GetProgressReward();
  expect(guajiPy.riskProgress).toMatchObject({ isGot: true });
});

test('layers of the harder mode are switched to by their own number', async () => {
  await guajiPy.MiniTriggerEvent(20_001);
  await guajiPy.MiniTriggerEvent(20_000);
  expect(send.mock.calls.map(([, , body]: any) => body)).toEqual([
    { num: 1, type: 1 },
    { num: 20_000, type: 0 },
  ]);
});

test('without a challenge left only the own demons are offered, the first to escape first', () => {
  const now = serverTime();
  const demon = (uuid: string, playerId: number, left: number, leftLife = 1) => ({
    uuid,
    baseInfo: { playerId },
    excapeDt: now + left,
    leftLife,
    creeps: [],
    foundRewards: [],
  });
  const offered = () => guajiPy.demons.availableDemons.map(({ uuid }) => uuid);
  guajiPy.demons.updateDemonList([
    demon('own', 7, 90),
    demon('other', 8, 60),
    demon('gone', 8, 0),
    demon('dead', 7, 9, 0),
  ]);
  expect(offered()).toEqual([]);
  guajiPy.demons.updatePlayerDemonInfo({ count: 1 });
  expect(offered()).toEqual(['other', 'own']);
  guajiPy.demons.updatePlayerDemonInfo({ count: 0 });
  expect(offered()).toEqual(['own']);
});

test('a chapter tells why its first locked layer is closed, and nothing of those behind it', () => {
  guajiPy.updateLayerInfo(layer);
  guajiPy.allLayersInfo[0] = [{ progress: 40 }, { progress: 100 }] as never;
  const told = () => slotsOf(0, 1).map(({ name, isOpen, reason }) => reason ?? (isOpen ? name : '-'));
  expect(told()).toEqual(['层1', '层2', '(9级后解锁)', '-', '-']);
  // Its task is done: the level alone is missing.
  expect(needsExperience(0, slotsOf(0, 1))).toBe(true);
  player.level = 9;
  expect(told()).toEqual(['层1', '层2', '层3', '(通过前一关解锁)', '-']);
  Object.assign(Config.pack.t_risk_layer![3]!, { isOpen: 0 });
  expect(told()[2]).toBe('(暂未开放，敬请期待)');
  player.level = 5;
});

test('mines of a kind make one row with all that they yield', () => {
  const rows = rowsOf([
    { id: 1, rewards: [{ num: 10 }] },
    { id: 3, rewards: [] },
    { id: 2, rewards: [{ num: 5 }] },
  ]);
  expect(rows.map(({ count, speedRewards, totalRewards }) => [count, speedRewards, totalRewards])).toEqual([
    [1, 5, 0],
    [2, 800, 15],
  ]);
});

test('the pile grows with the time since the mines have paid', () => {
  expect([9, 10, 599, 600, 3600, 7200, 99_999].map(stageOf)).toEqual([0, 1, 1, 2, 4, 5, 5]);
});

test('pieces slide into the gap, where the finger points or from beside it', () => {
  // 1 2 3 / 4 _ 5 : only the last one is wrong.
  const board = new SlidingBoard(3, [1, 2, 3, 4, 0, 5]);
  expect(board.move(1, waysOf(0, 0))).toBe(false);
  expect(board.move(5, waysOf(80, 10))).toBe(false);
  expect([board.isSolved, board.move(5, waysOf(-80, 10)), board.isSolved]).toEqual([false, true, true]);
  expect(waysOf(30, 30)).toHaveLength(4);
  expect(waysOf(60, -60)).toEqual([WAYS.RIGHT, WAYS.UP]);
});

test('one line goes from the start through all free cells', () => {
  // Start, free / blocked, free
  const board = new StrokeBoard(2, [0, 1, 2, 1]);
  expect([1, 0, 3, 2, 1].map(cell => board.touch(cell))).toEqual([false, true, false, false, true]);
  expect([board.touch(0), board.path]).toEqual([true, [0]]);
  for (const cell of [1, 3]) board.touch(cell);
  expect(board.isSolved).toBe(true);
});
