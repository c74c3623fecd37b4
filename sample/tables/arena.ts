import { byCell, json, type Tables } from './table.ts';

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
};
