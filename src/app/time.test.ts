/*
 * Checks how times are worded and when windows and modules open, by the server's clock in UTC+8.
 * `setTime` moves `serverClock.offset` so that the clock shows a given moment, and it stays there
 * until the next call. `at` gives the seconds that the schedules use, reading the same text as if
 * it were UTC. These lie eight hours ahead of the true moment, so the two must not be mixed.
 */
import { beforeEach, expect, test } from 'vitest';
import { clock } from '../engine/clock.ts';
import { serverClock, serverTime } from '../data/calendar.ts';
import { Config } from '../data/Config.ts';
import { GameMVC } from './GameMVC.ts';
import { startShell } from './testing.ts';
import { Utils } from './Utils.ts';

beforeEach(() => {
  startShell();
  serverClock.offset = 0;
});

/** Wall-clock seconds: those of UTC+8, whatever the device's zone is. */
const at = (text: string) => Date.parse(`${text}Z`) / 1000;

/** Lets the server's clock show this time. */
const setTime = (text: string) => (serverClock.offset = Date.parse(`${text}+08:00`) - clock.now());

test('spans are told in the largest unit that says something', () => {
  const timers = Utils.TimerManager;
  // Parts of a unit are mostly cut off: 5400 seconds offline are one hour, and 86,399.9 is still
  // 23:59:59. Half a minute offline, however, counts as a whole one. A full day offline is still
  // told as 24 hours, 25 hours as one day, and 2,595,600 seconds, which are 30 days and an hour,
  // as one month.
  const cases: [text: string, expected: string][] = [
    [timers.getFormatBySecond1(0), '00:00:00'],
    [timers.getFormatBySecond1(-5), '00:00:00'],
    [timers.getFormatBySecond1(86_399.9), '23:59:59'],
    [timers.getFormatBySecond1(2 * 86_400 + 3 * 3600 + 9), '2天03:00:09'],
    [timers.getFormatBySecond2(0), '0天0小时'],
    [timers.getFormatBySecond2(59), '小于1分钟'],
    [timers.getFormatBySecond2(3600), '1小时0分'],
    [timers.getFormatBySecond2(90_000), '1天1小时'],
    [timers.getOfflineDescBySecond(60), '离线：1分钟'],
    [timers.getOfflineDescBySecond(30), '离线：1分钟'],
    [timers.getOfflineDescBySecond(3600), '离线：1小时'],
    [timers.getOfflineDescBySecond(5400), '离线：1小时'],
    [timers.getOfflineDescBySecond(7200), '离线：2小时'],
    [timers.getOfflineDescBySecond(86_400), '离线：24小时'],
    [timers.getOfflineDescBySecond(90_000), '离线：1天'],
    [timers.getOfflineDescBySecond(2_595_600), '离线：1月'],
    [timers.getOfflineDescBySecond(-10), '在线'],
    [timers.getTimeLeftDescBySecond(0), '刚刚'],
    [timers.getTimeLeftDescBySecond(90), '1分钟前'],
    [timers.getTimeLeftDescBySecond(2_595_600), '1个月前'],
  ];
  for (const [text, expected] of cases) expect(text).toBe(expected);
});

test('weekly windows open and close on the minute, in their weeks', () => {
  const schedule = Utils.TimerManager.createWeeklySchedule<string>();
  // Day 7 is Sunday, and `[10]` without minutes means 10:00. The last argument picks the weeks:
  // true for odd ones, so A is open on 7 January but not on the 14th; false, as for B, for even
  // ones.
  schedule.addSchedule('A', 7, [[10], [21, 0]], true);
  schedule.addSchedule(
    'B',
    [1, 2, 3, 4, 5, 6],
    [
      [20, 0],
      [21, 0],
    ],
    false,
  );
  schedule.addSchedule('C', [3], [[23, 30], [24]]);
  // Overlaps the window before it under the same name; at 23:59:59 both are open, but C is listed
  // once. Hour 24 is the midnight that ends the day.
  schedule.addSchedule('C', [3], [[23, 0], [24]]);
  // The week from Monday, 1 January 2024, is odd; its Sunday belongs to it.
  const cases: [time: string, statuses: string[]][] = [
    ['2024-01-07T09:59:59', []],
    ['2024-01-07T12:00:00', ['A']],
    ['2024-01-01T20:30:00', []],
    ['2024-01-08T20:00:00', ['B']],
    ['2024-01-08T20:59:59', ['B']],
    ['2024-01-08T21:00:00', []],
    ['2024-01-14T12:00:00', []],
    ['2024-01-03T23:59:59', ['C']],
  ];
  for (const [time, statuses] of cases) {
    // Asked with a given time first, then by the server's clock; both ways must agree. A window
    // includes its first second and not its last: 20:00:00 is in, 21:00:00 is out. The time is in
    // the pair so that a failure names its case.
    expect([time, schedule.checkCurrentStatus(at(time))]).toEqual([time, statuses]);
    setTime(time);
    expect(schedule.checkCurrentStatus()).toEqual(statuses);
  }
  expect(schedule.getCurrentTimeInterval(at('2024-01-03T23:45:00')).endDt).toBe(at('2024-01-04T00:00:00'));
});

test("windows and days follow the server's clock in UTC+8", () => {
  const timers = Utils.TimerManager;
  setTime('2024-01-03T19:00:00');
  // From 19:00:00 to 23:59:59 there are 4 hours, 59 minutes and 59 seconds, or 17,999 seconds.
  expect(timers.getLeftTime([23, 59, 59])).toBe(4 * 3600 + 3599);
  expect(timers.getNextDayTime(serverTime()) - serverTime()).toBe(5 * 3600);
  const window = [
    [20, 0],
    [21, 30],
    [3, 7],
  ] as const;
  const openness = (time: string) => {
    setTime(time);
    const { isOpen, isWillOpenToday } = timers.checkIsOpen_FormatA(window);
    return [isOpen, isWillOpenToday];
  };
  expect(openness('2024-01-03T19:59:59')).toEqual([false, true]);
  expect(openness('2024-01-03T20:00:00')).toEqual([true, true]);
  // 3 January is a Wednesday, day 3 of the window. The second value looks at the weekday alone, so
  // it stays true after closing time.
  expect(openness('2024-01-03T21:30:00')).toEqual([false, true]);
  // This also leaves the clock on Thursday at 20:30, from where the next opening is sought below.
  expect(openness('2024-01-04T20:30:00')).toEqual([false, false]);
  // On Thursday the next one is Sunday's.
  const next = timers.checkIsOpen_FormatB(JSON.stringify([window]));
  expect(next).toEqual({
    isOpen: false,
    latestOpenDt: at('2024-01-07T20:00:00'),
    latestEndDt: at('2024-01-07T21:30:00'),
  });
});

test('a module of the third day opens at the hour at which its server began', () => {
  // The 2 is the number of full days after the server's opening: from 1 January, 10:00, two days
  // lead to 3 January, 10:00, not to midnight.
  Config.pack.t_unlock = { 7: { condition: '[9,2]' } };
  GameMVC.loginPy = {
    loginGameVO: { serverOpenDt: Date.parse('2024-01-01T10:00:00+08:00') / 1000 },
  } as never;
  GameMVC.playerPy = { playerInfoVO: { playerVip: {} } } as never;
  const isOpenAt = (time: string) => {
    setTime(time);
    return Utils.UnlockMgr.checkPass(7, false).allow;
  };
  expect(isOpenAt('2024-01-03T09:59:59')).toBe(false);
  expect(isOpenAt('2024-01-03T10:00:00')).toBe(true);
});
