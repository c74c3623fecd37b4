import { ACTIVITY_ENTRANCE } from '../../src/data/display/screens.ts';
import { EActivityType as A } from '../../src/data/enums/EActivityType.ts';
import { MODULE } from '../../src/data/enums/MODULE.ts';
import { TaskSubType } from '../../src/data/enums/task.ts';
import {
  ALWAYS,
  advance,
  best,
  chest,
  coins,
  diamonds,
  item,
  paperCut,
  potion,
  star,
  supplies,
  ticket,
  type Activity,
  type Triple,
} from './activityRows.ts';
import { books } from './braveBooks.ts';
import { draws } from './draws.ts';
import { seasons } from './seasons.ts';
import { newYear } from './newYear.ts';
import { heroActivities } from './heroActivities.ts';
import { offers } from './offers.ts';
import { festivals } from './festivals.ts';
import { stalls } from './stall.ts';
import { quizzes } from './quizzes.ts';
import { sharing } from './sharing.ts';
import { sideHall } from './sideHall.ts';
import { json, range, type Tables } from './table.ts';
import { zoneEvents } from './zoneEvents.ts';

const { ACTIVITY, JINGCAI } = ACTIVITY_ENTRANCE;

/** [id, goal, rewards, kind of task, where it is done]; each goal gives more than the last. */
const tasks = (kind: number, goals: readonly number[], jump: number, ...gifts: readonly Triple[]) =>
  goals.map((goal, index) => [
    index + 1,
    goal,
    gifts.map(([type, code, num]) => [type, code, num * (index + 1)]),
    kind,
    jump,
  ]);

const monthly = [coins(8000), item(potion, 30), diamonds(30), item(advance, 10), item(supplies, 1)];

