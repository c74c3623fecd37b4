import type { ActivityVO } from '../ActivityVO.ts';

// A blessing grows by itself, step by step, until it is harvested.

/** Seconds between two steps, what each adds, and where it ends. */
type Content = [period: number, step: number, limit: number];

export function savingsOf({ content, data }: ActivityVO) {
  const [period, step, limit] = content as Content;
  return { period, step, limit, saved: Number(data.gExp ?? 0) };
}

/** From this share of its limit on it is worth a look. */
const WELL_FILLED = 0.75;

export function hasSavedUp(activity: ActivityVO): boolean {
  const { saved, limit } = savingsOf(activity);
  return saved >= WELL_FILLED * limit;
}
