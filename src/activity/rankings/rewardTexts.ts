import { Config } from '../../data/Config.ts';
import { RankingType } from '../../data/enums/ranking.ts';

/** What a place among those who recharge will bring today. */
export const rewardTextOf = (rank = 0): string =>
  Config.rankingRewardByTypeConfig(RankingType.RankingTypeActivityRechargeRank).findLast(
    ({ rankUpper, rankLower }) => rankUpper <= rank && rank <= rankLower,
  )?.rewardsDesc || '请继续加油';
