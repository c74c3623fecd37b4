/*
 * Runs the fishing activity: fish collect over time, gear is bettered and rivals are fought for
 * fish. No timer runs for a player; pull works out the bites since the last look, so operate and
 * state call it before they use the creel. goOnFishing is called from outside and adds news of
 * others and thefts. Landed fish and won fights bring the points behind the standing, and the
 * state lives in memory in anglers and news.
 */
import type { Triple } from '../../src/data/tables.ts';
import { clock } from '../../src/engine/clock.ts';
import { FishingActivityOper as Oper } from '../../src/data/enums/activity.ts';
import { EBattleResult, EBattleType } from '../../src/data/enums/battle.ts';
import { EActivityType } from '../../src/data/enums/EActivityType.ts';
import { MODULE } from '../../src/data/enums/MODULE.ts';
import type { activity, gameDef } from '../../src/gen/messages.ts';
import { contentOf, refuse, type Rules } from './activityRules.ts';
import { remember, teamOf } from './features/battle.ts';
import { fight } from './fight.ts';
import type { Context } from './handlers.ts';
import { everybody, neighbours } from './neighbours.ts';
import { makeTeam } from './opponents.ts';
import { priceOf } from './prices.ts';
import { type Player, type World } from './World.ts';
import { dayOf, now } from './days.ts';
import { amongAll } from './standings.ts';

// The lake of the zone. Fish come by themselves while somebody fishes; what they are worth is points.

const CODE = EActivityType.ZoneFishing;
const RIVALS = 4;
const SNATCHES = 3;
/** Seconds between two fish with a rod of each level. */
const PATIENCE = [14, 10, 6];
const NEWS = 12;

/**
 * The count is changed in place by put and by thefts.
 */
type Catch = [item: number, count: number];

interface Angler {
  /**
   * Levels from 1 for rod, bait and creel; what lies in the creel is in caught.
   */
  rod: number;
  bait: number;
  creel: number;
  /** Since when; 0: not at all. */
  since: number;
  /**
   * Up to when bites are worked out, which may lie a little before now.
   */
  lastFish: number;
  caught: Catch[];
  points: number;
  /**
   * The day for which snatches and bought hold.
   */
  day: number;
  snatches: number;
  bought: number;
  rivals: gameDef.BaseInfo[];
  battles: gameDef.BattleRecord[];
  /**
   * By the thief's playerId, with the fish shown for a revenge.
   */
  thieves: Map<number, Catch[]>;
}

const anglers = new WeakMap<Player, Angler>();
/** Of the whole zone, the newest last. */
const news: { fishCode: number; rodCode: number; name: string }[] = [];

const content = (): any[] => contentOf(CODE);
const countOf = (caught: readonly Catch[]) => caught.reduce((sum, [, count]) => sum + count, 0);
const capacityOf = ({ creel }: Angler): number => content()[2][creel - 1][2];
const fishItem = (fish: number): number => content()[3][fish - 1][1];
const pick = <T>(list: readonly T[]): T => list[Math.floor(Math.random() * list.length)]!;

/** The better the bait, the rarer the fish. */
const bite = (bait: number): number => {
  // The exponent falls from 2 with bait 1 to 0.8 with bait 3, which pushes the roll towards higher
  // codes. With ten kinds and a roll of 0.5, bait 1 brings fish 3 and bait 3 fish 6.
  const kinds = content()[3].length;
  return 1 + Math.min(kinds - 1, Math.floor(kinds * Math.random() ** (2.6 - bait * 0.6)));
};

/**
 * Mixes a copy, because neighbours is shared.
 */
const newRivals = () => [...neighbours].sort(() => Math.random() - 0.5).slice(0, RIVALS);

function put(caught: Catch[], item: number, count = 1): void {
  const slot = caught.find(([held]) => held === item);
  if (slot) slot[1] += count;
  else caught.push([item, count]);
}

