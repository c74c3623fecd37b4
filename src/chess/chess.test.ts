import { beforeEach, expect, test, vi } from 'vitest';
import '../gen/widgets.ts';
import { facade } from '../app/AppFacade.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { MainJumpConfig } from '../app/MainJumpConfig.ts';
import { startShell } from '../app/testing.ts';
import { Utils } from '../app/Utils.ts';
import { Config } from '../data/Config.ts';
import { EWchessRoomStatus } from '../data/enums/chess.ts';
import { clock } from '../engine/clock.ts';
import { stage } from '../engine/display/Stage.ts';
import { advance, settle, tap } from '../engine/testing.ts';
import type { Button } from '../engine/ui/Button.ts';
import { loadGenerated } from '../../tools/generated.ts';
import { tables } from '../../sample/tables/index.ts';
import { serverClock } from '../data/calendar.ts';
import type { BaseItemForChess } from './icons.ts';
import { incomeOf } from './tips.ts';
import type { ZzqAchievementGet } from './trophies.ts';
import type { ZzqAchievementReward } from './ZzqAchievement.ts';
import { ZzqMediator } from './ZzqMediator.ts';
import { ZzqProcessor, ZzqPy } from './ZzqPy.ts';

loadGenerated();
Object.assign(Config.pack, tables);
const med = (GameMVC.zzqMed = new ZzqMediator());
facade().registerMediator(med);
ZzqProcessor.registerAll();

const KNIGHT = 40_001_003;
const ELF = 40_003_003;
const player = (uuid: string, more: object = {}) => ({
  uuid,
  name: uuid,
  level: 3,
  life: 100,
  gold: 25,
  dt: 0,
  winNum: 2,
  loseNum: 1,
  winLoseStreak: 10_002,
  battleRecordList: [],
  ...more,
});
const room = (status: number) => ({
  id: 7,
  status,
  dt: 100,
  sysDt: 112,
  uuid: 'me',
  leader: 'me',
  players: [player('me'), player('you', { life: 1003 })],
  opponentList: [{ attackUuid: 'me', defenceUuid: 'you' }],
});
const heroes = [
  { uuid: 'a', code: KNIGHT, pos: 1, skillList: [] },
  { uuid: 'b', code: ELF, pos: 9, skillList: [] },
];

const sent: [message: string, body: object][] = [];
const replies: Record<string, object | undefined> = {};

beforeEach(() => {
  startShell();
  sent.length = 0;
  Object.assign(replies, {
    GetWchessRoomInfo: { info: room(EWchessRoomStatus.Handle) },
    GetHeroList: { heroList: heroes, cards: [] },
  });
  vi.spyOn(Utils.Socket, 'send').mockImplementation((async (_pkg: string, message: string, body: object) => {
    sent.push([message, body]);
    return replies[message];
  }) as never);
  vi.spyOn(Utils.DragonBoneTools, 'playOnce').mockResolvedValue();
  vi.spyOn(Utils.DragonBoneTools, 'create').mockImplementation(() => {});
  GameMVC.playerPy = { playerInfoVO: { level: 20, playerVip: { vipLevel: 0 } } } as never;
  GameMVC.fightPy = { isInFight: false, respBattleResultP: vi.fn() } as never;
  GameMVC.zzqPy = new ZzqPy();
  Object.assign(GameMVC.zzqPy.CONFIG, { OPPERA_TM: 30, BATTLE_TM: 20 });
  serverClock.offset = 112_000 - clock.now();
});

async function openBoard() {
  GameMVC.zzqPy.updateZzqRoomInfo(room(EWchessRoomStatus.Handle) as never);
  med.showSubView(ZzqMediator.SV.CHESS_MAIN);
  await settle(100);
  await settle(1000);
  return med.chessRootView!;
}

test('heroes are dragged to places that are open; a short touch opens them', async () => {
  const board = await openBoard();
  const show = vi.spyOn(facade(), 'showSubView');
  const touch = (type: 'begin' | 'move' | 'end' | 'cancel', x: number, y: number) => {
    const at = board.gp_heroList.localToStage(x, y);
    stage.touch(type, at.x, at.y);
  };
  const drag = (from: [number, number], to: [number, number], ms: number) => {
    stage.layOutNow();
    touch('begin', ...from);
    advance(ms);
    touch('move', ...to);
    touch('end', ...to);
  };
  const [first, second, locked, bench] = [
    [150, 60],
    [250, 60],
    [150, 170],
    [50, 340],
  ] as [number, number][];
  drag(bench!, second!, 300);
  expect(sent.at(-1)).toEqual(['ChangeFormation', { oPos: 9, tPos: 2 }]);
  // Refused: the heroes stand again where the server knows them.
  await settle();
  const codes = () =>
    board.gp_heroList.children.flatMap(icon => {
      const { code, x } = icon as BaseItemForChess;
      return code ? [[code, x]] : [];
    });
  expect(codes()).toContainEqual([ELF, 5]);
  const before = sent.length;
  drag(first!, locked!, 300);
  expect(sent).toHaveLength(before);
  touch('begin', ...first!);
  advance(300);
  touch('move', ...locked!);
  touch('cancel', ...locked!);
  expect(codes()).toContainEqual([KNIGHT, 105]);
  drag(first!, first!, 100);
  expect(show).toHaveBeenCalledWith('ZzqMediator', 'DETAIL', { vo: GameMVC.zzqPy.curHeroList[0] });
});

