import { ACTIVITY_ENTRANCE } from '../../src/data/display/screens.ts';
import { EActivityType as A } from '../../src/data/enums/EActivityType.ts';
import { MODULE } from '../../src/data/enums/MODULE.ts';
import {
  ALWAYS,
  advance,
  best,
  chest,
  coins,
  diamonds,
  item,
  lantern,
  potion,
  star,
  supplies,
  ticket,
  type Activity,
  type Triple,
} from './activityRows.ts';
import { numbered, range, type Tables } from './table.ts';

const { ACTIVITY, JINGCAI, HEFU, HOLIDAY4: WINTER } = ACTIVITY_ENTRANCE;

/** Amounts that the shop of diamonds sells. */
export const amounts = [6, 30, 68, 128, 328, 648];

const heroes = [40_002_005, 40_005_006, 40_008_007];

const levels = [
  [1, 'item_huiji', '初来乍到', MODULE.Risk],
  [5, 'item_xiangqi', '小有名气', MODULE.Arena],
  [10, 'item_yinghun', '独当一面', MODULE.HeroGaCha],
  [20, 'item_tianfushu', '声名远扬', 0],
  [30, 'item_touxiang', '王城栋梁', 0],
] as const;

/** The same gifts in growing numbers. */
const times = (count: number, ...gifts: readonly Triple[]) =>
  gifts.map(([type, code, num]) => [type, code, num * count]);

/** [id, goods, cost, limit]: more than one page of them. */
const goods = (
  [
    [item(ticket, 1), item(potion, 120), 10],
    [item(best, 1), item(ticket, 3), 5],
    [item(star, 5), item(advance, 15), 5],
    [item(chest, 1), item(supplies, 2), 3],
    [coins(30_000), item(potion, 60), 20],
    [diamonds(30), item(advance, 8), 10],
    [item(supplies, 1), item(potion, 150), 5],
    [[3, 30_000_102, 10], item(best, 8), 3],
    [item(advance, 10), item(star, 2), 5],
    [[3, 30_000_103, 30], item(best, 20), 1],
  ] as const
).map(([thing, cost, limit], index) => [index + 1, [thing], [cost], limit] as const);

