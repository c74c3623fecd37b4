import { readTriples } from '../../data/cells.ts';
import type { Json, Triple } from '../../data/tables.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import type { ChestSize } from '../hall/chestLook.ts';
import { canPay } from '../base/costs.ts';
import { numberOf, type Pairs } from '../rows.ts';

// The treasure hunt: every day has its chests, which open for who has recharged enough.

type Row = [
  code: number,
  goods: number,
  day: number,
  recharge: number,
  costs: Json<Triple[]>,
  limit: number,
  rewards: Json<Triple[]>,
  name: string,
];

export type DiaryActivity = ActivityVO<
  Row[],
  { day: number; /** Recharged so far. */ amounts: number; giftTargeted: Pairs }
>;

/** The chests of a day, from the smallest to the largest. */
export const chestsOf = ({ content, data }: DiaryActivity, day: number) =>
  content
    .filter(row => row[2] === day)
    .sort(([a], [b]) => a - b)
    .map(([code, , , recharge, costs, limit, rewards, name], index) => ({
      code,
      recharge,
      cost: readTriples(costs)[0],
      costs,
      rewards: readTriples(rewards),
      name: name || `第${day}天`,
      isSold: numberOf(data.giftTargeted, code) >= limit,
      isReached: (data.amounts ?? 0) >= recharge,
      size: Math.min(index + 1, 5) as ChestSize,
    }));

export type DiaryChest = ReturnType<typeof chestsOf>[number];

/** Days up to today with a chest that can be had now. */
export const dueDays = (activity: DiaryActivity): number[] =>
  Array.from({ length: activity.data.day ?? 0 }, (_, index) => index + 1).filter(day =>
    chestsOf(activity, day).some(({ isReached, isSold, costs }) => isReached && !isSold && canPay(costs)),
  );
