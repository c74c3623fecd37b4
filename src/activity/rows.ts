/*
 * Reads from an activity's state what has been taken, and finds the rows of a cycle. The readers
 * go through readList, since a state may hold a list or its JSON text; hasAvailable and hasLeft
 * then tell from finished statuses what is still on offer.
 */
import { REWARD_STATUS, type RewardStatus } from '../data/display/screens.ts';
import type { Json } from '../data/tables.ts';
import { readList } from '../engine/json.ts';

// How states tell what has been taken. Some hold lists, some the JSON text of one.
type List<Entry> = Json<readonly Entry[]> | undefined;

/** How often something was taken. */
export type Counts = List<{ id?: number; num?: number }>;
export type Pairs = List<readonly [id: number, value?: number]>;
export type Ids = List<number>;

/**
 * An entry with num 0 or without num does not count as taken.
 */
export const isTaken = (counts: Counts, id: number): boolean =>
  readList<{ id: number; num: number }>(counts).some(count => count.id === id && count.num > 0);

/** Being listed is enough. */
export const isRecorded = (counts: Counts, id: number): boolean =>
  readList<{ id: number }>(counts).some(count => count.id === id);

export const countOf = (counts: Counts, id: number): number =>
  readList<{ id: number; num: number }>(counts).findLast(count => count.id === id)?.num ?? 0;

export const isListed = (lists: List<readonly [id: number, ...unknown[]]>, id: number): boolean =>
  readList<[number]>(lists).some(([first]) => first === id);

export const holds = (ids: Ids, id: number): boolean => readList<number>(ids).includes(id);

/**
 * The last entry for an id wins: [[6, 1], [6, 3]] gives 3 for 6. A missing id or value gives 0.
 */
export const numberOf = (pairs: Pairs, id: number): number =>
  readList<[number, number]>(pairs).findLast(([first]) => first === id)?.[1] ?? 0;

export interface Statused {
  status: RewardStatus;
}

export const hasAvailable = (rows: readonly Statused[]): boolean =>
  rows.some(({ status }) => status === REWARD_STATUS.AVAILABLE);

/**
 * Rewards not yet reached count as left too; an empty list has nothing left.
 */
export const hasLeft = (rows: readonly Statused[]): boolean =>
  rows.some(({ status }) => status !== REWARD_STATUS.RECEIVED);

/** Offers that change by cycles, or by days. */
export type Cycles<Row> = readonly [cycle: number, rows: Row[]][];

/**
 * An undefined or unknown cycle gives an empty list, so callers can map it without a check.
 */
export const rowsOfCycle = <Row>(cycles: Cycles<Row>, cycle: number | undefined): Row[] =>
  readList<Cycles<Row>[number]>(cycles).findLast(([number]) => number === cycle)?.[1] ?? [];