/** What can be bought, exchanged, and what recharging brings. */
export const offers: readonly Activity[] = [
  {
    code: A.SecondOpenServerRecharge,
    title: '累充好礼',
    slogan: '充得越多，带走越多',
    icon: 'cash',
    tone: 4,
    entrance: ACTIVITY,
    days: 7,
    content: [
      7,
      [
        [
          1,
          [
            [1, 0, [coins(10_000), item(potion, 20)], 1],
            [2, 6, [diamonds(60), item(ticket, 2)], 1],
            [3, 30, [diamonds(200), item(best, 1), item(star, 5)], 1],
            [4, 98, [item(best, 4), item(star, 15)], 2],
            [5, 198, [item(best, 8), item(chest, 3)], 2],
            [6, 648, [[3, 30_000_105, 50, 1], item(best, 20), item(chest, 8)], 2],
          ],
        ],
      ],
    ],
  },
  {
    code: A.SingleRecharge,
    title: '单笔有礼',
    slogan: '每天每档，各领一次',
    icon: 'receive-money',
    tone: 1,
    entrance: ACTIVITY,
    days: 7,
    content: range(1, 7, day => [
      day,
      amounts.map((_amount, index) => [
        day * 10 + index + 1,
        index + 1,
        times(index + 1, diamonds(30), item(index % 2 ? best : ticket, 1), item(star, 2)),
      ]),
    ]),
  },
  {
    code: A.DiamondRebate,
    title: '消费返利',
    slogan: '花出去的钻石，还会飞回来',
    icon: 'boomerang',
    tone: 5,
    entrance: ACTIVITY,
    days: 7,
    content: [
      [0, 100, 0],
      [100, 500, 0.05],
      [500, 1000, 0.08],
      [1000, 3000, 0.1],
      [3000, 5000, 0.12],
      [5000, 10_000, 0.15],
      [10_000, 99_999_999, 0.2],
    ],
  },
  {
    code: A.SeventhOpenServerRecharge,
    title: '登高望远',
    slogan: '一步一级，宝箱就在路旁',
    icon: 'stone-tower',
    tone: 2,
    entrance: WINTER,
    days: 14,
    content: [
      14,
      [
        [
          1,
          [6, 30, 60, 128, 328, 648, 1000].flatMap((amount, index) => [
            [2 * index + 1, amount, times(index + 1, diamonds(50), item(best, 1), item(star, 3)), 1],
            ...(index % 2
              ? [[2 * index + 2, amount, times(index, item(chest, 1), coins(50_000)), 1, 1]]
              : []),
          ]),
        ],
      ],
    ],
  },
  {
    code: A.FifthOpenServerRecharge,
    title: '每日补给',
    slogan: '',
    icon: 'knapsack',
    tone: 4,
    days: 30,
    content: [
      30,
      [
        [
          1,
          [
            [1, 6, [diamonds(60), item(ticket, 2), coins(20_000), item(potion, 50)]],
            [2, 30, [diamonds(300), item(best, 2), item(star, 5)], 2],
            [3, 98, [item(best, 5), item(star, 15), item(chest, 1)], 3],
          ],
        ],
      ],
    ],
  },
  {
    code: A.ItemGifts,
    title: '冬日市集',
    slogan: '行囊里的东西，换成想要的',
    icon: 'trade',
    tone: 3,
    entrance: WINTER,
    days: 14,
    content: [
      14,
      [
        [
          1,
          [
            [1, [item(ticket, 1)], [item(potion, 200)], 10],
            [2, [item(best, 1)], [item(ticket, 4)], 5, 80],
            [3, [item(chest, 1)], [item(star, 10), item(advance, 20)], 3],
            [4, [[3, 30_000_104, 30, 1]], [item(best, 20)], 1, 50],
          ],
        ],
      ],
    ],
  },
  {
    code: A.NewYear2020ItemGift,
    title: '元旦兑换',
    slogan: '新年新气象，旧物换新颜',
    icon: 'firework-rocket',
    tone: 5,
    days: 14,
    content: [
      14,
      [
        [
          1,
          [
            [1, [item(supplies, 2)], [item(potion, 100)], 5],
            [2, [item(best, 2)], [item(ticket, 6), coins(30_000)], 3],
          ],
        ],
      ],
    ],
  },
  {
    code: A.SF2020Recharge,
    title: '迎春礼包',
    slogan: '年货备齐，热热闹闹过新年',
    icon: 'shiny-purse',
    tone: 5,
    days: 14,
    content: [
      14,
      [
        [
          1,
          [
            [301, [diamonds(60), item(ticket, 3), coins(20_000)], 3],
            [302, [diamonds(300), item(best, 3), item(star, 10)], 2],
          ],
        ],
      ],
    ],
  },
  {
    code: A.OneYuanGifts,
    title: '一元礼包',
    slogan: '',
    icon: 'coins',
    tone: 4,
    days: 7,
    content: range(1, 7, day => [
      day,
      day,
      304,
      [[4, heroes[day % 3]!, 1], ...times(day, diamonds(60), item(ticket, 1), coins(10_000))],
      `${5 + (day % 3)}星英雄，一元同行`,
    ]),
  },
  {
    code: A.NewOneYuanGifts,
    title: '一元新礼',
    slogan: '',
    icon: 'two-coins',
    tone: 2,
    days: 30,
    content: range(1, 30, day => [
      day,
      day,
      304,
      [
        [times(1 + (day % 7), item(best, 1), item(star, 2))],
        [times(1 + (day % 7), item(advance, 5), item(supplies, 1))],
      ],
      heroes[(day + 1) % 3],
    ]),
  },
  {
    code: A.SixtyEightYuanGifts,
    title: '尊享礼包',
    slogan: '',
    icon: 'jewel-crown',
    tone: 6,
    days: 30,
    content: range(1, 30, day => [
      day,
      day,
      303,
      times(1 + (day % 3), diamonds(400), item(best, 3), item(chest, 2), item(star, 10)),
    ]),
  },
  {
    code: A.SecondDailyGifts,
    title: '皮肤礼包',
    slogan: '',
    icon: 'robe',
    tone: 3,
    days: 7,
    content: range(1, 7, order => [
      order,
      order,
      order < 4 ? 301 : 302,
      times(order, diamonds(60), item(ticket, 2), coins(20_000)),
      `${['晨星', '暮雨', '长夜', '初雪', '远山', '归帆', '灯火'][order - 1]}衣箱`,
      `hero_0${10 + order}_02`,
      'common_jinbishan',
    ]),
  },
  {
    code: A.DailyLuxuryGifts,
    title: '每日豪礼',
    slogan: '',
    icon: 'sun',
    tone: 5,
    days: 30,
    content: range(1, 30, day => [
      [day, day * 10 + 1, 0, [coins(20_000), item(potion, 50)], 1],
      [day, day * 10 + 2, 301, [diamonds(60), item(ticket, 3)], 1],
      [day, day * 10 + 3, 302, [diamonds(300), item(best, 3)], 1],
      [day, day * 10 + 4, 30, [item(best, 1), item(star, 5), item(supplies, 1)], 0],
    ]).flat(),
  },
  {
    code: A.DiamondGifts,
    title: '钻石礼包',
    slogan: '不花一分钱，只用攒下的钻石',
    icon: 'cut-diamond',
    tone: 2,
    entrance: ACTIVITY,
    days: 14,
    content: [
      7,
      range(1, 2, cycle => [
        cycle,
        [
          [1, [item(ticket, 3), coins(20_000)], [diamonds(60)], 5],
          [2, [item(best, 2), item(advance, 10)], [diamonds(200)], 3],
          [3, [item(best, 6), item(chest, 1)], [diamonds(680)], 1],
        ],
      ]),
    ],
  },
  {
    code: A.ThirdDiamondGifts,
    title: '折扣集市',
    slogan: '六件好物，件件打折',
    icon: 'shopping-cart',
    tone: 1,
    entrance: ACTIVITY,
    days: 14,
    content: [
      14,
      [
        [
          1,
          (
            [
              ['召唤小包', 1, 80, 50, [item(ticket, 3)]],
              ['召唤大包', 4, 60, 240, [item(best, 4), item(ticket, 5)]],
              ['升星行囊', 3, 70, 150, [item(star, 20)]],
              ['升阶行囊', 2, 75, 120, [item(advance, 40), coins(50_000)]],
              ['冒险补给', 2, 50, 100, [item(supplies, 5), item(potion, 200)]],
              ['珍宝箱', 5, 50, 500, [item(chest, 5), item(best, 3)]],
            ] as const
          ).map(([title, size, discount, cost, rewards], index) => [
            index + 1,
            rewards,
            [diamonds(cost)],
            2,
            discount,
            `huodong_libao_${size}`,
            title,
          ]),
        ],
      ],
    ],
  },
  {
    code: A.OtherDiamondGifts,
    title: '寻宝日记',
    slogan: '七天旅程，每一站都有宝箱',
    icon: 'treasure-map',
    tone: 4,
    entrance: WINTER,
    days: 7,
    content: range(1, 7, day =>
      range(1, 5, size => [
        day * 10 + size,
        0,
        day,
        [0, 0, 6, 30, 68][size - 1],
        [diamonds([0, 60, 120, 240, 480][size - 1]!)],
        size < 3 ? 2 : 1,
        times(size, item(size % 2 ? ticket : best, 1), coins(10_000)),
        `${['岸边', '林间', '山洞', '遗迹', '龙巢'][size - 1]}宝箱`,
      ]),
    ).flat(),
  },
  {
    code: A.AwakenGiftBag,
    title: '觉醒礼包',
    slogan: '沉睡的力量，今天醒来',
    icon: 'sunrise',
    tone: 5,
    entrance: WINTER,
    days: 14,
    content: [
      14,
      [
        [
          1,
          [
            [301, [diamonds(60), item(star, 5)], 3, 'huodong_libao_1'],
            [302, [diamonds(300), item(star, 20)], 3, 'huodong_libao_2'],
            [303, [diamonds(680), item(best, 5)], 2, 'huodong_libao_3'],
            [306, [diamonds(3280), item(best, 20)], 1, 'huodong_libao_4'],
            [307, [diamonds(6480), item(best, 40)], 1, 'huodong_libao_5'],
          ],
        ],
      ],
    ],
  },
  {
    code: A.VipLevelGift,
    title: 'VIP礼包',
    slogan: '每个VIP等级，都有一份厚礼',
    icon: 'imperial-crown',
    tone: 6,
    entrance: JINGCAI,
    days: ALWAYS,
    content: [],
  },
  {
    code: A.WishGifts,
    title: '许愿礼包',
    slogan: '许一个愿，带走两份礼',
    icon: 'star-formation',
    tone: 3,
    entrance: WINTER,
    days: 14,
    content: [
      [
        [1, 301, [diamonds(60), item(ticket, 3)], 3],
        [2, 302, [diamonds(300), item(best, 3)], 2],
        [3, 305, [diamonds(1280), item(best, 10), item(chest, 2)], 1],
      ],
      [
        [30, [item(best, 2), coins(50_000)]],
        [98, [item(best, 5), item(star, 20)]],
        [328, [[3, 30_000_106, 50, 1], item(chest, 5)]],
      ],
    ],
  },
  {
    code: A.TriggerGifts,
    title: '超值礼包',
    slogan: '',
    icon: 'open-treasure-chest',
    tone: 5,
    days: ALWAYS,
    content: [
      [
        [1, 301, [diamonds(120), item(ticket, 5), coins(50_000)], 2 * 86_400, 0, 'hero_014_02'],
        [2, 302, [diamonds(400), item(star, 20), item(advance, 30)], 86_400],
      ],
    ],
  },
  {
    code: A.BasicHeroGifts,
    title: '英雄礼包',
    slogan: '',
    icon: 'spartan-helmet',
    tone: 4,
    days: 14,
    content: [[[1, 303, [diamonds(800), item(best, 6), item(chest, 2)]]], 0, 0, heroes[2]],
  },
  {
    code: A.SecondLevelReward,
    title: '等级礼包',
    slogan: '每升几级，都有一份惊喜',
    icon: 'level-four',
    tone: 2,
    entrance: ACTIVITY,
    days: 14,
    content: [
      levels.flatMap(([level, icon, desc, jump], index) =>
        [60, 180].map((cost, size) => [
          level * 10 + size,
          level,
          [diamonds(cost * (index + 1))],
          times((size + 1) * (index + 1), item(ticket, 2), item(star, 2), coins(10_000)),
          icon,
          desc,
          jump,
        ]),
      ),
      levels.map(([level, icon, desc, jump], index) => [
        level * 10 + 5,
        level,
        index ? 302 : 301,
        times(index + 1, diamonds(100), item(best, 1), item(star, 5)),
        icon,
        desc,
        jump,
      ]),
    ],
  },
  {
    code: A.ZoneDevoteGoods,
    title: '全服祈愿',
    slogan: '一盏灯，一个愿，照亮整座城',
    icon: 'candles',
    tone: 4,
    entrance: WINTER,
    days: 14,
    content: [
      0,
      range(1, 9, step => [step * step * 2, times(step, item(ticket, 1), coins(10_000))]),
      range(1, 5, step => [step * step * 500, times(step, diamonds(50), item(best, 1))]),
      0,
      [[diamonds(10)], [item(lantern, 1)]],
    ],
  },
  {
    code: A.BlessingBox,
    title: '祝福宝盒',
    slogan: '你的祝福，也是大家的祝福',
    icon: 'prayer',
    tone: 3,
    entrance: WINTER,
    days: 14,
    content: [
      [
        [1, 301, [diamonds(60), item(ticket, 2)], 0, 5],
        [2, 302, [diamonds(300), item(best, 2), item(star, 5)], 0, 3],
      ],
      range(1, 4, step => [step, times(step, item(ticket, 2), coins(20_000)), step * 10]),
      range(1, 4, step => [10 + step, times(step, item(best, 1), item(star, 3)), step * 250]),
      0,
      [
        ['购买任意礼盒，都会增加', '祝福值'],
        ['全服祝福值由所有冒险者', '共同累积'],
      ],
    ],
  },
  {
    code: A.PushGiftBag,
    title: '惊喜宝箱',
    slogan: '',
    icon: 'chest',
    tone: 5,
    days: ALWAYS,
    content: range(1, 14, day => [
      day,
      range(0, 5, vip => [
        vip < 3 ? 301 : 302,
        vip,
        times(1 + (day % 3), diamonds(80 + 20 * vip), item(ticket, 2), item(star, 3), coins(20_000)),
      ]),
    ]),
  },
  {
    code: A.VipPreferentialGift,
    title: '特惠回馈',
    slogan: '',
    icon: 'gift-trap',
    tone: 6,
    days: 14,
    content: [
      [
        1,
        1,
        [
          [1, [], 0],
          [2, [diamonds(100)], 5],
          [3, [diamonds(160)], 8],
        ],
        [item(best, 2), item(star, 5), coins(30_000)],
      ],
    ],
  },
  {
    code: A.DailyLogin,
    title: '登录礼包',
    slogan: '开服好礼，每天都有',
    icon: 'calendar-half-year',
    tone: 2,
    days: 14,
    more: [['登录礼包', '旅程继续，好礼继续']],
    content: [
      7,
      range(1, 2, cycle => [
        cycle,
        range(1, 7, day => [
          (cycle - 1) * 7 + day,
          (cycle - 1) * 7 + day,
          times(day, diamonds(20), item(day % 2 ? ticket : best, 1), coins(10_000)),
        ]),
      ]),
    ],
  },
  {
    code: A.DailyLoginWeal,
    title: '连续登录',
    slogan: '天天见面，天天有礼',
    icon: 'three-leaves',
    tone: 1,
    entrance: HEFU,
    // The server had opened three days before its first player came.
    days: 10,
    content: [
      10,
      [[1, range(1, 7, day => [day, day, times(day, item(potion, 50), item(star, 1), diamonds(15))])]],
    ],
  },
  {
    code: A.NewItemGifts,
    title: '以物易物',
    slogan: '柜台上的好东西，只收旧物',
    icon: 'shop',
    tone: 4,
    entrance: HEFU,
    days: 14,
    content: [14, [[1, goods]]],
  },
  {
    code: A.SecondExchangeGifts,
    title: '年货商店',
    slogan: '',
    icon: 'basket',
    tone: 5,
    days: 14,
    content: [
      14,
      [
        [
          1,
          [
            ...goods.map(([id, rewards, cost, limit], index) => [
              id,
              rewards,
              cost,
              limit,
              index % 3 ? 100 : 80,
              0,
            ]),
            [11, [item(chest, 2)], [item(ticket, 2)], 3, 100, 1],
          ],
        ],
      ],
    ],
  },
  {
    code: A.NewNewItemGifts,
    title: '能工巧匠',
    slogan: '先备好材料，再动手制作',
    icon: 'anvil',
    tone: 3,
    entrance: HEFU,
    days: 14,
    content: [
      14,
      [
        [
          1,
          [
            [1, [item(advance, 5)], [item(potion, 100)], 20, 1],
            [2, [item(star, 1)], [item(advance, 4)], 20, 1],
            [3, [item(best, 1)], [item(advance, 10), item(star, 2)], 10],
            [4, [item(chest, 1)], [item(advance, 20), item(star, 5)], 5],
            [5, [[3, 30_000_108, 30, 1]], [item(star, 40)], 1],
          ],
        ],
      ],
    ],
  },
  {
    code: A.TimerLuckyMoney,
    title: '定时红包',
    slogan: '',
    icon: 'envelope',
    tone: 5,
    days: ALWAYS,
    // One before noon, one after.
    content: [
      [
        [
          [0, 0],
          [11, 59, 59],
        ],
        [
          [12, 0],
          [23, 59, 59],
        ],
      ],
    ],
  },
  {
    code: A.NewZoneGroupPurchase,
    title: '全服团购',
    slogan: '人越多，价越低',
    icon: 'three-friends',
    tone: 2,
    entrance: WINTER,
    days: 14,
    content: [item(best, 5), item(chest, 3), item(star, 30), item(ticket, 20)].map((thing, index) => [
      index + 1,
      [thing],
      2,
      [300, 400, 240, 260][index],
      [
        [1000, 90],
        [3000, 80],
        [5000, 70],
        [10_000, 50],
      ],
    ]),
  },
];

export const offerTables: Tables = {
  t_recharge_level: numbered(amounts.map(money => ({ money }))),
};
