import { EBattleResult, EBattleType } from '../../../src/data/enums/battle.ts';
import { MODULE } from '../../../src/data/enums/MODULE.ts';
import type { arena as wire, gameDef } from '../../../src/gen/messages.ts';
import { fight } from '../fight.ts';
import type { Context, Handlers } from '../handlers.ts';
import { neighbours } from '../neighbours.ts';
import { makeTeam } from '../opponents.ts';
import { now, Refusal, Refused, type Player, type World } from '../World.ts';
import { priceOf } from '../prices.ts';
import { remember, teamOf } from './battle.ts';

const START = 5;
const OFFERED = 6;
const ARENA_COINS = 3;

/** Ids of the players from the best place to the worst. */
const ladders = new WeakMap<World, number[]>();

interface Contender {
  info: wire.ArenaInfo & { challengeInfo: Required<gameDef.ChallengeInfo> };
  records: gameDef.BattleRecord[];
}
const all = new WeakMap<Player, Contender>();

export function ladderOf(world: World): number[] {
  let ladder = ladders.get(world);
  if (!ladder) ladders.set(world, (ladder = neighbours.map(({ playerId }) => playerId!)));
  return ladder;
}

const rankOf = ({ world, player }: Context): number => ladderOf(world).indexOf(player.id) + 1;

/** Newcomers stand at the end. */
function of({ world, player }: Context): Contender {
  let own = all.get(player);
  if (!own) {
    const rank = ladderOf(world).push(player.id);
    const challengeInfo = { count: START, buyCount: 0 };
    all.set(player, (own = { info: { rank, hRank: rank, hRankTargeted: [], challengeInfo }, records: [] }));
  }
  return own;
}

const stateOf = (context: Context): wire.ArenaInfo => ({ ...of(context).info, rank: rankOf(context) });

const cardAt = (world: World, rank: number): gameDef.BaseInfo | undefined =>
  world.cardOf(ladderOf(world)[rank - 1]);

/** The two best, some who stand a little above, and the next one below. */
function opponentsOf(context: Context): wire.ArenaPlayerInfo[] {
  const { world } = context;
  const rank = rankOf(context);
  const last = ladderOf(world).length;
  const above = Array.from({ length: 9 }, (_, step) => rank - 1 - step)
    .filter(place => place > 2)
    .sort(() => Math.random() - 0.5);
  const below = Array.from({ length: OFFERED }, (_, step) => rank + 1 + step);
  const places = [1, 2, ...above.slice(0, 3), ...below].filter(place => place !== rank && place <= last);
  return [...new Set([...places, ...above])].slice(0, OFFERED).map(place => {
    const { playerId, name, level, vipLevel, fightCap, avatar } = cardAt(world, place)!;
    return { playerId, name, level, vLevel: vipLevel, fightCap, avatar, rank: place };
  });
}

function useChallenge(context: Context): Contender {
  const own = of(context);
  if (!own.info.challengeInfo.count) throw new Refusal(Refused.condition);
  own.info.challengeInfo.count--;
  return own;
}

function tellBestRank(context: Context, own: Contender): void {
  const rank = rankOf(context);
  const preHRank = own.info.hRank!;
  if (rank >= preHRank) return;
  own.info.hRank = rank;
  const clientReward = context.player.earn([[1, 1, (preHRank - rank) * 10]]);
  context.push('arena.ArenaRankRewardP', { clientReward, rank, preHRank });
}

export const arena: Handlers<'arena'> = {
  GetArenaInfo: (_body, context) => ({ arenaInfo: stateOf(context) }),
  ChangeOpponent: (_body, context) => ({ opponents: opponentsOf(context) }),
  Challenge({ rank = 0 }, context) {
    const { world, player, push } = context;
    const card = cardAt(world, rank);
    const before = rankOf(context);
    if (!card || rank === before) throw new Refusal(Refused.parameter);
    const own = useChallenge(context);
    const record = fight(
      { card: player.card, heroes: teamOf(player) },
      { card, heroes: makeTeam(card.fightCap!, card.playerId!) },
      EBattleType.EBattleTypeArena,
    );
    const isWon = record.result === EBattleResult.EBattleResultWin;
    const ladder = ladderOf(world);
    if (isWon && rank < before) [ladder[rank - 1], ladder[before - 1]] = [player.id, card.playerId!];
    own.records.push({
      challengerId: player.id,
      playerId: card.playerId!,
      battleDt: now(),
      result: record.result!,
      pKey: before,
      rKey: rankOf(context),
      battleUuid: remember(record),
      baseInfo: card,
    } as gameDef.BattleRecord);
    record.clientReward = player.earn([[1, ARENA_COINS, isWon ? 30 : 10]]);
    tellBestRank(context, own);
    push('arena.ArenaInfoP', { arenaInfo: stateOf(context) });
    push('battle.SBattleResultP', record);
    return {};
  },
  GetArenaRecord: (_body, context) => ({ arenaRecords: of(context).records }),
  BuyChallengeCount({ num = 1 }, context) {
    const { challengeInfo } = of(context).info;
    const clientCost = context.player.spend(priceOf(MODULE.Arena, challengeInfo.buyCount, num));
    challengeInfo.count += num;
    challengeInfo.buyCount += num;
    return { clientCost, challengeInfo };
  },
  ReceiveHRankReward({ rank = 0 }, context) {
    const { info } = of(context);
    const rows = Object.values(context.world.tables.t_arena_hRankReward!).filter(
      row =>
        (!rank || row.rank === rank) && row.rank! >= info.hRank! && !info.hRankTargeted.includes(row.rank!),
    );
    if (!rows.length) throw new Refusal(Refused.condition);
    info.hRankTargeted.push(...rows.map(row => row.rank!));
    const clientReward = context.player.earn(rows.flatMap(({ rewards }) => JSON.parse(rewards as string)));
    return { clientReward, arenaInfo: stateOf(context) };
  },
  MopUp({ rank = 0 }, context) {
    const { world, player } = context;
    const baseInfo = cardAt(world, rank);
    if (!baseInfo || rank <= rankOf(context)) throw new Refusal(Refused.parameter);
    const { challengeInfo } = useChallenge(context).info;
    const clientReward = player.earn([[1, ARENA_COINS, 30]]);
    const records = [{ result: EBattleResult.EBattleResultWin, rewardShow: clientReward.rewards, baseInfo }];
    return { clientReward, records: records as gameDef.MopUpRecord[], challengeInfo };
  },
};
