import type { Row, Triple } from '../../src/data/tables.ts';
import { dungeonGoods } from './dungeon.ts';
import { stallGoods } from './stall.ts';
import { ShopType, ShopWorkType } from '../../src/data/enums/shop.ts';
import { seedsForSale } from './farm.ts';
import { heroCode, heroNames } from './heroes.ts';
import { riskGoods } from './risk.ts';
import { spirits } from './spirits.ts';
import { byCell, json, numbered, type Tables } from './table.ts';

/** Price, what it brings, its limit as [period, times], and whether it is special. */
type Goods = readonly [name: string, price: number, reward: Triple, limit?: [number, number], special?: 1];

interface Shop {
  type: ShopType;
  workType: ShopWorkType;
  /** What the goods cost: a kind of money by its code, or things. */
  money: number | readonly [type: number, code: number];
  goods: readonly Goods[];
}

const item = (code: number, num: number): Triple => [3, 30_000_000 + code, num];
const gold = (num: number): Triple => [1, 2, num];
const [day, week, ever] = [1, 2, 5];

const common: readonly Goods[] = [
  ['经验水晶', 20, item(1, 100), [day, 10]],
  ['升阶石', 40, item(2, 10), [day, 5]],
  ['升星石', 60, item(3, 2), [day, 5]],
  ['精炼药剂', 30, item(4, 5), [day, 5]],
  ['淬炼石', 30, item(5, 5), [day, 5]],
  ['矿石袋', 15, item(13, 1)],
  ['冒险补给箱', 90, item(14, 1), [week, 3]],
  ['精致宝箱', 120, item(15, 1), [week, 2]],
];

/** Pieces of heroes, by their numbers. */
const pieces = (...heroes: readonly number[]): Goods[] =>
  heroes.map(hero => [`${heroNames[hero - 1]}碎片`, 40, item(100 + hero, 5), [day, 2]]);

const seeds = (isSpecial: boolean): Goods[] =>
  seedsForSale
    .filter(seed => seed.isSpecial === isSpecial)
    .map(({ name, price, code }) => [name, price, item(code, 1), [day, 10]]);

const S = ShopType;
const W = ShopWorkType;

const shops: readonly Shop[] = [
  {
    type: S.ShopTypeArena,
    workType: W.Common,
    money: 3,
    goods: [
      ...common,
      ['高级召唤券', 150, item(7, 1), [week, 5]],
      ['自选宝箱', 280, item(16, 1), [ever, 1]],
      ['棋手头像', 300, item(19, 1), [ever, 1]],
      ['驭兽缰绳', 40, item(702, 5), [day, 5]],
      ['流光锦缎', 40, item(704, 5), [day, 5]],
      ['荣誉徽记', 50, item(701, 5), [day, 5]],
      ...pieces(11, 12, 13, 14, 15),
    ],
  },
  {
    type: S.ShopTypeGuild,
    workType: W.Common,
    money: 4,
    goods: [
      ...common,
      ...seeds(false),
      ['金丝线', 30, item(705, 20), [day, 5]],
      ['驯兽铃', 60, item(712, 3), [day, 5]],
    ],
  },
  {
    type: S.ShopTypeTopFarm,
    workType: W.TimeOpen,
    money: 18,
    goods: [
      ...seeds(true),
      ...seeds(false).slice(2),
      ['高级召唤券', 260, item(7, 1), [day, 1], 1],
      ['升星石', 120, item(3, 2), [day, 2]],
      ['灵犀草', 60, item(713, 5), [day, 3]],
      ['上等草料', 40, item(703, 20), [day, 5]],
      ['宠物口粮', 40, item(711, 20), [day, 5]],
    ],
  },
  {
    type: S.ShopTypeRefresh,
    workType: W.FreeAndBuyRefresh,
    money: 1,
    goods: [
      ...common,
      ['普通召唤券', 30, item(6, 1), [day, 2]],
      ['高级召唤券', 240, item(7, 1), [day, 1], 1],
      ['金币', 20, gold(20_000), [day, 3]],
      ['历练书', 50, item(17, 1), [day, 1]],
      ['改名卡', 180, item(8, 1), [day, 1]],
      ['体力餐', 25, item(21, 2), [day, 2]],
      ['攻击宝石', 100, item(9, 1), [day, 1], 1],
      ['生命宝石', 100, item(10, 1), [day, 1]],
      ['暴击宝石', 100, item(11, 1), [day, 1]],
      ['格挡宝石', 100, item(12, 1), [day, 1]],
      ['命运之骰', 50, item(24, 10), [day, 2]],
      ['时空契约', 320, item(23, 1), [day, 2]],
    ],
  },
  {
    type: S.ShopTypeExpedition,
    workType: W.Drop,
    money: 8,
    goods: [
      ...common.slice(0, 6),
      ...pieces(16, 17, 18, 19, 20),
      ['驯兽铃', 60, item(712, 3), [day, 5]],
      ...[7, 11].map((hero): Goods => [heroNames[hero - 1]!, 400, [4, heroCode(hero), 1], [week, 1]]),
    ],
  },
  {
    type: S.ShopTypeTeamExpedition,
    workType: W.Common,
    money: 10,
    goods: [...common, ...spirits.map((name, race): Goods => [name, 60, item(31 + race, 1), [day, 3]])],
  },
  {
    type: S.ShopTypeDecompose,
    workType: W.BuyRefresh,
    money: 12,
    goods: [
      ...common,
      ['圣物洗练石', 40, item(61, 5), [day, 5]],
      ['重铸石', 60, item(62, 1), [day, 5]],
      ['英雄重生石', 1500, item(22, 1), [week, 1]],
    ],
  },
  { type: S.ShopTypeRaceGashapon, workType: W.Common, money: 13, goods: common.slice(0, 5) },
  { type: S.ShopTypeHeroChallenge, workType: W.Common, money: 4, goods: common.slice(1) },
  {
    type: S.ShopTypeManor,
    workType: W.Common,
    money: 15,
    goods: [...common, ['星陨铁', 40, item(721, 20), [day, 5]]],
  },
  {
    type: S.ShopTypePeakWar,
    workType: W.Common,
    money: 17,
    goods: [
      ...common.slice(2),
      ['天赋之书', 50, item(706, 5), [day, 5]],
      ['流光锦缎', 40, item(704, 5), [day, 5]],
      ['金丝线', 30, item(705, 20), [day, 5]],
      ['华服券', 600, item(63, 1), [week, 1]],
    ],
  },
  { type: S.ShopTypeDoubleTwelve, workType: W.FreeAndBuyRefresh, money: 1, goods: common },
  { type: S.ShopTypeShare, workType: W.Common, money: 1, goods: common.slice(0, 3) },
  { type: S.ShopTypeWorldKing, workType: W.Common, money: 6, goods: common },
  {
    type: S.ShopTypeHeroSpirit,
    workType: W.NoneGridRefresh,
    money: [3, 30_000_046],
    goods: common.slice(0, 6),
  },
];

