import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { facade, notify } from '../../app/AppFacade.ts';
import { CN } from '../../app/CN.ts';
import { serverClock } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { startShell } from '../../app/testing.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { GuildWarStatus as S } from '../../data/enums/guild.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { clock } from '../../engine/clock.ts';
import { advance, settle, tap, texts } from '../../engine/testing.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import type { GuildWarMainView } from './GuildWarMainView.ts';
import { GuildWarMediator } from './GuildWarMediator.ts';
import { GuildWarPy } from './GuildWarPy.ts';

loadGenerated();

const ME = 1;
const [WIN, LOSE, DRAW] = [1, 2, 3];

const member = (playerId: number) => ({
  baseInfo: { playerId, name: `P${playerId}`, fightCap: playerId },
  heroList: [],
});
const guild = (name: string, ...routes: number[][]) => ({
  guild: { id: 7, name, avatar: '', level: 3 },
  routes: routes.map((ids, index) => ({ index: index + 1, entities: ids.map(member) })),
  enrolled: true,
  selfEnrolled: true,
});
const own = guild('我们', [ME, 2], [3, 4], [5]);
const other = guild('他们', [11, 12], [13, 14], [15]);
const fight = (challenger: number, beChallenger: number, result: number, round = 1) => ({
  challenger,
  beChallenger,
  result,
  round,
});
const routes = (...all: ReturnType<typeof fight>[][]) => all.map(records => ({ records }));

let replies: Record<string, unknown>;
let asked: string[];
let store: GuildWarPy;

/** Weeks: 1 January 2024 is the Monday of an odd one. */
const setClock = (day: number, hour: number, minute = 0, second = 0) => {
  serverClock.offset = Date.UTC(2024, 0, day, hour - 8, minute, second) - clock.now();
};

beforeEach(() => {
  vi.restoreAllMocks();
  startShell();
  const constants = {
    // Enrolment on the Sunday of an odd week, then six days of battle.
    GuildWarDt: '[[7,[8,0],[23,30]],[6,[9,0],[12,0],[13,0],[21,0]],0]',
    GuildWarEnrollLimit: '30',
    GuildWarRouteLimit: '2',
    GuildWarDailyRewards: '[]',
  };
  Object.assign(Config.pack, {
    t_const: Object.fromEntries(
      Object.entries(constants).map(([name, constValue]) => [name, { constValue }]),
    ),
    t_unlock: {},
  });
  vi.spyOn(Utils.DragonBoneTools, 'playOnce').mockResolvedValue();
  [replies, asked] = [{}, []];
  vi.spyOn(Utils.Socket, 'send').mockImplementation(async (_package: string, message: string) => {
    asked.push(message);
    return replies[message];
  });
  GameMVC.loginPy = { loginGameVO: { singleSign: false }, isSelf: (id: number) => id === ME } as never;
  GameMVC.playerPy = { playerInfoVO: { playerId: ME } } as never;
  GameMVC.fightPy = { isInFight: false } as never;
  GameMVC.guildPy = { isInGuild: () => true, isManager: false } as never;
  GameMVC.guajiMed = { guajiUI: {} } as never;
  store = GameMVC.guildWarPy = new GuildWarPy();
  facade().removeMediator(GuildWarMediator.N);
  facade().registerMediator((GameMVC.guildWarMed = new GuildWarMediator()));
  setClock(8, 10);
  store.initSchedule();
});

test.each([
  ['a weekday of the first week', 3, 12, 0, true, S.Close],
  ['the enrolment day', 7, 10, 0, false, S.Enroll],
  ['after the enrolment', 7, 23, 40, true, S.Wait],
  ['after a missed enrolment', 7, 23, 40, false, S.UnEnroll],
  ['before the first phase of a battle day', 8, 8, 0, true, S.Close],
  ['time to line up', 8, 10, 0, true, S.Adjust],
  ['a chance to join for the next day', 8, 10, 0, false, S.Enroll],
  ['the last minutes', 8, 12, 30, true, S.WaitBattle],
  ['the battle', 8, 13, 0, true, S.Battle],
  ['the evening', 8, 21, 0, true, S.BattleEnd],
  ['no next day to join for', 13, 10, 0, false, S.UnEnroll],
  ['the Sunday after', 14, 12, 0, true, S.Close],
])('%s', (_name, day, hour, minute, enrolled, status) => {
  setClock(day, hour, minute);
  store.selfInfo.enrolled = enrolled;
  expect(store.getGuildWarStatus()).toBe(status);
});

