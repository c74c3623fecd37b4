import { REWARD_STATUS as S, type RewardStatus } from '../../data/display/screens.ts';
import type { Triple } from '../../data/tables.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { holds } from '../rows.ts';

type Reward = [amount: number, rewards: Triple[]];

/** What the money that was paid in an activity brings besides. */
export const wishRewards = ({ content, data }: ActivityVO) =>
  (content[1] as Reward[]).map(([amount, rewards]) => {
    const status: RewardStatus = holds(data.rechargeTargeted, amount)
      ? S.RECEIVED
      : data.amounts >= amount
        ? S.AVAILABLE
        : S.UNAVAILABLE;
    return { amount, rewards, status };
  });
