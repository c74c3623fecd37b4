import { GameMVC } from '../../app/GameMVC.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import type { Json, Triple } from '../../data/tables.ts';
import { REWARD_VIEW, type RewardDefinition, type RewardRow } from './definitions.ts';

/** Open at its end. */
const OPEN = 9999;

interface Band {
  rankUpper: number;
  rankLower: number;
  rewards: Json<Triple[]>;
}

/** What places bring, from the first down. */
export const bandsOf = (bands: readonly Band[]): RewardRow[] =>
  [...bands]
    .sort((a, b) => a.rankUpper - b.rankUpper)
    .map(({ rankUpper, rankLower, rewards }) => ({
      rank: rankLower <= rankUpper ? rankUpper : `${rankUpper}-${rankLower >= OPEN ? '' : rankLower}`,
      rewards,
    }));

export const bandRewards = (rankType: number): RewardRow[] =>
  bandsOf(Config.rankingRewardByTypeConfig(rankType));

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
