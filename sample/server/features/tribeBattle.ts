/*
 * Lets players raid the goods of other guilds' members and take revenge on those who robbed them.
 * Goods lie in stores by player id, while a Raider holds a player's offers, counters, peaks and
 * claimed rewards. Handlers start from raiderOf, which brings that record up to date; raid fights
 * and plunder moves the goods. Replies are built afterwards, so they show the new amounts. Other
 * members raid only when a player asks for the battle info.
 */
import { clock } from '../../../src/engine/clock.ts';
import { EBattleResult, EBattleType } from '../../../src/data/enums/battle.ts';
import { TribeBattleAchieveType } from '../../../src/data/enums/guild.ts';
import { MODULE } from '../../../src/data/enums/MODULE.ts';
import type { gameDef, tribeBattle as wire } from '../../../src/gen/messages.ts';
import { tribeConstants as rules } from '../../tables/tribe.ts';
import { fight } from '../fight.ts';
import { guildOf, guilds, type Guild } from '../guilds.ts';
import type { Context, Handlers } from '../handlers.ts';
import { makeTeam } from '../opponents.ts';
import { priceOf } from '../prices.ts';
import { Refusal, Refused, type Player, type World } from '../World.ts';
import { remember, teamOf } from './battle.ts';
import { now, today } from '../days.ts';
import { inOrder, type Standing } from '../standings.ts';

const OFFERED = 4;
/** What nobody can take away. */
const FIXED = 800;
/** How likely it is that somebody comes when the player looks. */
const RAID = 0.06;

/** What somebody owns, and how they were treated. */
interface Store {
  /**
   * The part that can be taken; FIXED comes on top of it in goodsOf.
   */
  held: number;
  /**
   * Only ever rises here, and makes each later loot a smaller share.
   */
  beaten: number;
  /**
   * Stays 0 until the first loss, so an untouched store has no protection.
   */
  lootedAt: number;
}
/** By player; everybody begins with what their strength has gathered. */
const stores = new Map<number, Store>();

/**
 * One player's standing in the raids. Left challenges are not stored but worked out by leftTo from
 * the counters, so those must only be added to.
 */
interface Raider {
  day: number;
  offered: Guild[];
  challenged: number;
  bought: number;
  revenged: number;
  revengesBought: number;
  /** Since when the next challenge is on its way, and how many came. */
  since: number;
  regained: number;
  /**
   * The highest amounts seen so far, not the present ones, so a reached reward is not lost to a
   * later raid.
   */
  most: number;
  guildMost: number;
  private: wire.BaseTargeted[];
  guild: wire.BaseTargeted[];
  /** What each attacker took. */
  lost: Map<number, number>;
}
const raiders = new WeakMap<Player, Raider>();

/**
 * The starting amount depends on the id alone: id 1 gives 900 + 62 * 90 = 6480, and no id gets
 * more than 9540. The store is made on the first look.
 */
function storeOf(id: number): Store {
  let store = stores.get(id);
  if (!store) stores.set(id, (store = { held: 900 + ((id * 7919) % 97) * 90, beaten: 0, lootedAt: 0 }));
  return store;
}
const goodsOf = (id: number) => FIXED + storeOf(id).held;
const lootOf = (id: number) => {
  // Each earlier defeat lowers the share by one point, down to a bound. If the ratio were 20 and
  // the bound 10, three defeats would leave 17 percent: 1700 of 10,000 goods, plus the fixed
  // amount.
  const share = Math.max(
    rules.TribeBattleChallengeGoodsReduceRatio - storeOf(id).beaten,
    rules.TribeBattleMaxRatioReduceTime,
  );
  return Math.floor((goodsOf(id) * share) / 100) + rules.TribeBattleChallengeFixedGoods;
};
const totalOf = (guild: Guild) => [...guild.members.keys()].reduce((sum, id) => sum + goodsOf(id), 0);

