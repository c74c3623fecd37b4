import { EActivityType as A } from '../../src/data/enums/EActivityType.ts';
import { TopFarmBuild } from '../../src/data/enums/guild.ts';
import { MODULE } from '../../src/data/enums/MODULE.ts';
import { TaskSubType as T } from '../../src/data/enums/task.ts';
import {
  ALWAYS,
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
} from './activityRows.ts';

/** No button of the main screen leads here; whoever opens one of these activities finds the others beside it. */
const SIDE_HALL = 0;

/** What a goal's upper digits say: a star, a level, a crop or a building. */
const of = (kind: number, count: number): number => kind * 10_000 + count;

type Tasks = readonly [
  code: number,
  title: string,
  slogan: string,
  icon: string,
  kind: number,
  goals: readonly number[],
  jump: number | string,
];

const tasks: readonly Tasks[] = [
  [A.SecondModuleGoalReward, '百尺竿头', '远征路上，更进一步', 'watchtower', T.ExpeditionSuccessTimes, [1, 3, 5], MODULE.Expedition],
  [A.CommentLike, '英雄点评', '说说你最喜欢的英雄', 'thumb-up', T.CommentTimes, [1, 3, 5], 'HERO'],
  [A.ArenaChallengeTask, '竞技热潮', '擂台上见真章', 'crossed-swords', T.ArenaChallengeTimes, [1, 5, 10], MODULE.Arena],
  [A.SmithyTimeTask, '炉火正旺', '炉火不灭，好剑不断', 'campfire', T.SmithyTimes, [1, 5, 10], MODULE.Smithy],
  [A.ChallengeCircleTask, '遗迹漫步', '绕遗迹一圈，捡一袋惊喜', 'ancient-ruins', T.ChallengeCircle, [1, 3, 5], MODULE.Challenge],
  [A.MysticalShopRefreshTask, '神秘访客', '他的斗篷下藏着好东西', 'cowled', T.MysticalShopRefreshTime, [1, 5, 10], MODULE.ShopMystical],
  [A.GuildCollectTask, '满载而归', '山里林间，处处是宝', 'wood-pile', T.GuildCollectTime, [of(3, 2), of(4, 2), of(5, 1)], MODULE.GuildCollect],
  [A.ActivityGashaponTask, '神魔之约', '一声呼唤，诸神回应', 'magic-gate', T.ActivityGashapon, [1, 5, 10], MODULE.Activity + A.ActivityGashapon],
  [A.MagicalUpGradeTask, '神器觉醒', '沉睡的神器，等你唤醒', 'magic-trident', T.MagicalUpGrade, [of(5, 1), of(10, 2), of(20, 3)], MODULE.Magical],
  [A.PetUpGradeTask, '宠物成长', '喂饱它，它会保护你', 'wolf-head', T.PetUpGrade, [of(5, 1), of(10, 2), of(20, 3)], MODULE.Pet],
  [A.TreasureJewelTotalLevelTask, '宝石流光', '宝石越亮，英雄越强', 'gem-necklace', T.TreasureJewelTotalLevel, [5, 10, 30], 'HERO'],
  [A.QuenchceMasterMaxLevelTask, '千锤百炼', '每一锤，都有回响', 'anvil-impact', T.QuenchceMasterMaxLevel, [5, 10, 30], 'HERO'],
  [A.HeroArtifactTotalBaptizeTask, '洗尽铅华', '洗去尘埃，重现光芒', 'water-drop', T.HeroArtifactTotalBaptizeNum, [1, 3, 5], 'HERO'],
  [A.TopFarmCollectTime, '五谷丰登', '种下种子，收获好礼', 'sickle', T.TopFarmCollectTime, [901, 902, 903].map(seed => of(seed, 3)), MODULE.TopFarm],
  [A.TopFarmCoinRewardNum, '慷慨解囊', '为农场添一块砖', 'pay-money', T.TopFarmCoinRewardNum, [100, 1000, 12_000], MODULE.TopFarm],
  [A.GuildTopFarmCoinRewardNum, '众人拾柴', '大家出力，人人有份', 'team-idea', T.GuildTopFarmCoinRewardNum, [1000, 10_000, 120_000], MODULE.TopFarm],
  [A.TopFarmBuildLevelNum, '农场扩建', '谷仓更大，日子更甜', 'barn', T.TopFarmBuildLevelNum, [of(TopFarmBuild.Farm, 2), of(TopFarmBuild.Market, 2), of(TopFarmBuild.Research, 3)], MODULE.TopFarm],
]; // prettier-ignore

