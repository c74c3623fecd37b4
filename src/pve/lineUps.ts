import { readCell } from '../data/cells.ts';

const SLOTS = 6;

/** Codes of the heroes and creeps whom a stage's row names, slot by slot. */
export const lineUpOf = (row: object, prefix = 'creep'): number[] =>
  Array.from({ length: SLOTS }, (_, index) => (row as Record<string, string>)[`${prefix}${index + 1}`])
    .filter(Boolean)
    .flatMap(cell => readCell<number[]>(cell)[0] ?? []);
