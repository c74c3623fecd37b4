import type { Constants } from '../../src/data/constants.ts';
import { ACTIVITY_ENTRANCE } from '../../src/data/display/screens.ts';
import { EActivityType as A } from '../../src/data/enums/EActivityType.ts';
import {
  OperationType,
  RelationRewardRequireType,
  RelationType,
  WeChatTargetType,
} from '../../src/data/enums/social.ts';
import { TaskSubType } from '../../src/data/enums/task.ts';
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
import { byCell, json, numbered, range, type Tables } from './table.ts';

const { JINGCAI } = ACTIVITY_ENTRANCE;

/** What leads out of the game: to friends, to codes of gifts, and to the platform on which it runs. */
export const sharing: readonly Activity[] = [
  {
    code: A.ExchangeCode,
    title: '礼包兑换',
    slogan: '输入 TARSEVEL，领取见面礼',
    icon: 'ticket',
    tone: 5,
    entrance: JINGCAI,
    days: ALWAYS,
    content: [],
  },
  {
    code: A.GameHallGift,
    title: '大厅礼包',
    slogan: '从游戏大厅来的冒险者，欢迎你',
    icon: 'open-gate',
    tone: 1,
    entrance: JINGCAI,
    days: 30,
    content: [
      [[1, [diamonds(100), item(ticket, 2), coins(20_000)], 0]],
      [5, 10, 20, 30, 40].map((level, index) => [
        index + 2,
        [diamonds(10 * level), item(potion, 20 * level), item(star, level / 5)],
        level,
      ]),
      [[11, [diamonds(20), item(supplies, 1)], 0]],
    ],
  },
  {
    code: A.BlueDiamondGift,
    title: '蓝钻礼包',
    slogan: '蓝钻用户，每天多一份惊喜',
    icon: 'big-diamond-ring',
    tone: 2,
    entrance: JINGCAI,
    days: 30,
    content: [
      [[1, [diamonds(100), item(best, 1)], 0]],
      [10, 30, 50].map((level, index) => [index + 2, [diamonds(10 * level), item(best, index + 1)], level]),
      range(1, 3, kind => [10 + kind, [diamonds(20 * kind), item(advance, 5 * kind)], kind]),
    ],
  },
  {
    code: A.QQZoneVipGift,
    title: '会员礼包',
    slogan: '会员等级越高，礼包越丰厚',
    icon: 'star-medal',
    tone: 4,
    entrance: JINGCAI,
    days: 30,
    content: [],
  },
  { code: A.FriendShare, title: '分享好友', slogan: '', icon: 'share', tone: 4, days: ALWAYS, content: [] },
  {
    code: A.InvitationCode,
    title: '邀请有礼',
    slogan: '',
    icon: 'megaphone',
    tone: 3,
    days: ALWAYS,
    content: [0, 0, [10], 60],
  },
  {
    code: A.WeChatShare,
    title: '与好友同行',
    slogan: '',
    icon: 'footsteps',
    tone: 2,
    days: ALWAYS,
    content: (
      [
        [WeChatTargetType.ObtainFiveStarHero, 'fenxiang_img_fenxiang01_png'],
        [WeChatTargetType.Champion, 'fenxiang_img_fenxiang02_png'],
        [WeChatTargetType.Arena, 'fenxiang_img_fenxiang03_png'],
      ] as const
    ).map(([type, picture], index) => [index + 1, [type], [diamonds(50), item(ticket, 1)], picture]),
  },
  {
    code: A.CertificationReward,
    title: '认证有礼',
    slogan: '',
    icon: 'checked-shield',
    tone: 1,
    days: ALWAYS,
    content: [[diamonds(200), item(best, 2), coins(50_000)]],
  },
  {
    code: A.RedBag1,
    title: '现金红包',
    slogan: '',
    icon: 'money-stack',
    tone: 5,
    days: 14,
    content: [
      [
        [1, 5, 50, TaskSubType.LevelUpTeam],
        [2, 15, 150, TaskSubType.LevelUpTeam],
        [3, 1, 100, TaskSubType.JoinGuild],
        [4, 25, 100, TaskSubType.HeroNum],
        [5, 40, 200, TaskSubType.HeroNum],
      ],
      200,
      [
        ['完成任务，获得', '现金红包', '。'],
        ['金额达到', '2元', '后，可以随时提现。'],
      ],
    ],
  },
  ...(
    [
      [A.ShouCangYouLi, '收藏有礼', 'bookmark', OperationType.Act_ShouCangYouLi],
      [A.GuanZhuGongZhongHao, '关注有礼', 'star-flag', OperationType.Act_GuanZhuGongZhongHao],
      [A.ShiMingRenZheng, '实名认证', 'passport', OperationType.Act_ShiMingRenZheng],
      [A.WeiDuanXiaZai, '微端下载', 'cloud-download', OperationType.Act_AppDownload],
    ] as const
  ).map(([code, title, icon, operation]) => ({
    code,
    title,
    slogan: '',
    icon,
    tone: 2,
    days: ALWAYS,
    content: [operation],
  })),
];

export const sharingConstants = {
  MaxShareRelationRewardsGetTime: 2,
  FriendRelationRedBagRatio: 10,
} satisfies Partial<Constants>;

const { Recommend, Share } = RelationType;
const { None, Level } = RelationRewardRequireType;

const numbers = (relationType: number, unit: number) =>
  [1, 2, 3, 5, 8].map(count => ({
    relationType,
    requireType: None,
    count,
    level: 0,
    reward: json([diamonds(unit * count), item(ticket, count), coins(5000 * count)]),
  }));

const grown = (level: number) =>
  range(1, 6, count => ({
    relationType: Recommend,
    requireType: Level,
    count,
    level,
    reward: json([diamonds(level * 2)]),
  }));

/** Of a level of membership on the platform, or 0. */
const gift = (id: number, qqZoneVip = 0, vipRange = 0) => ({
  id,
  qqZoneVip,
  vipRange,
  rewards: json([diamonds(50 + 50 * qqZoneVip), item(ticket, 1 + qqZoneVip), item(chest, 1)]),
});

export const sharingTables: Tables = {
  t_relation_reward: numbered(
    [...numbers(Share, 20), ...numbers(Recommend, 40), ...grown(30), ...grown(60)].map((row, index) => ({
      id: index + 1,
      ...row,
    })),
  ),
  t_gift: byCell('id', [
    ...[1101, 1102, 2401, 2402, 2403, 2404].map(id => gift(id)),
    ...range(1, 5, vip => gift(3000 + vip, vip)),
  ]),
};
