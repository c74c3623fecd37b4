import {
  VestageCreepType,
  VestageEventType,
  VestagePropType,
  VestageResultSubType,
} from '../../src/data/enums/dungeon.ts';
import { byCell, json, type Tables } from './table.ts';

const P = VestagePropType;
const E = VestageEventType;
const R = VestageResultSubType;
const { Normal, Elite, Boss } = VestageCreepType;

export const GOLD = 160_000_001;
export const LIFE_POTION = 160_000_011;
export const REVIVAL = 160_000_012;
export const RELICS = [160_000_021, 160_000_022, 160_000_023];

/** Kinds of points, as rows of the events; rests and rises are what camps offer. */
export const EVENT = {
  fight: 1,
  elite: 2,
  boss: 3,
  shop: 4,
  box: 5,
  camp: 6,
  rest: 61,
  rise: 62,
  riddles: [71, 72, 73, 74, 75],
};

const thing = (
  id: number,
  name: string,
  desc: string,
  icon: string,
  color: number,
  type: number,
  more: object = {},
) => ({
  id,
  name,
  desc,
  icon,
  color,
  type,
  useType: 1,
  effect: '[]',
  ...more,
});

/** Questions by the way: answers with their price and what comes of them. */
export const riddles = [
  {
    question: '路边有一眼发着微光的泉水，水面上浮着几枚旧金币。',
    img: 'shzyj_img_quanshui',
    answers: [
      ['喝一口泉水', [], 1],
      ['捞起金币', [], 2],
      ['投入金币许愿', [[16, GOLD, 30]], 3],
    ],
  },
  {
    question: '一尊石像伸出手掌，好像在等待什么。你听见很轻的叹息声。',
    img: 'shzyj_img_shixiang',
    answers: [
      ['放上金币', [[16, GOLD, 50]], 3],
      ['和石像握手', [], 6],
    ],
  },
  {
    question: '石桥断了一截，桥下的雾气里传来叮叮当当的声音。',
    img: 'shzyj_img_qiaoduan',
    answers: [
      ['循声走下去', [], 5],
      ['小心地跳过去', [], 4],
      ['大声问有没有人', [], 7],
    ],
  },
  {
    question: '一位旅人靠在墙边，手臂缠着绷带。他认得你们的旗帜。',
    img: 'shzyj_img_lvren',
    answers: [
      ['邀请他同行', [], 8],
      ['送他一些金币', [[16, GOLD, 30]], 9],
      ['问他这里藏着什么', [], 10],
    ],
  },
  {
    question: '岔路口立着一块旧路牌，字迹已经看不清了。',
    img: 'shzyj_img_lupai',
    answers: [
      ['走向火光', [], 11],
      ['走向脚步声', [], 12],
      ['走向钟声', [], 13],
    ],
  },
] as const;

