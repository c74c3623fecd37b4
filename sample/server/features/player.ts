import type { playerInfo } from '../../../src/gen/messages.ts';
import type { Handlers } from '../handlers.ts';
import { Refusal, Refused, type Player } from '../World.ts';
import { listen, vipHandlers, vipOf } from './recharge.ts';

const profile = (player: Player): Partial<playerInfo.GetPlayerInfoR> => ({
  playerId: player.id,
  name: player.name,
  level: player.level,
  exp: player.exp,
  fightCap: player.fightCap,
  createDt: player.created,
  avatar: player.avatar,
  frame: player.frame,
  playerMoney: { money: player.money },
  playerVip: vipOf(player),
});

export const playerHandlers: Handlers<'playerInfo'> = {
  ...vipHandlers,
  GetPlayerInfo(_body, context) {
    listen(context);
    return profile(context.player);
  },
  ChangeName({ name = '' }, { player, world }) {
    if (!/^[\u4e00-\u9fa5a-zA-Z0-9]{1,12}$/.test(name)) throw new Refusal(Refused.name);
    if (world.players.some(other => other !== player && other.name === name)) throw new Refusal(10201);
    const [card, diamonds] = JSON.parse(String(world.tables.t_const!.ChangeNameExpense!.constValue));
    const cost = !player.isCreated ? [] : player.items.has(card[0][1]) ? card : diamonds;
    const clientCost = player.spend(cost);
    player.name = name;
    return { name, clientCost };
  },
  ChangeAvatar({ avatar = '' }, { player }) {
    player.avatar = avatar;
  },
  ChangeFrame({ code = 0 }, { player, world, push }) {
    player.frame = code ? String(world.tables.t_item![code]!.icon) : '';
    push('playerInfo.FrameInfoP', { frame: player.frame });
  },
  GetBasePlayerInfo({ playerId }, { world }) {
    return { baseInfo: world.cardOf(playerId) };
  },
  GetPublicPlayer({ playerId }, { world }) {
    return { publicPlayer: { baseInfo: world.cardOf(playerId), heroList: [], petList: [], magicalList: [] } };
  },
};
