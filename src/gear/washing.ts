import type { AttrPair } from '../data/tables.ts';
import { parseJson } from '../engine/json.ts';

/** Keys beyond this stand for further rows of the same attribute. */
const SAME_ATTRIBUTE = 10_000;

/** One row of a relic's washing. */
export interface Washed {
  key: number;
  pair: AttrPair;
}

/** In ascending order of their keys, which is the order of the rows. */
export const washedAttributes = (text: string | undefined): Washed[] =>
  Object.entries(parseJson<Record<string, number>>(text || '{}'))
    .map(([key, value]): Washed => ({ key: Number(key), pair: [Number(key) % SAME_ATTRIBUTE, value] }))
    .sort((a, b) => a.key - b.key);