/** What runs in the sample world, in the order of the tabs. */
export const activities: readonly Activity[] = [
  {
    code: A.SignIn,
    title: '每日签到',
    slogan: '每天点亮一盏灯，满月有惊喜',
    icon: 'calendar',
    tone: 2,
    entrance: JINGCAI,
    days: 30,
    content: range(1, 30, day => [
      day,
      0,
      [day % 10 === 0 ? item(best, day / 10) : (([type, code, num]) => [type, code, num])(monthly[day % 5]!)],
    ]),
  },
  {
    code: A.MonthCard,
    title: '特惠月卡',
    slogan: '一次开通，天天领钻石',
    icon: 'card-exchange',
    tone: 4,
    entrance: JINGCAI,
    days: ALWAYS,
    content: [[], [], [diamonds(300), item(supplies, 2)], [diamonds(100)]],
  },
  {
    code: A.WholeLifeCard,
    title: '终身卡',
    slogan: '',
    icon: 'crown',
    tone: 6,
    days: ALWAYS,
    content: [[], [diamonds(980), item(best, 5), item(chest, 3)]],
  },
  {
    code: A.EnjoyCard,
    title: '特权卡',
    slogan: '七天好礼，一天也不落下',
    icon: 'id-card',
    tone: 3,
    entrance: JINGCAI,
    days: 30,
    content: [7, range(1, 7, day => [day, [diamonds(60 * day), item(potion, 50 * day), item(star, day)]])],
  },
  {
    code: A.NewGrowFund,
    title: '成长基金',
    slogan: '等级越高，回报越多',
    icon: 'plant-seed',
    tone: 1,
    entrance: JINGCAI,
    days: ALWAYS,
    content: [
      0,
      [1, 5, 10, 15, 20, 30, 40, 50, 60].map(level => [
        level,
        [diamonds(100 + 20 * level), coins(2000 * level)],
      ]),
    ],
  },
  {
    code: A.VipWelfare,
    title: 'VIP福利',
    slogan: '终身卡专属，每天一份心意',
    icon: 'queen-crown',
    tone: 4,
    entrance: JINGCAI,
    days: ALWAYS,
    more: [
      ['VIP礼包', '每个VIP等级，都有一份厚礼'],
      ['每周礼包', '每周刷新，手快有，手慢无'],
    ],
    content: [
      range(0, 15, vip => [vip + 1, vip, [diamonds(20 + 10 * vip), item(potion, 50 * (vip + 1))]]),
      [
        [1, 0, 6, [item(ticket, 2), coins(20_000)]],
        [2, 1, 30, [item(best, 1), coins(50_000)]],
        [3, 3, 98, [item(best, 3), item(star, 10)]],
      ],
      [
        [1, 1, 0, 3, [diamonds(60)], [item(potion, 200)], 50, '新芽补给'],
        [2, 1, 0, 2, [diamonds(150)], [item(ticket, 5), item(advance, 20)], 60, '召唤补给'],
        [3, 1, 2, 2, [diamonds(300)], [item(best, 3)], 50, '星辉礼包'],
        [4, 10, 4, 1, [diamonds(680)], [item(best, 5), item(chest, 5)], 40, '王城礼包'],
      ],
    ],
  },
  {
    code: A.CommonTask,
    title: '今日冒险',
    slogan: '完成目标，今天就能带走奖励',
    icon: 'checklist',
    tone: 2,
    entrance: ACTIVITY,
    days: 30,
    content: [
      [1, 1, [item(ticket, 1), coins(5000)], TaskSubType.HighGashaponTimes, MODULE.HeroGaCha],
      [
        2,
        100,
        [coins(10_000), item(potion, 20)],
        TaskSubType.ActivityConsumeDiamond,
        MODULE.Activity + A.ActivityShop,
      ],
      [3, 3, [diamonds(30), item(advance, 5)], TaskSubType.TouchGoldHand, MODULE.TouchGoldHand],
      [4, 3, [diamonds(50), item(star, 3)], TaskSubType.ShopBuyTimes, MODULE.ShopMystical],
    ],
  },
  {
    code: A.FlashCapsuleHigh,
    title: '招募盛典',
    slogan: '高级招募越多，好礼越丰厚',
    icon: 'magic-portal',
    tone: 3,
    entrance: ACTIVITY,
    days: 14,
    content: [
      [1, 1, [item(ticket, 2), coins(10_000)]],
      [2, 10, [item(best, 1), item(star, 5)]],
      [3, 30, [item(best, 3), item(chest, 1)]],
      [4, 60, [item(best, 5), item(chest, 3)]],
      [5, 100, [[3, 30_000_101, 30, 1], item(best, 10)]],
    ],
  },
  {
    code: A.TouchGoldHandTask,
    title: '矮人的酒钱',
    slogan: '金币叮当响，三轮有好礼',
    icon: 'gold-stack',
    tone: 4,
    entrance: ACTIVITY,
    days: 14,
    content: tasks(
      TaskSubType.TouchGoldHand,
      [1, 2, 3, 5, 10, 15, 20, 30, 50],
      MODULE.TouchGoldHand,
      coins(8000),
      item(potion, 20),
    ),
  },
  {
    code: A.ConsumeDiamondTask,
    title: '钻石回馈',
    slogan: '花出去的，都会回来一些',
    icon: 'gems',
    tone: 5,
    entrance: ACTIVITY,
    days: 7,
    content: tasks(
      TaskSubType.ActivityConsumeDiamond,
      [100, 500, 1000, 3000, 12_000],
      0,
      item(ticket, 1),
      item(star, 4),
    ),
  },
  {
    code: A.ActivityShop,
    title: '限时商店',
    slogan: '每天换一批，今天不买就没了',
    icon: 'shopping-bag',
    tone: 1,
    entrance: ACTIVITY,
    days: 7,
    content: [
      7,
      [
        [
          1,
          // The amount is the stock: one is sold at a time.
          range(1, 7, day =>
            (
              [
                [item(ticket, 10), diamonds(30), 80],
                [item(best, 5), diamonds(150), 60],
                [item(star, 20), diamonds(5), 70],
                [item(chest, 3), diamonds(200), 50],
                [item(100 + day, 30), diamonds(12), 90],
                [item(supplies, 5), coins(20_000), 100],
              ] as const
            ).map(([goods, cost, percent], index) => [
              day * 10 + index,
              [goods],
              [cost],
              [[1, 0, percent]],
              0,
            ]),
          ),
        ],
      ],
    ],
  },
  {
    code: A.DiscountGiftBag,
    title: '特惠礼包',
    slogan: '小小心意，大大惊喜',
    icon: 'present',
    tone: 5,
    entrance: ACTIVITY,
    days: 14,
    content: [
      7,
      range(1, 2, cycle => [
        cycle,
        [
          [301, [diamonds(60), item(ticket, 3), coins(20_000)], 3],
          [302, [diamonds(300), item(best, 3), item(star, 10)], 2],
          [303, [diamonds(680), item(best, 6), item(chest, 3)], 1],
        ],
      ]),
    ],
  },
  {
    code: A.ContinueRechargeReward,
    title: '每日小充',
    slogan: '连续七天，宝箱一个比一个大',
    icon: 'locked-chest',
    tone: 4,
    entrance: ACTIVITY,
    days: 7,
    content: [
      6,
      range(1, 7, day => [
        day,
        [diamonds(30 + 10 * day), item(ticket, 1 + Math.floor(day / 3)), coins(10_000 * day)],
      ]),
      [
        [11, 0, [item(potion, 50)]],
        [12, 2, [item(ticket, 3), item(star, 5)]],
        [13, 4, [item(best, 2), item(star, 10)]],
        [14, 7, [item(best, 5), item(chest, 3), diamonds(300)]],
      ],
    ],
  },
  {
    code: A.SecondContinueRechargeReward,
    title: '连充豪礼',
    slogan: '选一档，坚持五天',
    icon: 'stairs-goal',
    tone: 3,
    entrance: ACTIVITY,
    days: 10,
    content: [6, 30, 98].map((amount, grade) => [
      amount,
      range(1, 5, day => [
        grade * 10 + day,
        day,
        [diamonds((grade + 1) * 40 * day), item(grade ? best : ticket, day), item(star, (grade + 1) * day)],
      ]),
    ]),
  },
  {
    code: A.WeekFund,
    title: '七日基金',
    slogan: '单笔达标，七天连领',
    icon: 'piggy-bank',
    tone: 6,
    entrance: ACTIVITY,
    days: 10,
    content: [30, range(1, 7, day => [day, [diamonds(60 + 20 * day), item(best, day === 7 ? 3 : 1)]]), 5],
  },
  {
    code: A.FirstRecharge1,
    title: '首充礼包',
    slogan: '',
    icon: 'swap-bag',
    tone: 5,
    days: ALWAYS,
    content: [6, 30, 100, 200].flatMap((amount, tier) =>
      range(1, 3, day => [
        tier * 3 + day,
        [
          day === 1 ? [4, 40_000_005 + (tier + 1) * 1000, 1] : item(best, day + tier),
          coins(20_000 * (tier + 1)),
          item(star, 5 * (tier + 1)),
        ],
        amount,
        0,
        day,
        `shouchong_bg_${tier + 1}`,
        `shouchong_title_${tier + 1}`,
        40_000_005 + (tier + 1) * 1000,
      ]),
    ),
  },
  {
    code: A.NewYearWeekCrad,
    title: '新春贺岁',
    slogan: '',
    icon: 'lantern-flame',
    tone: 5,
    days: 14,
    content: [0, 7, range(1, 7, day => [day, [diamonds(80 + 10 * day), item(ticket, 2), item(star, 5)]])],
  },
  {
    code: A.SF2020Task,
    title: '迎春任务',
    slogan: '做完这些，年货就齐了',
    icon: 'bamboo',
    tone: 5,
    days: 14,
    content: [
      [1, 1, [coins(10_000)], TaskSubType.TouchGoldHand, MODULE.TouchGoldHand],
      [2, 100, [item(ticket, 2)], TaskSubType.ActivityConsumeDiamond, MODULE.Activity + A.ActivityShop],
      [3, 10, [item(best, 1), item(paperCut, 8)], TaskSubType.HighGashaponTimes, MODULE.HeroGaCha],
    ],
  },
  ...offers,
  ...draws,
  ...newYear,
  ...books,
  ...quizzes,
  ...sharing,
  ...seasons,
  ...festivals,
  ...heroActivities,
  ...zoneEvents,
  ...stalls,
  ...sideHall,
];