export const dungeonTables: Tables = {
  t_vestage_item: byCell('id', [
    thing(GOLD, '遗迹金币', '只在遗迹里流通的金币', 'shzyj_jinbi', 5, P.Gold),
    thing(LIFE_POTION, '生命药水', '为出战的英雄回复40%生命', 'item_yaoshui_1', 3, P.LifePotion, {
      useType: 2,
    }),
    thing(REVIVAL, '复苏药水', '唤醒一位倒下的英雄', 'item_yaoshui_2', 5, P.ResuscitatedPotion, {
      useType: 2,
    }),
    thing(RELICS[0]!, '守夜人的提灯', '出战英雄的攻击提高10%', 'item_qiyuandeng', 4, P.Buff),
    thing(RELICS[1]!, '商会徽章', '遗迹商店八折', 'item_huiji', 5, P.StoreBuff, { effect: json([80]) }),
    thing(RELICS[2]!, '贪吃的钱袋', '每次获得更多遗迹金币', 'item_baoxiang_1', 4, P.GoldBuff),
  ]),
  t_vestage_map: {
    1: { name: '迷雾前厅' },
    2: { name: '沉睡回廊' },
    3: { name: '守护者之庭' },
  },
  t_vestage_event: {
    [EVENT.fight]: { type: E.Creep, detail: '[]' },
    [EVENT.elite]: { type: E.Creep, detail: '[]' },
    [EVENT.boss]: { type: E.Creep, detail: '[]' },
    [EVENT.shop]: { type: E.Shop, detail: '[]' },
    [EVENT.box]: { type: E.Box, detail: '[]' },
    [EVENT.camp]: { type: E.Campsite, detail: json([EVENT.rest, EVENT.rise]) },
    [EVENT.rest]: { type: E.CureLife, detail: '30' },
    [EVENT.rise]: { type: E.UpHeroStar, detail: '[]' },
    ...Object.fromEntries(
      EVENT.riddles.map((id, index) => [id, { type: E.Unknown, detail: json([index + 1]) }]),
    ),
  },
  t_vestage_question: Object.fromEntries(
    riddles.map(({ question, img, answers }, index) => [
      index + 1,
      {
        question,
        img,
        desc: json(answers.map(([text]) => text)),
        costs: json(answers.map(([, costs]) => costs)),
      },
    ]),
  ),
  t_vestage_result: {
    1: { type: 0, subType: R.AddLife, desc: '泉水清凉甘甜，大家的精神都好了起来。', detail: '[]' },
    2: { type: 3, subType: R.GetGold, desc: '金币还很亮。希望它的主人不会介意。', detail: '[]' },
    3: { type: 3, subType: R.GetPotion, desc: '一瓶药水轻轻落在你的手心里。', detail: '[]' },
    4: { type: 0, subType: R.None, desc: '什么也没有发生。你觉得有人在偷笑。', detail: '[]' },
    5: {
      type: 4,
      subType: R.None,
      desc: '原来是一位迷路的商人，他很高兴见到客人。',
      detail: json([EVENT.shop]),
    },
    6: { type: 2, subType: R.MinusLife, desc: '石像忽然握紧了手。大家好不容易才挣脱。', detail: '[]' },
    7: { type: 2, subType: R.MinusGold, desc: '有人。他跑得很快，还带走了一些金币。', detail: '[]' },
    8: { type: 3, subType: R.GetHero, desc: '他拍掉身上的灰尘，加入了你们的队伍。', detail: '[]' },
    9: { type: 3, subType: R.GetBuff, desc: '他道了谢，把自己的护身符交给你。', detail: '[]' },
    ...Object.fromEntries(
      (
        [
          ['他指了指墙角。那里有一只没上锁的箱子。', EVENT.box],
          ['火光来自一处还很温暖的营地。', EVENT.camp],
          ['脚步声停了。守卫们已经发现了你们！', EVENT.fight],
          ['钟声在石厅里回响，有人感到力量在苏醒。', EVENT.rise],
        ] as const
      ).map(([desc, event], index) => [
        10 + index,
        { type: 4, subType: R.None, desc, detail: json([event]) },
      ]),
    ),
  },
  t_vestage_event_desc: Object.fromEntries(
    (
      [
        [E.Unknown, 0, '走近了才知道会遇见什么'],
        [E.Shop, 0, '用遗迹金币购买药水和遗物'],
        [E.Box, 0, '打开宝箱，获得药水或遗物'],
        [E.Campsite, 0, '在篝火旁休息，或让英雄升星'],
        [E.Creep, Normal, '击败敌人，获得遗迹金币'],
        [E.Creep, Elite, '更强的敌人，更好的奖励'],
        [E.Creep, Boss, '本章的守护者，击败后进入下一章'],
      ] as const
    ).map(([eventType, eventSubType, eventDesc], index) => [
      index + 1,
      { eventType, eventSubType, eventDesc },
    ]),
  ),
};

/** Goods of the merchants in the ruins, for the table of all shops. */
export const dungeonGoods = (
  [
    ['生命药水', LIFE_POTION, 60],
    ['复苏药水', REVIVAL, 120],
    ['守夜人的提灯', RELICS[0]!, 150],
    ['商会徽章', RELICS[1]!, 180],
    ['贪吃的钱袋', RELICS[2]!, 150],
  ] as const
).map(([name, code, price], index) => ({
  id: 99_001 + index,
  type: 99,
  name,
  reward: json([[16, code, 1]]),
  costs: json([[16, GOLD, price]]),
  unlock: json([0, 0]),
  limit: json([1, 1]),
  displayPriority: index,
  isSpecial: 0,
}));
