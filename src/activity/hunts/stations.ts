import { readTriples } from '../../data/cells.ts';
import type { Json, Triple } from '../../data/tables.ts';
import { readJson } from '../../engine/json.ts';
import type { ActivityVO } from '../ActivityVO.ts';

/** Shines behind a great prize. */
export const GLEAM = 'common_activity_chunjieqian_06';

interface Station {
  /** From 1 to 12. */
  station: number;
  reward: Triple | undefined;
}

export const stationsOf = ({ content }: ActivityVO): Station[] =>
  readJson<[unknown, [number, Json<Triple[]>][]]>(content)[1].map(([station, rewards]) => ({
    station,
    reward: readTriples(rewards)[0],
  }));

/** The great prizes wait at the corners of the ring. */
export const isGreat = (station: number): boolean => station % 3 === 0;
