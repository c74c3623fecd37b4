import { EAttrType } from '../../src/data/enums/economy.ts';
import { HeroProfessionType } from '../../src/data/enums/hero.ts';
import { byCell, json, numbered, range, type Tables } from './table.ts';

export const guildConstants = {
  CreateGuildCosts: [[1, 1, 500]],
  GuildInviteCD: 600,
  ModiyGuildNameCosts: [[[3, 30_000_008, 1]], [[1, 1, 300]]],
};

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
  t_guild_skill_reset: numbered(
    [0, 50, 100, 200].map(diamonds => ({ costs: diamonds ? json([[1, 1, diamonds]]) : '' })),
  ),
};
