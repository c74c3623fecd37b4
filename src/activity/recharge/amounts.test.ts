/*
 * Checks which rows amountRows shows as stages are taken, and which tier rebateTiers marks as
 * current at its borders.
 */
import { beforeEach, expect, test } from 'vitest';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { run, startActivities } from '../testing.ts';
import { amountRows, rebateTiers } from './amounts.ts';

beforeEach(() => void startActivities());

test.each([
  ['the first stage, until all of it is taken', [1], [1, 2]],
  ['the next stage after it', [1, 2], [3, 4]],
  ['a last reward beside those before it', [1, 2, 3, 4], [3, 4, 5]],
])('recharging shows %s', (_name, taken, shown) => {
  // The fourth cell is the stage, 1 when left out. Stage 3 has only row 5, the last one, so it
  // joins rows 3 and 4 instead of replacing them.
  const rows = [[1, 6, []], [2, 30, []], [3, 60, [], 2], [4, 98, [], 2], [5, 648, [], 3]]; // prettier-ignore
  const state = { amount: 30, targeted: JSON.stringify(taken) };
  const activity = run(A.SecondOpenServerRecharge, [7, [[1, rows]]], state);
  expect(amountRows(activity).map(({ id }) => id)).toEqual(shown);
});

test('who has spent as much as a tier ends with belongs to the next', () => {
  const tiers = [[0, 100, 0], [100, 500, 0.05], [500, 1e8, 0.1]]; // prettier-ignore
  const current = (total: number) =>
    rebateTiers(run(A.DiamondRebate, tiers, { total })).findIndex(({ isCurrent }) => isCurrent);
  expect([0, 99, 100, 499, 500, 1e8].map(current)).toEqual([0, 0, 1, 1, 2, 0]);
});
