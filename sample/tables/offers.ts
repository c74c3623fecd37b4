import { ACTIVITY_ENTRANCE } from '../../src/data/display/screens.ts';
import { EActivityType as A } from '../../src/data/enums/EActivityType.ts';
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
  type Activity,
  type Triple,
} from './activityRows.ts';
import { numbered, range, type Tables } from './table.ts';

const { ACTIVITY, HOLIDAY4: WINTER } = ACTIVITY_ENTRANCE;

/** Amounts that the shop of diamonds sells. */
const amounts = [6, 30, 68, 128, 328, 648];

/** The same gifts in growing numbers. */
const times = (count: number, ...gifts: readonly Triple[]) =>
  gifts.map(([type, code, num]) => [type, code, num * count]);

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
    icon: 'lantern-flame',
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
];

export const offerTables: Tables = {
  t_recharge_level: numbered(amounts.map(money => ({ money }))),
};