/** Every fourth is cheaper with the card for life, every fifth costs less than it did. */
const discounts = (index: number, money: Shop['money'], price: number) => ({
  ...(index % 5 === 1 && { discountDisplay: 1, discountReview: 80 }),
  ...(money === 1 &&
    index % 4 === 2 && {
      wholeLifeDiscountDisplay: 1,
      wholeLifeDiscountReview: 80,
      wholeLifeCosts: json([[1, money, Math.round(price * 0.8)]]),
    }),
});

/** Shops on the exploration map name their goods by these rows. */
export const ROADSIDE = 90_000;

/** At its price, whenever and for whomever. */
const plain = {
  subType: 0,
  discount: '',
  discountDisplay: 0,
  discountReview: 0,
  wholeLifeCosts: '',
  wholeLifeDiscountDisplay: 0,
  wholeLifeDiscountReview: 0,
};

export const shopTables: Tables = {
  t_shop: byCell(
    'id',
    [
      ...Object.values(riskGoods).map(({ id, name, reward, price, limit }) => ({
        id: ROADSIDE + id,
        type: 0,
        name,
        reward: json([reward]),
        costs: json([price]),
        unlock: json([0, 0]),
        limit: json([day, limit]),
        displayPriority: id,
        isSpecial: 0,
      })),
      ...dungeonGoods,
      ...stallGoods,
      ...shops.flatMap(({ type, money, goods }) =>
        goods.map(([name, price, reward, limit = [0, 0], isSpecial = 0], index) => ({
          id: type * 1000 + index,
          type,
          name,
          reward: json([reward]),
          costs: json([[...(typeof money === 'number' ? [1, money] : money), price]]),
          unlock: json([0, 0]),
          limit: json(limit),
          displayPriority: index,
          isSpecial,
          ...discounts(index, money, price),
        })),
      ),
    ].map((goods): Row<'t_shop'> => ({ ...plain, ...goods })),
  ),
  t_shop_work: numbered(
    shops.map(({ type, workType }) => ({
      shopType: type,
      workType,
      reFreeRefreshTimesCD: 7200,
      maxFreeRefreshTimes: 10,
    })),
  ),
  // What the mystery shop draws from.
  t_refresh_shop: numbered(
    shops
      .filter(({ type }) => type === S.ShopTypeRefresh)
      .flatMap(({ type, goods }) =>
        goods.map(([, , , [, timesLimit] = [0, 0]], index) => ({
          shopType: type,
          id: type * 1000 + index,
          timesLimit,
          level: 0,
        })),
      ),
  ),
};
