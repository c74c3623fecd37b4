import { EBattleResult, EBattleType } from '../../../src/data/enums/battle.ts';
import { MODULE } from '../../../src/data/enums/MODULE.ts';
import type { gameDef, peakWar as wire } from '../../../src/gen/messages.ts';
import { fight } from '../fight.ts';
import type { Context, Handlers } from '../handlers.ts';
import { neighbours } from '../neighbours.ts';
import { makeTeam } from '../opponents.ts';
import { priceOf } from '../prices.ts';
import { now, Refusal, Refused, type Player } from '../World.ts';
import { remember, teamOf } from './battle.ts';

const OFFERED = 3;
const ON_LADDER = 6;
const POINTS = 100;

interface Contender {
  free: Required<wire.FreedomMatchInfo>;
  high: Required<wire.HighLadderMatchInfo>;
  records: gameDef.BattleRecord[];
}
const all = new WeakMap<Player, Contender>();

const offer = (player: Player): wire.SChalInfo[] =>
  [...neighbours]
    .sort(() => Math.random() - 0.5)
    .slice(0, OFFERED)
    .map(card => ({
      baseInfo: { ...card, fightCap: Math.round(player.fightCap * (0.5 + Math.random() * 0.7)) },
      isChallenged: false,
    }));

function of(player: Player): Contender {
  let own = all.get(player);
  if (!own) {
    own = {
      free: {
        grade: 0,
        rank: 0,
        chalList: offer(player),
        chalCount: 10,
        buyChalCount: 0,
        freCount: 3,
        buyFreCount: 0,
        winCount: 0,
        dailyTargeted: [],
      },
      high: {
        rank: neighbours.length + 1,
        chalCount: 5,
        buyChalCount: 0,
        hRank: 0,
        targeted: [],
        inMatch: true,
      },
      records: [],
    };
    all.set(player, own);
  }
  return own;
}

function battle({ player, push }: Context, card: gameDef.BaseInfo): boolean {
  const record = fight(
    { card: player.card, heroes: teamOf(player) },
    { card, heroes: makeTeam(card.fightCap!, card.playerId!) },
    EBattleType.EBattleTypePeakWar,
  );
  of(player).records.push({
    challengerId: player.id,
    playerId: card.playerId!,
    battleDt: now(),
    result: record.result!,
    battleUuid: remember(record),
    baseInfo: card,
  } as gameDef.BattleRecord);
  push('battle.SBattleResultP', record);
  return record.result === EBattleResult.EBattleResultWin;
}

export const peakWar: Handlers<'peakWar'> = {
  GetPeakWarFreedomInfo: (_body, { player }) => ({ info: of(player).free }),
  FreedomChallenge({ targetId }, context) {
    const { free } = of(context.player);
    const target = free.chalList.find(({ baseInfo }) => baseInfo!.playerId === targetId);
    if (!target || target.isChallenged || !free.chalCount) throw new Refusal(Refused.condition);
    free.chalCount--;
    target.isChallenged = true;
    if (battle(context, target.baseInfo!)) {
      free.winCount++;
      free.grade += POINTS;
      free.rank = Math.max(1, 300 - free.grade / 10);
    }
    return { info: free };
  },
  FreedomRefresh(_body, { player }) {
    const { free } = of(player);
    const clientCost = player.spend(
      free.freCount ? [] : priceOf(MODULE.PeakWarFreedomRefresh, free.buyFreCount, 1),
    );
    if (free.freCount) free.freCount--;
    else free.buyFreCount++;
    free.chalList = offer(player);
    return { info: free, clientCost };
  },
  FreedomBuyChallenge({ num = 1 }, { player }) {
    const { free } = of(player);
    const clientCost = player.spend(priceOf(MODULE.PeakWarFreedomChallenge, free.buyChalCount, num));
    free.buyChalCount += num;
    free.chalCount += num;
    return { info: free, clientCost };
  },
  FreedomGetDailyReward({ code = 0 }, { player, world }) {
    const { free } = of(player);
    const rows = Object.values(world.tables.t_peakWar_daily_rewards!).filter(
      row =>
        (!code || row.code === code) && row.target <= free.winCount && !free.dailyTargeted.includes(row.code),
    );
    if (!rows.length) throw new Refusal(Refused.condition);
    free.dailyTargeted.push(...rows.map(row => row.code));
    return { clientReward: player.earn(rows.flatMap(({ rewards }) => JSON.parse(rewards))), info: free };
  },
  GetPeakWarHighLadderInfo: (_body, { player }) => ({ info: of(player).high }),
  HighLadderRefresh(_body, { player }) {
    const { rank } = of(player).high;
    const first = Math.max(1, rank - ON_LADDER + 1);
    return {
      chalList: Array.from({ length: ON_LADDER }, (_, index) => {
        const place = first + index;
        const baseInfo = place === rank ? player.card : neighbours[(place - 1) % neighbours.length]!;
        return { rank: place, baseInfo };
      }),
    };
  },
  HighLadderChallenge({ rank = 0 }, context) {
    const { high } = of(context.player);
    if (!high.chalCount || rank >= high.rank) throw new Refusal(Refused.condition);
    high.chalCount--;
    if (battle(context, neighbours[rank - 1]!)) high.rank = rank;
    high.hRank = Math.min(high.hRank || Infinity, high.rank);
    return { info: high };
  },
  HighLadderBuyChallenge({ num = 1 }, { player }) {
    const { high } = of(player);
    const clientCost = player.spend(priceOf(MODULE.PeakWarHighLadderChallenge, high.buyChalCount, num));
    high.buyChalCount += num;
    high.chalCount += num;
    return { info: high, clientCost };
  },
  GetHighLadderRecord: (_body, { player }) => ({ records: of(player).records }),
};
