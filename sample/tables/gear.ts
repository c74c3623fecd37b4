import type { Constants } from '../../src/data/constants.ts';
import type { Triple } from '../../src/data/tables.ts';
import { HeroEquipCompoundType } from '../../src/data/enums/hero.ts';
import { byCell, json, numbered, range, type Tables } from './table.ts';

type Pair = [attribute: number, value: number];

const fixed = (value: number) => Math.round(value * 10) * 100_000;
const [ATTACK, LIFE, DEFENCE, SPEED, CRIT, HURT, FREE_HURT] = [1, 2, 3, 4, 11, 16, 17] as const;
/** Attributes that raise those of the equipment. */
const OF_EQUIPMENT = 2000;
const [MONEY, ITEM, EQUIP, RELIC] = [1, 3, 8, 9] as const;
const gold = (num: number) => [MONEY, 2, num];
const material = (code: number, num: number): Triple => [ITEM, 30_000_000 + code, num];

// ---- Equipment

interface Slot {
  /** From white to gold. */
  names: readonly string[];
  /** What a suit of a profession calls the piece. */
  suitName: string;
  attribute: number;
  worth: readonly number[];
  /** Tenths of a percent for each level of enchanting. */
  enchant: Pair;
}

/** By type: weapon, armour, shoes, ornament. */
const slots: readonly Slot[] = [
  {
    names: ['旧木剑', '巡夜短剑', '边境阔剑', '符文剑', '晨曦之刃', '绯月长刀', '守望者圣剑'],
    suitName: '之刃',
    attribute: ATTACK,
    worth: [8, 16, 30, 50, 85, 130, 200],
    enchant: [HURT, 5],
  },
  {
    names: ['粗布背心', '旅人皮甲', '边境锁甲', '鳞纹甲', '晨曦胸甲', '绯月战铠', '守望者圣铠'],
    suitName: '之铠',
    attribute: LIFE,
    worth: [60, 130, 240, 400, 680, 1050, 1600],
    enchant: [FREE_HURT, 5],
  },
  {
    names: ['草编凉鞋', '旅人短靴', '边境行军靴', '钢尖靴', '晨曦战靴', '绯月护胫', '守望者羽靴'],
    suitName: '之靴',
    attribute: SPEED,
    worth: [1, 2, 4, 6, 9, 13, 18],
    enchant: [LIFE, fixed(40)],
  },
  {
    names: ['贝壳项链', '珍珠项链', '翡翠项链', '星纹坠链', '晨曦吊坠', '绯月心坠', '守望者圣徽'],
    suitName: '之徽',
    attribute: DEFENCE,
    worth: [4, 8, 15, 25, 42, 65, 100],
    enchant: [CRIT, 4],
  },
];

const GOLD = 7;
const professions = [
  [1, '狮心'],
  [2, '星语'],
  [3, '月祷'],
  [5, '风踪'],
] as const;

export const equipCode = (type: number, color: number, profession = 0): number =>
  80_000_000 + type * 1000 + profession * 10 + color;

const pieces = slots.flatMap(({ names, suitName, attribute, worth, enchant }, index) => {
  const type = index + 1;
  const piece = (color: number, name: string, profession = 0) => ({
    code: equipCode(type, color, profession),
    name,
    type,
    color,
    icon: `equip_${type}_${color}`,
    starLevel: 0,
    suitType: profession ? 10 + profession : color < 4 ? 0 : color,
    professionSuit: profession,
    baseAttr: json([[attribute, fixed(worth[color - 1]!)]]),
    jumpCode: json([1, 7]),
    desc: profession ? '为一种职业量身打造，四件齐备时唤醒其中的技能' : '铁匠铺的手艺，结实又趁手',
    // Suits are not for the furnace.
    canDecompose: profession ? 1 : 0,
    decomposeProcesses: [1, 2, 4, 8, 15, 25, 40][color - 1]!,
    isShow: profession ? 0 : 8 - color,
    attribute,
    worth: worth[color - 1]!,
    enchant,
  });
  return [
    ...names.map((name, color) => piece(color + 1, name)),
    ...professions.map(([profession, name]) => piece(GOLD, name + suitName, profession)),
  ];
});

const [STRENGTHEN_LEVELS, ENCHANT_LEVELS, QUENCH_LEVELS] = [20, 10, 5];

