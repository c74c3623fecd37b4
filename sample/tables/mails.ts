import { EMailType } from '../../src/data/enums/mail.ts';
import { byCell, json, type Tables } from './table.ts';

const mail = (key: number, theme: string, ...content: string[]) => ({ key, theme, content: json(content) });

export const mailTables: Tables = {
  t_mail: byCell('key', [
    mail(EMailType.EMailTypeSystem, '系统通知', '亲爱的冒险者，祝你旅途愉快！'),
    mail(EMailType.EMailTypeReward, '奖励发放', '亲爱的冒险者，这是给你的奖励，请查收。'),
    mail(EMailType.EMailTypeCreateRole, '欢迎来到塔瑟维尔', '灯塔为每一位新来的冒险者留着一盏灯。'),
    mail(
      EMailType.EMailTypeArena,
      '竞技场每日结算',
      '昨日竞技场已经结算，你的名次是第',
      '名。',
      'brbrbr',
      '本次获得的奖励：',
    ),
    mail(
      EMailType.EMailTypeGuildWarWin,
      '公会战胜利',
      '你的公会赢得了今天的公会战！这是给每一位参战者的奖励。',
    ),
    mail(EMailType.EMailTypeGuildWarLose, '公会战失利', '今天的公会战没能获胜。调整好阵容，明天再战！'),
    mail(EMailType.EMailTypeVipLevel, '贵族专属服务', '尊敬的贵族，你的专属客服已经准备就绪。'),
    mail(EMailType.EMailTypeVipMail, '一封来信', '尊敬的贵族，请与我们联系。'),
  ]),
};
