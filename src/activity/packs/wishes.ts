import { REWARD_STATUS as S, type RewardStatus } from '../../data/display/screens.ts';
import type { Triple } from '../../data/tables.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { holds, type Ids, type Pairs } from '../rows.ts';

type Pack = [id: number, goods: number, rewards: Triple[], limit: number];
type Reward = [amount: number, rewards: Triple[]];

export type WishActivity = ActivityVO<
  [packs: Pack[], rewards: Reward[]],
  { /** Paid so far. */ amounts: number; giftTargeted: Pairs; rechargeTargeted: Ids }
>;

/** What the money that was paid in an activity brings besides. */
export const wishRewards = ({ content, data }: WishActivity) =>
  content[1].map(([amount, rewards]) => {
    const status: RewardStatus = holds(data.rechargeTargeted, amount)
      ? S.RECEIVED
      : (data.amounts ?? 0) >= amount
        ? S.AVAILABLE
        : S.UNAVAILABLE;
    return { amount, rewards, status };
  });
