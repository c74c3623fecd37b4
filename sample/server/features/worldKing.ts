/*
 * Matches players for duels and keeps their grades, attempts and rewards. JoinMatching enters the
 * player in searches with a timer; when it fires, play picks an opponent, has duel fight it out,
 * lets settle book the outcome and pushes the record. Attempts are taken in settle and not on
 * joining, so a cancelled search costs none.
 */
import { clock } from '../../../src/engine/clock.ts';
import { EBattleType } from '../../../src/data/enums/battle.ts';
import { MODULE } from '../../../src/data/enums/MODULE.ts';
import { WorldKingRewardType } from '../../../src/data/enums/pvp.ts';
import type { gameDef, worldKing as wire } from '../../../src/gen/messages.ts';
import { tables } from '../../tables/index.ts';
import { online, type Context, type Handlers } from '../handlers.ts';
import { perPlayer } from '../life.ts';
import { neighbours } from '../neighbours.ts';
import { makeTeam } from '../opponents.ts';
import { priceOf } from '../prices.ts';
import { amongAll } from '../standings.ts';
import { Refusal, Refused, type Player, type World } from '../World.ts';
import { duel } from './battle.ts';
import { teamFor } from './battleFormation.ts';

const TO_MATCH = 3000;
/** A lost match costs less than a won one brings. */
const [WON, LOST] = [20, -10];

/**
 * Both groups of fields are read and written through one object: settle and infoOf use them side
 * by side.
 */
const of = perPlayer(
  () => ({
    grade: 0,
    battleRecord: [] as gameDef.BattleRecord[],
    hLevel: 1,
    hWorldRank: 0,
    tiers: [] as number[],
  }),
  () => ({ challengeTimes: 0, chests: [] as number[], hBuyTimes: 0, times: 5 }),
);
const searches = new Map<Player, number>();

export const matchStanding = amongAll(
  player => of(player).grade,
  (_card, place) => 1500 * 0.95 ** place,
);

/** A new week. */
export const beginMatches = ({ players }: World): void => {
  // hLevel and the tiers already taken stay, so a reset grade does not open the same rewards
  // again.
  for (const player of players) Object.assign(of(player), { grade: 0, hWorldRank: 0 });
};

/**
 * Counts from 1; 0 means that the player is not in the standing.
 */
const placeOf = (world: World, id: number): number =>
  matchStanding(world).findIndex(([other]) => other === id) + 1;

/**
 * Takes the last row whose demand is met, so the rows must rise in requestGrade. A row without one
 * counts as 0 and fits a new player.
 */
const levelOf = ({ grade }: { grade: number }): number =>
  Object.values(tables.t_world_king_levels!).findLast(({ requestGrade = 0 }) => requestGrade <= grade)!.code!;

function infoOf(world: World, player: Player): wire.WorldKingInfo {
  // The two lists are kept out of the answer and sent joined, as text, in gotRewards.
  const { tiers, chests, ...own } = of(player);
  return {
    ...own,
    levelConfigId: levelOf(own),
    cWorldRank: placeOf(world, player.id),
    gotRewards: JSON.stringify([...tiers, ...chests]),
  };
}

/** What a match changes for one of the two. */
function settle(world: World, player: Player, hasWon: boolean, record: gameDef.BattleRecord): void {
  const own = of(player);
  // The place is read before the grade moves and again after it, so the record shows where the
  // match led from and to.
  const pKey = placeOf(world, player.id);
  // The grade stops at 0: a loss at 5 takes 5 and not 10.
  own.grade = Math.max(0, own.grade + (hasWon ? WON : LOST));
  own.times--;
  own.challengeTimes++;
  own.hLevel = Math.max(own.hLevel, levelOf(own));
  const rKey = placeOf(world, player.id);
  if (rKey) own.hWorldRank = Math.min(own.hWorldRank || Infinity, rKey);
  own.battleRecord.push({ ...record, pKey, rKey });
}

/** Two who search at the same time meet each other; else somebody comes who is about as strong. */
function play(context: Context): void {
  const { player, world } = context;
  // A Map keeps the order of entry, so the rival is whoever else has searched longest.
  const [rival] = [...searches.keys()].filter(other => other !== player);
  // Between 0.6 and 1.2 times the player's own: 600 to 1200 for a fightCap of 1000.
  const strength = player.fightCap * (0.6 + Math.random() * 0.6);
  const stranger = neighbours[Math.floor(Math.random() * neighbours.length)]!;
  const card = rival?.card ?? { ...stranger, level: player.level, fightCap: Math.round(strength) };
  const { record, hasWon, own, theirs } = duel(context, card, EBattleType.EBattleTypeWorldKing, {
    heroes: [...teamFor(player, MODULE.WorldKing)],
    rivals: rival ? [...teamFor(rival, MODULE.WorldKing)] : makeTeam(strength, card.playerId!),
  });
  settle(world, player, hasWon, own);
  if (rival) settle(world, rival, !hasWon, theirs);
  for (const found of rival ? [player, rival] : [player]) {
    // The rival's timer has to go too, or it would start a second match for a search that is
    // already served.
    clock.clearTimeout(searches.get(found));
    searches.delete(found);
    const { push } = online.get(found.id) ?? {};
    push?.('worldKing.PushOpponentInfoP', {});
    push?.('battle.SBattleResultP', record);
  }
}

export const worldKing: Handlers<'worldKing'> = {
  GetInfo: (_body, { player, world }) => ({ info: infoOf(world, player) }),
  JoinMatching(_body, context) {
    const { player } = context;
    if (!of(player).times || searches.has(player)) throw new Refusal(Refused.condition);
    searches.set(
      player,
      clock.setTimeout(() => play(context), TO_MATCH),
    );
  },
  CancelMatch(_body, { player }) {
    // Timer and entry go together. A timer left behind would still play the match, and an entry
    // left behind would block the next search.
    clock.clearTimeout(searches.get(player));
    searches.delete(player);
  },
  BuyChallengeTimes({ num = 1 }, { player, world }) {
    const info = of(player);
    // Priced before hBuyTimes grows, so the price starts from what was bought earlier.
    const clientCost = player.spend(priceOf(MODULE.WorldKing, info.hBuyTimes, num));
    info.hBuyTimes += num;
    info.times += num;
    return { clientCost, info: infoOf(world, player) };
  },
  GetReward({ type = 0, id = 0 }, { player, world }) {
    const own = of(player);
    const isChest = type === WorldKingRewardType.BattleTimes;
    const reached = isChest ? own.challengeTimes : own.hLevel;
    const got = isChest ? own.chests : own.tiers;
    // An id of 0 takes whatever of this type is reached and not yet taken; the first number in key
    // is the mark to reach.
    const rows = Object.values(world.tables.t_world_king_rewards!).filter(
      row =>
        row.type === type &&
        (!id || row.code === id) &&
        !got.includes(row.code!) &&
        JSON.parse(row.key as string)[0] <= reached,
    );
    if (!rows.length) throw new Refusal(Refused.condition);
    // got is the player's own list, so the push is what refuses these rows next time.
    got.push(...rows.map(({ code }) => code!));
    return { clientReward: player.earn(rows.flatMap(({ rewards }) => JSON.parse(rewards as string))) };
  },
};
