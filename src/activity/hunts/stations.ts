import { readTriples } from '../../data/cells.ts';
import type { Json, Triple } from '../../data/tables.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import type { Drawn } from './records.ts';

/** Shines behind a great prize. */
export const GLEAM = 'common_activity_chunjieqian_06';

export type WalkActivity = ActivityVO<
  [
    prices: [one: Json<Triple[]>, ten: Json<Triple[]>],
    stations: [station: number, rewards: Json<Triple[]>][],
  ],
  { records?: Drawn[] }
>;

interface Station {
  /** From 1 to 12. */
  station: number;
  reward: Triple | undefined;
}

/** For one draw and for ten. */
export const pricesOf = ({ content }: WalkActivity): Triple[][] =>
  content[0].map(price => readTriples(price));

export const stationsOf = ({ content }: WalkActivity): Station[] =>
  content[1].map(([station, rewards]) => ({
    station,
    reward: readTriples(rewards)[0],
  }));

/** The great prizes wait at the corners of the ring. */
export const isGreat = (station: number): boolean => station % 3 === 0;
