import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { serverClock } from '../../data/calendar.ts';
import { facade } from '../../app/AppFacade.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { startShell } from '../../app/testing.ts';
import { ComponentUtils } from '../../app/touch.ts';
import { Utils } from '../../app/Utils.ts';
import { viewStack } from '../../app/viewStack.ts';
import { Config } from '../../data/Config.ts';
import { EBattleResult } from '../../data/enums/battle.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { TeamArenaStatus as S } from '../../data/enums/pvp.ts';
import type { TATeamInfoVO } from '../../data/vo/contests.ts';
import { clock } from '../../engine/clock.ts';
import { Notification } from '../../engine/mvc.ts';
import { settle, tap, texts } from '../../engine/testing.ts';
import { playGame } from '../../../sample/playGame.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { BattleZoneArenaMediator } from './BattleZoneArenaMediator.ts';
import { BattleZoneArenaPy } from './BattleZoneArenaPy.ts';
import { arrange } from './bracket.ts';

loadGenerated();

const SUNDAYS = [[7, [10, 0], [22, 0]], [2, [0, 0], [11, 0], [12, 0]], 0];
const WEDNESDAYS = [[3, [0, 0], [22, 0]], [2, [8, 0], [11, 0], [12, 0]], 1];

/** Monday, 1 January 2024, began an odd week. */
const setTime = (text: string) => (serverClock.offset = Date.parse(`2024-01-${text}:00+08:00`) - clock.now());

const replies: Record<string, (body: any) => object> = {};
let arena: BattleZoneArenaPy;

function open(times = SUNDAYS, singleSign = false): void {
  Config.pack['t_const'] = { EliminateTeamArenaDt: { constValue: JSON.stringify(times) } };
  GameMVC.loginPy = { loginGameVO: { singleSign }, isSelf: (id: number) => id === 1 } as never;
  arena = new BattleZoneArenaPy();
  arena.initSchedule();
}

beforeEach(() => {
  vi.restoreAllMocks();
  startShell();
  vi.spyOn(Utils.UnlockMgr, 'checkPass').mockReturnValue({ allow: true } as never);
  vi.spyOn(Utils.Socket, 'send').mockImplementation((async (
    _package: string,
    message: string,
    body: object,
  ) => replies[message]?.(body)) as never);
});

test('two weeks: teams enrol, are matched, and fight in brackets', () => {
  const cases: [times: typeof SUNDAYS, time: string, status: number][] = [
    [SUNDAYS, '03 12:00', S.Close],
    [SUNDAYS, '07 09:59', S.Close],
    [SUNDAYS, '07 10:00', S.Enroll],
    [SUNDAYS, '07 22:00', S.Wait],
    [SUNDAYS, '08 10:59', S.MatchAdjust],
    [SUNDAYS, '08 11:00', S.MatchWaitBattle],
    [SUNDAYS, '08 23:59', S.MatchBattle],
    [SUNDAYS, '09 00:00', S.Adjust],
    [SUNDAYS, '09 12:00', S.Battle],
    [SUNDAYS, '10 12:00', S.Close],
    [WEDNESDAYS, '04 12:00', S.MatchBattle],
    [WEDNESDAYS, '05 07:59', S.Close],
    [WEDNESDAYS, '10 12:00', S.Enroll],
    [WEDNESDAYS, '11 12:00', S.Close],
  ];
  for (const [times, time, status] of cases) {
    open(times);
    setTime(time);
    expect([time, arena.getTeamArenaStatus()]).toEqual([time, status]);
  }
  open(SUNDAYS, true);
  setTime('07 12:00');
  expect(arena.getOpenInfo()).toMatchObject({ isOpen: false, remainingTime: 0 });
});

test.each([
  [SUNDAYS, '01 12:00', '07 10:00'],
  [SUNDAYS, '10 12:00', '21 10:00'],
  [WEDNESDAYS, '05 07:00', '05 08:00'],
  [SUNDAYS, '08 11:30', '08 12:00'],
])('the arena tells until when it is closed, or in a phase', (times, now, change) => {
  open(times);
  setTime(now);
  const seconds = (text: string) => Date.parse(`2024-01-${text}:00Z`) / 1000;
  expect(arena.getOpenInfo().remainingTime).toBe(seconds(change) - seconds(now));
});

test('a player who unlocks the arena while playing can enter it at once', () => {
  open();
  setTime('08 12:00');
  GameMVC.battleZoneArenaPy = new BattleZoneArenaPy();
  const unlocked = vi.spyOn(Utils.UnlockMgr, 'checkPass').mockReturnValue({ allow: false } as never);
  new BattleZoneArenaMediator().handleNotification(new Notification(CN.LOGIN_FINAL_DONE));
  unlocked.mockReturnValue({ allow: true } as never);
  expect(GameMVC.battleZoneArenaPy.getOpenInfo().isOpen).toBe(true);
});