export const bannersOf = ({ code, title, slogan, more = [] }: Activity) =>
  [[title, slogan] as const, ...more].map(([name, words], index) => ({
    name: `huodong_biaoti_${code}${index ? `_${index + 1}` : ''}`,
    title: name,
    slogan: words,
  }));

/** Goals of these are several rounds. */
const rounds: Partial<Record<number, number>> = { [A.TouchGoldHandTask]: 3 };

export const activityTables: Tables = {
  t_activity_img: {
    // Its icons are those of the seasons' halls on the main screen.
    0: {
      id: 0,
      entrance: 0,
      inList: 0,
      rotation: 0,
      priority: 0,
      des_title: '',
      img_title: '',
      img_icon: json(['qingming', 'liuyi', 'kaixue', 'shuqi'].map(season => `common_icon_${season}huodong`)),
    },
    ...Object.fromEntries(
      activities.map((activity, index) => [
        activity.code,
        {
          id: activity.code,
          entrance: activity.entrance ?? 0,
          inList: Number(activity.entrance !== undefined),
          rotation: rounds[activity.code] ?? 0,
          priority: index + 1,
          img_icon: json([`huodong_icon_${activity.code}`]),
          des_title: json([activity.title]),
          img_title: json(bannersOf(activity).map(({ name }) => name)),
        },
      ]),
    ),
  },
};
