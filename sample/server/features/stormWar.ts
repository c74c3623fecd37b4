/*
 * Runs a climb over nine layers in which players fight guards, townsfolk and each other. Each
 * player's state lives in one record that the handlers change and stateOf turns into the answer. A
 * challenge runs the duel, works out rewards from the state before the fight, then moves the
 * player and writes battle records. Other players present on the layers concerned are sent their
 * own new view. Income is not stored but computed from the time since it was last collected.
 */
import type { Triple } from '../../../src/data/tables.ts';
import { clock } from '../../../src/engine/clock.ts';
import { EBattleType } from '../../../src/data/enums/battle.ts';
import type { gameDef, stormWar as wire } from '../../../src/gen/messages.ts';
import { cellsWith } from '../../tables/layers.ts';
import { SCORE } from '../../tables/stormWar.ts';
import { tables } from '../../tables/index.ts';
import { expeditionLands } from '../../tables/teamExpedition.ts';
import { now } from '../days.ts';
import { online, type Handlers } from '../handlers.ts';
import { makeHero } from '../heroes.ts';
import { every, perPlayer } from '../life.ts';
import { everybody } from '../neighbours.ts';
import { amongAll } from '../standings.ts';
import { Refusal, Refused, type Player, type World } from '../World.ts';
import { duel } from './battle.ts';

const LAYERS = 9;
const CREEPS = 3;
const TOWNSFOLK = 5;
const NORMAL = 1;
/**
 * Layers borrow the maps of the expedition, used in turn if there are fewer maps than layers.
 */
const lands = Object.values(expeditionLands);

/**
 * A function, not a constant, so that each player gets arrays and a set of their own.
 */
const fresh = () => ({
  layer: 1,
  score: 0,
  doubleHit: 0,
  lBattleDt: 0,
  targeted: [] as wire.Targeted[],
  beaten: new Set<number>(),
  records: [] as gameDef.BattleRecord[],
});
/** Beside it, since when income piles up. */
const of = perPlayer(() => ({ ...fresh(), since: now() - 60, isThere: false }));

/**
 * Townsfolk have made-up scores that fall by 5 percent a place: 420 at place 0, about 251 at place
 * 10.
 */
export const stormStanding = amongAll(
  player => of(player).score,
  (_card, place) => 420 * 0.95 ** place,
);

export const beginStorm = ({ players }: World): void => {
  // Keeps since and isThere, which are not part of fresh: income goes on piling up, and whoever is
  // present stays so.
  for (const player of players) Object.assign(of(player), fresh());
};

/** Tiles around the entrance, for players. */
const ENTRANCE = 6;

/** Tiles of a layer where somebody can stand, from the entrance on. */
function tilesOf(layer: number): wire.SPos[] {
  const rows = lands[layer % lands.length]!;
  // A map without an entrance mark counts from the corner.
  const [{ x, y } = { x: 0, y: 0 }] = cellsWith(rows, '@');
  // Nearest first, which lets the first tiles of the list serve as the area around the entrance.
  const near = cellsWith(rows, 'g').sort(
    (a, b) => Math.hypot(a.x - x, a.y - y) - Math.hypot(b.x - x, b.y - y),
  );
  return [{ x, y }, ...near];
}

/** Somebody's place on a layer; people of the town change it now and then. */
function placeOn(layer: number, seed: number): wire.SPos {
  // Leaves the first six tiles to players, so townsfolk do not stand on them.
  const free = tilesOf(layer).slice(ENTRANCE);
  // Computed from time and seed, so all viewers see the same place without it being stored. The
  // index shifts by 11 every 20 seconds and wraps around the free tiles.
  return free[(seed * 37 + Math.floor(now() / 20) * 11) % free.length]!;
}

/** Each on a tile of their own. */
const entranceFor = (layer: number, { id }: Player): wire.SPos => tilesOf(layer)[id % ENTRANCE]!;

/**
 * Five in a row from the list of everybody: layer 1 has indexes 25 to 29, layer 9 has 65 to 69. No
 * two layers share anyone.
 */
const townsfolkOn = (layer: number) => everybody.slice(20 + layer * TOWNSFOLK, 20 + (layer + 1) * TOWNSFOLK);

const baseOf = (card: gameDef.BaseInfo, layerCode: number, pos: wire.SPos): wire.SPlayerBase => {
  const { playerId, name, serverId, fashionCode, horseCode, titleCode, magicalCode } = card;
  const look = { fashionCode, horseCode, titleCode, magicalCode };
  return { playerId, name, serverId, ...look, pos, status: NORMAL, layerCode } as wire.SPlayerBase;
};

