import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { serverClock } from '../../data/calendar.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { startShell } from '../../app/testing.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { EBattleResult } from '../../data/enums/battle.ts';
import { TeamArenaStatus as S } from '../../data/enums/pvp.ts';
import type { TATeamInfoVO } from '../../data/vo/contests.ts';
import { clock } from '../../engine/clock.ts';
import { Notification } from '../../engine/mvc.ts';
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
  // The same day of the other week.
  setTime('02 12:00');
  NoticeManager.updateNotice(NT.TEAM_ARENA_VOTE);
  expect(NoticeManager.isNoticeShow(NT.TEAM_ARENA_VOTE)).toBe(false);
  setTime('08 12:00');
  expect(arena.checkVotable()).toBe(false);
  setTime('09 12:00');
  NoticeManager.updateNotice(NT.TEAM_ARENA_VOTE);
  expect([arena.checkVotable(), NoticeManager.isNoticeShow(NT.TEAM_ARENA_VOTE)]).toEqual([true, true]);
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
