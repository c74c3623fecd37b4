/*
 * Answers who a player is and lets players change their name, avatar and frame. profile is what
 * players get about themselves; publicPlayer gathers card, heroes and companions of anybody with a
 * card. Both are built anew for each request, so a change shows at the next one.
 */
import type { playerInfo } from '../../../src/gen/messages.ts';
import type { Handlers } from '../handlers.ts';
import { Refusal, Refused, type Player, type World } from '../World.ts';
import { heroesOf } from './battle.ts';
import { companyOf } from './companions.ts';
import { vipHandlers, vipOf } from './recharge.ts';

/**
 * worn is spread last, so its fields win over those above with the same name.
 */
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

/** Everybody shows the team that fights for them. */
function publicPlayer(world: World, playerId = 0): { publicPlayer: playerInfo.PublicPlayerInfo } {
  const player = world.playerWith(playerId);
  // Somebody with a card need not be a player; then the companion lists stay empty.
  const company = player ? companyOf(player) : { petList: [], magicalList: [] };
  const baseInfo = world.cardOf(playerId);
  if (!baseInfo) throw new Refusal(Refused.parameter);
  // Heroes without a pos, or with 0, take their battlePos, so the sort has a place to go by.
  const heroList = heroesOf(world, baseInfo)
    .map(hero => ({ ...hero, pos: hero.pos || hero.battlePos! }))
    .sort((a, b) => a.pos - b.pos);
  return { publicPlayer: { baseInfo, heroList, ...company } };
}

export const playerHandlers: Handlers<'playerInfo'> = {
  ...vipHandlers,
  GetPlayerInfo: (_body, { player }) => profile(player),
  ChangeName({ name = '' }, { player, world }) {
    // Allows 1 to 12 Chinese characters, Latin letters or digits, without spaces or signs.
    if (!/^[\u4e00-\u9fa5a-zA-Z0-9]{1,12}$/.test(name)) throw new Refusal(Refused.name);
    // The player's own entry is skipped, so keeping the present name is no clash.
    if (world.people.some(other => other.playerId !== player.id && other.name === name))
      throw new Refusal(Refused.nameTaken);
    const [card, diamonds] = JSON.parse(String(world.tables.t_const!.ChangeNameExpense!.constValue));
    // The first name is free. Later a card from the bag is used before diamonds; the table holds
    // both prices as JSON, the card first.
    const cost = !player.isCreated ? [] : player.items.has(card[0][1]) ? card : diamonds;
    const clientCost = player.spend(cost);
    player.name = name;
    return { name, clientCost };
  },
  ChangeAvatar({ avatar = '' }, { player }) {
    player.avatar = avatar;
  },
  ChangeFrame({ code = 0 }, { player, world, push }) {
    // Code 0 takes the frame off.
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