function report(fishCode: number, rodCode: number, name: string): void {
  news.push({ fishCode, rodCode, name });
  if (news.length > NEWS) news.shift();
}

function anglerOf(player: Player): Angler {
  let own = anglers.get(player);
  if (!own) {
    own = {
      rod: 1,
      bait: 1,
      creel: 1,
      since: 0,
      lastFish: 0,
      caught: [],
      points: 0,
      day: 0,
      snatches: 0,
      bought: 0,
      rivals: newRivals(),
      battles: [],
      thieves: new Map(),
    };
    anglers.set(player, own);
  }
  const today = dayOf(now());
  // The day of a new angler is 0, so its first snatches come from here as well. A new day sets the
  // number back to 3, whatever was left or bought.
  if (own.day !== today) Object.assign(own, { day: today, snatches: SNATCHES, bought: 0 });
  return own;
}

/** What has bitten since the last look; a full creel ends the fishing. */
function pull(player: Player, own: Angler): void {
  const patience = PATIENCE[own.rod - 1]!;
  while (own.since && now() - own.lastFish >= patience) {
    const fish = bite(own.bait);
    // Moves on by one wait and not to now, so the rest is kept: with 14 seconds a fish, a look
    // after 30 brings two and leaves 2 seconds towards the third.
    own.lastFish += patience;
    put(own.caught, fishItem(fish));
    report(fish, own.rod, player.name);
    // Setting since to 0 also ends the loop, so nothing bites beyond the capacity.
    if (countOf(own.caught) >= capacityOf(own)) own.since = 0;
  }
}

/** Others catch something now and then, and may help themselves from the player's creel. */
export function goOnFishing(players: Iterable<Player>): void {
  if (Math.random() < 0.5) report(bite(2), 1 + Math.floor(Math.random() * 3), pick(everybody).name!);
  for (const player of players) {
    const own = anglers.get(player);
    // Looks without creating an angler. Fewer than four fish are left alone, and a better creel
    // lowers the risk: 3 percent a call at level 1, 1 percent at level 3.
    if (!own || countOf(own.caught) < 4 || Math.random() > 0.03 / own.creel) continue;
    const slot = pick(own.caught);
    const thief = pick(own.rivals);
    slot[1]--;
    // A kind that has run out must go, since an entry with 0 would still count as something
    // caught.
    own.caught = own.caught.filter(([, count]) => count > 0);
    own.thieves.set(thief.playerId!, creelOf(thief.playerId!));
  }
}

/** The same fish for the same rival, as long as the server runs. */
const creelOf = (playerId: number): Catch[] =>
  Array.from({ length: 2 + (playerId % 3) }, (_, index): Catch => [
    fishItem(1 + ((playerId + index * 2) % content()[3].length)),
    1 + ((playerId * (index + 3)) % 4),
  ]);

/** A fight for fish: the winner takes some of each kind. */
function snatch({ world, player, push }: Context, own: Angler, targetId: number): void {
  const card = world.cardOf(targetId);
  if (!card || own.snatches < 1) return refuse();
  // Taken before the fight, so a defeat costs a snatch too.
  own.snatches--;
  const record = fight(
    { card: player.card, heroes: teamOf(player) },
    { card, heroes: makeTeam(Math.min(card.fightCap!, player.fightCap * 0.9), targetId) },
    EBattleType.EBattleTypeFishingSnatch,
  );
  if (record.result === EBattleResult.EBattleResultWin) {
    // One fish of each kind that the rival shows, however many it has.
    const loot = creelOf(targetId).map(([item]): Triple => [3, item, 1]);
    own.points += 20;
    record.clientReward = player.earn(loot);
    own.thieves.delete(targetId);
  }
  // Newest first. The record is handed to remember, and its id goes into the entry.
  own.battles.unshift({
    challengerId: player.id,
    playerId: targetId,
    battleDt: now(),
    result: record.result!,
    battleUuid: remember(record),
    baseInfo: card,
  } as gameDef.BattleRecord);
  clock.setTimeout(() => push('battle.SBattleResultP', record));
}

