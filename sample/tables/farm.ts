import type { Constants } from '../../src/data/constants.ts';
import { EPropType } from '../../src/data/enums/economy.ts';
import { TopFarmBuild } from '../../src/data/enums/guild.ts';
import { byCell, json, numbered, range, type Tables } from './table.ts';

export const farmConstants = {
  TopFarmPlayerLandCount: 6,
  /** When the travelling merchant is there. */
  TopFarmShopTime: [
    [[6, 0], [12, 0], []],
    [[12, 30], [23, 55], []],
  ],
} satisfies Partial<Constants>;

interface Crop {
  name: string;
  picture: string;
  color: number;
  /** Until it is ripe. */
  minutes: number;
  price: number;
  desc: string;
  /** Only the merchant buys it. */
  isSpecial?: boolean;
}

const crops: readonly Crop[] = [
  { name: '小麦', picture: 'xiaomai', color: 2, minutes: 1, price: 4, desc: '风一吹，金色的浪就涌到了天边' },
  { name: '胡萝卜', picture: 'huluobo', color: 2, minutes: 3, price: 7, desc: '拔出来抖抖土，脆得能听见响' },
  { name: '草莓', picture: 'caomei', color: 3, minutes: 10, price: 12, desc: '摘的人总是先吃掉一半' },
  { name: '玉米', picture: 'yumi', color: 3, minutes: 30, price: 20, desc: '比矮人还高，夜里会偷偷长个儿' },
  { name: '向日葵', picture: 'xiangrikui', color: 4, minutes: 60, price: 32, desc: '整片田都朝着太阳微笑' },
  { name: '南瓜', picture: 'nangua', color: 4, minutes: 120, price: 48, desc: '大得可以坐进去当马车' },
  {
    name: '月光花',
    picture: 'yueguanghua',
    color: 5,
    minutes: 20,
    price: 60,
    desc: '只为路过的商人开放的花',
    isSpecial: true,
  },
  {
    name: '星星果',
    picture: 'xingxingguo',
    color: 6,
    minutes: 240,
    price: 240,
    desc: '咬一口，舌尖会闪一下光',
    isSpecial: true,
  },
];

const seedCode = (index: number): number => 30_000_901 + index;
const cropCode = (index: number): number => 30_000_921 + index;

/** For the table of items. */
export const farmItems = crops.flatMap(({ name, picture, color, desc, isSpecial }, index) => [
  {
    id: seedCode(index),
    name: `${name}种子`,
    icon: `nc_zhongzi_${picture}`,
    color,
    desc: `种在公会农场里，会长成${name}`,
    type: EPropType.EPropTypeTopFarmSeed,
    useType: 0,
  },
  {
    id: cropCode(index),
    name,
    icon: `nc_${picture}`,
    color,
    desc: `${desc}。${isSpecial ? '可以卖给农场的神秘商人' : '可以在公会农场的市场出售'}`,
    type: EPropType.EPropTypeTopFarmCrop,
    useType: 0,
  },
]);

/** For the guild's shop, and for the merchant's. */
export const seedsForSale = crops.map(({ name, minutes, isSpecial }, index) => ({
  name: `${name}种子`,
  price: 4 + Math.round(2 * Math.sqrt(minutes)),
  code: seedCode(index) - 30_000_000,
  isSpecial: Boolean(isSpecial),
}));

/** What a new player has in the bag. */
export const firstSeeds = [
  [seedCode(0), 12],
  [seedCode(1), 8],
  [seedCode(2), 5],
  [seedCode(5), 2],
  [seedCode(6), 3],
  [cropCode(0), 6],
  [cropCode(6), 2],
] as const;

const LEVELS = 11;
const price = (level: number) => json([[1, 18, 50 * level * (level + 1)]]);

/** Name, icon, what it does, and what each level gives; the last one of the third tab lets crops ripen sooner. */
const skills: readonly (readonly [tab: number, name: string, icon: number, text: string, step: number])[] = [
  [1, '田园之力', 1, '公会成员的英雄攻击提高', 30],
  [1, '谷物滋养', 4, '公会成员的英雄生命提高', 300],
  [1, '厚土庇护', 7, '公会成员的英雄防御提高', 20],
  [1, '晨跑习惯', 11, '公会成员的英雄速度提高', 4],
  [2, '丰收之喜', 12, '公会成员的英雄暴击率提高', 1],
  [2, '果实护体', 3, '公会成员的英雄免伤提高', 1],
  [2, '稻草人凝视', 8, '公会成员的英雄命中率提高', 1],
  [3, '优良育种', 9, '作物成熟所需的时间缩短', 5],
  [3, '轮作技术', 10, '每次收获时更容易遇到惊喜', 2],
];

export const farmTables: Tables = {
  t_topFarm_seed: byCell(
    'code',
    crops.map(({ name, picture, minutes }, index) => ({
      code: seedCode(index),
      ripeTime: 60 * minutes,
      crop: json([[3, cropCode(index), 4]]),
      plant_img: `mhnc_img_zw_${picture}`,
      eventDesc: `收获${name}的时候，你在土里发现了一个闪闪发光的小东西！`,
    })),
  ),
  t_topFarm_fruit: byCell(
    'code',
    crops.map(({ name, price: worth, isSpecial }, index) => ({
      code: cropCode(index),
      rewards: json([[1, 18, worth]]),
      flag: Number(Boolean(isSpecial)),
      eventDesc: `买下${name}的客人满意极了，额外送给你一份谢礼。`,
    })),
  ),
  t_topFarm_farm: numbered(
    range(1, LEVELS, level => ({ farmLevel: level, land: 9 + 6 * level, costs: price(level) })),
  ),
  t_topFarm_market: numbered(
    range(1, LEVELS, level => ({ upPercent: 20 * (level - 1), costs: price(level) })),
  ),
  t_topFarm_research: numbered(range(1, LEVELS, level => ({ skillLevel: 2 * level, costs: price(level) }))),
  t_topFarm_collect: numbered([{ maxStar: 7, num: 8, costs: json([]) }]),
  t_topFarm_building: Object.fromEntries(
    Object.entries({
      [TopFarmBuild.Farm]: [['可耕种土地：%s块'], ['%a']],
      [TopFarmBuild.Market]: [['作物售价提高：%s'], ['%a']],
      [TopFarmBuild.Research]: [['技能等级上限：%s级'], ['%a']],
      [TopFarmBuild.Collect]: [['任务最高星级：%s星'], ['%a'], ['每日采集任务：%s个']],
    }).map(([type, lines]) => [type, { desc: json(lines) }]),
  ),
  t_topFarm_research_skill: numbered(
    skills.flatMap(([tab, name, icon, text, step], index) =>
      range(1, 10, level => ({
        type: index + 1,
        level,
        tab,
        name,
        icon: `skill_icon_${icon}`,
        desc: `${text}$ +${step * level}${tab > 1 ? '%' : ''}`,
        costs: json([[1, 18, 40 * tab * level]]),
        condition: Math.ceil(level / 2),
        ripeTimeRatio: index === 7 ? 10 * step * level : 0,
      })),
    ),
  ),
  t_topFarm_research_skill_reset: numbered(
    [0, 50, 100, 200].map((diamonds, index) => ({
      num: index + 1,
      costs: diamonds ? json([[1, 1, diamonds]]) : '',
    })),
  ),
};