test('a server that stands alone has no war', () => {
  GameMVC.loginPy.loginGameVO.singleSign = true;
  store.initSchedule();
  expect([store.getOpenInfo().isOpen, store.nowEnrollable()]).toEqual([false, false]);
});

test('on the enrolment day the player is reminded once, but not on the screen of the war', () => {
  const show = vi.spyOn(GameMVC.guildWarMed, 'showSubView').mockReturnValue();
  setClock(7, 10);
  const before = { self: { ...own, enrolled: false, selfEnrolled: false } };
  store.updateInfo(before);
  store.updateInfo(before);
  expect(show.mock.calls).toEqual([[GuildWarMediator.SV.ENROLL]]);
  store.remindedDay = 0;
  vi.spyOn(GameMVC.guildWarMed, 'getSubView').mockReturnValue({} as never);
  store.updateInfo(before);
  expect(show).toHaveBeenCalledTimes(1);
});

test('in the evening the player is reminded once, whatever happens in the guild', () => {
  const show = vi.spyOn(GameMVC.guildWarMed, 'showSubView').mockReturnValue();
  const news = { self: { ...own, selfEnrolled: false } };
  for (const [day, minute] of [
    [8, 0],
    [8, 5],
    [9, 0],
  ] as const) {
    setClock(day, 21, minute);
    store.updateInfo(news);
    store.updateInfo(news);
  }
  expect(show).toHaveBeenCalledTimes(2);
});

test('who is there when the day of the last battles begins knows that the guild takes part', async () => {
  replies.GetGuildWarInfo = { self: own, opponent: other };
  for (const hour of [8, 9]) {
    setClock(13, hour);
    notify(CN.GAME_HEARTBEAT);
    await settle();
  }
  expect([asked, store.getGuildWarStatus()]).toEqual([['GetGuildWarInfo'], S.Adjust]);
});

test.each([
  [S.UnEnroll, '当前阶段不可报名'],
  [S.Close, '当前阶段不可进入'],
])('in status %i the way to the war ends with "%s"', (status, text) => {
  const told = vi.spyOn(Utils.MsgUtils, 'addMidMsg').mockReturnValue(undefined);
  vi.spyOn(store, 'getGuildWarStatus').mockReturnValue(status);
  expect(MainJumpConfig.jumpTo(MODULE.GuildWar)).toBe(false);
  expect(told.mock.calls).toEqual([[text]]);
});

test('what a member does leaves the opponent alone, and full routes take nobody', async () => {
  store.updateInfo({ self: own, opponent: other });
  replies.ChangeRoute = { self: guild('我们', [2], [3, 4], [5, ME]) };
  await store.ChangeRoute({ playerId: ME, index: 2 });
  expect(asked).toEqual([]);
  await store.ChangeRoute({ playerId: ME, index: 3 });
  expect([asked, store.getMyRoute(), store.opponentInfo?.guild.name]).toEqual([['ChangeRoute'], 3, '他们']);
});

test('whoever comes later sees the same moment of the battles', () => {
  store.updateInfo({ self: own, opponent: other });
  setClock(8, 13, 0, 30);
  const battles = [fight(ME, 11, WIN, 3), fight(ME, 12, LOSE, 5), fight(2, 12, WIN, 2)];
  store.updateBattleRecord(routes(battles));
  const { records } = store.recordController!.curBattleRecords[1];
  expect(records.length).toBe(1);
  advance(1900);
  expect(records.length).toBe(1);
  advance(200);
  expect([records.length, store.frontOf(1)]).toEqual([2, { self: 1, opp: 1 }]);
  advance(8000);
  expect([store.takerOf(1), store.recordController!.allOver]).toEqual(['self', true]);
});

test('a draw goes to the defenders, whichever guild that is', () => {
  setClock(8, 22);
  store.updateInfo({ self: own, opponent: other });
  store.updateBattleRecord(routes([fight(ME, 11, DRAW)]));
  expect(store.frontOf(1)).toEqual({ self: 1, opp: 2 });
  store.updateBattleRecord(routes([], [fight(13, 3, DRAW)]));
  expect(store.frontOf(2)).toEqual({ self: 2, opp: 1 });
});

