/*
 * Keeps, for each player, the state of a layered world: what stands on which cell, which cells
 * were seen, how much is done, and what mines have yielded. A `Journey` picks a layer by
 * difficulty and makes its `Visit` on first use; the `Visit` fills itself from the layer's plan.
 * `visit` restocks the shops before it hands a layer out. Caves have visits of their own, stored
 * under the id of the layer above them. `journeyOf` adds a daily part that is replaced when the
 * day changes.
 */
import { RiskEventType } from '../../src/data/enums/map.ts';
import type { gameDef, risk } from '../../src/gen/messages.ts';
import { CAVE, cellsWith, layerPlans } from '../tables/layers.ts';
import { eventIdOf, happenings, markOf } from '../tables/risk.ts';
import { ROADSIDE } from '../tables/shops.ts';
import { now } from './days.ts';
import { perPlayer } from './life.ts';

type Place = { x?: number; y?: number };

/**
 * Ids above this belong to the second difficulty, and the remainder is the number within it:
 * 20_003 % HARD is 3.
 */
const HARD = 20_000;
const T = RiskEventType;

/**
 * A missing coordinate counts as 0, so { y: 3 } and { x: 0, y: 3 } share the key "0,3".
 */
export const keyOf = ({ x = 0, y = 0 }: Place): string => `${x},${y}`;
export const happeningOf = ({ eventId = 0 }: risk.Event) => happenings[markOf(eventId)]!;

/** What an event tells of itself when it is met for the first time. */
function firstInfo(mark: string): Record<string, any> {
  const { type, info = {} } = happenings[mark]!;
  if (type === T.Mine) return { id: eventIdOf(mark), captured: false };
  const { items, ...rest } = info as { items?: number[] };
  // A new object for each cell, so setting a field on one event's info changes neither the table
  // nor other events with the same mark.
  if (!items) return { ...rest };
  const goods = items.map((id, index) => ({ id: ROADSIDE + id, num: 0, grid: index + 1 }));
  return { ...rest, items: goods, lastUpdateDt: now() };
}

/** A player's time on a layer: what stands there, and where the player was. */
export class Visit {
  readonly uuid = crypto.randomUUID();
  position: { x: number; y: number };
  readonly seen = new Set<string>();
  isGot = false;
  /**
   * Keyed by cell, so a cell holds one event at most, and a second `put` there replaces the first.
   */
  readonly events = new Map<string, { event: risk.Event; info: Record<string, any> }>();
  /**
   * Both maps are keyed by the `counts` of a happening; happenings without it don't touch the
   * progress.
   */
  readonly #totals = new Map<number, number>();
  readonly #done = new Map<number, number>();

  constructor(readonly layer: number) {
    const { rows } = layerPlans[layer]!;
    // The plan needs an '@' cell. Without one the position would be undefined, and `keyOf` would
    // throw on the next line.
    [this.position] = cellsWith(rows, '@') as [{ x: number; y: number }];
    this.seen.add(keyOf(this.position));
    for (const mark of Object.keys(happenings))
      for (const position of cellsWith(rows, mark)) {
        this.put(mark, position);
        const { counts } = happenings[mark]!;
        if (counts) this.#totals.set(counts, (this.#totals.get(counts) ?? 0) + 1);
      }
  }

  /**
   * Leaves the totals alone: they are counted in the constructor, so an event put later doesn't
   * move the goal.
   */
  put(mark: string, position: Place, dt = 0): risk.Event {
    const event = { type: happenings[mark]!.type, position, eventId: eventIdOf(mark), dt };
    this.events.set(keyOf(position), { event, info: firstInfo(mark) });
    return event;
  }

  /** Some shops get new goods after a while. */
  restock(): void {
    for (const { info } of this.events.values())
      if (info.interval && now() - info.lastUpdateDt >= info.interval) {
        // The time starts again from now, so a shop left alone for five intervals still moves on
        // by one step, not five.
        info.lastUpdateDt = now();
        // The first goods go to the end: [a, b, c] becomes [b, c, a]. Then the bought numbers go
        // back to 0 and the grids are numbered from 1 again, to match the new order.
        info.items.push(info.items.shift());
        for (const [index, goods] of info.items.entries()) Object.assign(goods, { num: 0, grid: index + 1 });
      }
  }

  /**
   * Gives a copy with `info` as JSON text, so changing the result doesn't change the stored event.
   * An empty cell gives undefined.
   */
  at(position: Place): risk.Event | undefined {
    const held = this.events.get(keyOf(position));
    return held && { ...held.event, info: JSON.stringify(held.info) };
  }

  /** It counts once, also if it stays. */
  complete(event: risk.Event): void {
    const { counts } = happeningOf(event);
    if (counts) this.#done.set(counts, (this.#done.get(counts) ?? 0) + 1);
  }

