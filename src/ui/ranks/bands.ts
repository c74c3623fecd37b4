import { GameMVC } from '../../app/GameMVC.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { REWARD_VIEW, type RewardDefinition, type RewardRow } from './definitions.ts';

/** Open at its end. */
const OPEN = 9999;

/** What the places of a leaderboard bring, from the first down. */
export const bandRewards = (rankType: number): RewardRow[] =>
  [...Config.rankingRewardByTypeConfig(rankType)]
    .sort((a, b) => a.rankUpper - b.rankUpper)
    .map(({ rankUpper, rankLower, rewards }) => ({
      rank: rankLower <= rankUpper ? rankUpper : `${rankUpper}-${rankLower >= OPEN ? '' : rankLower}`,
      rewards,
    }));

/** A list of such rewards, with that of the own place above it. */
export const bandList = (
  rankType: number,
  ownRank = (): number => GameMVC.rankPy.getSelfRank(rankType)?.rank ?? 0,
): RewardDefinition => ({
  type: REWARD_VIEW.RANK_REWARD,
  getRewardList: () => bandRewards(rankType),
  getTopRankInfo() {
    const topRank = ownRank();
    const [band] = Config.rankingRewardByTypeConfig(rankType, topRank || Infinity);
    return { topRank, desc: '保持当前排名，结算后可获得奖励', targetRewards: readTriples(band?.rewards) };
  },
});