function layerFor(world: World, player: Player): wire.SLayer {
  // The view is personal: guards this player has beaten are missing, though others may still see
  // them.
  const { layer: layerCode, beaten } = of(player);
  const rows = lands[layerCode % lands.length]!;
  // Guard codes run on through the layers, three each: layer 2 has 4, 5 and 6.
  const guards = Array.from({ length: CREEPS }, (_, index) => (layerCode - 1) * CREEPS + index + 1);
  // The asking player is always included, others only if they are present on the same layer.
  const players = world.players.filter(
    other => other === player || (of(other).isThere && of(other).layer === layerCode && other.isCreated),
  );
  return {
    layerCode,
    creeps: guards
      .filter(creepCode => !beaten.has(creepCode))
      .map((creepCode, index) => ({
        creepCode,
        status: NORMAL,
        pos: cellsWith(rows, String(index + 1))[0]!,
      })),
    players: [
      ...players.map(other => baseOf(other.card, layerCode, entranceFor(layerCode, other))),
      ...townsfolkOn(layerCode).map((card, index) => baseOf(card, layerCode, placeOn(layerCode, index + 1))),
    ],
  };
}

/** Whoever of the players stands on the top, if anybody does. */
export const stormKing = ({ players }: World): Player | undefined =>
  players.filter(player => of(player).layer === LAYERS).sort((a, b) => of(b).score - of(a).score)[0];

function stateOf({ world, player }: { world: World; player: Player }) {
  // Builds the whole state anew from the player's record, so callers must finish their changes
  // before they call it.
  const { layer: layerCode, since, score, doubleHit, lBattleDt, targeted } = of(player);
  // The income below is 20 a second times the present layer, for the whole span: 60 seconds on
  // layer 3 give 3600. A change of layer therefore revalues what has piled up so far.
  const seconds = now() - since;
  // Without a player at the top, the first of the townsfolk there is champion.
  const champion = stormKing(world)?.card ?? townsfolkOn(LAYERS)[0]!;
  return {
    war: { champion: baseOf(champion, 1, { x: 0, y: 0 }) },
    layer: layerFor(world, player),
    selfPlayer: {
      playerId: player.id,
      pos: entranceFor(layerCode, player),
      status: NORMAL,
      layerCode,
      name: player.name,
      serverId: player.serverId,
      hangUpIncome: [{ type: 1, code: 2, num: seconds * 20 * layerCode }] as gameDef.SReward[],
      hangUpIncomeDuration: seconds,
      score,
      doubleHit,
      lBattleDt,
      targeted,
    },
  };
}

/** Whoever stands on a layer sees who comes and goes. */
function tellLayers(world: World, but: Player, ...layers: readonly number[]): void {
  // Each receiver gets a layer built for them, as beaten guards differ from player to player. The
  // one left out has the handler's own answer.
  for (const other of world.players)
    if (other !== but && of(other).isThere && layers.includes(of(other).layer))
      online.get(other.id)?.push('stormWar.StormWarLayerInfoP', { layer: layerFor(world, other) });
}

// The pile of income grows before the eyes of those who are there.
every(20, world => {
  // Only the player's own part is sent; the layer itself goes out through tellLayers when
  // something happens.
  for (const player of world.players)
    if (of(player).isThere)
      online
        .get(player.id)
        ?.push('stormWar.PlayerStormWarInfoP', { selfPlayer: stateOf({ world, player }).selfPlayer });
});

/** Wins in a row are worth more. */
function bonusFor(doubleHit: number): number {
  const rows = Object.values(tables.t_storm_war_double_hit!);
  // Takes the last row whose num is not above the streak, which is the highest step reached as
  // long as the rows rise by num.
  const { battleScore } = rows.findLast(({ num = 0 }) => num <= doubleHit) ?? {};
  // Below the first step there is no row; the empty list then leads to a bonus of 0.
  const [bonus] = JSON.parse((battleScore as string) ?? '[]') as Triple[];
  return bonus?.[2] ?? 0;
}

/** A win leads up, a defeat down. */
function move(player: Player, hasWon: boolean, score = 0, isCreep = false) {
  const own = of(player);
  // The old values are read before anything changes, since the battle record needs both sides of
  // the move.
  const { layer: oldLayer, score: oldScore } = own;
  // Wins over guards count for the streak as well, and any defeat ends it.
  own.doubleHit = hasWon ? own.doubleHit + 1 : 0;
  own.score += score;
  // Beating a guard keeps the layer, beating anybody else leads one up, and losing to either leads
  // one down. The result stays within 1 and 9, so a defeat on layer 1 changes nothing.
  own.layer = Math.max(1, Math.min(LAYERS, own.layer + (hasWon ? Number(!isCreep) : -1)));
  return { oldLayer, oldScore, newLayer: own.layer, newScore: own.score };
}

/** Guards have neither name nor face. */
function guardsOf(creepCode: number) {
  const { creeps } = tables.t_storm_war_creep![creepCode]!;
  // Guards get stronger with their code: guard 4 has heroes of level 5. Battle positions start at
  // 1.
  const heroes = (JSON.parse(creeps as string) as [number][]).map(([code], index) =>
    makeHero(code, { level: 1 + creepCode, battlePos: index + 1 }),
  );
  return { card: { playerId: 0 } as gameDef.BaseInfo, heroes };
}