/** Moves goods from one to the other; nobody loses more than they hold. */
function plunder(winner: number, loser: number): number {
  const [from, to] = [storeOf(loser), storeOf(winner)];
  // The cap keeps held from going below 0, and the loot is worked out before beaten rises, so this
  // defeat only lowers the next one. Even a loot of 0 counts as a defeat and starts the
  // protection.
  const loot = Math.min(from.held, lootOf(loser));
  from.held -= loot;
  from.beaten++;
  from.lootedAt = now();
  to.held += loot;
  return loot;
}

const pick = <T>(list: readonly T[]): T | undefined => list[Math.floor(Math.random() * list.length)];

/**
 * filter makes a new array, so the shuffle leaves the shared list of guilds in its order. Empty
 * guilds are left out because guildEntity needs a richest member.
 */
const othersThan = (own: Guild): Guild[] =>
  guilds.filter(guild => guild !== own && guild.members.size).sort(() => Math.random() - 0.5);

/**
 * Call this before reading any counter: it renews the offers on a new day, credits challenges that
 * came back and raises the peaks. A player without a guild is refused.
 */
function raiderOf(player: Player): Raider {
  const own = guildOf(player.id);
  if (!own) throw new Refusal(Refused.guild);
  let raider = raiders.get(player);
  if (raider?.day !== today()) {
    // The old record is spread over the zeros, so only day and offered are new; counters, claims
    // and losses carry over.
    raider = {
      challenged: 0,
      bought: 0,
      revenged: 0,
      revengesBought: 0,
      since: 0,
      regained: 0,
      most: 0,
      guildMost: 0,
      private: [],
      guild: [],
      lost: new Map(),
      ...raider,
      day: today(),
      offered: othersThan(own).slice(0, OFFERED),
    };
    raiders.set(player, raider);
  }
  // The last member of one may have left it since.
  raider.offered = raider.offered.filter(guild => guild.members.size);
  const cycle = rules.TribeBattleChallengeTimeRefreshCycle;
  // Credits every cycle that has passed, not just one. With a cycle of 600, since 1000 and now
  // 2300, two challenges come back and since ends at 2200, unless the count fills up earlier. Then
  // since becomes 0 and the waiting stops until the next challenge.
  while (raider.since && now() - raider.since >= cycle) {
    raider.regained++;
    raider.since = leftTo(raider) < rules.TribeBattleInitChallengeTime ? raider.since + cycle : 0;
  }
  raider.most = Math.max(raider.most, goodsOf(player.id));
  raider.guildMost = Math.max(raider.guildMost, totalOf(own));
  return raider;
}

/**
 * With 5 to begin with, 2 bought, 4 used and 1 regained, 4 are left.
 */
const leftTo = ({ bought, challenged, regained }: Raider) =>
  rules.TribeBattleInitChallengeTime + bought - challenged + regained;

const entityOf = (world: World, id: number): wire.PlayerEntityInfo => {
  const { held, beaten, lootedAt } = storeOf(id);
  return {
    baseInfo: world.cardOf(id)!,
    fixedGoods: FIXED,
    holdGoods: held,
    beChallengedTime: beaten,
    lastBeLootedDt: lootedAt,
  };
};

function ownEntity({ world, player }: Context): wire.PlayerEntityInfo {
  // Asks for the raider again, so that goods won a moment ago are already in the peaks.
  const raider = raiderOf(player);
  return {
    ...entityOf(world, player.id),
    hasChallengedTime: raider.challenged,
    hasPurchasedTime: raider.bought,
    hasRevengedTime: raider.revenged,
    hasPurchasedRevengeTime: raider.revengesBought,
    refreshTime: raider.regained,
    lastChallengeRefreshDt: raider.since,
    guildGoods: totalOf(guildOf(player.id)!),
    playerMaxGoods: raider.most,
    guildMaxGoods: raider.guildMost,
    targeted: { private: raider.private, guild: raider.guild },
  };
}