test('a phase counts from its beginning, however often the room is told', async () => {
  const board = await openBoard();
  sent.length = 0;
  for (let i = 0; i < 3; i++)
    facade().sendNotification('wchess.WchessRoomInfoP', { info: room(EWchessRoomStatus.Handle) });
  expect(sent).toEqual([]);
  // 12 of the 30 seconds had passed when the room was told first.
  expect(Number(board.blb_tips.text.split('\n')[1])).toBeLessThanOrEqual(17);
  expect(board.lb_next.text).toBe('you');
  expect(GameMVC.zzqPy.getPlayerInfoByUuid('you')!.life).toBe(-3);
});

test('a purchase knows what it merges, and a refused one changes nothing', async () => {
  const { zzqPy } = GameMVC;
  const next = Config.chessHero()[KNIGHT]!.nextCode;
  zzqPy.updateHeroList(
    [KNIGHT, KNIGHT, next].map((code, i) => ({ uuid: `${i}`, code, pos: i + 1 })) as never,
  );
  expect(await zzqPy.BuyCard({ pos: 2, code: KNIGHT })).toBe(false);
  expect([zzqPy.effectList1.length, zzqPy.effectList2.length]).toEqual([2, 1]);
  expect(zzqPy.curHeroList).toHaveLength(3);
  await zzqPy.ChangeFormation(5, 5);
  expect(sent.map(([message]) => message)).toEqual(['BuyCard']);
});

test('income is what the rules of the tables say', () => {
  GameMVC.zzqPy.updateZzqRoomInfo(room(EWchessRoomStatus.Handle) as never);
  const { curPlayer } = GameMVC.zzqPy;
  expect(incomeOf(curPlayer!)).toEqual({ base: 6, interest: 2, win: 1, isWon: true, streak: 0 });
  curPlayer!.winLoseStreak = 20_005;
  curPlayer!.gold = 400;
  expect(incomeOf(curPlayer!)).toMatchObject({ interest: 5, isWon: false, streak: 2 });
});

test('a new round takes the place of the battle that still runs', async () => {
  await openBoard();
  const told: string[] = [];
  let request: { doneCB: () => void } | undefined;
  vi.spyOn(facade(), 'sendNotification').mockImplementation((name, body) => {
    told.push(name);
    request = body as typeof request;
  });
  const queueExceExitCB = vi.fn();
  GameMVC.fightPy = {
    isInFight: true,
    fightType: 23,
    respBattleResultP: vi.fn(),
    queueExceExitCB,
  } as never;
  GameMVC.zzqPy.takeBattle({ result: 1, teams: [], entityResults: [] });
  expect(told).toEqual([CN.FIGHT_SKIP_FIGHT]);
  advance(600);
  expect(told).toEqual([CN.FIGHT_SKIP_FIGHT, CN.FIGHT_REQ_ANY_FIGHT]);
  // What else waited for the battle's end goes on.
  request!.doneCB();
  expect(queueExceExitCB).toHaveBeenCalledTimes(1);
  // One that was asked for again goes to the battle that waits for it.
  GameMVC.zzqPy.takeBattle({ result: 1, teams: [], entityResults: [], isSelf: true });
  expect(GameMVC.fightPy.respBattleResultP).toHaveBeenCalledTimes(1);
});

test('the red dot follows the level, the age and what is taken', () => {
  const { zzqPy } = GameMVC;
  zzqPy.setRewardLevel(2);
  expect(zzqPy.checkAchieveLevel()).toBe(true);
  zzqPy.updateRewardReceivedList([{ level: 2 }, { level: 1 }]);
  expect([zzqPy.rewardGetList, zzqPy.checkAchieveLevel()]).toEqual([[1, 2], false]);
  zzqPy.setRewardLevel(8);
  GameMVC.playerPy.playerInfoVO.level = 1;
  expect(zzqPy.checkAchieveLevel()).toBe(false);
});

test('auto-chess is open where the channel has switched it on', async () => {
  const asksForRoom = async (isOn: boolean) => {
    sent.length = 0;
    replies.GetWchessRoomInfo = undefined;
    vi.spyOn(Utils.SDKMgr, 'getPerformConfig').mockImplementation(id => id === 9 && isOn);
    MainJumpConfig.jumpTo('ZZQ');
    await settle();
    return sent.some(([message]) => message === 'GetWchessRoomInfo');
  };
  expect([await asksForRoom(false), await asksForRoom(true)]).toEqual([false, true]);
});

test('a tap claims a reward once, however often the list was drawn', async () => {
  replies.GetAchieveRewards = { clientReward: {} };
  replies.GetAchieveLevel = { level: 1, received: [] };
  med.showSubView(ZzqMediator.SV.ACHIEVEMENTREWARD, { info: { level: 1 } });
  await settle(100);
  await settle(1000);
  for (let times = 0; times < 3; times++) med.updateView(ZzqMediator.SV.ACHIEVEMENTREWARD);
  const panel = med.getSubView<ZzqAchievementReward>(ZzqMediator.SV.ACHIEVEMENTREWARD)!;
  const [row] = panel.list_cup.children as unknown as { btn_get: Button }[];
  tap(row!.btn_get);
  await settle();
  expect(sent.filter(([message]) => message === 'GetAchieveRewards')).toHaveLength(1);
});

test.each([5, 12])('%i trophies that are won at once have a place on the screen', async count => {
  const allTask = Array.from({ length: count }, (_, index) => ({ code: index + 1, key: 1, isTarget: true }));
  med.showSubView(ZzqMediator.SV.GETACHIEVEMENT, { info: { allTask } });
  await settle(100);
  await settle(1000);
  const { gp_reward0, gp_reward1 } = med.getSubView<ZzqAchievementGet>(ZzqMediator.SV.GETACHIEVEMENT)!;
  expect([gp_reward0.numChildren, gp_reward1.numChildren]).toEqual([5, count - 5]);
  for (const row of [gp_reward0, gp_reward1]) expect(row.localToStage(0, 0).x).toBeGreaterThan(0);
});
