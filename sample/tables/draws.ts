import type { Constants } from '../../src/data/constants.ts';
import { ACTIVITY_ENTRANCE } from '../../src/data/display/screens.ts';
import { EActivityType as A } from '../../src/data/enums/EActivityType.ts';
import { MODULE } from '../../src/data/enums/MODULE.ts';
import {
  advance,
  best,
  chest,
  coins,
  diamonds,
  item,
  potion,
  star,
  supplies,
  ticket,
  wishCoin,
  type Activity,
  type Triple,
} from './activityRows.ts';
import { json, numbered, range, type Tables } from './table.ts';

const { HEFU } = ACTIVITY_ENTRANCE;

/** Eight things, from what everybody has to what everybody wants. */
const prizes: readonly Triple[] = [
  coins(20_000),
  item(potion, 100),
  item(ticket, 1),
  diamonds(50),
  item(star, 5),
  item(supplies, 1),
  item(best, 1),
  [3, 30_000_105, 30],
];

/** In a ring: the corners hold what is rare. */
const treasures: readonly (readonly [prize: Triple, type: 0 | 1 | 2])[] = [
  [diamonds(500), 2],
  [coins(20_000), 0],
  [item(potion, 100), 0],
  [item(best, 1), 2],
  [item(ticket, 1), 1],
  [item(advance, 10), 0],
  [[3, 30_000_105, 30], 2],
  [item(supplies, 1), 0],
  [item(star, 5), 1],
  [item(chest, 2), 2],
  [diamonds(50), 1],
  [coins(50_000), 0],
];

const hero = (id: number, star = 5): number => 40_000_000 + id * 1000 + star;

