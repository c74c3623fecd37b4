import type { Constants } from '../../src/data/constants.ts';
import type { Triple } from '../../src/data/tables.ts';
import { WorldKingRewardType as Reward } from '../../src/data/enums/pvp.ts';
import { chessTables } from './chess.ts';
import { bossLand } from './layers.ts';
import { byCell, json, numbered, range, type Tables } from './table.ts';

const { Level, SingleLevel, BattleTimes } = Reward;
const diamonds = (num: number) => json([[1, 1, num]]);

export const contestTables: Tables = {
  // The same tiers as in auto-chess.
  t_world_king_levels: byCell('code', Object.values(chessTables.t_chess_star_level!)),
  t_world_king_rewards: numbered(
    [
      ...[Level, SingleLevel].flatMap(type =>
        range(1, 6, tier => ({ type, key: json([tier * 9 + 1]), rewards: diamonds(tier * 100) })),
      ),
      ...[1, 3, 5, 10].map((battles, index) => ({
        type: BattleTimes,
        key: json([battles]),
        rewards: json([
          [1, 1, 30 * (index + 1)],
          [1, 6, 40 * (index + 1)],
        ]),
      })),
    ].map((row, index) => ({ ...row, code: index + 1 })),
  ),
  t_peakWar_daily_rewards: byCell(
    'code',
    [1, 3, 5, 8, 12].map((target, index) => ({
      code: index + 1,
      target,
      rewards: json([
        [1, 1, 40 * (index + 1)],
        [1, 17, 60 * (index + 1)],
      ]),
    })),
  ),
  t_server_boss: {
    1: {
      tiled: 'maoxian_ditu_shouling_json',
      theme: '4',
      w: bossLand[0]!.length,
      h: bossLand.length,
      initLocation: json([5, 5]),
      bossLocation: json([2, 2]),
      level: 100,
      lives: 400_000,
      killReward: json([
        [1, 1, 200],
        [1, 2, 200_000],
        [3, 30_000_007, 2],
      ]),
    },
  },
  t_server_boss_reward: byCell(
    'id',
    [1, 3, 5, 10, 20].map((times, index) => ({
      id: index + 1,
      type: 2,
      key: json([times]),
      rewards: diamonds(30 * (index + 1)),
    })),
  ),
};

const everyDay = [1, 2, 3, 4, 5, 6, 7];

/** What a bet on a team costs. */
export const BET: Triple[] = [[1, 2, 1000]];

export const contestConstants = {
  WorldKingDt: [[[0, 0], [24, 0], everyDay]],
  SingleWorldKingDt: [[[0, 0], [24, 0], everyDay]],
  WorldKingMaxBuyChallengeTimes: 10,
  /** The free phase is from Monday to Saturday evening; the ladder fills the Sunday. */
  PeakWarFreedomTime: [
    [
      [0, 0],
      [24, 0],
      [1, 2, 3, 4, 5],
    ],
    [[0, 0], [22, 0], [6]],
  ],
  /** Teams enrol on the Sunday of an odd week, and fight on all days but the Sunday of the next one. */
  EliminateTeamArenaDt: [[7, [0, 0], [22, 0]], [6, [0, 0], [11, 0], [12, 0]], 0],
  TeamArenaVoteConfig: [
    BET,
    [
      [1, 2, 20_000],
      [1, 1, 50],
    ],
  ],
} satisfies Partial<Constants>;
