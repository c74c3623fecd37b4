import { Config } from './Config.ts';
import { HaloType, HeroHaloType } from './enums/hero.ts';
import type { Row } from './tables.ts';

interface Fighter {
  race?: number;
  profession?: number;
  subProfession?: number;
}

/** The races or professions that a halo asks for. */
export const slotsOfHalo = (row: Row<'t_hero_halo'>): number[] =>
  [1, 2, 3, 4, 5, 6]
    .map(slot => row[`slot${slot}`])
    .filter(Boolean)
    .map(Number);

/** Ids of the halos that a line-up lights, ascending. Each fighter fills at most one place of each halo. */
export function getActivatedHaloId(codes: readonly number[], isChess = false): number[] {
  const kinds = isChess ? Config.chessHero() : Config.allHeroConfig();
  const fighters = codes
    .map(code => (kinds[code] ?? Config.allPetConfig()[code]) as Fighter | undefined)
    .filter(fighter => fighter !== undefined);
  if (!fighters.length) return [];
  return Object.values(Config.heroHaloConfig())
    .filter(row => (Number(row.haloType) === HaloType.Chess) === isChess)
    .filter(row => {
      const open = slotsOfHalo(row);
      for (const { race, profession, subProfession } of fighters) {
        const value = Number(row.type) === HeroHaloType.Race ? race : subProfession || profession;
        const place = open.indexOf(Number(value));
        if (place >= 0) open.splice(place, 1);
      }
      return !open.length;
    })
    .map(({ id }) => Number(id))
    .sort((a, b) => a - b);
}