/** One row for each piece and level, from 0 on: what it has there, and what it took to get there. */
const steps = (
  last: number,
  attr: (piece: (typeof pieces)[number], level: number) => Pair,
  costs: (color: number, level: number) => number[][],
  of = pieces,
) =>
  numbered(
    of.flatMap(piece =>
      range(0, last, level => ({
        code: piece.code,
        level,
        attr: json(level ? [attr(piece, level)] : []),
        costs: json(level ? costs(piece.color, level) : []),
      })),
    ),
  );

/** Tiers that four pieces reach together. */
const masters = (type: number, levels: readonly number[], attr: (tier: number) => Pair[]) =>
  levels.map((level, index) => ({ type, level, showLevel: index + 1, attr: json(attr(index + 1)) }));

/** Each leads to the four pieces of one profession, in the order in which they are handed in. */
const suitRecipes = (type: HeroEquipCompoundType, color: number, num: number, costs: number[][]) =>
  professions.map(([profession]) => ({
    type,
    color,
    num,
    suitType: 0,
    costs: json(costs),
    rewards: json([1, 2, 4, 3].map(slot => [EQUIP, equipCode(slot, GOLD, profession), 1])),
  }));

const equipTables: Tables = {
  t_hero_equip: byCell('code', pieces),
  t_hero_equip_upgrade_costs: steps(
    STRENGTHEN_LEVELS,
    ({ attribute, worth }, level) => [attribute, fixed(Math.max(1, worth * 0.12) * level)],
    (color, level) => [gold(200 * color * level)],
  ),
  t_hero_equip_enchant_costs: steps(
    ENCHANT_LEVELS,
    ({ enchant: [id, value], color }, level) => [id, value * level * Math.ceil(color / 2)],
    (color, level) => [material(4, color + level)],
  ),
  t_hero_equip_quenchce_costs: steps(
    QUENCH_LEVELS,
    ({ attribute, worth }, level) => [attribute, fixed(worth * 0.25 * level)],
    (_color, level) => [material(5, 4 * level)],
    pieces.filter(({ professionSuit }) => professionSuit),
  ),
  t_hero_equip_master: numbered([
    ...masters(1, [5, 10, 15, 20], tier => [
      [ATTACK, fixed(25 * tier)],
      [LIFE, fixed(200 * tier)],
    ]),
    ...masters(2, [3, 6, 10], tier => [
      [HURT, 10 * tier],
      [OF_EQUIPMENT + ATTACK, 30 * tier],
    ]),
    ...masters(3, [2, 5], tier => [
      [ATTACK, fixed(80 * tier)],
      [CRIT, 30 * tier],
    ]),
  ]),
  t_hero_equip_suit: numbered([
    ...range(4, GOLD, color => [
      {
        type: color,
        num: 2,
        professionType: 1,
        talent: '',
        attrAdd: json([[LIFE, fixed(150 * (color - 3))]]),
      },
      {
        type: color,
        num: 4,
        professionType: 1,
        talent: '',
        attrAdd: json([
          [ATTACK, fixed(20 * (color - 3))],
          [CRIT, 15 * (color - 3)],
        ]),
      },
    ]).flat(),
    ...professions.flatMap(([profession], index) => [
      {
        type: 10 + profession,
        num: 2,
        professionType: 2,
        talent: '',
        attrAdd: json([
          [ATTACK, fixed(120)],
          [LIFE, fixed(900)],
        ]),
      },
      {
        type: 10 + profession,
        num: 4,
        professionType: 2,
        talent: json([0, 1, 2].map(tier => [1102 + index + tier * 10, tier])),
        attrAdd: '[]',
      },
    ]),
  ]),
  t_hero_equip_compound: numbered([
    ...range(2, 5, color =>
      slots.map((_slot, index) => ({
        type: HeroEquipCompoundType.Normal,
        color,
        num: 3,
        suitType: 0,
        costs: json(color > 2 ? [gold(3000 * color)] : []),
        rewards: json([[EQUIP, equipCode(index + 1, color + 1), 1]]),
      })),
    ).flat(),
    ...suitRecipes(HeroEquipCompoundType.ProfessionSuit, 3, 8, [material(5, 20)]),
    ...suitRecipes(HeroEquipCompoundType.ProfessionSuitReplacement, GOLD, 4, [material(27, 60)]),
  ]),
};

