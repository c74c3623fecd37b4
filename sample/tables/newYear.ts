import { EActivityType as A } from '../../src/data/enums/EActivityType.ts';
import {
  advance,
  best,
  chest,
  coins,
  diamonds,
  hammer,
  item,
  potion,
  star,
  supplies,
  ticket,
  type Activity,
  type Triple,
} from './activityRows.ts';

interface FortuneLot {
  title: string;
  saying: string;
  /** Of the icon set. */
  sign: string;
  tone: string;
  rewards: readonly Triple[];
}

export const fortunes: readonly FortuneLot[] = [
  { title: '上上签', saying: '鸿运当头', sign: 'sun', tone: '#B5321F', rewards: [diamonds(200), item(best, 2)] },
  { title: '上吉签', saying: '心想事成', sign: 'lotus', tone: '#C9791B', rewards: [diamonds(120), item(star, 5)] },
  { title: '财运签', saying: '财源滚滚', sign: 'two-coins', tone: '#97470F', rewards: [coins(88_000), item(chest, 1)] },
  { title: '良缘签', saying: '花好月圆', sign: 'lotus-flower', tone: '#8E3B7A', rewards: [item(ticket, 3), item(potion, 200)] },
  { title: '中吉签', saying: '贵人相助', sign: 'three-friends', tone: '#266975', rewards: [diamonds(60), item(advance, 10)] },
  { title: '平安签', saying: '平安喜乐', sign: 'clover', tone: '#28703F', rewards: [diamonds(40), item(supplies, 2)] },
]; // prettier-ignore

export const eggEvents = [
  {
    title: '蛋里有只小鸡',
    text: '小鸡眨眨眼，从翅膀下递来一袋钻石',
    picture: 'ydhd_event_xiaoji',
    sign: 'chicken',
    rewards: [diamonds(300)],
  },
  {
    title: '年兽的谢礼',
    text: '原来蛋里睡着年兽宝宝，它留下了礼物',
    picture: 'ydhd_event_nianshou',
    sign: 'spiked-dragon-head',
    rewards: [item(chest, 2), item(best, 2)],
  },
] as const;

const eggOf = (prizes: readonly Triple[], hammers: number, money: number) => [
  prizes.map((prize, index) => [index + 1, 0, [prize]]),
  0,
  eggEvents.map(({ rewards, title, text, picture }, index) => [
    index + 1,
    0,
    rewards,
    0,
    title,
    text,
    picture,
  ]),
  [item(hammer, hammers)],
  [diamonds(money)],
  [item(hammer, hammers * 10)],
  [diamonds(money * 10)],
];

/** Played from the hub of the new year. */
export const newYear: readonly Activity[] = [
  {
    code: A.DailySignIn,
    title: '每日占卜',
    slogan: '',
    icon: 'crystal-ball',
    tone: 5,
    days: 7,
    content: [
      fortunes.map(({ rewards }, index) => [
        index + 1,
        0,
        rewards,
        `ydhd_txt_qian${index + 1}`,
        `ydhd_img_qian${index + 1}`,
      ]),
      [diamonds(30)],
    ],
  },
  {
    code: A.BreakEggs,
    title: '趣味砸蛋',
    slogan: '',
    icon: 'egg-clutch',
    tone: 4,
    days: 14,
    content: [
      eggOf([coins(30_000), item(advance, 10), item(star, 3), item(best, 1)], 2, 40),
      eggOf([coins(10_000), item(potion, 60), item(supplies, 1), item(ticket, 1)], 1, 20),
    ],
  },
];
