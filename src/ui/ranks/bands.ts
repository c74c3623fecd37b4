import { GameMVC } from '../../app/GameMVC.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import type { Json, Triple } from '../../data/tables.ts';
import {
  REWARD_VIEW,
  TAB_VIEW,
  type RewardDefinition,
  type RewardRow,
  type TabDefinition,
} from './definitions.ts';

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

/** What a place brings today. Where bands overlap, the later one holds. */
export const bandAt = (rankType: number, place: number) =>
  Config.rankingRewardByTypeConfig(rankType).findLast(
    ({ rankUpper, rankLower }) => rankUpper <= place && place <= rankLower,
  );

/**
 * A list of such rewards, with that of the own place above it: as a store knows it, or from a leaderboard. Who is still
 * in an earlier round is rewarded by the bands of another list.
 */
export const bandList = (
  rankType: number,
  ownRank: number | (() => number) = rankType,
  ownBands = rankType,
): RewardDefinition => ({
  type: REWARD_VIEW.RANK_REWARD,
  ...(typeof ownRank === 'number' && { rankType: ownRank }),
  getRewardList: () => bandRewards(rankType),
  getTopRankInfo() {
    const topRank =
      typeof ownRank === 'number' ? (GameMVC.rankPy.getSelfRank(ownRank)?.rank ?? 0) : ownRank();
    // Behind the last band its open end goes on.
    const band = topRank
      ? (bandAt(ownBands, topRank) ?? bandAt(ownBands, Math.min(topRank, OPEN)))
      : undefined;
    return { topRank, desc: '保持当前排名，结算后可获得奖励', targetRewards: readTriples(band?.rewards) };
  },
});

/** The best place that the player ever had stands above the list; the present one is rewarded. */
export const besideBest = (
  bands: RewardDefinition,
  bestRank: () => number | undefined,
): RewardDefinition => ({
  ...bands,
  img_bestRank: 'paiweisai_txt_ndlszgpm_png',
  getTopRankInfo: () => ({ ...bands.getTopRankInfo!(), topRank: bestRank() ?? 0 }),
});

/** A leaderboard and, in a second tab, what its places bring. */
export const rankTabs = (rankType: number, keyWord: string): TabDefinition[] => [
  { rankType, keyWord },
  { type: TAB_VIEW.REWARD, configs: [bandList(rankType)] },
];