// ---- Relics: three lines; each quality is a kind of its own, and has stars from orange on

const lines = ['圣杯', '水晶', '圣环'];
const prefixes = ['', '', '蒙尘', '苏醒', '辉光', '赤焰', '永恒'];
const [BLUE, ORANGE, TOP_STAR, RELIC_LEVELS] = [3, 5, 5, 15];

export const relicCode = (line: number, color: number, star = 0): number =>
  90_000_000 + line * 1000 + color * 10 + star;

const relicWorth = (line: number, color: number): Pair[] => [
  [ATTACK, fixed(12 * 2 ** (color - BLUE) + line)],
  [LIFE, fixed(100 * 2 ** (color - BLUE) - 10 * line)],
];

const times = (pairs: readonly Pair[], factor: number): Pair[] =>
  pairs.map(([id, value]) => [id, Math.round((value / 100_000) * factor) * 100_000]);

const kinds = lines.flatMap((noun, index) =>
  range(BLUE, GOLD, color => ({ line: index + 1, color, name: prefixes[color - 1]! + noun })),
);

const relics = kinds.flatMap(({ line, color, name }) =>
  range(0, color < ORANGE ? 0 : TOP_STAR, star => ({
    code: relicCode(line, color, star),
    name,
    type: 1,
    subType: line * 10 + color,
    color,
    icon: `shengwu_${line}`,
    sectionLevel: star,
    sectionMax: color < ORANGE ? 0 : TOP_STAR,
    baseAttr: json(times(relicWorth(line, color), 1 + star / 4)),
    sectionAttr: json(star ? [[HURT, 10 * star], ...(star > 2 ? [[CRIT, 10 * star]] : [])] : []),
    sectionSkill: star < 2 ? 0 : star < 5 ? 1200 + line : 1203 + line,
    exp: 20 * 3 ** (color - BLUE),
    baptizeUnlock: json([0, 3, 6, 9, 12]),
    putOnLevel: 0,
    handbookShow: star ? 0 : 1,
    jumpCode: json([1, 6]),
    desc: '旧王朝留下的圣物，触碰时能听见低语',
  })),
);

/** Pieces of relics. */
export const relicDust = 90_009_003;

const essences = (
  [
    [3, '圣物碎片', 60],
    [4, '圣物精华', 300],
  ] as const
).map(([color, name, exp]) => ({
  code: 90_009_000 + color,
  name,
  type: 2,
  subType: 90 + color,
  color,
  icon: 'shengwu_4',
  sectionLevel: 0,
  sectionMax: 0,
  baseAttr: '[]',
  sectionAttr: '[]',
  sectionSkill: 0,
  exp,
  baptizeUnlock: '[]',
  putOnLevel: 0,
  handbookShow: 0,
  desc: '碎裂的圣物所留，可用来唤醒其他圣物',
}));

const relicTables: Tables = {
  t_hero_artifact: byCell('code', [...relics, ...essences]),
  t_hero_artifact_upgrade_costs: numbered(
    kinds.flatMap(({ line, color }) =>
      range(0, RELIC_LEVELS, level => ({
        code: line * 10 + color,
        level,
        exp: level < RELIC_LEVELS ? 20 * (color - 2) * (level + 1) : 0,
        attr: json(times(relicWorth(line, color), 1 + level * 0.2)),
      })),
    ),
  ),
  t_hero_artifact_upsection_costs: Object.fromEntries(
    relics
      .filter(({ sectionLevel, sectionMax }) => sectionLevel < sectionMax)
      .map(({ code, subType, color, sectionLevel: star }) => [
        code,
        {
          code,
          nextCode: code + 1,
          oneSlotCosts: json([1, [[RELIC, relicCode(Math.floor(subType / 10), color), 1]]]),
          twoSlotCosts: json([2, [color - 1, 0, 1 + Math.floor(star / 2)]]),
          threeSlotCosts: star > 1 ? json([2, [color, 0, 1]]) : '',
          fourSlotCosts: '',
        },
      ]),
  ),
  t_hero_artifact_compound: Object.fromEntries(
    kinds
      .filter(({ color }) => color < GOLD)
      .map(({ line, color }, index) => [
        relicCode(line, color),
        {
          id: index + 1,
          rewards: json([[RELIC, relicCode(line, color + 1), 1]]),
          requireList: json([[color, 2], ...(color > BLUE ? [[color - 1, 1]] : [])]),
          costs: json([gold(4000 * (color - 2))]),
        },
      ]),
  ),
  t_hero_artifact_rollback: numbered(
    range(ORANGE, GOLD, color =>
      range(1, TOP_STAR, section => ({ color, section, costs: json([[MONEY, 1, 20 * section]]) })),
    ).flat(),
  ),
  t_hero_artifact_baptize: numbered(
    (
      [
        [ATTACK, fixed(1), 150],
        [LIFE, fixed(1), 1200],
        [DEFENCE, fixed(1), 80],
        [CRIT, 1, 120],
        [HURT, 1, 100],
        [FREE_HURT, 1, 100],
      ] as const
    ).map(([attrType, unit, maxValue]) => ({
      color: 4,
      attrType,
      attr: json([[attrType, unit]]),
      maxValue,
    })),
  ),
};

