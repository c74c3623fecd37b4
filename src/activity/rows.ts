import { REWARD_STATUS, type RewardStatus } from '../data/display/screens.ts';
import { readList } from '../engine/json.ts';

// How states tell what has been taken. Some hold lists, some the JSON text of one.

/** Records {id, num}. */
export const isTaken = (records: unknown, id: unknown): boolean =>
  readList<{ id: unknown; num: number }>(records).some(record => record.id === id && record.num > 0);

/** Records {id} of whatever kind: being listed is enough. */
export const isRecorded = (records: unknown, id: unknown): boolean =>
  readList<{ id: unknown }>(records).some(record => record.id === id);

/** How often: records {id, num} again. */
export const countOf = (records: unknown, id: unknown): number =>
  readList<{ id: unknown; num: number }>(records).findLast(record => record.id === id)?.num ?? 0;

/** Lists that begin with the id. */
export const isListed = (lists: unknown, id: unknown): boolean =>
  readList<unknown[]>(lists).some(([first]) => first === id);

/** Plain ids. */
export const holds = (ids: unknown, id: unknown): boolean => readList<unknown>(ids).includes(id);

/** Pairs [id, number]. */
export const numberOf = (pairs: unknown, id: unknown): number =>
  readList<[unknown, number]>(pairs).findLast(([first]) => first === id)?.[1] ?? 0;

export interface Statused {
  status: RewardStatus;
}

export const hasAvailable = (rows: readonly Statused[]): boolean =>
  rows.some(({ status }) => status === REWARD_STATUS.AVAILABLE);

/** Offers that change by cycles, or by days. */
export type Cycles<Row> = readonly [cycle: number, rows: Row[]][];

export const rowsOfCycle = <Row>(cycles: Cycles<Row>, cycle: number | undefined): Row[] =>
  readList<Cycles<Row>[number]>(cycles).findLast(([number]) => number === cycle)?.[1] ?? [];
