/*
 * Lets players fight for places on the ladder of their server, where a smaller number is a better
 * place. The ladder holds the current order, while each player's own state holds the best place
 * reached, the rewards taken for it, battle records and remaining challenges. A challenge runs the
 * duel first, then moves the ladder, and after that writes records and rewards, because these read
 * the new places. A sweep of a lower place skips the duel and leaves the ladder as it is.
 */
import { EBattleType } from '../../../src/data/enums/battle.ts';
import { MODULE } from '../../../src/data/enums/MODULE.ts';
import { TaskSubType } from '../../../src/data/enums/task.ts';
import type { arena as wire, gameDef } from '../../../src/gen/messages.ts';
import { online, type Context, type Handlers } from '../handlers.ts';
import { perPlayer } from '../life.ts';
import { priceOf } from '../prices.ts';
import { Ladder, type Standing } from '../standings.ts';
import { Refusal, Refused, type Player, type World } from '../World.ts';
import { duel } from './battle.ts';

const START = 5;
const OFFERED = 6;
const ARENA_COINS = 3;

/** Every server has its own. */
const ladders = new Map<number, Ladder>();

export function ladderOf({ serverId }: Player): Ladder {
  let ladder = ladders.get(serverId);
  if (!ladder) ladders.set(serverId, (ladder = new Ladder()));
  return ladder;
}

/** Of all servers. */
export const ladderPlaces = (): Standing =>
  [...ladders.values()].flatMap(({ standing }) => standing.map(([id], index) => [id, index + 1] as const));

const rankOf = (player: Player): number => ladderOf(player).placeOf(player.id);

/**
 * hRank begins as the place held when this state is built, so a later place has to beat that one
 * to count as a new best.
 */
const of = perPlayer(
  player => ({
    hRank: rankOf(player),
    hRankTargeted: [] as number[],
    records: [] as gameDef.BattleRecord[],
  }),
  () => ({ count: START, buyCount: 0 }),
);

const challengesOf = (player: Player): gameDef.ChallengeInfo => {
  const { count, buyCount } = of(player);
  return { count, buyCount };
};

function stateOf(player: Player): wire.ArenaInfo {
  const { hRank, hRankTargeted } = of(player);
  return { rank: rankOf(player), hRank, hRankTargeted, challengeInfo: challengesOf(player) };
}

const cardAt = ({ world, player }: Context, place: number) => ladderOf(player).cardAt(world, place);

/** The two best, whoever stands right above and some others there, and the next ones below. */
function opponentsOf(context: Context): wire.ArenaPlayerInfo[] {
  const rank = rankOf(context.player);
  const above = Array.from({ length: 9 }, (_, step) => rank - 1 - step)
    .filter(place => place > 2)
    .sort(() => Math.random() - 0.5);
  const below = Array.from({ length: OFFERED }, (_, step) => rank + 1 + step);
  // The order is the priority, since the list is cut to six at the end. From place 10 it starts 1,
  // 2, 9, then two random places out of 3 to 9, then 11 onwards; the Set drops repeats. The rest
  // of the places above come last and fill the gaps when few players stand below.
  return [...new Set([1, 2, rank - 1, ...above.slice(0, 2), ...below, ...above])]
    .flatMap(place => {
      // The player's own place and places without a card drop out before the cut, so they use up
      // none of the six offers.
      const card = place !== rank && cardAt(context, place);
      if (!card) return [];
      const { playerId, name, level, vipLevel, fightCap, avatar } = card;
      return [{ playerId, name, level, vLevel: vipLevel, fightCap, avatar, rank: place }];
    })
    .slice(0, OFFERED);
}

function useChallenge(player: Player): void {
  const own = of(player);
  if (!own.count) throw new Refusal(Refused.condition);
  own.count--;
  player.count(TaskSubType.ArenaChallengeTimes);
}

function tellBestRank({ player, push }: Context): void {
  const own = of(player);
  // The old best is read before it is overwritten, as the reward depends on the difference: going
  // from 50 to 42 earns (50 - 42) * 10 = 80.
  const [rank, preHRank] = [rankOf(player), own.hRank];
  player.counts.set(TaskSubType.ArenaChallengeRank, Math.min(rank, preHRank));
  if (rank >= preHRank) return;
  own.hRank = rank;
  push('arena.ArenaRankRewardP', {
    clientReward: player.earn([[1, 1, (preHRank - rank) * 10]]),
    rank,
    preHRank,
  });
}