/** Wheels, trees and summons: everything that luck decides. */
export const draws: readonly Activity[] = [
  {
    code: A.EverydayTurntable,
    title: '每日转盘',
    slogan: '每天来转一转，好运不断',
    icon: 'cartwheel',
    tone: 4,
    entrance: HEFU,
    days: 14,
    content: prizes.map((prize, index) => [index + 1, [prize]]),
  },
  {
    code: A.NewTurntable,
    title: '福利回馈',
    slogan: '',
    icon: 'wheelbarrow',
    tone: 5,
    days: 14,
    content: prizes.map((prize, index) => [index + 1, [prize]]),
  },
  {
    code: A.LuckyRotate,
    title: '幸运轮盘',
    slogan: '八份宝藏，总有一份归你',
    icon: 'ship-wheel',
    tone: 2,
    entrance: HEFU,
    days: 14,
    content: [
      [[item(ticket, 1)], [item(ticket, 9)]],
      [0, [diamonds(50)]],
      prizes.map(([type, code, num], pool) => [
        pool + 1,
        Number(pool < 3),
        0,
        [
          [1, [[type, code, num]]],
          [2, [[type, code, num * 2]]],
        ],
      ]),
    ],
  },
  {
    code: A.ProfessionSuit,
    title: '套装合成',
    slogan: '',
    icon: 'armor-upgrade',
    tone: 4,
    entrance: HEFU,
    days: 14,
    content: [5],
  },
  {
    code: A.ProfessionSuitReplacement,
    title: '套装置换',
    slogan: '',
    icon: 'armor-downgrade',
    tone: 2,
    entrance: HEFU,
    days: 14,
    content: [3],
  },
  {
    code: A.HuntTreasure,
    title: '夺宝奇遇',
    slogan: '',
    icon: 'compass',
    tone: 4,
    entrance: HEFU,
    days: 14,
    content: [
      [[diamonds(60)], [diamonds(540)]],
      treasures.map(([prize, type], index) => [index + 1, [prize], 0, type]),
      [
        ['每次夺宝必得', '一件宝物'],
        ['四角的格子里是', '珍稀宝物'],
      ],
    ],
  },
  {
    code: A.RechargeRotate,
    title: '累充转盘',
    slogan: '',
    icon: 'spinning-wheel',
    tone: 3,
    entrance: HEFU,
    days: 14,
    content: [
      range(1, 12, step => [step * 30]),
      treasures.map(([[kind, code, num], type], index) => [index + 1, 0, [[kind, code, num * 2, type]]]),
      [
        ['累计充值每达到一个目标，', '获得一次抽奖机会'],
        ['每件奖品', '只能抽中一次'],
      ],
    ],
  },
  {
    code: A.SF2020TurnTable,
    title: '新春转盘',
    slogan: '',
    icon: 'village',
    tone: 5,
    days: 14,
    content: [
      [[diamonds(80)], [diamonds(720)]],
      // The corners of this ring are every third place.
      treasures.map((_, index) => [index + 1, [treasures[(index + 10) % 12]![0]]]),
    ],
  },
  {
    code: A.DiamondLottery,
    title: '钻石大奖',
    slogan: '奖池越来越满，大奖会是谁的',
    icon: 'diamond-trophy',
    tone: 2,
    entrance: HEFU,
    days: 14,
    content: [
      prizes.map((prize, index) => [
        index + 1,
        [index === 3 || index === 7 ? diamonds(1) : prize],
        0,
        index === 7 ? 0.2 : 0,
        index === 3 ? 0.5 : 0,
      ]),
      [
        ['当天任意充值一次，即可获得', '3次抽奖机会'],
        ['抽中奖池格，带走奖池中的', '一部分钻石'],
      ],
    ],
  },
  {
    code: A.WishTree,
    title: '许愿树',
    slogan: '',
    icon: 'fruit-tree',
    tone: 1,
    entrance: HEFU,
    days: 14,
    content: [
      [
        ...([[3, 30_000_104, 30], [3, 30_000_107, 30], item(chest, 10), item(best, 10)] as const).map(
          (wish, index) => [index + 1, [wish], 0, 0, 0, 1, 0],
        ),
        ...[...prizes.slice(0, 7), item(advance, 20), item(chest, 1), item(ticket, 3)].map((prize, index) => [
          11 + index,
          [prize],
          0,
          0,
          0,
          0,
          index + 1,
        ]),
      ],
      [item(wishCoin, 1)],
      [item(wishCoin, 10)],
      0,
      100,
      [
        ['先选择一件', '心愿物品'],
        ['每次许愿都会增加幸运值，', '满值必得心愿'],
      ],
    ],
  },
  {
    code: A.ActivityGashapon,
    title: '神魔召唤',
    slogan: '传说中的英雄，正在赶来',
    icon: 'evil-wings',
    tone: 3,
    entrance: HEFU,
    days: 14,
    content: [
      [item(wishCoin, 2)],
      0,
      [item(wishCoin, 6)],
      [8, 14, 18].map((id, index) => [[4, hero(id), 1, Number(!index)]]),
      hero(8),
    ],
  },
  {
    code: A.OneChoice,
    title: '三选一祈福',
    slogan: '三位英雄，选一位同行',
    icon: 'prayer-beads',
    tone: 6,
    entrance: HEFU,
    days: 14,
    content: range(1, 14, day => [day, ...[5, 14, 18].map(id => [[4, hero(id, 5 + (day % 2)), 1]])]),
  },
  {
    code: A.NewHeroShow,
    title: '新英雄登场',
    slogan: '放下王冠，拿起剑',
    icon: 'visored-helm',
    tone: 5,
    entrance: HEFU,
    days: 14,
    content: ['huodong_haibao_132', MODULE.HeroGaCha, hero(8), ''],
  },
  {
    code: A.WchessShow,
    title: '自走棋',
    slogan: '六人对局，一局定胜负',
    icon: 'chess-king',
    tone: 2,
    entrance: HEFU,
    days: 14,
    content: ['huodong_haibao_119', MODULE.Wchess],
  },
  {
    code: A.DrawCardRatioImprove,
    title: '概率提升',
    slogan: '限时三天，稀有英雄更易现身',
    icon: 'magic-swirl',
    tone: 3,
    entrance: HEFU,
    days: 14,
    content: ['huodong_haibao_115', MODULE.HeroGaCha, 'HERO', 'common_jinbishan', '', 1],
  },
];

export const drawTables: Tables = {
  t_lucky_turntable_pool: numbered(prizes.map(prize => ({ rewards: json([prize]) }))),
};

/** Of the wheel that is always there. */
export const wheelConstants = {
  LuckyTurntableCosts: [item(wishCoin, 1)],
  LuckyTurntableRefreshCosts: [diamonds(50)],
  LuckyTurntableJumpCode: [A.CommonTask],
} satisfies Partial<Constants>;