  get progress(): risk.SRiskProgress {
    const datas = [...this.#totals].map(([type, total]) => ({
      type,
      total,
      progress: this.#done.get(type) ?? 0,
    }));
    return { uuid: this.uuid, isGot: this.isGot, datas };
  }

  get percent(): number {
    const sum = (counts: ReadonlyMap<number, number>) =>
      [...counts.values()].reduce((all, one) => all + one, 0);
    // Rounded down, so 199 of 200 is 99 and 100 means that nothing is left. The 1 avoids dividing
    // by zero: a layer with nothing to count stays at 0.
    return Math.floor((100 * sum(this.#done)) / Math.max(1, sum(this.#totals)));
  }
}

/**
 * The plan matters on the first call for a layer only; later calls return the stored visit
 * whatever plan they name.
 */
function visitIn(visits: Map<number, Visit>, layer: number, plan = layer): Visit {
  let visit = visits.get(layer);
  if (!visit) visits.set(layer, (visit = new Visit(plan)));
  return visit;
}

/** Where a player has been in the world, and what works for them there. */
export class Journey {
  /** By difficulty. */
  readonly layers = [1, HARD + 1];
  /** Inside of a place on the layer. */
  isInCave = false;
  readonly visits = new Map<number, Visit>();
  /** What lies below each layer. */
  readonly #caves = new Map<number, Visit>();
  mines: risk.SMine[] = [];
  maps: gameDef.RiskMap[] = [
    {
      uuid: crypto.randomUUID(),
      code: 130_000_001,
      position: { x: 12, y: 17, type: 1, num: 1 },
    },
  ];

  visit(type: number): Visit {
    const layer = this.layers[type]!;
    const visit = this.isInCave ? visitIn(this.#caves, layer, CAVE) : visitIn(this.visits, layer);
    visit.restock();
    return visit;
  }

  layerOf(type: number): risk.Layer {
    const visit = this.visit(type);
    // The outer visit is needed even inside a cave: the player's place on the layer stays there,
    // and the place in the cave is nested in it. Uuid, events and grids come from the visit the
    // player is in now.
    const [id, outer] = [this.layers[type]!, visitIn(this.visits, this.layers[type]!)];
    const position = { ...outer.position, layerId: id, id, num: id % HARD, type: 1 };
    return {
      uuid: visit.uuid,
      layerId: id,
      num: id % HARD,
      position: this.isInCave
        ? { ...position, position: { ...visit.position, layerId: CAVE, id: 1, num: 1, type: 2 } }
        : position,
      events: [...visit.events.values()].map(({ event, info }) => ({ ...event, info: JSON.stringify(info) })),
      grids: [...visit.seen].map(key => {
        const [x, y] = key.split(',').map(Number);
        return { x: x!, y: y!, long: 1, wide: 1 };
      }),
    };
  }

  /** All layers up to the furthest one. */
  reached(type: number): risk.Layer[] {
    const ids = Object.keys(layerPlans).map(Number);
    // The comparison becomes 0 or 1 and so matches the difficulty: id 5 belongs to type 0, id
    // 20_005 to type 1.
    const all = ids.filter(id => id !== CAVE && Number(id > HARD) === type);
    // The first layer is always among the candidates, so the list isn't empty for a player who has
    // visited nothing.
    const last = Math.max(...all.filter(id => this.visits.has(id)), all[0]!);
    return all
      .filter(id => id <= last)
      .map(id => {
        // This makes visits for skipped layers too, so afterwards `visits` has every layer up to
        // the furthest.
        const { uuid, percent, isGot } = visitIn(this.visits, id);
        return {
          layerId: id,
          num: id % HARD,
          uuid,
          progress: percent,
          clear: percent === 100,
          isGot,
          events: [],
          grids: [],
        };
      });
  }

  /** Mines work on, but not for ever. */
  payMines(outputOf: (id: number) => { interval: number; upLimit: number; output: readonly number[] }): void {
    this.mines = this.mines.map(mine => {
      const { interval, upLimit, output } = outputOf(mine.id!);
      // The elapsed time is capped before it is divided. With an interval of 60 and a limit of
      // 600, 150 seconds give 2 steps and a whole day gives 10. `lastGiveDt` stays as it is, so a
      // repeated call counts from the same start and replaces the rewards instead of adding to
      // them.
      const steps = Math.floor(Math.min(upLimit, now() - mine.lastGiveDt!) / interval);
      const [type, code, num] = output as [number, number, number];
      return { ...mine, rewards: steps ? [{ type, code, num: num * steps }] : [] };
    });
  }
}

/** Free battles come back every day. */
export const journeyOf = perPlayer(
  () => new Journey(),
  () => ({ quick: { count: 2, buyCount: 0, hCount: 0 } }),
);
