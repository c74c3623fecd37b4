import type { WeeklySchedule } from '../../app/WeeklySchedule.ts';
import { GuildWarStatus } from '../../data/enums/guild.ts';

const S = GuildWarStatus;
const MIDNIGHT: Time = [24, 0];
const WORKDAYS = [1, 2, 3, 4, 5, 6];
const SUNDAY = 7;

type Time = readonly [hour: number, minute: number];

/** Guilds enrol on one day of the first week, and fight on the days after it. */
export type Timetable = readonly [
  enrolment: readonly [weekday: number, begin: Time, end: Time],
  battles: readonly [days: number, adjustBegin: Time, adjustEnd: Time, battleBegin: Time, battleEnd: Time],
  enrolsInEvenWeeks: number,
];

/** The first status that holds at a moment counts. */
export function fillSchedule(
  schedule: WeeklySchedule<GuildWarStatus>,
  [
    [enrolment, begin, end],
    [days, adjustBegin, adjustEnd, battleBegin, battleEnd],
    enrolsInEvenWeeks,
  ]: Timetable,
): void {
  const isOdd = !enrolsInEvenWeeks;
  schedule.addSchedule(S.Enroll, enrolment, [begin, end], isOdd);
  schedule.addSchedule(S.Wait, enrolment, [end, MIDNIGHT], isOdd);
  schedule.addSchedule(S.Close, WORKDAYS, [[0, 0], MIDNIGHT], isOdd);
  const battleDays = Array.from({ length: days }, (_, day) => ((enrolment + day) % 7) + 1);
  schedule.addSchedule(S.Adjust, battleDays, [adjustBegin, adjustEnd], !isOdd);
  schedule.addSchedule(S.WaitBattle, battleDays, [adjustEnd, battleBegin], !isOdd);
  schedule.addSchedule(S.Battle, battleDays, [battleBegin, battleEnd], !isOdd);
  schedule.addSchedule(S.BattleEnd, battleDays, [battleEnd, MIDNIGHT], !isOdd);
  schedule.addSchedule(S.Close, SUNDAY, [[0, 0], MIDNIGHT], !isOdd);
}
