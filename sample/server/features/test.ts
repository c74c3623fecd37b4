/*
 * Gives the calling player experience, money, items, mail or a VIP level straight away, and stages
 * fights between chosen heroes. Grants go through player.earn; some handlers answer in the reply,
 * others push a message. Both fight handlers boil their bodies down to two lists of hero codes for
 * spar, which pushes the result.
 */
import { EBattleType } from '../../../src/data/enums/battle.ts';
import { EEntityType } from '../../../src/data/enums/economy.ts';
import { tables } from '../../tables/index.ts';
import { fight } from '../fight.ts';
import type { Context, Handlers } from '../handlers.ts';
import { makeHero } from '../heroes.ts';
import { Refusal, Refused } from '../World.ts';
import { mailsOf, makeMail } from './mail.ts';
import { vipOf } from './recharge.ts';

const { EEntityTypeMoney, EEntityTypeExp, EEntityTypeItem } = EEntityType;

/** A fight between heroes that testers name, slot by slot. */
function spar({ player, push }: Context, ...sides: (readonly (number | undefined)[])[]): void {
  // An empty or unknown code is dropped only after its slot was counted, so the gaps stay: with
  // known codes, [5, undefined, 7] puts heroes on battlePos 1 and 3.
  const [attacker, defender] = sides.map(codes => ({
    card: player.card,
    heroes: codes.flatMap((code, slot) =>
      code && tables.t_hero![code] ? [makeHero(code, { level: 20, battlePos: slot + 1 })] : [],
    ),
  }));
  if (!attacker!.heroes.length || !defender!.heroes.length) throw new Refusal(Refused.parameter);
  push('battle.SBattleResultP', fight(attacker!, defender!, EBattleType.EBattleTypeTest));
}

export const test: Handlers<'test'> = {
  addExp: ({ code = 0, num = 0 }, { player }) => ({
    clientReward: player.earn([[EEntityTypeExp, code, num]]),
  }),
  addMoney({ code = 0, num = 0 }, { player }) {
    player.earn([[EEntityTypeMoney, code, num]]);
    return { playerMoney: { money: player.money } };
  },
  addItem({ code = 0, num = 0 }, { player, push }) {
    const clientReward = player.earn([[EEntityTypeItem, code, num]]);
    push('playerInfo.GmRewardCostP', { clientReward });
  },
  SendSystemMail({ key = '1', propertys = '[]', attachs = '[]' }, { player, push }) {
    // The spread comes first, so the given propertys and attachs replace those of makeMail, while
    // its uuid stays as the map key.
    const newMail = { ...makeMail(Number(key)), propertys, attachs };
    mailsOf(player).set(newMail.uuid!, newMail);
    push('mail.NewMailP', { newMail });
  },
  BattleTest: ({ attacks = [], defence = [] }, context) =>
    spar(
      context,
      attacks.map(({ code }) => code),
      defence.map(({ code }) => code),
    ),
  WchessBattleTest: ({ attackTeam = [], defenceTeam = [] }, context) =>
    spar(context, attackTeam, defenceTeam),
  SetVipLevel({ level = 0 }, { player, push }) {
    player.vipLevel = level;
    push('playerInfo.PushPlayerVipP', { playerVipInfo: vipOf(player) });
  },
};
