import { clock } from '../engine/clock.ts';

// The game's calendar is the server's: UTC+8, whatever the device says. Wall-clock seconds are server time shifted
// by these eight hours, so that whole days and the time of day come out by division.

/** Of the server's clock; a day ends at [24, 0]. */
export type ClockTime = readonly [hour: number, minute: number];

/** [begin, end, weekdays]: hours and minutes of the server's clock, 1 Monday to 7 Sunday; no list is every day. */
export type TimeWindow = readonly [
  begin: readonly number[],
  end: readonly number[],
  weekdays?: readonly number[],
];

const ZONE = 8 * 3600;
/** In seconds. */
export const DAY = 86_400;

/** Server time minus device time, in ms; set at every answer that carries the time. */
export const serverClock = { offset: 0 };

/** Seconds since 1970 as the game server counts them. */
export const serverTime = (): number => Math.floor((clock.now() + serverClock.offset) / 1000);

export const wallClock = (time = serverTime()): number => time + ZONE;

/** 1 Monday to 7 Sunday, of wall-clock seconds. 1970 began on a Thursday. */
export const weekdayOf = (time: number): number => ((Math.floor(time / DAY) + 3) % 7) + 1;

/** Weeks run from Monday to Sunday and are counted since 1970. */
export function isOddWeek(time: number): boolean {
  const monday = time - (weekdayOf(time) - 1) * DAY;
  return Math.floor(monday / (7 * DAY)) % 2 === 1;
}

/** The server time at which the day of a server time ends. */
export const nextMidnight = (time: number): number => time - (wallClock(time) % DAY) + DAY;

/** The server time at which the month of a server time ends. */
export function nextMonth(time: number): number {
  const date = new Date(wallClock(time) * 1000);
  return Date.UTC(date.getUTCFullYear(), date.getUTCMonth() + 1, 1) / 1000 - ZONE;
}
