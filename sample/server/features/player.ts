import type { gameDef, playerInfo } from '../../../src/gen/messages.ts';
import type { Handlers } from '../handlers.ts';
import { heroCode } from '../../tables/heroes.ts';
import { makeHero } from '../heroes.ts';
import { everybody } from '../neighbours.ts';
import { Refusal, Refused, type Player, type World } from '../World.ts';
import { companyOf } from './companions.ts';
import { vipHandlers, vipOf } from './recharge.ts';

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
  ...player.worn,
});

/** Neighbours have no heroes of their own: the stronger they are, the better is what they show. */
function showOf(playerId: number): gameDef.Hero[] {
  const rank = everybody.findIndex(neighbour => neighbour.playerId === playerId);
  const { level = 1 } = everybody[rank] ?? {};
  const stars = Math.max(4, 10 - Math.floor(rank / 4));
  return Array.from({ length: level < 15 ? 3 : 6 }, (_, index) =>
    makeHero(heroCode(((rank * 7 + index * 3) % 20) + 1, stars), { level, pos: index + 1 }),
  );
}

function publicPlayer(world: World, playerId = 0): { publicPlayer: playerInfo.PublicPlayerInfo } {
  const player = world.players.find(({ id }) => id === playerId);
  const team = player && [...player.heroes.values()].filter(({ pos }) => pos);
  const heroList = team?.sort((a, b) => a.pos! - b.pos!) ?? showOf(playerId);
  const company = player ? companyOf(player) : { petList: [], magicalList: [] };
  const baseInfo = world.cardOf(playerId);
  if (!baseInfo) throw new Refusal(Refused.parameter);
  return { publicPlayer: { baseInfo, heroList, ...company } };
}

export const playerHandlers: Handlers<'playerInfo'> = {
  ...vipHandlers,
  GetPlayerInfo: (_body, { player }) => profile(player),
  ChangeName({ name = '' }, { player, world }) {
    if (!/^[\u4e00-\u9fa5a-zA-Z0-9]{1,12}$/.test(name)) throw new Refusal(Refused.name);
    if (world.people.some(other => other.playerId !== player.id && other.name === name))
      throw new Refusal(Refused.nameTaken);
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
    const baseInfo = world.cardOf(playerId);
    if (!baseInfo) throw new Refusal(Refused.parameter);
    return { baseInfo };
  },
  GetPublicPlayer: ({ playerId }, { world }) => publicPlayer(world, playerId),
  GetMultiTeamPublicPlayer: ({ tPlayerId }, { world }) => publicPlayer(world, tPlayerId),
};
