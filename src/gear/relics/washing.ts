import { getAttrValue } from '../../data/attributes.ts';
import { Config } from '../../data/Config.ts';
import { readCell } from '../../data/cells.ts';
import type { AttrPair } from '../../data/tables.ts';
import { readRecord } from '../../engine/json.ts';

/** Values from here on are amounts, smaller ones percentages. */
const FIXED = 100_000;
/** Keys beyond this stand for further rows of the same attribute. */
const SAME_ATTRIBUTE = 10_000;

/** One row of a relic's washing. */
export interface Washed {
  key: number;
  pair: AttrPair;
}

/** In ascending order of their keys, which is the order of the rows. */
export const washedAttributes = (text: string | undefined): Washed[] =>
  Object.entries(readRecord<number>(text))
    .map(([key, value]): Washed => ({ key: Number(key), pair: [Number(key) % SAME_ATTRIBUTE, value] }))
    .sort((a, b) => a.key - b.key);

/** The most that washing can bring of an attribute, encoded like the value itself. */
export function capOf([id, value]: AttrPair): number | undefined {
  const rows = Object.values(Config.getHeroArtifactBaptizeConfig()).filter(({ attrType }) => attrType === id);
  const caps = rows.flatMap(({ attr, maxValue }) => {
    const unit = readCell(attr)[0]?.[1] ?? 0;
    return unit >= FIXED === value >= FIXED ? [unit * maxValue] : [];
  });
  return caps.at(-1);
}

/** As a whole number of tenths of what is shown: 12.5% is 125. */
export const tenths = (encoded: number | undefined): number => parseInt(getAttrValue(encoded, 10), 10);

/** The player has still to choose between old and new attributes. */
export const isRecast = (text: string | undefined): boolean => Boolean(text) && text !== '{}';

/** How near an attribute is to the most that it can become; the weakest first. */
export const byQuality = (a: Washed, b: Washed): number => {
  const quality = ({ pair }: Washed) => pair[1] / (capOf(pair) ?? 1);
  return quality(a) - quality(b);
};