test('everybody bets once, on the first day of the brackets', () => {
  open();
  setTime('08 12:00');
  expect(arena.checkVotable()).toBe(false);
  setTime('09 12:00');
  expect(arena.checkVotable()).toBe(true);
  arena.updateArenaInfo({ voteTeamId: 7 });
  expect(arena.checkVotable()).toBe(false);
});

const { EBattleResultWin: WIN, EBattleResultLose: LOSE } = EBattleResult;

test('the results of the matching day come in one by one, on all pages, and no list runs ahead', async () => {
  const records = [1, 2, 3, 4, 5].map(index => ({
    challengerTeamId: 1,
    teamId: index + 1,
    result: index % 2 ? WIN : LOSE,
  }));
  const pages: number[] = [];
  replies['GetAllBattleRecord'] = ({ index }) => {
    pages.push(index);
    return { records: records.slice(index * 2, index * 2 + 2), total: records.length };
  };
  replies['GetBattleRecord'] = () => ({ records });
  open();
  setTime('08 12:00');
  await arena.fetchAllRecord();
  await arena.fetchAllRecord();
  expect(pages).toEqual([0, 1, 2]);
  expect(arena.matchDay!.known).toEqual([]);
  serverClock.offset += 3000;
  expect(arena.matchDay!.known).toEqual(records.slice(0, 3));
  expect(await arena.GetBattleRecord(1)).toHaveLength(3);
  expect(await arena.GetBattleRecord(6)).toHaveLength(0);
  serverClock.offset += 60_000;
  expect(await arena.GetBattleRecord(1)).toHaveLength(5);
});

test('a bracket puts each winner behind the own pair, also while another pair has not fought', () => {
  const group = (...ranks: number[]) => ranks.map((rank, index) => ({ rank, name: 'abcd'[index] })) as never;
  const told = (teams: TATeamInfoVO[]) =>
    arrange(teams).map(({ info, hasWon }) => `${(info as any)?.name ?? ''}${hasWon ?? ''}`);
  expect(told(group(1, 4, 3, 2))).toEqual(['atrue', 'bfalse', 'cfalse', 'dtrue', 'atrue', 'dfalse', 'a']);
  expect(told(group(5, 5, 3, 2))).toEqual(['a', 'b', 'cfalse', 'dtrue', '', 'd', '']);
  expect(told(group(1, 2))).toEqual(['atrue', 'bfalse', '', '', 'a', '', '']);
});

test('whoever begins a new team has to enrol again', () => {
  open();
  const team = (id: number) => ({ id, leader: 1, members: [] }) as never;
  arena.updateArenaInfo({ teamInfo: { team: team(5), enrolled: true, winNum: 3 } as never, voteTeamId: 7 });
  arena.updateTeam(team(5));
  expect(arena.isEnrolled()).toBe(true);
  arena.updateTeam(team(6));
  expect([arena.isEnrolled(), arena.amILeader()]).toEqual([false, true]);
  expect(arena.arenaInfo).toMatchObject({ voteTeamId: 7, teamInfo: { winNum: 0 } });
});

test('a refused request leaves the team as it was', async () => {
  open();
  arena.updateTeam({ id: 5, leader: 1, members: [{ baseInfo: { playerId: 1 } }] });
  replies['QuitTeam'] = () => undefined as never;
  expect([await arena.Quit(), arena.isInTeam(), arena.amILeader()]).toEqual([false, true, true]);
});

test('where teams would meet stands that there are none, and the groups of a new day come however late it is told', async () => {
  vi.restoreAllMocks();
  const game = await playGame();
  vi.spyOn(GameMVC.battleZoneArenaPy, 'getTeamArenaStatus').mockReturnValue(S.Adjust);
  const shown = async () => texts(await game.open('BattleZoneArenaMediator', 'MAIN'));
  expect(await shown()).toContain('本轮还没有分组');
  // From a Monday to the first day of the brackets.
  clock.sleep(8 * 86_400_000);
  await settle(1000);
  expect(await shown()).toContain('押注');
  facade().sendNotification(CN.GENERAL_PASS_DAY);
  await settle(1000);
  expect(await shown()).toContain('押注');
});

