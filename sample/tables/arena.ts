import { RankingType } from '../../src/data/enums/ranking.ts';
import { byCell, json, numbered, type Tables } from './table.ts';

/** From each place on: diamonds and arena coins of every day. */
const daily = [
  [1, 1, 200, 600],
  [2, 2, 160, 500],
  [3, 3, 140, 450],
  [4, 10, 100, 350],
  [11, 20, 80, 250],
  [21, 40, 60, 180],
  [41, 9999, 40, 120],
] as const;

export const arenaTables: Tables = {
  t_arena_hRankReward: byCell(
    'rank',
    [1, 2, 3, 5, 10, 15, 20, 30, 40, 50].map(rank => ({
      rank,
      rewards: json([
        [1, 1, Math.round(600 / (rank + 2))],
        [1, 3, 20 * (12 - Math.ceil(rank / 5))],
      ]),
    })),
  ),
  t_ranking_reward: numbered(
    daily.map(([rankUpper, rankLower, diamonds, coins]) => ({
      type: RankingType.RankingTypeArena,
      rankUpper,
      rankLower,
      wDay: 0,
      rewards: json([
        [1, 1, diamonds],
        [1, 3, coins],
      ]),
    })),
  ),
};
