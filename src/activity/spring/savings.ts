import type { ActivityVO } from '../ActivityVO.ts';

// A blessing grows by itself, step by step, until it is harvested.

export type SavingsActivity = ActivityVO<
  /** Seconds between two steps, what each adds, and where it ends. */
  [period: number, step: number, limit: number],
  { gExp?: number }
>;

export function savingsOf({ content, data }: SavingsActivity) {
  const [period, step, limit] = content;
  return { period, step, limit, saved: Number(data.gExp ?? 0) };
}

/** From this share of its limit on it is worth a look. */
const WELL_FILLED = 0.75;

export function hasSavedUp(activity: SavingsActivity): boolean {
  const { saved, limit } = savingsOf(activity);
  return saved >= WELL_FILLED * limit;
}
