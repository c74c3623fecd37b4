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
    mail(EMailType.EMailTypeVipLevel, '贵族专属服务', '尊敬的贵族，你的专属客服已经准备就绪。'),
    mail(EMailType.EMailTypeVipMail, '一封来信', '尊敬的贵族，请与我们联系。'),
  ]),
};