/** Lists leave the members out. */
function guildEntity(world: World, guild: Guild, withMembers = false): wire.GuildEntityInfo {
  const { id, name, avatar, level, members } = guild;
  const ids = [...members.keys()];
  // Sorts a copy, which leaves the member list below in its own order.
  const [richest] = [...ids].sort((a, b) => goodsOf(b) - goodsOf(a));
  return {
    baseInfo: { id, name, avatar, level, serverId: 1 } as gameDef.GuildBaseInfo,
    totalGoods: totalOf(guild),
    maxPlayerGoods: goodsOf(richest!),
    maxGoodsPlayerBeChallengedTime: storeOf(richest!).beaten,
    playerEntityList: withMembers ? ids.map(member => entityOf(world, member)) : [],
  };
}

const offersOf = ({ world, player }: Context) =>
  [...raiderOf(player).offered, guildOf(player.id)!].map(guild => guildEntity(world, guild));

/** While the player is away from the store, others help themselves; among each other they do so all the time. */
function letOthersPlay({ player }: Context): void {
  const { offered, lost } = raiderOf(player);
  // The two are drawn apart and may be the same member, hence the check before they plunder.
  // Without offers both are undefined and nothing happens.
  const [thief, victim] = [pick(offered), pick(offered)].map(guild =>
    pick([...(guild?.members.keys() ?? [])]),
  );
  if (thief && victim && thief !== victim) plunder(thief, victim);
  const { held, lootedAt } = storeOf(player.id);
  // A raid on the player needs a thief, something to take, a lucky draw and five protection cycles
  // since the last loss.
  if (!thief || !held || Math.random() > RAID || now() - lootedAt < 5 * rules.TribeBattleForbidLootCycle)
    return;
  // Sums up what this thief took over several raids; the entry is also what permits a revenge.
  lost.set(thief, (lost.get(thief) ?? 0) + plunder(thief, player.id));
}

/** Fights for the goods; the record tells what became of them on both sides. */
function raid({ world, player, push }: Context, targetId: number): gameDef.BattleRecord {
  const card = world.cardOf(targetId);
  if (!card) throw new Refusal(Refused.parameter);
  // The opposing team gets at most nine tenths of the player's strength: against 1000, a card of
  // 1500 fights with 900 and one of 500 with 500.
  const record = fight(
    { card: player.card, heroes: teamOf(player) },
    { card, heroes: makeTeam(Math.min(card.fightCap!, player.fightCap * 0.9), targetId) },
    EBattleType.EBattleTypeTribeBattle,
  );
  // Must be read before plunder changes both stores, or the record would show no difference. A
  // lost fight moves nothing.
  const [own, others] = [goodsOf(player.id), goodsOf(targetId)];
  if (record.result === EBattleResult.EBattleResultWin) plunder(player.id, targetId);
  clock.setTimeout(() => push('battle.SBattleResultP', record));
  return {
    challengerId: player.id,
    playerId: targetId,
    battleDt: now(),
    result: record.result!,
    battleUuid: remember(record),
    baseInfo: card,
    keyStr: JSON.stringify({ oldGoods: own, newGoods: goodsOf(player.id) }),
    tKeyStr: JSON.stringify({ oldGoods: others, newGoods: goodsOf(targetId) }),
  } as gameDef.BattleRecord;
}

/** What the members of all guilds own. */
export const goodsStanding = (): Standing =>
  inOrder(guilds.flatMap(({ members }) => [...members.keys()].map(id => [id, goodsOf(id)] as const)));