test('whoever leaves the guild in the evening takes no victory along', () => {
  setClock(8, 22);
  store.updateInfo({ self: own, opponent: other });
  store.updateInfo({ self: guild('我们', [2], [3, 4], [5]), opponent: other });
  store.updateBattleRecord(routes([fight(ME, 11, WIN), fight(2, 12, WIN)]));
  expect(store.takerOf(1)).toBe('self');
  expect(store.duelOf(fight(ME, 11, WIN))).toMatchObject({
    self: { baseInfo: { name: 'P1' } },
    result: true,
  });
});

test('whoever enrols in the evening for the next day takes nothing from the result of this one', () => {
  setClock(8, 22);
  const info = { self: own, opponent: other };
  store.updateInfo(info);
  store.updateBattleRecord(routes([fight(ME, 11, WIN), fight(ME, 12, WIN)]));
  store.onWarGuildInfo(info);
  expect(store.takerOf(1)).toBe('self');
});

test('the battles of a day go with it', () => {
  setClock(8, 14);
  const info = { self: own, opponent: other };
  store.onWarGuildInfo(info);
  store.updateBattleRecord(routes([fight(ME, 11, WIN, 9999)]));
  store.onWarGuildInfo(info);
  expect(store.recordController).toBeDefined();
  setClock(9, 10);
  store.updateInfo(info);
  expect(store.recordController).toBeUndefined();
});

test('whoever waits on the field sees the battles begin, though nothing is told', async () => {
  setClock(8, 12, 59, 58);
  replies.GetGuildWarInfo = { self: own, opponent: other };
  replies.GetBattleRecord = { records: routes([fight(ME, 11, WIN)]) };
  facade().showSubView('GuildWarMediator', 'MAIN');
  await settle(100);
  expect(store.recordController).toBeUndefined();
  await settle(4000);
  expect(store.recordController).toBeDefined();
});

test('the screen follows the battles to the result', async () => {
  setClock(8, 13);
  replies.GetGuildWarInfo = { self: own, opponent: other };
  replies.GetBattleRecord = {
    records: routes(
      [fight(ME, 11, WIN, 5), fight(ME, 12, WIN, 5)],
      [fight(3, 13, LOSE, 1), fight(4, 13, LOSE, 1)],
      [fight(5, 15, WIN, 1)],
    ),
  };
  facade().showSubView('GuildWarMediator', 'MAIN');
  await settle(100);
  const view = GameMVC.guildWarMed.getSubView<GuildWarMainView>(GuildWarMediator.SV.MAIN)!;
  expect(asked).toEqual(['GetGuildWarInfo', 'GetBattleRecord']);
  await settle(6000);
  expect([view.front_2.blb_self.text, view.front_3.visible]).toEqual(['1', false]);
  expect(texts(view.gp_msg_score)).toEqual(['我方占领右路']);
  await settle(40_000);
  expect([view.self_2.pb_hp.visible, view.opp_1.pb_hp.visible]).toEqual([false, false]);
  expect(texts(view.gp_msg_result)).toContain('他们');
  tap(view.gp_msg_result);
  expect([view.gp_msg_result.visible, layers.mainLayer.contains(view)]).toEqual([false, true]);
});

test('in the evening each visit shows the result once, whatever happens in the guild', async () => {
  setClock(8, 21);
  replies.GetGuildWarInfo = { self: own, opponent: other };
  replies.GetBattleRecord = { records: routes([fight(ME, 11, WIN)]) };
  const visit = async () => {
    facade().showSubView('GuildWarMediator', 'MAIN');
    await settle(3000);
    return GameMVC.guildWarMed.getSubView<GuildWarMainView>(GuildWarMediator.SV.MAIN)!.gp_msg_result;
  };
  const result = await visit();
  expect(result.visible).toBe(true);
  tap(result);
  await store.GetGuildWarInfo();
  await settle(3000);
  expect(result.visible).toBe(false);
  GameMVC.guildWarMed.hideSubView(GuildWarMediator.SV.MAIN);
  await settle(1000);
  expect((await visit()).visible).toBe(true);
});
