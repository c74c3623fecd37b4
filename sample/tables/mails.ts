import { EMailType as M } from '../../src/data/enums/mail.ts';
import { byCell, json, type Tables } from './table.ts';

const mail = (key: number, theme: string, ...content: string[]) => ({ key, theme, content: json(content) });

/** What pays for places. */
const contests = [
  [M.EMailTypeArena, '竞技场'],
  [M.EMailTypeServerBossPlayerHurt, '世界首领'],
  [M.EMailTypeWorldKingWorldRank, '排位赛'],
  [M.EMailTypeTeamArena, '组队竞技场'],
  [M.EMailTypeGuildWarRank, '公会战'],
  [M.EMailTypeActivityZoneConsumeRank, '充值排行'],
  [M.EMailTypeChessGradeRanking, '自走棋赛季'],
  [M.EMailTypeActivityNewZoneZongZiGradeRank, '品尝粽子'],
  [M.EMailTypeActivityNewZoneDragonBoatGradeRank, '龙舟竞渡'],
  [M.EMailTypeNewZoneActivityConsumeRank1, '消费排行'],
  [M.EMailTypeActivityZoneFishingEnd, '星湖垂钓'],
  [M.EMailTypeActivityStormWarPlayer, '风暴战场'],
  [M.EMailTypeActivityStormWarGuild, '风暴战场公会榜'],
  [M.EMailTypeTribeBattlePlayerRewards, '部落争霸'],
  [M.EMailTypeTribeBattleGuildRewards, '部落争霸公会榜'],
  [M.EMailTypeManorPlayerRankRewards, '矿战'],
  [M.EMailTypeManorGuildRankRewards, '矿战公会榜'],
  [M.EMailTypePeakWarFreedomRankRewards, '巅峰竞技自由赛'],
  [M.EMailTypePeakWarHighLadderRankRewards, '巅峰竞技天梯赛'],
  [M.EMailTypeNewZoneTopFarmMoneyRank, '农场排行'],
  [M.EMailTypeNewZoneNewYear2020Rank, '人气榜'],
] as const;

export const mailTables: Tables = {
  t_mail: byCell('key', [
    mail(M.EMailTypeSystem, '系统通知', '亲爱的冒险者，祝你旅途愉快！'),
    mail(M.EMailTypeReward, '奖励发放', '亲爱的冒险者，这是给你的奖励，请查收。'),
    mail(M.EMailTypeCreateRole, '欢迎来到塔瑟维尔', '灯塔为每一位新来的冒险者留着一盏灯。'),
    ...contests.map(([type, name]) =>
      mail(type, `${name}结算`, `${name}已经结算，你的名次是第`, '名。', 'brbrbr', '本次获得的奖励：'),
    ),
    mail(M.EMailTypeStormWarChampionRewards, '风暴之王', '你站在了风暴的最高处！这是冠军的奖励。'),
    mail(M.EMailTypeTeamArenaVoteWinReward, '竞猜成功', '你支持的队伍赢得了冠军！这是你的奖励。'),
    mail(M.EMailTypeTeamArenaVoteLoseReward, '竞猜失利', '你支持的队伍没能走到最后。下次一定！'),
    mail(M.EMailTypeGuildWarWin, '公会战胜利', '你的公会赢得了今天的公会战！这是给每一位参战者的奖励。'),
    mail(M.EMailTypeGuildWarLose, '公会战失利', '今天的公会战没能获胜。调整好阵容，明天再战！'),
    mail(M.EMailTypeVipLevel, 'VIP专属服务', '尊敬的VIP玩家，您的专属客服已经准备就绪。'),
    mail(M.EMailTypeVipMail, '一封来信', '尊敬的VIP玩家，请您与我们联系。'),
  ]),
};
