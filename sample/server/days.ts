import { clock } from '../../src/engine/clock.ts';
export const DAY = 86_400;
const ZONE = 8 * 3600;

/** The world keeps the game's clock: where a test holds that, time stands still here too. */
export const now = (): number => Math.floor(clock.now() / 1000);

/** Days of the game's calendar, which is that of UTC+8. */
export const dayOf = (time: number): number => Math.floor((time + ZONE) / DAY);
export const today = (): number => dayOf(now());
export const midnightOf = (day: number): number => day * DAY - ZONE;
/** Whether one has begun within the last days. */
export const hasBegun = {
  week: (days: number): boolean => weekdayOf(today()) <= days,
  month: (days: number): boolean => new Date((now() + ZONE) * 1000).getUTCDate() <= days,
};

/** When the month ends in which a day lies; here it always has thirty. */
export const monthEnd = (day: number): number => midnightOf((Math.floor(day / 30) + 1) * 30);

/** Weeks begin on Mondays. */
export const weekOf = (day: number): number => Math.floor((day + 3) / 7);
/** 1 Monday to 7 Sunday. */
export const weekdayOf = (day: number): number => ((day + 3) % 7) + 1;
