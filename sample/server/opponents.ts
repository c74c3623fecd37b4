import type { gameDef } from '../../src/gen/messages.ts';
import { heroCode } from '../tables/heroes.ts';
import { makeHero } from './heroes.ts';

const LEVELS = 300;
/** What a hero of the fewest stars is worth. */
const LEAST = 1500;

/** One who is about as strong as the number says. */
function makeFighter(hero: number, fightCap: number, battlePos: number): gameDef.Hero {
  const star = Math.min(15, 3 + Math.floor(fightCap / 5000));
  const capAt = (level: number) => makeHero(heroCode(hero, star), { level }).fightCap!;
  const [first, second] = [capAt(1), capAt(2)];
  const level = 1 + Math.round((fightCap - first) / (second - first));
  return makeHero(heroCode(hero, star), { level: Math.max(1, Math.min(LEVELS, level)), battlePos });
}

/** A team about as strong as the number says. The same seed brings the same heroes. */
export function makeTeam(fightCap: number, seed: number): gameDef.Hero[] {
  const size = Math.max(1, Math.min(6, Math.floor(fightCap / LEAST)));
  return Array.from({ length: size }, (_, index) =>
    makeFighter(((seed + index * 7) % 20) + 1, fightCap / size, index + 1),
  );
}
