import { parseJson } from '../engine/json.ts';
import type { Json, Triple } from './tables.ts';

/** The value of a cell that holds JSON text; an empty cell is an empty list. */
export const readCell = <T>(cell: Json<T> | undefined): T => parseJson<T>(cell);

export const readTriples = (cell: Json<Triple[]> | undefined): Triple[] => readCell(cell);
