import type { Constants } from '../../src/data/constants.ts';
import { EAttrType } from '../../src/data/enums/economy.ts';
import { HeroProfessionType } from '../../src/data/enums/hero.ts';
import { bossLand } from './layers.ts';
import { byCell, json, numbered, range, type Tables } from './table.ts';

export const guildConstants = {
  CreateGuildCosts: [[1, 1, 500]],
  GuildInviteCD: 600,
  GuildBossStartDt: [0, 0],
  GuildBossEndDt: [24, 0],
  GuildBossUnlockServerOpenDt: 1,
  GuildBossUnlockLevel: 1,
  GuildCollectRefreshCosts: [[1, 1, 5]],
  ModiyGuildNameCosts: [[[3, 30_000_008, 1]], [[1, 1, 300]]],
} satisfies Partial<Constants>;

/** What the tech centre teaches: name, icon, attribute, and what each level adds to it. */
const skills: readonly (readonly [name: string, icon: number, attribute: number, perLevel: number])[] = [
  ['强攻', 1, EAttrType.Atk, 12],
  ['强身', 4, EAttrType.Life, 120],
  ['坚甲', 7, EAttrType.Defence, 8],
  ['疾行', 11, EAttrType.Speed, 2],
  ['锐眼', 8, EAttrType.Hit, 0.4],
  ['猛击', 12, EAttrType.Crit, 0.3],
  ['守心', 10, EAttrType.FreeHurtRate, 0.3],
  ['破阵', 13, EAttrType.HurtRate, 0.3],
];

/** The first four are amounts, the others percentages. */
const encode = (slot: number, value: number): number => Math.round(value * 10) * (slot <= 4 ? 100_000 : 1);

/** Tasks of the collect centre by their stars; the more, the longer they take. */
const tasks = [
  ['采集蘑菇', '捡拾柴火', '清理水井'],
  ['收割麦田', '修补篱笆', '喂养矮脚马'],
  ['采集草药', '护送面粉车', '晾晒鱼干'],
  ['开采铁矿', '捕捉萤火虫', '修剪葡萄藤'],
  ['寻找走失的羊群', '酿造蜂蜜酒'],
  ['打捞沉船货物', '采集月光花'],
  ['修复古老的灯塔'],
];

/** Guards of each stage; the last one is its boss. */
const guards = (stage: number): number[] =>
  range(0, Math.min(4, 1 + Math.floor(stage / 4)), index => ((stage * 3 + index * 5) % 20) + 1);

const STAGES = 20;

const { Warrior, Enchanter, Pastor, Hunter } = HeroProfessionType;

export const guildTables: Tables = {
  t_guild_level_upgrade: byCell(
    'level',
    range(1, 15, level => ({ level, mLimit: 15 + 3 * level, exp: 100 * level * (level + 1) })),
  ),
  t_guild_skill: Object.fromEntries(
    [Warrior, Enchanter, Pastor, Hunter].flatMap(profession =>
      skills.flatMap(([name, icon, attribute, perLevel], index) =>
        range(1, index < 4 ? 20 : 10, level => [
          profession * 100_000 + (index + 1) * 1000 + level,
          {
            type: index + 1,
            level,
            name: `${name}${level}`,
            icon: `skill_icon_${icon}`,
            attrAdd: json([[attribute, encode(index + 1, perLevel * level)]]),
            costs: json([
              [1, 4, 40 + 10 * index + 20 * level],
              [1, 2, 2000 * level],
            ]),
            // The next skill opens when the one before it is well known.
            condition: json(level === 1 && index ? [[index, 3]] : []),
          },
        ]),
      ),
    ),
  ),
  t_guild_collect: numbered(
    tasks.flatMap((names, index) =>
      names.map(desc => ({
        desc,
        star: index + 1,
        cycle: [30, 60, 180, 600, 1800, 3600, 7200][index]!,
        rewards: json([
          [1, 18, 20 * (index + 1)],
          [1, 4, 10 * (index + 1)],
          [3, 30_000_001, 5 * (index + 1)],
        ]),
        costs: json([[1, 1, 5 * (index + 1)]]),
      })),
    ),
  ),
  t_guild_transcript: numbered(
    range(1, STAGES, stage => ({
      nextId: stage < STAGES ? stage + 1 : 0,
      zoneBossUnlock: 0,
      ...Object.fromEntries(
        range(1, 6, place => [
          `creep${place}`,
          guards(stage)[place - 1]
            ? json([guards(stage)[place - 1], Number(place === guards(stage).length)])
            : '',
        ]),
      ),
      challengeRewards: json([
        [1, 4, 20 + 5 * stage],
        [1, 2, 5000 * stage],
        [3, 30_000_002, 2 + stage],
      ]),
      killRewards: json([
        [1, 1, 20 + 5 * stage],
        [1, 4, 100 + 20 * stage],
      ]),
    })),
  ),
  t_guild_transcript_ranking: numbered(
    range(1, STAGES, sectionId =>
      [
        [1, 1],
        [2, 2],
        [3, 3],
        [4, 10],
        [11, 9999],
      ].map(([rankUpper = 0, rankLower = 0], index) => ({
        sectionId,
        rankUpper,
        rankLower,
        rewards: json([
          [1, 4, (60 - 10 * index) * sectionId],
          [1, 2, (10_000 - 1500 * index) * sectionId],
        ]),
      })),
    ).flat(),
  ),
  t_guild_boss: byCell(
    'day',
    range(1, 7, day => ({
      day,
      tiled: 'maoxian_ditu_shouling_json',
      theme: (day % 5) + 1,
      w: bossLand[0]!.length,
      h: bossLand.length,
      initLocation: json([5, 5]),
      bossLocation: json([2, 2]),
      level: 20 * day,
      hurtReward: json([
        [1, 4, 30],
        [1, 2, 10_000],
      ]),
      guildReward: json([
        [
          [1, 1, 50],
          [1, 4, 200],
          [3, 30_000_007, 1],
        ],
        [
          [1, 1, 20],
          [1, 4, 80],
        ],
      ]),
    })),
  ),
  t_guild_skill_reset: numbered(
    [0, 50, 100, 200].map(diamonds => ({ costs: diamonds ? json([[1, 1, diamonds]]) : '' })),
  ),
};
