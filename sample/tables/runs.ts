import { DAY, now } from '../server/days.ts';

const ZONE = 8 * 3600;

/** What comes back all day long; all in seconds. */
export interface Runs {
  every: number;
  lasts: number;
  /** After midnight. */
  shift?: number;
}

/** Server time at which the last run began. */
export function lastRun({ every, shift = 0 }: Runs): number {
  return now() - ((now() + ZONE - shift) % every);
}

const clock = (time: number, midnight: number): number[] => {
  const seconds = time - midnight;
  return [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, seconds % 60];
};

/** The run that goes on, else the next one: so there is something to see at any hour. */
export function nextRun(runs: Runs): number {
  const last = lastRun(runs);
  return now() < last + runs.lasts ? last : last + runs.every;
}

/** A run as a daily window. */
export function windowOf(begin: number, { lasts }: Runs): number[][] {
  const midnight = now() - ((now() + ZONE) % DAY);
  return [begin, begin + lasts].map(time => clock(time, midnight));
}
