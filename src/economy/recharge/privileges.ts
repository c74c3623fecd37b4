import { Config } from '../../data/Config.ts';

/** A privilege as it is read: text, number, text. */
export type Privilege = readonly [before: string, value: number | '', after: string];

/** Columns of the VIP table, in the order in which they are shown. Without a second text it is a switch. */
const columns = [
  ['quickBattleTimes', '矿场每日可钻石购买快速开采', '次'],
  ['dailyFortressTimes', '日常副本每日可购买', '次'],
  ['serverBossBuyTimes', '世界boss可购买', '次挑战次数'],
  ['peakWarFreedomChalBuy', '巅峰竞技场每日可购买', '次挑战次数'],
  ['vipGiftsLevel', '可购买VIP', '超值礼包'],
  ['autoChallenge', '遗迹探险批量投骰'],
  ['expeditionSaoDang', '英雄远征自动战斗'],
  ['autoArena', '竞技场自动扫荡'],
  ['touchGoldTen', '矮人宝藏批量开10次'],
  ['fightSpeed', '开启战斗2倍速'],
  ['maxBagSize', '背包容量增加', '格'],
] as const;

/** This row says which columns are shown at all. */
const SHOWN = 999_999;

/** What is not a privilege in a column: everyone's room, and the gift's own count from 0. */
const common: Record<string, number> = { maxBagSize: 1000, vipGiftsLevel: 1 };

export function privilegesOf(level: number): Privilege[] {
  const table = Config.VIPConfig(true);
  return columns.flatMap(([column, before, after]): Privilege[] => {
    const cell = Number(table[level]?.[column]) || 0;
    const value = cell - (common[column] ?? 0);
    const isGiven = column === 'maxBagSize' ? value : cell;
    if (table[SHOWN]?.[column] !== 1 || !isGiven) return [];
    return [[before, after ? value : '', after ?? '']];
  });
}

/** VIP levels that have a row, up to three above the player's. */
export function shownLevels(vipLevel: number): number[] {
  const table = Config.VIPConfig(true);
  const levels: number[] = [];
  for (let level = 1; table[level] && level <= vipLevel + 3; level++) levels.push(level);
  return levels;
}
