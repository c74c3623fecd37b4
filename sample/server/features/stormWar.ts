import { EBattleResult, EBattleType } from '../../../src/data/enums/battle.ts';
import type { gameDef, stormWar as wire } from '../../../src/gen/messages.ts';
import { cellsWith } from '../../tables/layers.ts';
import { SCORE } from '../../tables/stormWar.ts';
import { expeditionLands } from '../../tables/teamExpedition.ts';
import { fight } from '../fight.ts';
import type { Context, Handlers } from '../handlers.ts';
import { makeHero } from '../heroes.ts';
import { everybody } from '../neighbours.ts';
import { makeTeam } from '../opponents.ts';
import { now, Refusal, Refused, type Player } from '../World.ts';
import { remember, teamOf } from './battle.ts';

const LAYERS = 9;
const CREEPS = 3;
const PLAYERS = 5;
const NORMAL = 1;
const lands = Object.values(expeditionLands);

interface Warrior {
  layer: number;
  score: number;
  doubleHit: number;
  lBattleDt: number;
  /** Since when income piles up. */
  since: number;
  targeted: wire.Targeted[];
  beaten: Set<number>;
  records: gameDef.BattleRecord[];
}
const warriors = new WeakMap<Player, Warrior>();

function of(player: Player): Warrior {
  let own = warriors.get(player);
  if (!own) {
    own = {
      layer: 1,
      score: 0,
      doubleHit: 0,
      lBattleDt: 0,
      since: now() - 60,
      targeted: [],
      beaten: new Set(),
      records: [],
    };
    warriors.set(player, own);
  }
  return own;
}

/** Somebody's place on a layer; it changes now and then. */
function placeOn(layer: number, seed: number): wire.SPos {
  const free = cellsWith(lands[layer % lands.length]!, 'g');
  return free[(seed * 37 + Math.floor(now() / 20) * 11) % free.length]!;
}

const othersOn = (layer: number) => everybody.slice(20 + layer * PLAYERS, 20 + (layer + 1) * PLAYERS);

const baseOf = (card: gameDef.BaseInfo, layerCode: number, pos: wire.SPos): wire.SPlayerBase => {
  const { playerId, name, serverId, fashionCode } = card;
  return { playerId, name, serverId, fashionCode, pos, status: NORMAL, layerCode } as wire.SPlayerBase;
};

function stateOf({ player }: Context) {
  const { layer: layerCode, beaten, since, score, doubleHit, lBattleDt, targeted } = of(player);
  const rows = lands[layerCode % lands.length]!;
  const [pos] = cellsWith(rows, '@');
  const seconds = now() - since;
  const guards = Array.from({ length: CREEPS }, (_, index) => (layerCode - 1) * CREEPS + index + 1);
  return {
    war: { champion: baseOf(everybody[20 + PLAYERS]!, 1, { x: 0, y: 0 }) },
    layer: {
      layerCode,
      creeps: guards
        .filter(creepCode => !beaten.has(creepCode))
        .map((creepCode, index) => ({
          creepCode,
          status: NORMAL,
          pos: cellsWith(rows, String(index + 1))[0]!,
        })),
      players: [
        baseOf(player.card, layerCode, pos!),
        ...othersOn(layerCode).map((card, index) => baseOf(card, layerCode, placeOn(layerCode, index + 1))),
      ],
    },
    selfPlayer: {
      playerId: player.id,
      pos: pos!,
      status: NORMAL,
      layerCode,
      name: player.name,
      serverId: 1,
      hangUpIncome: [{ type: 1, code: 2, num: seconds * 20 * layerCode }] as gameDef.SReward[],
      hangUpIncomeDuration: seconds,
      score,
      doubleHit,
      lBattleDt,
      targeted,
    },
  };
}

export const stormWar: Handlers<'stormWar'> = {
  GetStormWarInfo: (_body, context) => stateOf(context),
  GetStormWarPlayer: (_body, { player }) => {
    const { score, targeted } = of(player);
    return { playerId: player.id, score, targeted };
  },
  GetStormWarBattleRecordInfo: (_body, { player }) => ({ battleRecords: of(player).records }),
  /** A win leads up, a defeat down. */
  Challenge({ defenceId = 0, isCreep = false }, context) {
    const { player, world, push } = context;
    const own = of(player);
    const before = { oldLayer: own.layer, oldScore: own.score };
    const rival = isCreep ? undefined : everybody.find(({ playerId }) => playerId === defenceId);
    const creep = isCreep ? world.tables.t_storm_war_creep![defenceId] : undefined;
    if (!rival && !creep) throw new Refusal(Refused.condition);
    const guards = JSON.parse((creep?.creeps as string) ?? '[]') as [number][];
    const record = fight(
      { card: player.card, heroes: teamOf(player) },
      rival
        ? { card: rival, heroes: makeTeam(player.fightCap * (0.5 + own.layer * 0.08), rival.playerId!) }
        : {
            card: { playerId: 0, name: '风暴守卫', level: 5 + defenceId, avatar: 'head_012_1' },
            heroes: guards.map(([code], index) =>
              makeHero(code, { level: 1 + defenceId, battlePos: index + 1 }),
            ),
          },
      EBattleType.EBattleTypeStormWar,
    );
    const hasWon = record.result === EBattleResult.EBattleResultWin;
    const { winScore } = world.tables.t_storm_war_layer![own.layer]!;
    const rewards = JSON.parse((creep?.rewards ?? winScore) as string);
    own.lBattleDt = now();
    own.doubleHit = hasWon ? own.doubleHit + 1 : 0;
    if (hasWon) {
      own.score += rewards[0][2];
      // The score is no thing for the bag.
      record.clientReward = player.earn(rewards.filter(([, code]: number[]) => code !== SCORE));
      if (isCreep) own.beaten.add(defenceId);
    }
    own.layer = Math.max(1, Math.min(LAYERS, own.layer + (hasWon ? Number(!isCreep) : -1)));
    const battleRecord = {
      challengerId: player.id,
      playerId: defenceId,
      battleDt: now(),
      result: record.result!,
      battleUuid: remember(record),
      ...(rival && { baseInfo: rival }),
      keyStr: JSON.stringify({ ...before, newLayer: own.layer, newScore: own.score }),
      tKeyStr: JSON.stringify({ oldScore: 80, newScore: hasWon ? 74 : 90 }),
    } as gameDef.BattleRecord;
    own.records.push(battleRecord);
    setTimeout(() => push('battle.SBattleResultP', record));
    return { ...stateOf(context), battleRecord };
  },
  GetRewards({ rewardType = 0, rewardId = 0 }, context) {
    const { player, world } = context;
    const own = of(player);
    if (!rewardType) {
      const { hangUpIncome } = stateOf(context).selfPlayer;
      own.since = now();
      const income = hangUpIncome.map(({ type, code, num }) => [type!, code!, num!] as const);
      return { clientReward: player.earn(income), selfPlayer: stateOf(context).selfPlayer };
    }
    const rows = Object.values(world.tables.t_storm_war_rewards!).filter(
      ({ code, score = 0 }) =>
        score <= own.score &&
        !own.targeted.some(taken => taken.rewardId === code) &&
        (!rewardId || code === rewardId),
    );
    if (!rows.length) throw new Refusal(Refused.condition);
    own.targeted.push(...rows.map(({ code }) => ({ rewardId: code!, dt: now() })));
    const clientReward = player.earn(rows.flatMap(({ rewards }) => JSON.parse(rewards as string)));
    return { clientReward, selfPlayer: stateOf(context).selfPlayer };
  },
};
