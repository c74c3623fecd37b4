import { DAY, nextMidnight, nextMonth, serverTime, wallClock, weekdayOf } from '../data/calendar.ts';
import { recordOf } from './base/byCode.ts';
import type { ActivityVO } from './ActivityVO.ts';

type CyclicActivity = ActivityVO<[days?: number], { curCycle?: number }>;

/** When activities end, in server seconds; 0 as long as that is not known. */
export const ends = {
  list: (code: number): number => recordOf(code)?.endDt ?? 0,

  cycle(code: number): number {
    const activity = recordOf<CyclicActivity>(code);
    if (!activity?.data) return 0;
    const { startDt, content, data } = activity;
    const [days] = content;
    return days ? startDt + (data.curCycle || 1) * days * DAY : 0;
  },

  today: (): number => nextMidnight(serverTime()) - 1,

  day: (code: number): number => (recordOf(code)?.data ? ends.today() : 0),

  week(code: number): number {
    if (!recordOf(code)) return 0;
    return ends.today() + (7 - weekdayOf(wallClock())) * DAY;
  },

  month: (code: number): number => (recordOf(code) ? nextMonth(serverTime()) : 0),
};

/** The first day is 1; 0 before the start. */
export function getCurDay(activity: ActivityVO | undefined): number {
  const since = activity?.data ? serverTime() - activity.startDt : 0;
  return Math.max(0, Math.ceil(since / DAY));
}

export const getAllDayCount = (activity: ActivityVO | undefined): number =>
  activity?.data ? Math.max(0, Math.floor((activity.endDt - activity.startDt) / DAY)) : 0;
