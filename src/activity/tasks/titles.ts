import { Config } from '../../data/Config.ts';
import { readTriples } from '../../data/cells.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { COLOR_CONFIG } from '../../data/display/qualities.ts';
import { DoubleElevenPlace } from '../../data/enums/activity.ts';
import { TopFarmBuild } from '../../data/enums/guild.ts';
import { TaskSubType as T } from '../../data/enums/task.ts';
import { format } from '../../engine/json.ts';
import { instancesOf } from '../codes.ts';
import { PACK } from './taskRows.ts';

/** What a task asks for; each "%s" takes a value of its goal. */
export const TaskType_2_Title: Partial<Record<number, string>> = {
  [T.HighGashaponTimes]: '高级召唤%s次',
  [T.ArenaChallengeTimes]: '竞技场挑战%s次',
  [T.TouchGoldHand]: '矮人宝藏点金%s次',
  [T.GiveFriendPokeBall]: '赠送爱心%s次',
  [T.ReceiveRiksMineRewards]: '冒险领取%s次采集收益',
  [T.DailyFortressTimes]: '日常副本战斗%s次',
  [T.ShopBuyTimes]: '黑市商店购买%s次',
  [T.ExpeditionSuccessTimes]: '远征胜利%s次',
  [T.RaceGashaponTimes]: '时空招募%s次',
  [T.ChallengeTimes]: '遗迹探险%s次',
  [T.CommentBeLikeMax]: '单条评论收获%s个赞',
  [T.CommentTimes]: '发布%s条评论',
  [T.LikeTimes]: '点赞%s次',
  [T.ChallengeCircle]: '遗迹探险探索%s圈',
  [T.SmithyTimes]: '铁匠铺锻造%s次',
  [T.ActivityGashapon]: '神魔召唤%s次',
  [T.ActivityGashapon1]: '神魔召唤%s次',
  [T.ActivityConsumeDiamond]: '消耗%s钻石可领取',
  [T.MysticalShopRefreshTime]: ' 神秘商店刷新%s次',
  [T.GuildCollectTime]: '完成%s星公会采集%s次',
  [T.HeroArtifactUpStarNum]: '通过升星获得%s星圣物%s个',
  [T.MagicalUpGrade]: '将任意%s个神器升级到%s级',
  [T.PetUpGrade]: '将任意%s只宠物升级到%s级',
  [T.TreasureJewelTotalLevel]: '上阵英雄宝石总等级达到%s级',
  [T.QuenchceMasterMaxLevel]: '任意一个英雄淬炼大师达到%s级',
  [T.HeroArtifactTotalBaptizeNum]: '洗满%s条圣物洗练属性',
  [T.HeroStarSubTypeNum]: '将%s个%s升级到%s星',
  [T.QuoraNum]: '在每日答题或定时答题中答对%s道题',
  [T.RechargeMoney]: '累计充值%s元',
  [T.ShiShenTask]: '食神积分达到%s',
  [T.JiuShenTask]: '酒神积分达到%s',
  [T.TopFarmCollectTime]: '收获%s%s次',
  [T.TopFarmCoinRewardNum]: '为公会贡献%s银币',
  [T.GuildTopFarmCoinRewardNum]: '公会获得%s银币',
  [T.TopFarmBuildLevelNum]: '公会%s升级到%s级',
  [T.DoubleElevenCostTimes]: '在双十一%s分会场消费%s次',
  [T.DoubleElevenViewTime]: '在双十一%s分会场浏览%s秒',
  [T.DoubleElevenSignIn]: '双十一每日签到',
  [T.CollectItem]: '收集%s%s次',
  [T.TurnOverTimes]: '在翻牌游戏中翻牌%s次',
  [T.TurnOverPairs]: '翻牌游戏成功配对%s次',
  [T.TurnOverTrapTimes]: '翻牌游戏遭遇陷阱%s次',
  [T.TurnOverColorPairs]: '配对%s品质的卡牌%s次',
};

const buildings: Partial<Record<number, string>> = {
  [TopFarmBuild.Farm]: '农场',
  [TopFarmBuild.Market]: '市场',
  [TopFarmBuild.Research]: '研究所',
  [TopFarmBuild.Collect]: '采集中心',
};

const venues: Partial<Record<number, string>> = {
  [DoubleElevenPlace.Hero]: '英雄',
  [DoubleElevenPlace.Artifact]: '圣物',
  [DoubleElevenPlace.Equip]: '装备',
  [DoubleElevenPlace.Horse]: '坐骑',
  [DoubleElevenPlace.Pet]: '宠物',
  [DoubleElevenPlace.Role]: '主角',
};

function cropOf(seed: number): string {
  const rows = Object.values(Config.farm_seedConfig());
  const [crop] = readTriples(rows.findLast(({ code }) => code % PACK === seed)?.crop);
  return Config.itemConfig()[crop?.[1] ?? 0]?.name ?? '找不到配置';
}

type Values = (kind: number, count: number, target: number) => readonly (string | number | undefined)[];

const whole: Values = (_kind, _count, target) => [target];
const kindFirst: Values = (kind, count) => [kind, count];
const countFirst: Values = (kind, count) => [count, kind];

/** Activities that put a task in words of their own. */
const ownTitles: Partial<Record<number, string>> = { [A.HeroArtifactUpStarTask]: '任意%s个%s圣物升到%s星' };

/** Activities whose goals hold more than a number. */
const byActivity: Partial<Record<number, Values>> = {
  ...Object.fromEntries(instancesOf('GuildCollectTask').map(code => [code, kindFirst])),
  [A.MagicalUpGradeTask]: countFirst,
  [A.PetUpGradeTask]: countFirst,
  [A.ConsumeDiamondTask]: whole,
  [A.TopFarmCoinRewardNum]: whole,
  [A.GuildTopFarmCoinRewardNum]: whole,
  [A.TopFarmBuildLevelNum]: (building, level) => [buildings[building] ?? '', level],
  [A.TopFarmCollectTime]: (seed, count) => [cropOf(seed), count],
  [A.HeroStarSubTypeNumTask]: (kind, goal) => [
    goal % 100,
    Config.heroConfigBySubType(kind)[0]?.name ?? '无配置',
    Math.floor(goal / 100),
  ],
  [A.HeroArtifactUpStarTask]: (star, goal) => [goal % 10, COLOR_CONFIG[Math.floor(goal / 1000)] ?? '', star],
};

const LONG_PACK = 100_000;

const byTask: Partial<Record<number, Values>> = {
  [T.DoubleElevenCostTimes]: (venue, count) => [venues[venue] ?? '', count],
  [T.DoubleElevenViewTime]: (_kind, _count, target) => [
    venues[Math.floor(target / LONG_PACK)] ?? '',
    target % LONG_PACK,
  ],
  [T.ActivityConsumeDiamond]: whole,
};

export function titleOf(code: number, taskType: number, target: number): string {
  const values = byActivity[code] ?? byTask[taskType] ?? ((_kind, count) => [count]);
  const title = TaskType_2_Title[taskType] && (ownTitles[code] ?? TaskType_2_Title[taskType]);
  return format(title ?? '', values(Math.floor(target / PACK), target % PACK, target));
}