export const stormWar: Handlers<'stormWar'> = {
  GetStormWarInfo(_body, context) {
    const { player, world } = context;
    // Set before the others are told, because layerFor shows them only players who are marked as
    // present.
    of(player).isThere = true;
    // The others on the layer learn of the arrival; the player gets the same news as the answer.
    tellLayers(world, player, of(player).layer);
    return stateOf(context);
  },
  GetStormWarPlayer: (_body, { player }) => {
    const { score, targeted } = of(player);
    return { playerId: player.id, score, targeted };
  },
  GetStormWarBattleRecordInfo: (_body, { player }) => ({ battleRecords: of(player).records }),
  Challenge({ defenceId = 0, isCreep = false }, context) {
    const { player, world, push } = context;
    const own = of(player);
    // The id means a guard or a person depending on isCreep, so just one of these two lookups is
    // made. If it finds nothing, the challenge is refused before anything changes.
    const creep = isCreep ? tables.t_storm_war_creep![defenceId] : undefined;
    const card = isCreep ? undefined : world.cardOf(defenceId);
    if (!card && !creep) throw new Refusal(Refused.condition);
    // Found only for a card that belongs to a player of this world. It decides below whether the
    // other side gets a record too.
    const rival = world.playerWith(card?.playerId);
    const guards = creep && guardsOf(defenceId);
    const {
      record,
      hasWon,
      own: ownRecord,
      theirs,
    } = duel(context, guards?.card ?? card!, EBattleType.EBattleTypeStormWar, { rivals: guards?.heroes });
    own.lBattleDt = now();
    // A guard has its own rewards; otherwise the present layer decides. This has to be read before
    // move changes the layer.
    const rewards: Triple[] = JSON.parse(
      (creep?.rewards ?? tables.t_storm_war_layer![own.layer]!.winScore) as string,
    );
    // The first reward carries the score. The streak is raised later in move, so this win is added
    // here by hand: after two wins the third is rated as 3. Guards bring no bonus.
    const score = hasWon ? rewards[0]![2] + (creep ? 0 : bonusFor(own.doubleHit + 1)) : 0;
    if (hasWon) {
      // The score is no thing for the bag.
      record.clientReward = player.earn(rewards.filter(([, code]) => code !== SCORE));
      // From now on layerFor leaves this guard out, until beginStorm gives the player a new set.
      if (creep) own.beaten.add(defenceId);
    }
    // Comes after rewards and score, which depend on the old layer and streak.
    const change = move(player, hasWon, score, isCreep);
    // Who is attacked keeps layer and score.
    const [, oldScore = 0] = stormStanding(world).find(([id]) => id === defenceId) ?? [];
    // Old and new are equal for the attacked side, as only the challenger moves.
    const tKeyStr = JSON.stringify({ oldScore, newScore: oldScore });
    const battleRecord = {
      ...ownRecord,
      baseInfo: card,
      keyStr: JSON.stringify(change),
      tKeyStr,
    } as gameDef.BattleRecord;
    own.records.push(battleRecord);
    // The result is always the challenger's.
    if (rival) {
      const { layer } = of(rival);
      const keyStr = JSON.stringify({ oldLayer: layer, newLayer: layer, oldScore, newScore: oldScore });
      // The same fight seen from the other side: the two keys change places, so the rival's own
      // unmoved state comes first and the challenger's change second.
      of(rival).records.push({ ...theirs, result: record.result!, keyStr, tKeyStr: JSON.stringify(change) });
    }
    // Both layers are told, the one left and the one entered. If they are the same, each receiver
    // still gets just one message.
    tellLayers(world, player, change.oldLayer, change.newLayer);
    // Handed to the clock instead of being pushed right here in the handler.
    clock.setTimeout(() => push('battle.SBattleResultP', record));
    return { ...stateOf(context), battleRecord };
  },
  GetRewards({ rewardType = 0, rewardId = 0 }, context) {
    const { player, world } = context;
    const own = of(player);
    if (!rewardType) {
      // Must be read before since is set to now, or there would be nothing left to earn.
      const { hangUpIncome } = stateOf(context).selfPlayer;
      own.since = now();
      const income = hangUpIncome.map(({ type, code, num }) => [type!, code!, num!] as const);
      // The state is built again after the reset, so the answer shows the pile starting over.
      return { clientReward: player.earn(income), selfPlayer: stateOf(context).selfPlayer };
    }
    // Rewards for score: a row must be reached and not yet taken, and rewardId 0 claims all such
    // rows at once.
    const rows = Object.values(world.tables.t_storm_war_rewards!).filter(
      ({ code, score = 0 }) =>
        score <= own.score &&
        !own.targeted.some(taken => taken.rewardId === code) &&
        (!rewardId || code === rewardId),
    );
    if (!rows.length) throw new Refusal(Refused.condition);
    // Noted as taken before the state is built, so the answer already lists them. The list is
    // emptied with the score when the war begins anew.
    own.targeted.push(...rows.map(({ code }) => ({ rewardId: code!, dt: now() })));
    const clientReward = player.earn(rows.flatMap(({ rewards }) => JSON.parse(rewards as string)));
    return { clientReward, selfPlayer: stateOf(context).selfPlayer };
  },
};
