import type { Constants } from '../../src/data/constants.ts';
import { TribeBattleAchieveType } from '../../src/data/enums/guild.ts';
import { relicDust } from './gear.ts';
import { byCell, json, type Tables } from './table.ts';

export const tribeConstants = {
  /** From this loot on numbers are red. */
  TribeBattleColorNumPersion: 1900,
  TribeBattleForbidLootCycle: 60,
  TribeBattleChallengeTimeRefreshCycle: 600,
  TribeBattleInitChallengeTime: 5,
  TribeBattleInitRevengeTime: 2,
  TribeBattleChallengeGoodsReduceRatio: 20,
  TribeBattleMaxRatioReduceTime: 5,
  TribeBattleChallengeFixedGoods: 50,
} satisfies Partial<Constants>;

const { SelfAchieve, GuildAchieve } = TribeBattleAchieveType;

export const tribeTables: Tables = {
  t_tribeBattle_achieveRewards: byCell(
    'code',
    [
      ...[2500, 4000, 6000, 10_000, 15_000, 25_000].map((goods, step) => ({
        rewardsType: SelfAchieve,
        goods,
        rewards: json([
          [1, 1, 30 * (step + 1)],
          [3, 30_000_024, 5 * (step + 1)],
          [9, relicDust, step + 1],
        ]),
      })),
      ...[3000, 10_000, 30_000, 60_000, 100_000].map((goods, step) => ({
        rewardsType: GuildAchieve,
        goods,
        rewards: json([
          [1, 4, 100 * (step + 1)],
          [1, 2, 20_000 * (step + 1)],
        ]),
      })),
    ].map((row, index) => ({ code: index + 1, ...row })),
  ),
};
