import { GameMVC } from '../../app/GameMVC.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import type { Triple } from '../../data/tables.ts';
import type { HeroVO } from '../../data/vo/gear.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { countOf } from '../rows.ts';

const ITEMS = 1;

/** Of heroes: 0 is any. The star is the one that they were born with. */
type Requirement =
  | [kind: typeof ITEMS, costs: Triple[]]
  | [kind: 2, race: number, profession: number, star: number, count: number];

type Row = [id: number, requirements: Requirement[], rewards: Triple[], limit: number];

export type ConvertActivity = ActivityVO<Row[], { targeted?: { id: number; num: number }[] }>;

export interface HeroNeed {
  race: number;
  profession: number;
  star: number;
  count: number;
}

/** A place for things that are held anyway, or for heroes whom the player chooses. */
export interface Slot {
  slotNum: number;
  costs: Triple[];
  heroes: HeroNeed | undefined;
  /** Chosen heroes, in the order in which they were chosen. */
  selected: string[];
}

const fits = (
  { race, profession, star }: HeroNeed,
  hero: { race: number; profession: number; initStar: number },
): boolean =>
  (!race || hero.race === race) &&
  (!profession || hero.profession === profession) &&
  (!star || hero.initStar === star);

/** Whoever fights in the main team stays. */
export const candidatesOf = (need: HeroNeed): HeroVO[] =>
  [...GameMVC.heroPy.allHeroByUuid.values()].filter(
    ({ uuid, config }) => !GameMVC.heroPy.heroUuid22Pos.has(uuid) && config && fits(need, config),
  );

/** Shows whom a slot wants. */
export const exampleOf = (need: HeroNeed) =>
  Object.values(Config.allHeroConfig())
    .filter(hero => fits(need, hero))
    .sort((a, b) => a.code - b.code)[0];

export const isFilled = ({ costs, heroes, selected }: Slot): boolean =>
  heroes ? selected.length >= heroes.count : GameMVC.backpackPy.checkEnough(costs);

/** Chosen heroes by row and slot. It outlives the rows, which are made anew at each change. */
export class Selection {
  readonly #slots = new Map<string, string[]>();

  of(row: number, slot: number): string[] {
    const key = `${row}-${slot}`;
    const uuids = this.#slots.get(key) ?? [];
    // Another exchange may have taken them.
    const present = uuids.filter(uuid => GameMVC.heroPy.allHeroByUuid.has(uuid));
    if (present.length < uuids.length) uuids.splice(0, uuids.length, ...present);
    this.#slots.set(key, uuids);
    return uuids;
  }
}

/** Exchanges of heroes and things; the slots for things come first. */
export const convertRows = ({ content, data }: ConvertActivity, selection: Selection) =>
  content.map(([id, requirements, rewards, limit]) => {
    const slots = requirements.map((requirement, index): Slot => {
      const slot = { slotNum: index + 1, selected: selection.of(id, index + 1) };
      if (requirement[0] === ITEMS) return { ...slot, costs: readTriples(requirement[1]), heroes: undefined };
      const [, race, profession, star, count] = requirement;
      return { ...slot, costs: [], heroes: { race, profession, star, count } };
    });
    return {
      id,
      slots: slots.sort((a, b) => Number(Boolean(a.heroes)) - Number(Boolean(b.heroes))),
      rewards: readTriples(rewards),
      times: countOf(data.targeted, id),
      limit,
    };
  });
