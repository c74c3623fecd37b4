import type { Row } from '../../src/data/tables.ts';
import { HONOUR } from './titles.ts';
import { json, numbered, range, type Tables } from './table.ts';

const MAX = 15;

/** From which VIP level on something is allowed. */
const from = (least: number, level: number): number => Number(level >= least);

/** What may be bought a day is at least one: 0 would mean any number. */
const columns = (level: number): Row<'t_vip'> => ({
  quickBattleTimes: 1 + level,
  dailyFortressTimes: 1 + Math.ceil(level / 2),
  arenaBuyTimes: 3 + level,
  serverBossBuyTimes: 1 + Math.floor(level / 2),
  guildBossBuyTimes: 2 + Math.floor(level / 2),
  guildTranscriptBuyTimes: 2 + Math.floor(level / 2),
  peakWarFreedomChalBuy: 1 + Math.floor(level / 3),
  peakWarHighLadderChalBuy: 1 + Math.floor(level / 3),
  tribeBattleChallengePurchaseTime: 2 + level,
  tribeBattleRevengePurchaseTime: 1 + level,
  vipGiftsLevel: level + 1,
  autoChallenge: from(4, level),
  expeditionSaoDang: from(5, level),
  autoArena: from(6, level),
  touchGoldTen: from(3, level),
  fightSpeed: from(1, level),
  maxBagSize: 1000 + 20 * level,
});

const shown = Object.fromEntries(Object.keys(columns(0)).map(column => [column, 1])) as Row<'t_vip'>;

export const vipTables: Tables = {
  t_vip: {
    ...Object.fromEntries(range(0, MAX, level => [level, { level, name: `VIP${level}`, ...columns(level) }])),
    // Which of the columns are shown.
    999999: {
      ...shown,
      peakWarFreedomChalBuy: 0,
      peakWarHighLadderChalBuy: 0,
      serverBossBuyTimes: 0,
      tribeBattleChallengePurchaseTime: 0,
      tribeBattleRevengePurchaseTime: 0,
      autoArena: 0,
      expeditionSaoDang: 0,
      // Everybody has it.
      fightSpeed: 0,
    },
  },
  t_vip_upgrade: Object.fromEntries(
    range(0, MAX, level => [
      level,
      {
        exp: level * level * 100,
        costs: json([[1, 1, 100 * (level + 1)]]),
        gifts: json([
          [1, 2, 50_000 * (level + 1)],
          [3, 30_000_007, level + 1],
          [3, 30_000_002, 10 * (level + 1)],
          [3, HONOUR, 10 * (level + 1)],
        ]),
        discount: 40,
        wholeLifeCardEmailRewards: json([
          [1, 1, 20 + 10 * level],
          [3, 30_000_001, 50 * (level + 1)],
        ]),
      },
    ]),
  ),
  t_touchGoldHand_rewards: numbered(
    range(0, 11, step => ({
      levelLimit: json([step * 10 + 1, step * 10 + 10]),
      rewards: json([[1, 2, 20_000 * (step + 1)]]),
    })),
  ),
};
