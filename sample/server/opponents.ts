import type { gameDef } from '../../src/gen/messages.ts';
import { lineUp } from '../tables/lineUps.ts';
import { makeHero } from './heroes.ts';

const LEVELS = 300;

/** Fight power at the first level, and what each further one adds. */
const growths = new Map<number, readonly [first: number, step: number]>();

function growthOf(code: number): readonly [first: number, step: number] {
  let growth = growths.get(code);
  if (!growth) {
    const [first, second] = [1, 2].map(level => makeHero(code, { level }).fightCap!) as [number, number];
    growths.set(code, (growth = [first, second - first]));
  }
  return growth;
}

/** At the level at which the hero is about as strong as the number says. */
function grown(code: number, fightCap: number, battlePos: number): gameDef.Hero {
  const [first, step] = growthOf(code);
  const level = 1 + Math.round((fightCap - first) / step);
  return makeHero(code, { level: Math.max(1, Math.min(LEVELS, level)), battlePos });
}

/** A team about as strong as the number says: the one that the tables show for the same seed. */
export const makeTeam = (fightCap: number, seed: number): gameDef.Hero[] =>
  lineUp(fightCap, seed).map((code, index, { length }) => grown(code, fightCap / length, index + 1));
