import { GashaponType } from '../../src/data/enums/hero.ts';
import { byCell, json, type Tables } from './table.ts';

type Costs = [type: number, code: number, num: number][];

const DIAMOND = 1;
const FRIENDSHIP = 11;

const entry = (code: number, type: number, times: number, itemCosts: Costs, moneyCosts: Costs = []) => ({
  code,
  type,
  subType: 0,
  times,
  itemCosts: json(itemCosts),
  moneyCosts: json(moneyCosts),
  fixedRewards: json([[1, 2, 1000 * times]]),
});

export const summonTables: Tables = {
  // Entry 3 is the gift for progress.
  t_gashapon_entry: byCell('code', [
    entry(1, GashaponType.Lower, 1, [[3, 30_000_006, 1]]),
    entry(2, GashaponType.Lower, 10, [[3, 30_000_006, 10]]),
    entry(4, GashaponType.High, 1, [[3, 30_000_007, 1]], [[1, DIAMOND, 250]]),
    entry(5, GashaponType.High, 10, [[3, 30_000_007, 10]], [[1, DIAMOND, 2200]]),
    entry(6, GashaponType.Friend, 1, [[1, FRIENDSHIP, 10]]),
    entry(7, GashaponType.Friend, 10, [[1, FRIENDSHIP, 100]]),
  ]),
  t_gashapon_times: byCell(
    'code',
    [10, 30, 60, 100, 200].map((times, index) => ({
      code: index + 1,
      type: GashaponType.High,
      times,
      rewards: json([
        [1, DIAMOND, times * 5],
        [3, 30_000_007, index + 1],
      ]),
    })),
  ),
};
