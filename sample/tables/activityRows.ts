// What rows of activities are made of.

import type { Triple as Amount } from '../../src/data/tables.ts';

export type Triple = readonly [...Amount, isBest?: 1];

export interface Activity {
  code: number;
  title: string;
  slogan: string;
  /** Of the icon set. */
  icon: string;
  /** Quality whose colour it has. */
  tone: number;
  /** None: it stands on its own. */
  entrance?: number;
  /** How long it runs from the server's opening. */
  days: number;
  /** A function: as it is at this moment. */
  content: unknown;
  /** Further banners, for the other tabs of its screen. */
  more?: readonly (readonly [title: string, slogan: string])[];
}

/** Days of what has no end. */
export const ALWAYS = 3650;

export const diamonds = (num: number): Amount => [1, 1, num];
export const coins = (num: number): Amount => [1, 2, num];
export const item = (id: number, num: number): Amount => [3, 30_000_000 + id, num];
export const [
  potion,
  advance,
  star,
  ticket,
  best,
  supplies,
  chest,
  lantern,
  wishCoin,
  bookKey,
  paperCut,
  hammer,
] = [1, 2, 3, 6, 7, 14, 15, 801, 802, 803, 804, 811];
