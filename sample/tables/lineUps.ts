import { heroCode } from './heroes.ts';
import { json } from './table.ts';

/** What a hero of the fewest stars is worth. */
const LEAST = 1500;

/** Who would be about that strong together. The same seed brings the same heroes. */
export function lineUp(fightCap: number, seed: number): number[] {
  const size = Math.max(1, Math.min(6, Math.floor(fightCap / LEAST)));
  const star = Math.min(15, 3 + Math.floor(fightCap / size / 5000));
  return Array.from({ length: size }, (_, index) => heroCode(((seed + index * 7) % 20) + 1, star));
}

/** As the cells of a stage's row. */
export const creepCells = (fightCap: number, seed: number, prefix = 'creep'): Record<string, string> => {
  const codes = lineUp(fightCap, seed);
  return Object.fromEntries(
    Array.from({ length: 6 }, (_, slot) => [`${prefix}${slot + 1}`, codes[slot] ? json([codes[slot]]) : '']),
  );
};