const gear = { [Oper.ChangeRod]: 'rod', [Oper.ChangeBait]: 'bait', [Oper.ChangeCreel]: 'creel' } as const;

/** What an operation costs and brings. */
export function operate(
  { type = 0, target = 0, num = 1 }: activity.FishingOperation,
  context: Context,
): Pick<activity.FishingOperationR, 'clientCost' | 'clientReward'> {
  const { player } = context;
  const own = anglerOf(player);
  // Before anything else, so that bites up to now still count for the old rod and bait.
  pull(player, own);
  switch (type) {
    case Oper.ChangeRod:
    case Oper.ChangeBait:
    case Oper.ChangeCreel: {
      const kind = gear[type];
      // Gear only goes up; the same level or a lower one is refused.
      if (target <= own[kind]) refuse();
      // The lists for rod, bait and creel lie in the order of the three operations, so the
      // distance from ChangeRod picks the list. A level without a row is refused.
      const clientCost = player.spend(content()[type - Oper.ChangeRod][target - 1]?.[1] ?? refuse());
      own[kind] = target;
      return { clientCost };
    }
    case Oper.StartFishing:
      // A creel must be emptied before fishing starts again, even if it filled up by itself.
      if (own.since || own.caught.length) refuse();
      own.since = own.lastFish = now();
      return {};
    case Oper.GetFish: {
      if (!own.caught.length) refuse();
      const caught = own.caught.map(([item, count]): Triple => [3, item, count]);
      // Counted before the creel is emptied: 4 of one fish and 3 of another bring 35 points.
      // Landing them also ends the fishing.
      own.points += 5 * countOf(own.caught);
      Object.assign(own, { caught: [], since: 0 });
      return { clientReward: player.earn(caught) };
    }
    case Oper.BuySnatch: {
      // The price starts from what was already bought today.
      const clientCost = player.spend(priceOf(MODULE.Activity + CODE, own.bought, num));
      own.snatches += num;
      own.bought += num;
      return { clientCost };
    }
    case Oper.RefreshSnatchList:
      own.rivals = newRivals();
      return {};
    case Oper.Snatch:
    case Oper.Revenge:
      snatch(context, own, target);
      return {};
    default:
      return refuse();
  }
}

export function rivalInfo(world: World, targetId = 0): Partial<activity.FishingGetEnemyInfoR> {
  // An unknown rival is refused, as in snatch; the fish shown are those that a won fight draws
  // from.
  const baseInfo = world.cardOf(targetId) ?? refuse();
  return {
    baseInfo,
    heros: makeTeam(baseInfo.fightCap!, targetId).map(({ code = 0, level = 1, battlePos = 1 }) => ({
      code,
      level,
      battlePos,
    })),
    fishes: creelOf(targetId).map(([item, num]) => ({
      code: content()[3].findIndex(([, known]: number[]) => known === item) + 1,
      num,
    })),
  };
}

/** The best anglers of the zone. */
export const fishingStanding = amongAll(
  player => anglers.get(player)?.points ?? 0,
  (_card, place) => 620 - place * 19,
);

export const fishingRules: Rules = {
  isLive: true,
  state({ player }) {
    const own = anglerOf(player);
    // Without this the answer would show the creel as it was at the last look.
    pull(player, own);
    return {
      playerInfo: {
        creel: own.caught,
        curRodCode: own.rod,
        curBaitCode: own.bait,
        curCreelCode: own.creel,
        fishingDt: own.since,
        snatchTimes: own.snatches,
        buyCount: own.bought,
        snatchList: own.rivals.map(({ playerId, name, serverId }) => [playerId, name, serverId]),
        battleRecord: own.battles,
        revengeList: [...own.thieves].map(([id, creel]) => ({
          baseInfo: everybody.find(({ playerId }) => playerId === id),
          creel,
        })),
      },
      fishingRecords: news,
    };
  },
};
