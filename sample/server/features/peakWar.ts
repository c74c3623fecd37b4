/*
 * Runs two kinds of duels: a free war, where beating offered opponents adds to a grade, and a
 * ladder, where beating somebody higher up lets a player climb. Each player has a record made by
 * perPlayer, with results in one part and allowances in the other, while the ladder is shared by
 * all. A challenge checks the allowance, fights through battle, books the outcome and answers with
 * newly computed info. beginWar replaces the ladder and resets the results.
 */
import { EBattleType } from '../../../src/data/enums/battle.ts';
import { MODULE } from '../../../src/data/enums/MODULE.ts';
import type { gameDef, peakWar as wire } from '../../../src/gen/messages.ts';
import { winScore } from '../../../src/pvp/peakWar/scores.ts';
import type { Context, Handlers } from '../handlers.ts';
import { perPlayer } from '../life.ts';
import { neighbours } from '../neighbours.ts';
import { priceOf } from '../prices.ts';
import { amongAll, Ladder } from '../standings.ts';
import { Refusal, Refused, type Player, type World } from '../World.ts';
import { duel, heroesOf } from './battle.ts';

const OFFERED = 3;
/**
 * Places that HighLadderRefresh lists at most, the player's own included.
 */
const ON_LADDER = 6;

/**
 * beginWar puts a new object here, so read the variable at each use and keep no reference to it.
 */
let ladder = new Ladder();

/**
 * beginWar resets the first part except for records, and leaves the second part alone.
 */
const of = perPlayer(
  () => ({ grade: 0, chalList: [] as wire.SChalInfo[], hRank: 0, records: [] as gameDef.BattleRecord[] }),
  () => ({
    free: { chalCount: 10, buyChalCount: 0, freCount: 3, buyFreCount: 0 },
    high: { chalCount: 5, buyChalCount: 0 },
    winCount: 0,
    dailyTargeted: [] as number[],
  }),
);

/** Points of the free war. */
export const freeStanding = amongAll(
  player => of(player).grade,
  (_card, place) => 900 * 0.96 ** place,
);
/**
 * A function, so that callers get the standing of the present ladder and not of the one before
 * beginWar.
 */
export const ladderStanding = () => ladder.standing;

/** A new week: everybody begins at the foot again. */
export function beginWar({ players }: World): void {
  ladder = new Ladder();
  // Assigning into the existing object keeps the battle records. The empty chalList makes freeInfo
  // draw new opponents at the next look.
  for (const player of players) Object.assign(of(player), { grade: 0, hRank: 0, chalList: [] });
}

/** Players meet each other first; the town sends somebody about as strong. */
function offer({ player, world }: Context): wire.SChalInfo[] {
  // Sorts a copy, as neighbours and the like must keep their own order.
  const shuffled = <T>(list: readonly T[]): T[] => [...list].sort(() => Math.random() - 0.5);
  const players = world.players.filter(other => other !== player && other.isCreated);
  // Strength is drawn between 0.5 and 1.2 times the player's: with a fightCap of 1000, somewhere
  // from 500 to 1200.
  const town = shuffled(neighbours).map(card => ({
    ...card,
    fightCap: Math.round(player.fightCap * (0.5 + Math.random() * 0.7)),
  }));
  // At most one real player comes first and the town fills the rest; if nobody else plays, the
  // whole offer comes from the town.
  return [...shuffled(players.map(({ card }) => card)).slice(0, 1), ...town]
    .slice(0, OFFERED)
    .map(baseInfo => ({ baseInfo, isChallenged: false }));
}

function freeInfo(context: Context): wire.FreedomMatchInfo {
  const own = of(context.player);
  // Drawn only when empty, so fought opponents keep their mark until FreedomRefresh or beginWar
  // replaces the list.
  if (!own.chalList.length) own.chalList = offer(context);
  const { grade, chalList, winCount, dailyTargeted, free } = own;
  // The leader gets 1. Who is not in the standing gets -1 from findIndex and so rank 0.
  const rank = freeStanding(context.world).findIndex(([id]) => id === context.player.id) + 1;
  return { grade, rank, chalList, winCount, dailyTargeted, ...free };
}

function highInfo({ player }: Context): wire.HighLadderMatchInfo {
  const own = of(player);
  const rank = ladder.placeOf(player.id);
  // The best place so far, where 0 means none yet; without Infinity that 0 would win every
  // comparison. Places 12, 8 and 10 in turn leave 8.
  own.hRank = Math.min(own.hRank || Infinity, rank);
  return { rank, hRank: own.hRank, targeted: [], inMatch: true, ...own.high };
}

/**
 * The record goes to the client at once and is taken out of the result; callers keep hasWon and
 * the records of both sides.
 */
function battle(context: Context, card: gameDef.BaseInfo) {
  const rivals = heroesOf(context.world, card);
  const { record, ...result } = duel(context, card, EBattleType.EBattleTypePeakWar, { rivals });
  context.push('battle.SBattleResultP', record);
  return result;
}

