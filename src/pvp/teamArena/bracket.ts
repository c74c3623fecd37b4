import type { TATeamInfoVO } from '../../data/vo/contests.ts';

/** A place in a group's bracket. */
export interface Slot {
  info: TATeamInfoVO | undefined;
  /** Undecided battles leave it open. */
  hasWon: boolean | undefined;
}

/** Who meets whom, and the place that the winner takes. */
const PAIRS = [
  [0, 1, 4],
  [2, 3, 5],
  [4, 5, 6],
] as const;

/** Four teams, the two winners, and the champion. The better rank has won; equal ranks have not fought yet. */
export function arrange(teams: readonly TATeamInfoVO[]): Slot[] {
  const slots = Array.from({ length: 7 }, (_, index): Slot => ({ info: teams[index], hasWon: undefined }));
  for (const [first, second, next] of PAIRS) {
    const pair = [slots[first]!, slots[second]!];
    const [left, right] = pair.map(({ info }) => info?.rank);
    if (left === undefined || right === undefined || left === right) continue;
    const winner = left < right ? 0 : 1;
    pair[winner]!.hasWon = true;
    pair[1 - winner]!.hasWon = false;
    slots[next]!.info = pair[winner]!.info;
  }
  return slots;
}