test('after lost connections one reminder to enrol is there, not one for each', async () => {
  vi.restoreAllMocks();
  const game = await playGame(player => (player.level = 60));
  const enrolment = { status: S.Enroll, remainingTime: 3600, isOpen: true };
  vi.spyOn(GameMVC.battleZoneArenaPy, 'getOpenInfo').mockReturnValue(enrolment as never);
  vi.spyOn(GameMVC.battleZoneArenaPy, 'isEnrolled').mockReturnValue(false);
  for (let times = 0; times < 2; times++) {
    await game.disconnect();
    await settle(3000);
  }
  const isReminder = (name: string) => name === 'BattleZoneEnrollSkin';
  expect(viewStack.current().panelLayer.filter(isReminder)).toHaveLength(1);
  // It ends with the enrolment, also if the phone slept meanwhile.
  clock.sleep(3_600_000);
  await settle(1000);
  expect(viewStack.current().panelLayer.filter(isReminder)).toEqual([]);
});

test('teams of the arena are found by ids of any length, those of the expedition by what 32 bits hold', async () => {
  vi.restoreAllMocks();
  const game = await playGame();
  const { battleZoneArenaPy, teamExpePy } = GameMVC;
  for (const store of [battleZoneArenaPy, teamExpePy])
    for (const text of ['4294967295', '4294967296', '99999999999999999999']) await store.Search(text);
  expect(game.sent).toEqual([
    ['teamArena.SearchTeam', { id: 4_294_967_295 }],
    ['teamArena.SearchTeam', { id: 4_294_967_296 }],
    ['teamExpedition.SearchTeam', { id: 4_294_967_295 }],
  ]);
});

test('friends invited into a team that was left are free for the next one, also if the answer was lost', async () => {
  vi.restoreAllMocks();
  const game = await playGame(player => (player.level = 60));
  const { battleZoneArenaPy, friendPy } = GameMVC;
  await battleZoneArenaPy.Create('守夜人');
  friendPy.addInviteHistory(MODULE.TeamArena, 7);
  await battleZoneArenaPy.GetBattleZoneArenaInfo();
  expect(friendPy.getInviteHistory(MODULE.TeamArena)).toEqual([7]);
  game.holdReplies();
  void battleZoneArenaPy.Quit();
  await game.disconnect();
  await settle(3000);
  expect(battleZoneArenaPy.isInTeam()).toBe(false);
  expect(friendPy.getInviteHistory(MODULE.TeamArena)).toEqual([]);
});

test('the call to enrol ends with the enrolment, also for who stays in the city', async () => {
  vi.restoreAllMocks();
  await playGame(player => (player.level = 60));
  const { battleZoneArenaPy } = GameMVC;
  vi.spyOn(battleZoneArenaPy, 'isEnrolled').mockReturnValue(false);
  const status = vi.spyOn(battleZoneArenaPy, 'getTeamArenaStatus');
  const isCalled = async (phase: S) => {
    status.mockReturnValue(phase);
    await settle(16_000);
    return NoticeManager.isNoticeShow(NT.TEAM_ARENA_ENROLL);
  };
  expect([await isCalled(S.Enroll), await isCalled(S.Wait)]).toEqual([true, false]);
});

test('the panel of a new team, or the hall after one was left, does not follow the player elsewhere', async () => {
  vi.restoreAllMocks();
  const game = await playGame(player => (player.level = 60));
  vi.spyOn(GameMVC.battleZoneArenaPy, 'getTeamArenaStatus').mockReturnValue(S.Enroll);
  vi.spyOn(GameMVC.battleZoneArenaPy, 'isEnrolled').mockReturnValue(true);
  const { battleZoneArenaPy } = GameMVC;
  if (battleZoneArenaPy.isInTeam()) await battleZoneArenaPy.Quit();
  const openAfter = async (ask: () => void, stays: boolean) => {
    const answer = game.holdReplies();
    ask();
    if (!stays) MainJumpConfig.jumpTo('GUAJI');
    await answer();
    await settle(1000);
    const shown = viewStack.current().panelLayer.filter(name => name.startsWith('CommonJiJie'));
    await game.clear();
    MainJumpConfig.jumpTo('CITY');
    await settle(1000);
    return shown;
  };
  for (const stays of [true, false]) {
    const hall = await game.open('BattleZoneArenaMediator', 'JIJIE_CENTER');
    hall.showCreatePanel();
    await settle(600);
    const create = () => tap(ComponentUtils.getComponentByName('CommonJiJieTeamCreatePanelSkin#btn_create')!);
    expect(await openAfter(create, stays)).toEqual(stays ? ['CommonJiJieMyTeamPanelSkin'] : []);
    const own = await game.open('BattleZoneArenaMediator', 'JIJIE_MY_TEAM');
    expect(await openAfter(() => tap(own.btn_disband), stays)).toEqual(
      stays ? ['CommonJiJieCenterPanelSkin'] : [],
    );
  }
});
