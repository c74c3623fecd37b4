import { EBattleResult, EBattleType } from '../../../src/data/enums/battle.ts';
import { MODULE } from '../../../src/data/enums/MODULE.ts';
import { WorldKingRewardType } from '../../../src/data/enums/pvp.ts';
import type { gameDef, worldKing as wire } from '../../../src/gen/messages.ts';
import { fight } from '../fight.ts';
import type { Context, Handlers } from '../handlers.ts';
import { neighbours } from '../neighbours.ts';
import { makeTeam } from '../opponents.ts';
import { priceOf } from '../prices.ts';
import { now, Refusal, Refused, type Player } from '../World.ts';
import { remember } from './battle.ts';
import { teamFor } from './battleFormation.ts';

const TO_MATCH = 3000;
const [WON, LOST] = [20, -10];

type Info = Required<Omit<wire.WorldKingInfo, 'gotRewards'>> & { got: number[] };
const all = new WeakMap<Player, Info>();
const searches = new WeakMap<Player, NodeJS.Timeout>();

function of(player: Player): Info {
  let info = all.get(player);
  if (!info) {
    info = {
      levelConfigId: 1,
      grade: 0,
      challengeTimes: 0,
      got: [],
      battleRecord: [],
      hLevel: 1,
      hWorldRank: 0,
      cWorldRank: 0,
      hBuyTimes: 0,
      times: 5,
    };
    all.set(player, info);
  }
  return info;
}

const told = ({ got, ...info }: Info): wire.WorldKingInfo => ({ ...info, gotRewards: JSON.stringify(got) });

/** A lost match costs less than a won one brings. */
function play({ player, world, push }: Context): void {
  const info = of(player);
  const strength = player.fightCap * (0.6 + Math.random() * 0.6);
  const card = {
    ...neighbours[Math.floor(Math.random() * neighbours.length)]!,
    level: player.level,
    fightCap: Math.round(strength),
  };
  const record = fight(
    { card: player.card, heroes: teamFor(player, MODULE.WorldKing) },
    { card, heroes: makeTeam(strength, card.playerId!) },
    EBattleType.EBattleTypeWorldKing,
  );
  const before = info.grade;
  info.times--;
  info.challengeTimes++;
  info.grade = Math.max(0, before + (record.result === EBattleResult.EBattleResultWin ? WON : LOST));
  const levels = Object.values(world.tables.t_world_king_levels!);
  info.levelConfigId = levels.findLast(({ requestGrade = 0 }) => requestGrade <= info.grade)!.code!;
  info.hLevel = Math.max(info.hLevel, info.levelConfigId);
  info.cWorldRank = Math.max(1, 2000 - info.grade * 3);
  info.hWorldRank = Math.min(info.hWorldRank || Infinity, info.cWorldRank);
  info.battleRecord.push({
    challengerId: player.id,
    playerId: card.playerId!,
    battleDt: now(),
    result: record.result!,
    pKey: before,
    rKey: info.grade,
    battleUuid: remember(record),
    baseInfo: card,
  } as gameDef.BattleRecord);
  push('worldKing.PushOpponentInfoP', {});
  push('battle.SBattleResultP', record);
}

export const worldKing: Handlers<'worldKing'> = {
  GetInfo: (_body, { player }) => ({ info: told(of(player)) }),
  JoinMatching(_body, context) {
    if (!of(context.player).times) throw new Refusal(Refused.condition);
    const timer = setTimeout(() => play(context), TO_MATCH);
    timer.unref();
    searches.set(context.player, timer);
  },
  CancelMatch: (_body, { player }) => clearTimeout(searches.get(player)),
  BuyChallengeTimes({ num = 1 }, { player }) {
    const info = of(player);
    const clientCost = player.spend(priceOf(MODULE.WorldKing, info.hBuyTimes, num));
    info.hBuyTimes += num;
    info.times += num;
    return { clientCost, info: told(info) };
  },
  GetReward({ type = 0, id = 0 }, { player, world }) {
    const info = of(player);
    const reached = type === WorldKingRewardType.BattleTimes ? info.challengeTimes : info.hLevel;
    const rows = Object.values(world.tables.t_world_king_rewards!).filter(
      row =>
        row.type === type &&
        (!id || row.code === id) &&
        !info.got.includes(row.code!) &&
        JSON.parse(row.key)[0] <= reached,
    );
    if (!rows.length) throw new Refusal(Refused.condition);
    info.got.push(...rows.map(({ code }) => code!));
    return { clientReward: player.earn(rows.flatMap(({ rewards }) => JSON.parse(rewards))) };
  },
};