/** Whoever was attacked finds it among their battles. */
function report(world: World, id: number, arenaRecord: gameDef.BattleRecord): void {
  // An id without a player in the world gets no record. For a player, the record is stored before
  // the connection is looked up, so it is kept even when nobody is online to be told.
  const player = world.playerWith(id);
  if (!player) return;
  of(player).records.push(arenaRecord);
  const { push } = online.get(id) ?? {};
  push?.('arena.ArenaInfoP', { arenaInfo: stateOf(player) });
  push?.('arena.NewArenaRecordP', { arenaRecord });
}

export const arena: Handlers<'arena'> = {
  GetArenaInfo: (_body, { player }) => ({ arenaInfo: stateOf(player) }),
  ChangeOpponent: (_body, context) => ({ opponents: opponentsOf(context) }),
  Challenge({ rank = 0 }, context) {
    const { world, player, push } = context;
    const card = cardAt(context, rank);
    const ladder = ladderOf(player);
    const before = rankOf(player);
    if (!card || rank === before) throw new Refusal(Refused.parameter);
    // Checked ahead of the duel, because duel already stores its record for playback; useChallenge
    // takes the challenge off afterwards.
    if (!of(player).count) throw new Refusal(Refused.condition);
    const { record, hasWon, own, theirs } = duel(context, card, EBattleType.EBattleTypeArena);
    useChallenge(player);
    if (hasWon) ladder.climb(player.id, card.playerId!);
    // pKey is the place before the fight and rKey the one after it, so this has to follow climb.
    of(player).records.push({ ...own, pKey: before, rKey: rankOf(player) });
    report(world, card.playerId!, { ...theirs, pKey: rank, rKey: ladder.placeOf(card.playerId!) });
    // This is the same object that duel has remembered, so the stored battle carries the reward
    // too, and BattlePlayBack blanks it when showing it again.
    record.clientReward = player.earn([[1, ARENA_COINS, hasWon ? 30 : 10]]);
    tellBestRank(context);
    push('arena.ArenaInfoP', { arenaInfo: stateOf(player) });
    push('battle.SBattleResultP', record);
  },
  GetArenaRecord: (_body, { player }) => ({ arenaRecords: of(player).records }),
  BuyChallengeCount({ num = 1 }, { player }) {
    const own = of(player);
    const clientCost = player.spend(priceOf(MODULE.Arena, own.buyCount, num));
    own.count += num;
    own.buyCount += num;
    return { clientCost, challengeInfo: challengesOf(player) };
  },
  ReceiveHRankReward({ rank = 0 }, { player, world }) {
    const own = of(player);
    // Rank 0 asks for all open rewards at once. With a best place of 42, a row for 50 is reached
    // and a row for 20 is not; rows already taken are left out.
    const rows = Object.values(world.tables.t_arena_hRankReward!).filter(
      row => (!rank || row.rank === rank) && row.rank! >= own.hRank && !own.hRankTargeted.includes(row.rank!),
    );
    if (!rows.length) throw new Refusal(Refused.condition);
    own.hRankTargeted.push(...rows.map(row => row.rank!));
    const clientReward = player.earn(rows.flatMap(({ rewards }) => JSON.parse(rewards as string)));
    return { clientReward, arenaInfo: stateOf(player) };
  },
  MopUp({ rank = 0 }, context) {
    const { player } = context;
    const baseInfo = cardAt(context, rank);
    // The place must lie below the player's own, that is, have a larger number. The sweep then
    // pays the same 30 as a won challenge.
    if (!baseInfo || rank <= rankOf(player)) throw new Refusal(Refused.parameter);
    useChallenge(player);
    const clientReward = player.earn([[1, ARENA_COINS, 30]]);
    const records = [{ result: 1, rewardShow: clientReward.rewards, baseInfo }];
    return { clientReward, records: records as gameDef.MopUpRecord[], challengeInfo: challengesOf(player) };
  },
};
