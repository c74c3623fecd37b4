import type { AttrPair } from '../../src/data/tables.ts';
import { MODULE } from '../../src/data/enums/MODULE.ts';
import { byCell, json, numbered, range, type Tables } from './table.ts';

// Pets and magical weapons: both grow by levels up to a cap that the next section raises.

const amount = (value: number) => Math.round(value) * 1_000_000;
const item = (code: number, num: number) => [3, 30_000_000 + code, num];
const gold = (num: number) => [1, 2, num];

/** Items that companions take, by what they are for. */
const FOOD = 711;
const BELL = 712;
const HERB = 713;
const EGG = 714;
const STEEL = 721;
const OIL = 5;
/** Each weapon has shards of its own. */
const SHARD = 722;

/** Attack, life, defence and speed of this strength. */
const strength = (value: number): AttrPair[] => [
  [1, amount(value)],
  [2, amount(value * 8)],
  [3, amount(value / 2)],
  [4, amount(value / 10)],
];

interface Skill {
  name: string;
  picture: number;
  text: (percent: number) => string;
  /** How it looks in battles. */
  modelId?: string;
}

const LIGHT = 'common_skill_shenbing';

const skills = {
  bite: { name: '咬一口', picture: 1, text: p => `扑向最近的敌人，造成${p}%攻击的伤害` },
  flame: { name: '尾焰', picture: 9, text: p => `甩出火星，对前排敌人造成${p}%攻击的伤害` },
  charge: { name: '低头冲撞', picture: 12, text: p => `撞开一名敌人，造成${p}%攻击的伤害` },
  drops: { name: '晨露', picture: 4, text: p => `为生命最低的队友恢复${p}%攻击的生命` },
  song: { name: '摇篮曲', picture: 5, text: p => `让一名敌人昏昏欲睡，并造成${p}%攻击的伤害` },
  stars: { name: '坠星', picture: 6, text: p => `唤来星光，对全体敌人造成${p}%攻击的伤害` },
  courage: { name: '壮胆', picture: 8, text: p => `开战时全队攻击提高${p / 10}%` },
  warmth: { name: '暖洋洋', picture: 7, text: p => `开战时全队生命提高${p / 10}%` },
  luck: { name: '好运气', picture: 11, text: p => `全队暴击率提高${p / 20}%` },
  dawn: { name: '破晓', picture: 1, text: p => `一道晨光劈向全体敌人，造成${p}%攻击的伤害`, modelId: LIGHT },
  tide: { name: '涨潮', picture: 5, text: p => `潮水漫过战场，造成${p}%攻击的伤害并减速`, modelId: LIGHT },
  storm: { name: '海啸', picture: 6, text: p => `掀起巨浪，对全体敌人造成${p}%攻击的伤害`, modelId: LIGHT },
  edge: { name: '锋芒', picture: 12, text: p => `全队增伤提高${p / 20}%` },
  ward: { name: '古老庇护', picture: 13, text: p => `全队免伤提高${p / 20}%` },
} satisfies Record<string, Skill>;

type SkillName = keyof typeof skills;

const RANKS = 6;
const FIRST_SKILL = 1501;

/** Number of a skill at a rank from 1. */
const skillCode = (name: SkillName, rank = 1): number =>
  FIRST_SKILL + Object.keys(skills).indexOf(name) * 10 + rank - 1;

/** It looks and sounds like any other, and raises nothing. */
export const plainSkill = {
  modelId: '',
  dermaModelId: '',
  action: '',
  forceAction: '',
  sound: '',
  attr: '[]',
};

/** For the table of all skills. */
export const companionSkills = Object.fromEntries(
  Object.entries<Skill>(skills).flatMap(([name, { name: title, picture, text, modelId }]) =>
    range(1, RANKS, rank => [
      skillCode(name as SkillName, rank),
      {
        name: title,
        desc: text(100 + 20 * rank),
        level: rank,
        skillType: 2,
        iconName: `skill_icon_${picture}`,
        ...plainSkill,
        modelId: modelId ?? '',
      },
    ]),
  ),
);

