import { Config } from '../../data/Config.ts';
import type { Row } from '../../data/tables.ts';

export interface Floor {
  id: number;
  /** None above the top, and below the floor on which the player stands. */
  row: Row<'t_champion'> | undefined;
  /** To be fought next. */
  isCur: boolean;
  /** Its chest waits. */
  canGet: boolean;
  isClouded: boolean;
  /** Who was beaten is gone. */
  hasGuard: boolean;
}

const SHOWN = 10;
/** Clouds hide what lies beyond the present block of floors. */
const BLOCK = 5;
const blockOf = (floor: number): number => Math.ceil(floor / BLOCK);

/** The tower as seen from one of its floors, the highest first. */
export function floorsFrom(focus: number, state: 'fighting' | 'opening' | 'leaving'): Floor[] {
  const table = Config.champion();
  return Array.from({ length: SHOWN + 1 }, (_, step) => {
    const id = focus + SHOWN - 1 - step;
    const row = id < focus ? undefined : table[id];
    const isClouded = id >= focus && (!row || blockOf(id) > blockOf(focus));
    return {
      id,
      row,
      isCur: id === focus && state === 'fighting' && Boolean(row) && !row!.forceLock,
      canGet: id === focus && state === 'opening',
      isClouded,
      hasGuard: Boolean(row) && !isClouded && (id > focus || state === 'fighting'),
    };
  });
}