function buy(
  player: Player,
  counts: { chalCount: number; buyChalCount: number },
  module: number,
  num: number,
) {
  // The price goes by what was bought before, so it is asked for before the counts rise. If spend
  // throws, both counts stay.
  const clientCost = player.spend(priceOf(module, counts.buyChalCount, num));
  counts.buyChalCount += num;
  counts.chalCount += num;
  return clientCost;
}

export const peakWar: Handlers<'peakWar'> = {
  GetPeakWarFreedomInfo: (_body, context) => ({ info: freeInfo(context) }),
  FreedomChallenge({ targetId }, context) {
    const own = of(context.player);
    const target = own.chalList.find(({ baseInfo }) => baseInfo!.playerId === targetId);
    if (!target || target.isChallenged || !own.free.chalCount) throw new Refusal(Refused.condition);
    const { hasWon } = battle(context, target.baseInfo!);
    // Won or lost, the attempt is used up, but only once the battle has returned: an exception in
    // it costs nothing.
    own.free.chalCount--;
    target.isChallenged = true;
    if (hasWon) {
      own.winCount++;
      own.grade += winScore(target.baseInfo!.fightCap!);
    }
    return { info: freeInfo(context) };
  },
  FreedomRefresh(_body, context) {
    const own = of(context.player);
    const { free } = own;
    // Free refreshes go first, at an empty price; after them the price follows buyFreCount. The
    // counters below move only after spend has returned.
    const clientCost = context.player.spend(
      free.freCount ? [] : priceOf(MODULE.PeakWarFreedomRefresh, free.buyFreCount, 1),
    );
    if (free.freCount) free.freCount--;
    else free.buyFreCount++;
    own.chalList = offer(context);
    return { info: freeInfo(context), clientCost };
  },
  FreedomBuyChallenge({ num = 1 }, context) {
    const { player } = context;
    const clientCost = buy(player, of(player).free, MODULE.PeakWarFreedomChallenge, num);
    return { info: freeInfo(context), clientCost };
  },
  FreedomGetDailyReward({ code = 0 }, context) {
    const own = of(context.player);
    // A code picks one row, 0 takes all that are due. With 5 wins, targets of 1, 3 and 6 and the
    // first one already taken, only the row for 3 is left.
    const rows = Object.values(context.world.tables.t_peakWar_daily_rewards!).filter(
      row =>
        (!code || row.code === code) && row.target! <= own.winCount && !own.dailyTargeted.includes(row.code!),
    );
    if (!rows.length) throw new Refusal(Refused.condition);
    own.dailyTargeted.push(...rows.map(row => row.code!));
    const clientReward = context.player.earn(rows.flatMap(({ rewards }) => JSON.parse(rewards as string)));
    return { clientReward, info: freeInfo(context) };
  },
  GetPeakWarHighLadderInfo: (_body, context) => ({ info: highInfo(context) }),
  /** The player, and whoever stands right above. */
  HighLadderRefresh(_body, { player, world }) {
    const own = ladder.placeOf(player.id);
    // Counts from the own place upwards: place 20 lists 20 down to 15, place 3 only 3, 2 and 1.
    // Places without a card are left out.
    return {
      chalList: Array.from({ length: Math.min(own, ON_LADDER) }, (_, step) => ({
        rank: own - step,
        baseInfo: ladder.cardAt(world, own - step)!,
      })).filter(({ baseInfo }) => baseInfo),
    };
  },
  HighLadderChallenge({ rank = 0 }, context) {
    const { player, world } = context;
    const own = of(player);
    const rival = ladder.cardAt(world, rank);
    // Remembered before the battle, because climb may change it. A smaller number is a higher
    // place, so a rank equal to or below the own one is refused.
    const before = ladder.placeOf(player.id);
    if (!own.high.chalCount || !rival || rank >= before) throw new Refusal(Refused.condition);
    const { hasWon, own: ownRecord, theirs } = battle(context, rival);
    own.high.chalCount--;
    if (hasWon) ladder.climb(player.id, rival.playerId!);
    // Both find it among their battles, with the places before and after.
    own.records.push({ ...ownRecord, pKey: before, rKey: ladder.placeOf(player.id) });
    // Only a rival who is a player has a list to write to. Their record starts from rank, the
    // place they held when challenged.
    const other = world.playerWith(rival.playerId);
    if (other) of(other).records.push({ ...theirs, pKey: rank, rKey: ladder.placeOf(other.id) });
    return { info: highInfo(context) };
  },
  HighLadderBuyChallenge({ num = 1 }, context) {
    const { player } = context;
    const clientCost = buy(player, of(player).high, MODULE.PeakWarHighLadderChallenge, num);
    return { info: highInfo(context), clientCost };
  },
  GetHighLadderRecord: (_body, { player }) => ({ records: of(player).records }),
};
