import type { WeeklySchedule } from '../../app/WeeklySchedule.ts';
import type { ClockTime } from '../../data/calendar.ts';
import type { Constants } from '../../data/constants.ts';
import { GuildWarStatus } from '../../data/enums/guild.ts';

const S = GuildWarStatus;
const MIDNIGHT: ClockTime = [24, 0];
const WORKDAYS = [1, 2, 3, 4, 5, 6];
const SUNDAY = 7;

/** Guilds enrol on one day of the first week, and fight on the days after it. */
export type Timetable = Constants['GuildWarDt'];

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
