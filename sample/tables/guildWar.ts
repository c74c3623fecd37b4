import { clock } from '../../src/engine/clock.ts';
import type { Constants } from '../../src/data/constants.ts';
import { isOddWeek, wallClock, type ClockTime } from '../../src/data/calendar.ts';

const MINUTE = 60;
/** The last moment at which a battle may begin. */
const LATEST = 23 * 60 + 40;

/**
 * The war is there for whoever starts the world: it is a week of battle, and every day has one. First there is time
 * to enrol and to line up; then the guilds fight for the rest of the day.
 */
export function timetable(): Constants['GuildWarDt'] {
  const now = wallClock(Math.floor(clock.now() / 1000));
  const minute = Math.floor(now / MINUTE) % 1440;
  const after = (delay: number): ClockTime => {
    const time = Math.min(minute + delay, LATEST + delay);
    return [Math.floor(time / 60), time % 60];
  };
  return [[7, [0, 0], [23, 50]], [7, [0, 0], after(10), after(11), [23, 55]], Number(isOddWeek(now))];
}

export const guildWarConstants = {
  GuildWarDt: timetable(),
  GuildWarEnrollLimit: 30,
  GuildWarRouteLimit: 10,
  GuildWarDailyRewards: [
    [
      [1, 1, 100],
      [1, 4, 300],
      [3, 30_000_001, 10],
    ],
  ],
} satisfies Partial<Constants>;
