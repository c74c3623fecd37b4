/*
 * Runs the ruins' real view, mediator and proxy against a mocked socket, with time moved by hand.
 * Each test puts a board into the proxy or lets the socket answer with one, then compares what the
 * view shows with what the proxy holds. Fights don't start: their requests are collected in
 * battles, and a test ends one by calling its doneCB.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { facade } from '../../app/AppFacade.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { startShell } from '../../app/testing.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { ChallengeEventType as T } from '../../data/enums/pve.ts';
import { PlayerInfoVO } from '../../data/vo/player.ts';
import { resources } from '../../engine/resources.ts';
import { advance, settle, tap } from '../../engine/testing.ts';
import type { challenge } from '../../gen/messages.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { cellsFrom } from './board.ts';
import { RUINS_PACK, type HeroChallengeMainView } from './HeroChallengeMainView.ts';
import { HeroChallengeMediator } from './HeroChallengeMediator.ts';
import { HeroChallengePy } from './HeroChallengePy.ts';

loadGenerated();

const { N, SV } = HeroChallengeMediator;
let ruins: HeroChallengePy;
let battles: any[];
const send = vi.fn();
const toast = vi.fn();

beforeEach(() => {
  startShell();
  resources.createGroup(RUINS_PACK, [], true);
  // Each event's code equals its type here, so the numbers given to board() are the kinds that
  // eventAt returns.
  Object.assign(Config.pack, {
    t_const: { ChallengeThrowDiceCosts: { constValue: '[[1,1,10]]' } },
    t_challenge_event: Object.fromEntries(
      Object.values(T).map(type => [type, { code: type, type, img: '', contents: '[]' }]),
    ),
  });
  // By default a request gets no answer; tests that need one set it themselves.
  send.mockReset().mockResolvedValue(undefined);
  vi.spyOn(Utils.Socket, 'send').mockImplementation(send);
  vi.spyOn(Utils.MsgUtils, 'addMidMsg').mockImplementation(toast.mockReset());
  vi.spyOn(Utils.DragonBoneTools, 'playOnce').mockResolvedValue();
  vi.spyOn(Utils.DragonBoneTools, 'create').mockReturnValue();
  battles = [];
  facade().registerMediator({
    getMediatorName: () => 'battles',
    listNotificationInterests: () => [CN.FIGHT_REQ_ANY_FIGHT],
    handleNotification: notification => battles.push(notification.getBody()),
  });
  GameMVC.playerPy = { playerInfoVO: new PlayerInfoVO() } as never;
  GameMVC.backpackPy = { getInfoByCode: () => ({ haveNum: 0 }), getInfoByTypeCodeNum: () => ({}) } as never;
  GameMVC.fightPy = { queueExceExitCB: vi.fn() } as never;
  // A new proxy for each test, so neither a board nor metBoss is carried over.
  ruins = GameMVC.heroChallengePy = new HeroChallengePy();
  facade().registerMediator(new HeroChallengeMediator());
});

/**
 * Takes events as cell to event code: board(2, { 5: T.Backward }) puts the figure on 2 and a step
 * back on 5.
 */
const board = (cMapCode: number, events: Record<number, number> = {}): challenge.SChess => ({
  cMapCode,
  effects: [],
  map: Object.entries(events).map(([mapCode, eventCode]) => ({
    mapCode: Number(mapCode),
    event: { eventCode, isValid: true },
  })),
});

function open(): HeroChallengeMainView {
  facade().showSubView(N, 'MAIN');
  advance(50);
  return facade().retrieveMediator<HeroChallengeMediator>(N)!.getSubView<HeroChallengeMainView>(SV.MAIN)!;
}

/**
 * Time moves in pieces of 100 ms with promises settled in between, because each step of a show
 * starts its tween or timer only after the one before has resolved.
 */
const wait = async (ms: number) => {
  for (let passed = 0; passed < ms; passed += 100) {
    advance(100);
    await settle(0);
  }
};