export const tribeBattle: Handlers<'tribeBattle'> = {
  GetTribeBattleInfo(_body, context) {
    // Comes first, so that the reply already shows what was taken.
    letOthersPlay(context);
    return { info: { playerEntityInfo: ownEntity(context), guildEntityList: offersOf(context) } };
  },
  GetTribeBattleDetailInfo({ guildId }, { world }) {
    const guild = guilds.find(({ id }) => id === guildId);
    if (!guild) throw new Refusal(Refused.parameter);
    return { guildEntityInfo: guildEntity(world, guild, true) };
  },
  RefreshGuildEntityList(_body, context) {
    const { player } = context;
    raiderOf(player).offered = othersThan(guildOf(player.id)!).slice(0, OFFERED);
    return { playerEntityInfo: ownEntity(context), guildEntityList: offersOf(context) };
  },
  GetRevengeList: (_body, { world, player }) => ({
    battleRecords: [...raiderOf(player).lost].map(([id, beLootedGoods]) => ({
      playerEntityInfo: entityOf(world, id),
      beLootedGoods,
    })),
  }),
  PurchaseChallengeTime({ num = 1 }, context) {
    const raider = raiderOf(context.player);
    // The price depends on how many were bought before, so bought rises only after it is paid.
    const clientCost = context.player.spend(priceOf(MODULE.TribeBattleChallenge, raider.bought, num));
    raider.bought += num;
    return { playerEntityInfo: ownEntity(context), clientCost };
  },
  PurchaseRevengeTime({ num = 1 }, context) {
    const raider = raiderOf(context.player);
    const clientCost = context.player.spend(priceOf(MODULE.TribeBattleRevenge, raider.revengesBought, num));
    raider.revengesBought += num;
    return { playerEntityInfo: ownEntity(context), clientCost };
  },
  GetAchieveRewards({ rewardsType, tar, rewardsId }, context) {
    const raider = raiderOf(context.player);
    const isOwn = rewardsType === TribeBattleAchieveType.SelfAchieve;
    // This is the raider's own list, not a copy; pushing to it below is what marks the rewards as
    // claimed.
    const taken = isOwn ? raider.private : raider.guild;
    // With tar set, all reached and unclaimed rows are paid together, otherwise just rewardsId. A
    // peak of 5000 reaches rows of 3000 and 5000, but not 8000.
    const rows = Object.values(context.world.tables.t_tribeBattle_achieveRewards!).filter(
      ({ code, goods = 0, rewardsType: type }) =>
        type === rewardsType &&
        goods <= (isOwn ? raider.most : raider.guildMost) &&
        (tar || code === rewardsId) &&
        !taken.some(({ rewardId }) => rewardId === code),
    );
    if (!rows.length) throw new Refusal(Refused.condition);
    taken.push(...rows.map(({ code }) => ({ rewardId: code!, dt: now() })));
    const clientReward = context.player.earn(rows.flatMap(({ rewards }) => JSON.parse(rewards as string)));
    return { clientReward, playerEntityInfo: ownEntity(context) };
  },
  Challenge({ guildId, tPlayerId = 0 }, context) {
    const raider = raiderOf(context.player);
    const guild = guilds.find(({ id }) => id === guildId);
    const isProtected = now() - storeOf(tPlayerId).lootedAt < rules.TribeBattleForbidLootCycle;
    if (!guild?.members.has(tPlayerId) || isProtected || leftTo(raider) <= 0)
      throw new Refusal(Refused.condition);
    raider.challenged++;
    // Starts the wait for a new challenge only if none is running, so a second challenge does not
    // set the first one's wait back. The attempt is used up whether the fight is won or lost.
    raider.since ||= now();
    const battleRecord = raid(context, tPlayerId);
    return {
      battleRecord,
      playerEntityInfo: ownEntity(context),
      guildEntityInfo: guildEntity(context.world, guild, true),
    };
  },
  Revenge({ tPlayerId = 0 }, context) {
    const raider = raiderOf(context.player);
    // Unlike challenges, revenges do not come back with time; more of them have to be bought.
    const left = rules.TribeBattleInitRevengeTime + raider.revengesBought - raider.revenged;
    if (left <= 0 || !raider.lost.has(tPlayerId)) throw new Refusal(Refused.condition);
    raider.revenged++;
    const battleRecord = raid(context, tPlayerId);
    // After a defeat the thief stays on the list and can be fought again while revenges are left.
    if (battleRecord.result === EBattleResult.EBattleResultWin) raider.lost.delete(tPlayerId);
    return { battleRecord, playerEntityInfo: ownEntity(context) };
  },
};