// ---- Treasures

const JEWEL_LEVELS = 10;
const jewels: readonly Pair[] = [
  [ATTACK, fixed(15)],
  [LIFE, fixed(120)],
  [CRIT, 8],
  [19, 8],
];

const treasureTables: Tables = {
  t_treasure: byCell(
    'code',
    ['星辉吊坠', '皎月吊坠', '烈阳吊坠', '永昼吊坠'].map((name, index) => ({
      code: 110_000_001 + index,
      name,
      type: 1,
      level: [0, 3, 6, 10][index]!,
      color: 4 + index,
      icon: 'baowu_1',
      putOnLevel: 1,
      skillAttr: '[]',
      resonateLevel: index,
      resonateAttr: json(
        index
          ? [
              [ATTACK, fixed(60 * index)],
              [HURT, 20 * index],
            ]
          : [],
      ),
      desc: '随佩戴者一同成长的吊坠，四枚宝石各有回响',
    })),
  ),
  t_treasure_jewel_unlock: byCell(
    'type',
    [1, 5, 10, 20].map((unlockLevel, index) => ({ type: index + 1, unlockLevel })),
  ),
  t_treasure_jewel_upgrade: numbered(
    jewels.flatMap(([id, value], index) =>
      range(0, JEWEL_LEVELS, level => ({
        type: index + 1,
        level,
        attr: json(level ? [[id, value * level]] : []),
        costs: json(level ? [material(9 + index, 2 * level)] : []),
      })),
    ),
  ),
};

// ---- Skins

/** Hero, which of its skins, name, number of the pictures, attributes. */
const skins = [
  [1, 1, '洛岚·夜宴', '001_01', [ATTACK, LIFE, HURT]],
  [6, 1, '霜汀·花信', '006_01', [ATTACK, SPEED]],
  [9, 1, '月纱·初雪', '009_01', [ATTACK, LIFE, CRIT]],
] as const;

const skinCode = (subType: number, index: number): number => 140_000_000 + subType * 100 + index;

export const skinModels = skins.map(([, , , picture]) => `hero_skin_${picture}`);

const skinWorth: Record<number, number> = { [ATTACK]: fixed(120), [LIFE]: fixed(900), [SPEED]: fixed(12) };

const skinTables: Tables = {
  t_hero_derma: byCell(
    'code',
    skins.map(([subType, index, name, picture, attributes]) => ({
      code: skinCode(subType, index),
      subType,
      index,
      name,
      avatar: `head_skin_${picture}`,
      model: `hero_skin_${picture}`,
      dermaPic: `pf_img_${picture}`,
      attr: json(attributes.map(id => [id, skinWorth[id] ?? 30])),
      costs: json([material(63, 1)]),
    })),
  ),
  t_hero_derma_handbook: {
    1: {
      dermaIds: json(skins.map(([subType, index]) => skinCode(subType, index))),
      desc: '四季来信',
      attr: json([
        [ATTACK, 30],
        [LIFE, 30],
      ]),
    },
  },
};

export const gearTables: Tables = { ...equipTables, ...relicTables, ...treasureTables, ...skinTables };

/** Prices of washing. */
export const gearConstants = {
  HeroArtifactBaptizeActivateCosts: [material(61, 2)],
  HeroArtifactBaptizeCosts: [material(61, 1)],
  HeroArtifactBaptizeResetCosts: [material(62, 1)],
} satisfies Partial<Constants>;
