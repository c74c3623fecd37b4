import { MODULE } from '../../src/data/enums/MODULE.ts';
import { byCell, json, range, type Tables } from './table.ts';

// Costumes and mounts. Their numbers are also those of their pictures and animations.

/** Materials: what activates a thing, and what raises its level. */
const material = { reins: 30_000_702, hay: 30_000_703, silk: 30_000_704, thread: 30_000_705 };

export const TOP_LEVEL = 10;
export const TOP_STAR = 5;

const amount = (value: number) => value * 1_000_000;

/** Attack, life, defence and speed of a thing with this power. */
export const attributesOf = (power: number): [id: number, value: number][] => [
  [1, amount(Math.round(power * 0.3))],
  [2, amount(Math.round(power * 2.4))],
  [3, amount(Math.round(power * 0.15))],
  [4, amount(Math.round(power * 0.02))],
];

interface Kind {
  name: string;
  desc: string;
  color: number;
  /** Materials for its activation. */
  price: number;
  way?: readonly [desc: string, module: number];
}

export const mounts: readonly Kind[] = [
  { name: '栗色矮马', desc: '腿短，心大。走到哪里都要停下来打个招呼。', color: 3, price: 5 },
  { name: '雪原白驹', desc: '生在落雪的清晨，奔跑时几乎听不见蹄声。', color: 4, price: 20 },
  {
    name: '林影鹿',
    desc: '角上常停着两三只小鸟，它从不赶走它们。',
    color: 4,
    price: 60,
    way: ['在竞技商店用竞技币换取缰绳', MODULE.ShopArean],
  },
  {
    name: '月光独角兽',
    desc: '只在满月时出现。据说看见它的人会好运一整年。',
    color: 5,
    price: 90,
    way: ['在永恒之塔中获得缰绳', MODULE.Champion],
  },
  {
    name: '暮色飞马',
    desc: '它熟悉王城上空的每一阵风，也熟悉每一家面包房。',
    color: 5,
    price: 120,
    way: ['在永恒之塔中获得缰绳', MODULE.Champion],
  },
  { name: '焰鬃', desc: '鬃毛像傍晚的炉火。冬天里大家都愿意离它近一些。', color: 6, price: 200 },
];

export const costumes: readonly Kind[] = [
  { name: '守灯人', desc: '灯塔的值夜装束，衣角总带着一点灯油的香气。', color: 3, price: 5 },
  { name: '绯红骑士', desc: '王城卫队的礼服。领口有点紧，但谁也不会说出来。', color: 4, price: 20 },
  {
    name: '林间旅人',
    desc: '绿斗篷上的补丁，每一块都有一段故事。',
    color: 4,
    price: 60,
    way: ['在竞技商店用竞技币换取锦缎', MODULE.ShopArean],
  },
  {
    name: '星夜法师',
    desc: '把夜空裁下一角缝成的长袍，安静时能看见星星在走。',
    color: 5,
    price: 90,
    way: ['在永恒之塔中获得锦缎', MODULE.Champion],
  },
  {
    name: '北境猎手',
    desc: '熊皮与铁，足够对付最长的冬天。',
    color: 5,
    price: 120,
    way: ['在永恒之塔中获得锦缎', MODULE.Champion],
  },
  { name: '白金王冠', desc: '老国王年轻时穿过的盔甲，擦亮之后依然耀眼。', color: 6, price: 200 },
];

export const powerOf = ({ color }: Kind): number => [0, 0, 0, 600, 1200, 2400, 4800][color]!;

const number = (index: number) => String(index + 1).padStart(2, '0');

/** Three or five of the heroes' passive skills, each better from the second star on. */
const skillsOf = (index: number, count: number, star = 0) =>
  json(range(0, count - 1, slot => [1, slot, 1201 + ((index + slot * 2 + (slot < star / 2 ? 1 : 0)) % 9)]));

const rows = (kinds: readonly Kind[], prefix: string, activation: number, skillUnlock: readonly number[]) =>
  kinds.map(({ name, desc, color, price, way: [wayDesc, jumpcode] = ['', 0] }, index) => ({
    code: index + 1,
    name,
    desc,
    color,
    avatar: `${prefix}_touxiang_${number(index)}`,
    dermaPic: `${prefix}_tujian_${number(index)}`,
    attr: json(attributesOf(powerOf(kinds[index]!))),
    costs: json([[3, activation, price]]),
    wayDesc,
    jumpcode,
    skills: skillsOf(index, skillUnlock.length),
    skillUnlock: json(skillUnlock),
  }));

const steps = <Cells extends object>(
  kinds: readonly Kind[],
  top: number,
  cells: (kind: Kind, level: number, index: number) => Cells,
) =>
  Object.fromEntries(
    kinds.flatMap((kind, index) =>
      range(0, top, level => [
        (index + 1) * 100 + level,
        { code: index + 1, level, ...cells(kind, level, index) },
      ]),
    ),
  );

const sets = (...all: readonly (readonly [desc: string, codes: number[], percent: number])[]) =>
  Object.fromEntries(
    all.map(([desc, codes, percent], index) => [
      index + 1,
      {
        dermaIds: json(codes),
        desc,
        attr: json([
          [1, percent],
          [2, percent],
        ]),
      },
    ]),
  );

export const wardrobeTables: Tables = {
  t_horse: byCell(
    'code',
    rows(mounts, 'zuoqi', material.reins, [0, 3, 6]).map((row, index) => ({
      ...row,
      modelId: `zuoqi_${number(index)}`,
    })),
  ),
  t_horse_upgrade_costs: steps(mounts, TOP_LEVEL, ({ color }, level) => ({
    costs: json([[3, material.hay, 2 * color + 4 * level]]),
  })),
  t_horse_upstar_costs: steps(mounts, TOP_STAR, (kind, star, index) => ({
    costs: json([[3, material.reins, 4 + 4 * star]]),
    attr: json(attributesOf((powerOf(kind) * star) / 4)),
    skills: skillsOf(index, 3, star),
  })),
  t_horse_handbook: sets(['草原伙伴', [1, 2, 3], 30], ['传说之蹄', [4, 5, 6], 60]),
  t_fashion: byCell(
    'code',
    rows(costumes, 'shizhuang', material.silk, [0, 2, 4, 6, 8]).map((row, index) => ({
      ...row,
      model: `shizhuang_${number(index)}`,
      ol_height: 250,
    })),
  ),
  t_fashion_upgrade_costs: steps(costumes, TOP_LEVEL, ({ color }, level) => ({
    costs: json([[3, material.thread, 2 * color + 4 * level]]),
    playerLevel: level < 3 ? 1 : level * 3,
  })),
  t_fashion_handbook: sets(['王城的四季', [1, 2, 3], 30], ['远行的诗', [4, 5, 6], 60]),
  t_fashion_master: Object.fromEntries(
    [5, 10, 20, 30, 40, 60].map((level, index) => [
      index + 1,
      { level, attr: json([[1 + (index % 2), 10 * (index + 1)]]) },
    ]),
  ),
};
