import { ACTIVITY_ENTRANCE } from '../../src/data/display/screens.ts';
import { EActivityType as A } from '../../src/data/enums/EActivityType.ts';
import {
  best,
  chest,
  coins,
  diamonds,
  item,
  lantern,
  paperCut,
  potion,
  star,
  supplies,
  ticket,
  type Activity,
} from './activityRows.ts';
import { range } from './table.ts';

const { HEFU } = ACTIVITY_ENTRANCE;

export const LADDER = 20;
/** How strong the team of a stage is. The first in it is the hero whom the stage shows. */
export const stagePower = (stage: number): number => Math.round(2600 * 1.22 ** stage);

/** What it takes to hang up an ornament, and to make it more splendid. */
const prices = [2, 4, 8];

const ornaments = [
  '红灯高挂，年味到家',
  '梅枝一剪，满室生香',
  '堆个雪人，替你看门',
  '一副春联，写尽心愿',
  '福字倒贴，福气就到',
  '小树挂彩，日子常青',
];

/** The seasons' celebrations, and who is first in them. */
export const festivals: readonly Activity[] = [
  {
    code: A.ExtremeBattle,
    title: '极限挑战',
    slogan: '',
    icon: 'mountain-climbing',
    tone: 5,
    days: 14,
    content: [
      14,
      [[1, range(1, LADDER, stage => [stage, 0, [[(stage % 20) + 1, 1]], [diamonds(10 + 5 * stage)]])]],
    ],
  },
  {
    code: A.WorldRechargeRank,
    title: '充值排行',
    slogan: '',
    icon: 'podium-winner',
    tone: 4,
    days: 14,
    content: [
      0,
      0,
      [
        ['活动期间累计充值', '越多排名越高'],
        ['奖励在活动结束后', '通过邮件发放'],
      ],
    ],
  },
  {
    code: A.NewZoneConsumeRank1,
    title: '消费排行',
    slogan: '花得漂亮，名次也漂亮',
    icon: 'podium-second',
    tone: 3,
    entrance: HEFU,
    days: 14,
    content: [],
  },
  {
    code: A.TopFarmMoneyRank,
    title: '农场排行',
    slogan: '一起种田的公会，收成最好',
    icon: 'wheat',
    tone: 1,
    entrance: HEFU,
    days: 14,
    content: [],
  },
  {
    code: A.NewYear2020,
    title: '欢庆元旦',
    slogan: '',
    icon: 'ringing-bell',
    tone: 3,
    days: 14,
    content: [],
  },
  {
    code: A.NewYear2020Rank,
    title: '人气榜',
    slogan: '',
    icon: 'hearts',
    tone: 5,
    days: 14,
    content: [
      0,
      0,
      0,
      JSON.stringify([diamonds(20)]),
      [
        ['膜拜喜欢的玩家，为他', '增加人气'],
        ['每天可以', '免费膜拜一次', '，之后每次消耗20钻石'],
        ['人气前三名将登上', '广场领奖台'],
      ],
    ],
  },
  {
    code: A.NewYear2020Recharge,
    title: '元旦礼包',
    slogan: '新年第一份好运，从这里开始',
    icon: 'party-popper',
    tone: 5,
    days: 14,
    content: [
      14,
      [
        [
          1,
          [
            [301, [diamonds(60), item(ticket, 3)], 3],
            [302, [diamonds(300), item(best, 3), item(star, 10)], 2],
          ],
        ],
      ],
    ],
  },
  {
    code: A.NewYear2020ItemGift1,
    title: '集灯有礼',
    slogan: '点亮一盏灯，换一份心意',
    icon: 'paper-lantern',
    tone: 4,
    days: 14,
    content: [
      14,
      [
        [
          1,
          [
            [1, [item(ticket, 2)], [item(lantern, 2)], 5],
            [2, [item(best, 2)], [item(lantern, 5)], 3],
          ],
        ],
      ],
    ],
  },
  { code: A.SF2020, title: '喜迎新春', slogan: '', icon: 'party-flags', tone: 5, days: 14, content: [] },
  {
    code: A.SF2020SnowyCottage,
    title: '装扮奖励',
    slogan: '家里越热闹，年过得越红火',
    icon: 'house',
    tone: 5,
    days: 14,
    content: [
      ornaments.map((desc, index) => [
        index + 1,
        range(0, prices.length, level => [
          level,
          level ? [item(paperCut, prices[level - 1]!)] : [],
          level ? [diamonds(10 * level)] : [],
          `sf${index + 1}_${level}`,
        ]),
        desc,
      ]),
      [3, 8, 18].map((need, index) => [index + 1, need, [diamonds(50 * need)]]),
      [
        ['点一点屋前的装饰，用', '红窗花', '就能装扮'],
        ['所有装饰的等级之和，还有', '额外奖励'],
      ],
    ],
  },
  {
    code: A.SF2020JuBaoPen,
    title: '聚宝盆',
    slogan: '',
    icon: 'coins-pile',
    tone: 4,
    days: 14,
    content: [
      14,
      [
        [
          1,
          [
            [1, 6, [item(paperCut, 5), coins(30_000)]],
            [2, 68, [item(best, 3), item(paperCut, 10)]],
            [3, 198, [item(chest, 5), item(best, 8), item(supplies, 5)]],
          ],
        ],
      ],
    ],
  },
  {
    code: A.SF2020GuaJi,
    title: '天官赐福',
    slogan: '',
    icon: 'tied-scroll',
    tone: 5,
    days: 14,
    content: [60, 10, 1000],
  },
];

/** What the blessing brings for so much of it. */
export const blessing = (saved: number) => [
  [2, 6, saved] as const,
  coins(saved * 20),
  item(potion, Math.ceil(saved / 20)),
  item(paperCut, Math.ceil(saved / 100)),
];
