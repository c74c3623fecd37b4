import { GashaponType } from '../../src/data/enums/hero.ts';
import { heroCode } from './heroes.ts';
import { byCell, json, range, type Tables } from './table.ts';

type Costs = [type: number, code: number, num: number][];

const DIAMOND = 1;
const FRIENDSHIP = 11;

const SHARD = 13;
const CONTRACT = 30_000_023;

const entry = (code: number, type: number, times: number, itemCosts: Costs, moneyCosts: Costs = []) => ({
  code,
  type,
  subType: 0,
  times,
  itemCosts: json(itemCosts),
  moneyCosts: json(moneyCosts),
  fixedRewards: json([[1, 2, 1000 * times]]),
});

/** Each of the doors between times has its own; they also give what an exchange of heroes takes. */
const doors = range(1, 5, door =>
  [1, 10].map(times => ({
    ...entry(door * 100 + times, GashaponType.Race, times, [[3, CONTRACT, times]]),
    subType: door,
    fixedRewards: json([[1, SHARD, 20 * times]]),
  })),
).flat();

export const summonTables: Tables = {
  // Entry 3 is the gift for progress.
  t_gashapon_entry: byCell('code', [
    entry(1, GashaponType.Lower, 1, [[3, 30_000_006, 1]]),
    entry(2, GashaponType.Lower, 10, [[3, 30_000_006, 10]]),
    entry(4, GashaponType.High, 1, [[3, 30_000_007, 1]], [[1, DIAMOND, 250]]),
    entry(5, GashaponType.High, 10, [[3, 30_000_007, 10]], [[1, DIAMOND, 2200]]),
    entry(6, GashaponType.Friend, 1, [[1, FRIENDSHIP, 10]]),
    entry(7, GashaponType.Friend, 10, [[1, FRIENDSHIP, 100]]),
    ...doors,
  ]),
  t_gashapon_times: byCell(
    'code',
    [GashaponType.High, GashaponType.Race].flatMap((type, kind) =>
      [10, 30, 60, 100, 200].map((times, index) => ({
        code: kind * 100 + index + 1,
        type,
        times,
        rewards: json([
          [1, DIAMOND, times * 5],
          [3, kind ? CONTRACT : 30_000_007, index + 1],
        ]),
      })),
    ),
  ),
  // Heroes of four and five stars.
  t_replacement: Object.fromEntries(
    range(1, 20, hero => hero).flatMap(hero =>
      [4, 5].map(star => [heroCode(hero, star), { costs: json([[1, SHARD, star === 5 ? 60 : 20]]) }]),
    ),
  ),
};
