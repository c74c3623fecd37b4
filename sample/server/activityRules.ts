import type { Triple } from '../../src/data/tables.ts';
import { activities } from '../tables/activities.ts';
import { Refusal, Refused, type Player } from './World.ts';
import { dayOf, hasBegun, now, today } from './days.ts';

// What a player has done in the activities, and how each of them answers.

/** What a player has done in one activity. */
class Deeds {
  /** Rows taken, by id or by their name. */
  readonly taken = new Set<number>();
  /** How often something was bought. */
  readonly bought = new Map<number, number>();
  /** When cards and funds were bought. */
  boughtAt = 0;
  /** The last day on which something was taken that comes back every day. */
  lastDay = 0;
  days = 0;
  /** Of the last visit. */
  seenOn = today();

  /** Whatever was taken can be taken again. */
  clear(): void {
    this.taken.clear();
    this.bought.clear();
    this.lastDay = this.days = 0;
  }
}

const all = new WeakMap<Player, Map<number, Deeds>>();

export function deedsOf(player: Player, code: number): Deeds {
  let own = all.get(player);
  if (!own) all.set(player, (own = new Map()));
  let deeds = own.get(code);
  if (!deeds) own.set(code, (deeds = new Deeds()));
  return deeds;
}

export function contentOf(code: number): any {
  return activities.find(one => one.code === code)?.content ?? [];
}

/** What was paid today, on how many days at least so much, and the largest payment. */
export const paid = {
  total: ({ payments }: Player) => payments.reduce((sum, { price }) => sum + price, 0),
  today: ({ payments }: Player) =>
    payments.filter(({ dt }) => dayOf(dt) === dayOf(now())).reduce((sum, { price }) => sum + price, 0),
  days({ payments }: Player, amount: number): number {
    const byDay = new Map<number, number>();
    for (const { dt, price } of payments) byDay.set(dayOf(dt), (byDay.get(dayOf(dt)) ?? 0) + price);
    return [...byDay.values()].filter(sum => sum >= amount).length;
  },
  most: ({ payments }: Player) => Math.max(0, ...payments.map(({ price }) => price)),
};

export interface Visit {
  player: Player;
  deeds: Deeds;
  content: any;
  /** Of the activity, from 1. */
  day: number;
}

export interface Claim {
  id: number;
  num: number;
  /** Whatever else an activity asks for, as JSON text. */
  info?: string | undefined;
}

export interface Rules {
  /** What comes back with a new day; so many have passed since the last visit. */
  renew?(visit: Visit, passed: number): void;
  state(visit: Visit): object;
  /** What a claim brings; refusals are thrown. */
  take?(visit: Visit, claim: Claim): readonly Triple[];
  /** What a claim costs. */
  costs?(visit: Visit, claim: Claim): readonly Triple[];
  /** What money brings in it. The order tells which row it was, if several sell the same goods. */
  sell?(visit: Visit, goods: number, order: string): readonly Triple[];
  /** How the push holds the state, if not as it is. */
  wrap?(state: object): object;
  /** The message that tells a change; the common one if none is named. */
  push?: string;
  /** Goes on while the player does nothing: they are told at once. */
  isLive?: boolean;
  /** Its state is a message of its own, not JSON text. */
  isTyped?: boolean;
}

export const refuse = (): never => {
  throw new Refusal(Refused.condition);
};

/** Once, if it is due. */
export function once({ deeds }: Visit, id: number, isDue: boolean): void {
  if (!isDue || deeds.taken.has(id)) refuse();
  deeds.taken.add(id);
}

/** Contents in cycles are [days of a cycle, [[number, rows], …]]. */
export const cycleOf = ({ content: [days, cycles] }: Visit, day: number): number =>
  Math.max(1, Math.min(cycles.length, Math.ceil(day / days)));

/** When everything comes back. */
export const renewed = {
  daily: ({ deeds }: Visit): void => deeds.clear(),
  weekly: ({ deeds }: Visit, passed: number): void => void (hasBegun.week(passed) && deeds.clear()),
  monthly: ({ deeds }: Visit, passed: number): void => void (hasBegun.month(passed) && deeds.clear()),
  inCycles(visit: Visit, passed: number): void {
    if (cycleOf(visit, visit.day) !== cycleOf(visit, visit.day - passed)) visit.deeds.clear();
  },
};

/** Again tomorrow. */
export function daily({ deeds }: Visit): void {
  const today = dayOf(now());
  if (deeds.lastDay === today) refuse();
  deeds.lastDay = today;
  deeds.days++;
}

export const tookToday = ({ deeds }: Visit): number => Number(deeds.lastDay === dayOf(now()));
export const since = ({ deeds }: Visit): number =>
  deeds.boughtAt ? dayOf(now()) - dayOf(deeds.boughtAt) + 1 : 0;

export const listOf = (pairs: Iterable<readonly [number, number]>) =>
  [...pairs].map(([id, num]) => ({ id, num }));
export const rowWith = (rows: any[], id: number): any => rows.find(row => row[0] === id) ?? refuse();

export const count = (bought: Map<number, number>, id: number, num = 1): void =>
  void bought.set(id, (bought.get(id) ?? 0) + num);
