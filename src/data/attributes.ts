import { parseJson } from '../engine/json.ts';
import { AttrConfig } from './display/attributes.ts';
import type { AttrPair } from './tables.ts';

// An attribute's value is one number: up to 50,000 tenths of a percent, then negative ones, and from 100,000 on
// fixed amounts whose last five digits say by how many thousandths they are raised or lowered. All is reckoned in
// whole thousandths, so that 2.3 % never becomes 2.29.

const FIXED = 100_000;
const NEGATIVE = 50_000;

interface Decoded {
  kind: 'zero' | 'percent' | 'fixed';
  /** Tenths of a percent, or a fixed amount in thousandths. */
  value: number;
  base: number;
}

function decode(encoded: number | undefined): Decoded {
  if (!encoded || encoded <= 0) return { kind: 'zero', value: 0, base: 0 };
  if (encoded < FIXED)
    return { kind: 'percent', value: encoded <= NEGATIVE ? encoded : NEGATIVE - encoded, base: 0 };
  const base = Math.floor(encoded / FIXED);
  const ratio = Math.floor(encoded % FIXED);
  const thousandths = 1000 + (ratio <= NEGATIVE ? ratio : NEGATIVE - ratio);
  return { kind: 'fixed', value: base * thousandths, base };
}

/** Drops what binary fractions add behind the last digit that matters. */
const exact = (value: number): number => Number(value.toPrecision(12));

/** The text of a value: "15%", "-7.5%", "1.2". */
export function getAttrValue(
  encoded: number | undefined,
  multiplier = 1,
  addend = 0,
  baseOnly = false,
): string {
  const { kind, value, base } = decode(encoded);
  if (kind === 'zero') return '0';
  if (kind === 'fixed')
    return String(exact(baseOnly ? base / 10 + addend : (value * multiplier) / 10_000 + addend));
  const size = exact((Math.abs(value) * multiplier) / 10 + addend);
  return `${value < 0 ? '-' : ''}${size}%`;
}

/** The number, and 1 for percentages or 0 for amounts. */
export function getAttrValueWithData(
  encoded: number | undefined,
  multiplier = 1,
  addend = 0,
): [value: number, kind: 0 | 1] {
  const { kind, value } = decode(encoded);
  if (kind === 'zero') return [0, 0];
  if (kind === 'fixed') return [exact((value * multiplier) / 1000 + addend), 0];
  const percent = exact((value * multiplier) / 10 + addend);
  return [value < 0 ? percent : Math.floor(exact(percent * 100)) / 100, 1];
}

const styleOf = (id: number) => AttrConfig[id > 2000 ? id % 2000 : id];

export const getAttrName = (id: number): string => styleOf(id)?.name || 'key error';
export const getAttrIcon = (id: number): string => styleOf(id)?.icon ?? '';

/** Sums two lists by id, in ascending order. */
export function AttrAddAttr(first: readonly AttrPair[], second: readonly AttrPair[]): AttrPair[] {
  const sums = new Map(first.map(([id, value]) => [Math.trunc(id), Math.trunc(value)]));
  for (const [id, value] of second)
    sums.set(Math.trunc(id), (sums.get(Math.trunc(id)) ?? 0) + Math.trunc(value));
  return [...sums].sort(([a], [b]) => a - b);
}

/** The same after each fixed amount has taken its ratio in. */
export function superAttrAddAttr(first: readonly AttrPair[], second: readonly AttrPair[]): AttrPair[] {
  const settle = (list: readonly AttrPair[]) =>
    list.map(([id, encoded]): AttrPair => {
      const [value, kind] = getAttrValueWithData(encoded);
      return [id, kind ? encoded : FIXED * Math.floor(value)];
    });
  return AttrAddAttr(settle(first), settle(second));
}

/** By one factor for all, or by thousandths for each id. */
export function AttrMutilAttr(list: readonly AttrPair[], factor: number | readonly AttrPair[]): AttrPair[] {
  if (typeof factor === 'number') {
    return list.map(([id, value]) =>
      value >= FIXED
        ? [id, FIXED * Math.floor(exact((value * factor) / FIXED))]
        : [id, Math.floor(exact(value * factor))],
    );
  }
  return list.flatMap(([id, value]): AttrPair[] => {
    const factors = factor.filter(([wanted]) => wanted === id);
    if (!factors.length) return [[id, value]];
    return factors.map(([, thousandths]) => [id, Math.floor(exact((value * (thousandths + 1000)) / 1000))]);
  });
}

/** An entity's attributes: an object from id to value, or its text. */
export const ObjAttr2Arr = (attributes: string | Record<string, number> | undefined): AttrPair[] =>
  Object.entries(parseJson(typeof attributes === 'object' ? JSON.stringify(attributes) : attributes)).map(
    ([id, value]) => [id as unknown as number, value as number],
  );

export const ArrAttr2Obj = (list: readonly AttrPair[]): Record<string, number> => Object.fromEntries(list);
