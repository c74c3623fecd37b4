import type { DisplayObject } from '../engine/display/DisplayObject.ts';
import { random } from '../engine/random.ts';

const units = [
  [1e8, '亿'],
  [1e4, '万'],
] as const;

/** Exact below 100,000, then "12.3万", "4.5亿": cut, never rounded up to more than there is. */
function short(value: number): string {
  const amount = Math.abs(value);
  if (amount < 100_000) return String(value);
  const [size, unit] = units.find(([from]) => amount >= from)!;
  return `${Math.trunc((value / size) * 10) / 10}${unit}`;
}

const digits = '零一二三四五六七八九';
const places = ['', '十', '百', '千'];

export const MathUtils = {
  /** Both ends included. The same arguments with a seed give the same number. */
  getRandomInt(min: number, max: number, seed?: number): number {
    if (seed === undefined) return random.int(min, max);
    const share = Math.abs(Math.sin(seed * 12.9898 + 78.233) * 43758.5453) % 1;
    return min + Math.floor(share * (max - min + 1));
  },

  /** Items, currencies, prices, damage. */
  formatNumStyle1: (value: number | string): string => short(Number(value) || 0),

  /** Fight power and scores: with thousands separators below 万. */
  formatNumStyle2(value: number | string): string {
    const text = short(Math.floor(Number(value) || 0));
    return text.replace(/^-?\d+/, whole => whole.replace(/\B(?=(\d{3})+$)/g, ','));
  },

  isNumber: (value: unknown): boolean =>
    typeof value === 'number'
      ? !Number.isNaN(value)
      : typeof value === 'string' && value.trim() !== '' && Number.isFinite(Number(value)),

  /** Direction of a vector as a display rotation. */
  getDegByAB: (dy: number, dx: number): number => (Math.atan2(dy, dx) * 180) / Math.PI,

  /** 7 七, 15 十五, 101 一百零一. */
  formatNumToCharacter(value: number): string {
    const text = [...String(Math.floor(value))].map(Number);
    let written = '';
    text.forEach((digit, index) => {
      if (digit) written += digits[digit]! + places[text.length - 1 - index]!;
      else if (text.slice(index).some(Boolean) && !written.endsWith('零')) written += '零';
    });
    return written.replace(/^一十/, '十') || '零';
  },

  toDecimal: (value: number, places: number): number => Number(value.toFixed(places)),
};

export const AnchorUtil = {
  /** Puts the anchor into the middle of the present size. */
  calculateAndSetAr(component: DisplayObject): void {
    component.anchorX = component.width / 2;
    component.anchorY = component.height / 2;
  },
};
