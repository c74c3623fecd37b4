import { RankingType } from '../../src/data/enums/ranking.ts';
import { json, numbered, type Tables } from './table.ts';

const bands = [
  [1, 1],
  [2, 2],
  [3, 3],
  [4, 10],
  [11, 50],
  [51, 100],
  [101, 9999],
] as const;

/** What the places of each leaderboard bring when it is settled. */
export const rankingTables: Tables = {
  t_ranking_reward: numbered(
    Object.values(RankingType).flatMap(type =>
      bands.map(([rankUpper, rankLower], band) => ({
        type,
        rankUpper,
        rankLower,
        wDay: 0,
        rewardsDesc: `${500 - band * 70}钻石`,
        rewards: json([
          [1, 1, 500 - band * 70],
          [1, 2, 200_000 - band * 25_000],
          [3, 30_000_001, 70 - band * 10],
        ]),
      })),
    ),
  ),
};