/** The server counts them all alike. */
export const sideTasks = tasks.map(([code]) => code);

/** [id, goal, rewards]: each gives more than the last. */
const goals = (numbers: readonly number[]) =>
  numbers.map((goal, index) => [
    index + 1,
    goal,
    [diamonds(30 * (index + 1)), item(ticket, index + 1), coins(10_000 * (index + 1))],
  ]);

/** [goods, rewards, limit] */
const packs = [
  [301, [diamonds(60), item(ticket, 3), coins(20_000)], 3],
  [302, [diamonds(300), item(best, 3), item(star, 10)], 2],
  [303, [diamonds(680), item(best, 6), item(chest, 3)], 1],
];

const inCycles = (days: number, rows: unknown) => [days, [[1, rows], [2, rows]]]; // prettier-ignore

/** What the seasons of the other halls leave out. */
export const sideHall: readonly Activity[] = [
  ...tasks.map(([code, title, slogan, icon, kind, numbers, jump], index) => ({
    code,
    title,
    slogan,
    icon,
    tone: 1 + (index % 6),
    days: 14,
    content: goals(numbers).map(goal => [...goal, kind, jump]),
  })),
  {
    code: A.DiamondReward,
    title: '消费有礼',
    slogan: '花得开心，领得也开心',
    icon: 'fire-gem',
    tone: 2,
    days: 14,
    content: goals([100, 500, 2000]),
  },
  {
    code: A.FlashCapsuleRace,
    title: '时空之门',
    slogan: '每一次召唤，都更近一步',
    icon: 'portal',
    tone: 3,
    days: 14,
    content: goals([1, 10, 30]),
  },
  {
    code: A.RiskLayer,
    title: '勇往直前',
    slogan: '走得越远，行囊越满',
    icon: 'trail',
    tone: 1,
    days: 14,
    content: goals([1, 2, 5]),
  },
  {
    code: A.WeekGift,
    title: '每周礼包',
    slogan: '每周一刷新',
    icon: 'locked-box',
    tone: 4,
    days: ALWAYS,
    content: packs,
  },
  {
    code: A.MonthGift,
    title: '每月礼包',
    slogan: '每月一日刷新',
    icon: 'moon',
    tone: 6,
    days: ALWAYS,
    content: packs,
  },
  {
    code: A.DiscountGiftBagDaily,
    title: '今日特惠',
    slogan: '今天的好价格，明天就没有了',
    icon: 'price-tag',
    tone: 5,
    days: 14,
    content: inCycles(7, packs),
  },
  {
    code: A.SecondDiamondGifts,
    title: '钻石专场',
    slogan: '只收钻石，物超所值',
    icon: 'diamonds',
    tone: 2,
    days: 14,
    content: inCycles(7, [
      [1, [item(ticket, 3), coins(20_000)], [diamonds(60)], 5],
      [2, [item(best, 2), item(advance, 10)], [diamonds(200)], 3],
    ]),
  },
  ...(
    [
      [A.ThirdOpenServerRecharge, '节节高升', '一阶比一阶更丰厚', 'stairs', 4, [6, 30, 98]],
      [A.FourthOpenServerRecharge, '今日首充', '今天的第一笔，最划算', 'sunrise', 5, [1]],
      [A.QqzoneOpenServerRecharge, '会员累充', '会员专享，越充越多', 'medal', 2, [6, 30, 98]],
    ] as const
  ).map(([code, title, slogan, icon, tone, numbers]) => ({
    code,
    title,
    slogan,
    icon,
    tone,
    days: 14,
    content: inCycles(7, goals(numbers)),
  })),
  {
    code: A.CollectWords,
    title: '集字有礼',
    slogan: '凑齐一句祝福，换一份心意',
    icon: 'ink-swirl',
    tone: 5,
    days: 14,
    content: inCycles(7, [
      [1, [item(best, 1)], [item(potion, 20), item(ticket, 1), item(star, 1)], 5],
      [2, [item(supplies, 1)], [item(potion, 40)], 10],
      [3, [item(chest, 1)], [item(advance, 999)], 1],
    ]),
  },
  {
    code: A.DermaJump,
    title: '新装上架',
    slogan: '换一身新衣，换一种心情',
    icon: 'clothes',
    tone: 3,
    days: 14,
    content: ['huodong_haibao_124', 'HERO'],
  },
].map(activity => ({ ...activity, entrance: SIDE_HALL }));
