import { EBattleResult, EBattleType } from '../../../src/data/enums/battle.ts';
import { RiskEventType } from '../../../src/data/enums/map.ts';
import type { risk as wire } from '../../../src/gen/messages.ts';
import { cellsWith, layerPlans } from '../../tables/layers.ts';
import { eventIdOf, happenings, markOf } from '../../tables/risk.ts';
import { heroCode } from '../../tables/heroes.ts';
import { fight } from '../fight.ts';
import type { Handlers } from '../handlers.ts';
import { makeHero } from '../heroes.ts';
import { Refusal, Refused, type Player } from '../World.ts';
import { teamOf } from './battle.ts';

/** Of one layer: what is gone, where the player stands and has been. */
interface Visit {
  uuid: string;
  position: { x: number; y: number };
  done: Set<string>;
  seen: Set<string>;
}

interface Journey {
  layer: number;
  visits: Map<number, Visit>;
}

const all = new WeakMap<Player, Journey>();
const of = (player: Player): Journey => {
  let journey = all.get(player);
  if (!journey) all.set(player, (journey = { layer: 1, visits: new Map() }));
  return journey;
};

const keyOf = ({ x = 0, y = 0 }: { x?: number; y?: number }) => `${x},${y}`;

function visitOf(player: Player): Visit {
  const { layer, visits } = of(player);
  let visit = visits.get(layer);
  if (!visit) {
    const [position] = cellsWith(layer, '@');
    const seen = new Set([keyOf(position!)]);
    visits.set(layer, (visit = { uuid: crypto.randomUUID(), position: position!, done: new Set(), seen }));
  }
  return visit;
}

const eventsOf = (layer: number): wire.Event[] =>
  Object.keys(happenings).flatMap(mark =>
    cellsWith(layer, mark).map(position => ({
      type: happenings[mark]!.type,
      position,
      eventId: eventIdOf(mark),
    })),
  );

function layerOf(player: Player): wire.Layer {
  const { layer } = of(player);
  const { uuid, position, done, seen } = visitOf(player);
  return {
    uuid,
    layerId: layer,
    num: layer,
    position: { ...position, layerId: layer, id: layer, num: layer, type: 1 },
    events: eventsOf(layer).filter(event => !done.has(keyOf(event.position!))),
    grids: [...seen].map(key => {
      const [x, y] = key.split(',').map(Number);
      return { x: x!, y: y!, long: 1, wide: 1 };
    }),
  };
}

/** Two of them, and not too strong. */
function fightRobbers(player: Player) {
  const heroes = [1, 2].map(battlePos => makeHero(heroCode(4, 3), { battlePos }));
  const card = { playerId: 0, name: '强盗', level: 1, avatar: 'head_004_1' };
  return fight({ card: player.card, heroes: teamOf(player) }, { card, heroes }, EBattleType.EBattleTypeRisk);
}

export const risk: Handlers<'risk'> = {
  GetLayerInfo: (_body, { player }) => ({ info: layerOf(player) }),
  Walk({ positions = [] }, { player }) {
    const visit = visitOf(player);
    for (const position of positions) visit.seen.add(keyOf(position));
    const last = positions.at(-1);
    if (last) visit.position = { x: last.x ?? 0, y: last.y ?? 0 };
  },
  TriggerEvent({ position = {} }, { player, push }) {
    const journey = of(player);
    const visit = visitOf(player);
    const key = keyOf(position);
    const event = eventsOf(journey.layer).find(({ position: at }) => keyOf(at!) === key);
    if (!event || visit.done.has(key)) throw new Refusal(Refused.parameter);
    if (event.type === RiskEventType.Gate) {
      journey.layer = layerPlans[journey.layer + 1] ? journey.layer + 1 : 1;
      setTimeout(() => push('risk.LayerInfoP', { info: layerOf(player) }));
      return {};
    }
    const { rewards = [] } = happenings[markOf(event.eventId!)]!;
    const record = event.type === RiskEventType.Creep ? fightRobbers(player) : undefined;
    if (record) setTimeout(() => push('battle.SBattleResultP', record));
    if (record && record.result !== EBattleResult.EBattleResultWin) return {};
    visit.done.add(key);
    const gone = { type: RiskEventType.None, position: event.position! };
    setTimeout(() => push('risk.EventInfoP', { uuid: visit.uuid, event: gone }));
    const clientReward = player.earn(rewards as never);
    // A battle tells its spoils at its end.
    if (!record) return { clientReward };
    record.clientReward = clientReward;
    return {};
  },
};
