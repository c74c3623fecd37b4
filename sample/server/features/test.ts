import { EEntityType } from '../../../src/data/enums/economy.ts';
import { pushLevel, type Context, type Handlers } from '../handlers.ts';
import { mailsOf, makeMail } from './mail.ts';
import { vipOf } from './recharge.ts';

const { EEntityTypeMoney, EEntityTypeExp, EEntityTypeItem } = EEntityType;

/** Gives whatever testers ask for. */
const give =
  (type: number) =>
  ({ code = 0, num = 0 }: { code?: number; num?: number }, context: Context) => {
    const clientReward = context.player.earn([[type, code, num]]);
    pushLevel(context);
    return { clientReward };
  };

export const test: Handlers<'test'> = {
  addExp: give(EEntityTypeExp),
  addMoney({ code = 0, num = 0 }, { player }) {
    player.earn([[EEntityTypeMoney, code, num]]);
    return { playerMoney: { money: player.money } };
  },
  addItem({ code = 0, num = 0 }, { player, push }) {
    const clientReward = player.earn([[EEntityTypeItem, code, num]]);
    push('playerInfo.GmRewardCostP', { clientReward });
  },
  SendSystemMail({ key = '1', propertys = '[]', attachs = '[]' }, { player, push }) {
    const newMail = { ...makeMail(Number(key)), propertys, attachs };
    mailsOf(player).set(newMail.uuid!, newMail);
    push('mail.NewMailP', { newMail });
  },
  SetVipLevel({ level = 0 }, { player, push }) {
    player.vipLevel = level;
    push('playerInfo.PushPlayerVipP', { playerVipInfo: vipOf(player) });
  },
};
