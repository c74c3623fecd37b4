import { Config } from '../../data/Config.ts';

interface Goal {
  need: number;
  progress: number;
}

export const roundsOf = (code: number): number => Config.activityConfigs()[code]?.rotation || 1;

/**
 * The goals of an activity may be several equal rounds, of which one is shown: the next begins when all rewards of
 * this one are taken. Progress goes on through all of them, so a round counts from the end of the last.
 */
export function currentRound<Row extends Goal>(rows: readonly Row[], rounds: number, taken: number) {
  const size = Math.floor(rows.length / rounds);
  const isReached = (round: number): boolean => {
    const last = rows[round * size - 1];
    return last !== undefined && last.progress >= last.need;
  };
  let round = 1;
  while (round < rounds && isReached(round) && taken >= round * size) round++;
  const start = (round - 1) * size;
  return {
    rows: rows.slice(start, start + size),
    from: rows[start - 1]?.need ?? 0,
    completed: round - 1 + Number(isReached(round)),
  };
}