// ---- Pets

interface Pet {
  name: string;
  color: number;
  desc: string;
  eggs: number;
  skills: readonly [SkillName, SkillName, SkillName?];
  way?: readonly [text: string, module: number];
}

export const pets: readonly Pet[] = [
  {
    name: '团团',
    color: 3,
    desc: '圆滚滚的伙伴，走着走着就变成了滚着走。',
    eggs: 10,
    skills: ['bite', 'warmth', 'courage'],
  },
  {
    name: '焰尾',
    color: 4,
    desc: '尾巴尖上有一簇小火苗，冬夜里谁都想坐在它旁边。',
    eggs: 30,
    skills: ['flame', 'courage', 'luck'],
    way: ['兽蛋可在冒险途中获得', MODULE.Risk],
  },
  {
    name: '角角',
    color: 4,
    desc: '脾气很好，角很硬。它一直在为撞坏的门道歉。',
    eggs: 60,
    skills: ['charge', 'warmth'],
    way: ['兽蛋可在冒险途中获得', MODULE.Risk],
  },
  {
    name: '露露',
    color: 5,
    desc: '从清晨的第一滴露水里醒来，傍晚又回到花瓣里去。',
    eggs: 90,
    skills: ['drops', 'warmth', 'luck'],
    way: ['在永恒之塔中获得兽蛋', MODULE.Champion],
  },
  {
    name: '咕咕',
    color: 5,
    desc: '自称是林子里最聪明的，至今没有别的动物反驳它。',
    eggs: 120,
    skills: ['song', 'courage', 'luck'],
    way: ['在永恒之塔中获得兽蛋', MODULE.Champion],
  },
  {
    name: '星眠',
    color: 6,
    desc: '睡着的时候，身上的星星会一颗一颗亮起来。',
    eggs: 200,
    skills: ['stars', 'luck', 'courage'],
  },
];

const PET_LEVELS = 60;
const PET_STEP = 10;

const petTables: Tables = {
  t_pet: byCell(
    'code',
    pets.map(({ name, color, desc, eggs, skills: [first, second, third], way }, index) => ({
      code: 100_000_001 + index,
      name,
      color,
      desc,
      avatar: `pet_${index + 1}`,
      model: `pet_${index + 1}`,
      subType: index + 1,
      activateCosts: json([item(EGG, eggs)]),
      wayDesc: way ? `需要${eggs}枚兽蛋。${way[0]}` : '',
      jumpcode: way?.[1] ?? '',
      skillUnlock: json([1, 10, 20]),
      actSkill: skillCode(first),
      posSkill1: skillCode(second),
      posSkill2: third ? skillCode(third) : 0,
    })),
  ),
  t_pet_upgrade_costs: numbered(
    range(0, PET_LEVELS, level => ({
      level,
      costs: json(level ? [item(FOOD, 2 + Math.floor(level / 2)), gold(200 * level)] : []),
      attr: json(strength(8 * level)),
    })),
  ),
  t_pet_section: numbered(
    pets.flatMap((pet, index) =>
      range(0, PET_LEVELS / PET_STEP - 1, section => ({
        subType: index + 1,
        level: section * PET_STEP,
        costs: json(section ? [item(BELL, 3 * section), gold(3000 * section)] : []),
        attr: json(section ? strength(30 * section) : []),
        skill: section === 1 ? skillCode(pet.skills[1]) : 0,
      })),
    ),
  ),
  t_pet_skill_costs: numbered(
    pets.flatMap((pet, index) =>
      pet.skills.flatMap(name =>
        range(1, RANKS - 1, level => ({
          subType: index + 1,
          skillCode: skillCode(name!),
          level,
          skill: skillCode(name!, level),
          costs: json(level > 1 ? [item(HERB, 4 * (level - 1))] : []),
        })),
      ),
    ),
  ),
  t_pet_master: numbered(
    [5, 20, 50, 100, 200, 300].map((level, index) => ({
      level,
      attr: json([[2 - (index % 2), amount(60 * (index + 1) * (index % 2 ? 1 : 6))]]),
    })),
  ),
};