test('the road around the board meets itself only at its start', () => {
  const cells = cellsFrom(0, 0);
  expect(new Set(cells.map(({ x, y }) => `${x},${y}`)).size).toBe(68);
  // The last cell lies one step down right of the start, so one more step up left closes the ring.
  expect(cells.at(-1)).toEqual({ x: 70, y: 37 });
  expect(Math.min(...cells.map(({ x }) => x))).toBe(0);
});

test('a throw is played event by event, back as well as forward; then the boss is met', async () => {
  // From 2 a throw of 3 leads to 5, and the event there sends the figure back to the boss on 3.
  const events = { 5: T.Backward, 3: T.AttackBoss };
  ruins.updateChess(board(2, events));
  const view = open();
  send.mockResolvedValue({
    diceNums: [3],
    walkInfos: [
      { endCode: 5, result: '{}', chessInfo: board(5, { 3: T.AttackBoss }) },
      { endCode: 3, result: '{}', chessInfo: board(3, { 3: T.AttackBoss }) },
    ],
  });
  tap(view.btn_roll);
  await wait(500);
  // The faces of the dice are still up after half a second: the button is locked, and the boss has
  // to wait for the end of the walk.
  expect([view.btn_roll.enabled, battles]).toEqual([false, []]);
  // Three steps there and two back: around the board it would take a quarter of a minute.
  await wait(3000);
  // Backward is called out; the boss is not among the kinds that have a call.
  expect(toast.mock.calls).toEqual([['后退']]);
  expect([view.btn_roll.enabled, ruins.chessInfo?.cMapCode]).toEqual([true, 3]);
  expect(battles.map(({ params }) => params)).toEqual([{ mapCode: 3 }]);

  // Who has lost may first get stronger.
  battles[0].doneCB({ cbRet: { chessInfo: board(3, events) } });
  // The boss is still on the board after the defeat, but metBoss holds 3, so drawing again must
  // not ask for a second fight.
  view.updateView();
  expect(battles).toHaveLength(1);
  view.hide();
});

test('a visit that ends early has missed nothing', async () => {
  ruins.updateChess(board(1));
  const view = open();
  send.mockResolvedValue({ clientReward: {}, chessInfo: board(40) });
  view.updateView({ clientReward: {} as never, chessInfo: board(40) });
  await wait(300);
  // Of the 39 steps to 40 only a few fit into 300 ms, so the proxy still has the old board; hiding
  // the view then stores the new one.
  expect(ruins.chessInfo?.cMapCode).toBe(1);
  view.hide();
  expect(ruins.chessInfo?.cMapCode).toBe(40);
});

test('an answer that comes after the player has left still counts', async () => {
  ruins.updateChess(board(1));
  const view = open();
  let answer!: (reply: object) => void;
  send.mockReturnValue(new Promise(resolve => (answer = resolve)));
  tap(view.btn_roll);
  // Hidden before the answer, so no show has begun and onDestroy has no outcome to store. The
  // board must come from #throw, which takes it from the last entry of walkInfos.
  view.hide();
  answer({ diceNums: [3], walkInfos: [{ endCode: 4, chessInfo: board(4) }] });
  await settle(0);
  expect(ruins.chessInfo?.cMapCode).toBe(4);
});

test('the ruins ask for their board when the login brought none', async () => {
  send.mockResolvedValue({ chessInfo: board(7, { 9: T.Box }) });
  const view = open();
  await settle(0);
  // The figure and the box on cell 9.
  expect(view.gp_event.children).toHaveLength(2);
  view.hide();
});

test('ten throws that brought nothing give the buttons back', async () => {
  ruins.updateChess(board(1));
  const view = open();
  view.updateView({ clientReward: { rewards: [], heros: [] } as never, chessInfo: board(2) });
  // Checked without waiting: the lock is set before updateView returns.
  expect(view.btn_roll.enabled).toBe(false);
  // One step of 100 ms is enough here, as empty rewards open no panel that somebody would have to
  // close.
  await wait(500);
  expect([view.btn_roll.enabled, ruins.chessInfo?.cMapCode]).toEqual([true, 2]);
  view.hide();
});
