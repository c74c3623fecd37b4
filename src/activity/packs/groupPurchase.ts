import { readTriples } from '../../data/cells.ts';
import type { Json, Triple } from '../../data/tables.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { shareOf } from '../../ui/milestones.ts';
import { canPay } from '../base/costs.ts';
import { readList } from '../../engine/json.ts';

type Row = [
  code: number,
  rewards: Json<Triple[]>,
  limit: number,
  price: number,
  tiers: [buyers: number, percent: number][],
];

export type GroupActivity = ActivityVO<
  Json<Row[]>,
  {
    /** What the zone has bought, and the player of it. */
    itemList?: { code: number; num?: number; times?: number }[];
  }
>;

/** The more a zone buys, the cheaper it gets. */
export const groupGoods = ({ content, data }: GroupActivity) =>
  readList<Row>(content).map(([code, rewards, limit, fullPrice, tiers]) => {
    const { num: buyers = 0, times = 0 } = data.itemList?.find(record => record.code === code) ?? {};
    const percent = tiers.findLast(([least]) => least <= buyers)?.[1] ?? 100;
    return {
      code,
      rewards: readTriples(rewards),
      left: Math.max(0, limit - times),
      fullPrice,
      price: (fullPrice * percent) / 100,
      percent,
      // Where the zone begins is no goal.
      tiers: tiers.filter(([least]) => least > 0),
      buyers,
    };
  });

export type GroupGoods = ReturnType<typeof groupGoods>[number];

/** How far the zone has come, as a share of all tiers: each is as long as the others. */
export const progressOf = ({ buyers, tiers }: Pick<GroupGoods, 'buyers' | 'tiers'>): number =>
  shareOf(
    buyers,
    tiers.map(([least]) => least),
  );

export const canBuyTogether = (activity: GroupActivity): boolean =>
  groupGoods(activity).some(({ left, price }) => left > 0 && canPay([[1, 1, price]]));