// ---- Magical weapons

interface Weapon {
  name: string;
  color: number;
  desc: string;
  shards: number;
  power: number;
  skills: readonly [SkillName, SkillName, SkillName];
  way: string;
  /** Where a figure's hand grips its picture. */
  grip: readonly [x: number, y: number];
}

export const weapons: readonly Weapon[] = [
  {
    name: '晨曦之翼',
    color: 5,
    desc: '铸剑的人说，剑身里封着那一年的第一缕阳光。',
    shards: 10,
    power: 12,
    skills: ['dawn', 'edge', 'ward'],
    way: '可在冒险途中获得',
    grip: [95, 176],
  },
  {
    name: '潮汐权杖',
    color: 6,
    desc: '把耳朵贴近杖头的水晶，能听见很远的海。',
    shards: 80,
    power: 16,
    skills: ['tide', 'ward', 'edge'],
    way: '可在永恒之塔中获得',
    grip: [95, 117],
  },
  {
    name: '海神戟',
    color: 7,
    desc: '沉船的水手都发誓见过它，在风暴的最中央。',
    shards: 200,
    power: 20,
    skills: ['storm', 'edge', 'ward'],
    way: '可在永恒之塔中获得',
    grip: [95, 117],
  },
];

const WEAPON_LEVELS = 50;
const WEAPON_STEP = 10;
const SECTIONS = WEAPON_LEVELS / WEAPON_STEP - 1;

const weaponCode = (index: number) => 120_000_001 + index;
/** What a kind of weapon does in battles. */
export const weaponSkill = (code: number): number => skillCode(weapons[code - weaponCode(0)]!.skills[0]);

const ranked = (names: readonly SkillName[], section: number) =>
  json(names.map(name => skillCode(name, Math.min(RANKS, section + 1))));

const weaponTables: Tables = {
  t_magical: byCell(
    'code',
    weapons.map(({ name, color, desc, power, shards, way, grip }, index) => ({
      code: weaponCode(index),
      name,
      color,
      desc,
      wayDesc: `需要${shards}枚残片。${way}`,
      model: `shenqi_${index + 1}`,
      initAttr: json(strength(power)),
      ol_model: `shenqi_${index + 1}`,
      ol_acOffsetX_z: 10_000 * grip[0],
      ol_acOffsetY_z: 10_000 * grip[1],
      ol_acOffsetX_b: 10_000 * grip[0],
      ol_acOffsetY_b: 10_000 * grip[1],
    })),
  ),
  t_magical_upgrade_costs: numbered(
    weapons.flatMap(({ power, shards, skills: names }, index) =>
      range(0, WEAPON_LEVELS, level => ({
        code: weaponCode(index),
        level,
        costs: json(level ? [item(STEEL, 2 + level), gold(300 * level)] : [item(SHARD + index, shards)]),
        skills: ranked(names, Math.floor(level / WEAPON_STEP)),
        skillUnlock: json([0, 1, 3]),
        attr: json(strength(power * level)),
      })),
    ),
  ),
  t_magical_upsection_costs: numbered(
    weapons.flatMap(({ power, skills: names }, index) =>
      range(0, SECTIONS, section => ({
        code: weaponCode(index),
        level: section,
        magicalLevel: section * WEAPON_STEP,
        costs: json(section ? [item(OIL, 5 * section), gold(5000 * section)] : []),
        skills: ranked(names, section),
        attr: json(section ? strength(power * 4 * section) : []),
        skillShow: { 1: skillCode(names[1], 2), 3: skillCode(names[2], 4) }[section] ?? 0,
      })),
    ),
  ),
  t_magical_master: numbered(
    [5, 15, 30, 60, 100, 150].map((level, index) => ({
      level,
      attr: json([[1 + (index % 2), amount(50 * (index + 1) * (index % 2 ? 6 : 1))]]),
    })),
  ),
};

export const companionTables: Tables = { ...petTables, ...weaponTables };
