import { RankingType } from '../../data/enums/ranking.ts';
import { bandAt } from '../../ui/ranks/bands.ts';

/** What a place among those who recharge will bring today. */
export const rewardTextOf = (rank = 0): string =>
  bandAt(RankingType.RankingTypeActivityRechargeRank, rank)?.rewardsDesc || '请继续加油';
