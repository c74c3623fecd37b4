import { AttrAddAttr, getAttrValueWithData } from '../../src/data/attributes.ts';
import { SKILL_CODE } from '../../src/data/display/heroes.ts';
import type { AttrPair } from '../../src/data/tables.ts';
import type { gameDef } from '../../src/gen/messages.ts';
import { heroCode } from '../tables/heroes.ts';
import { tables } from '../tables/index.ts';

/** Full life. */
export const lifeOf = ({ attr }: gameDef.Hero): number =>
  Math.round(getAttrValueWithData((JSON.parse(attr!) as Record<number, number>)[2])[0] / 10);

let born = 0;

export const rowOf = (hero: gameDef.Hero): Record<string, any> => tables.t_hero![hero.code!]!;

export const parse = (cell: unknown): any => JSON.parse(String(cell || '[]'));

const rowsOf = (table: Record<string, any> | undefined, subType: number) =>
  Object.values(table ?? {}).filter(row => row.subType === subType);

/** What heroes gain from their gear. */
const worn = new WeakMap<gameDef.Hero, AttrPair[]>();

export function dress(hero: gameDef.Hero, attributes: AttrPair[]): gameDef.Hero {
  worn.set(hero, attributes);
  return settle(hero);
}

const worth: Record<number, number> = { 1: 2.4, 2: 0.3, 3: 3, 4: 1 };

/** Fight power of attributes. */
export const worthOf = (attributes: readonly AttrPair[]): number =>
  Math.round(
    attributes.reduce(
      (sum, [id, value]) => sum + (worth[id] ?? 0) * (getAttrValueWithData(value)[0] / 10),
      0,
    ),
  );

/** Works out what follows from a hero's growth: attributes, skills and fight power. */
export function settle(hero: gameDef.Hero): gameDef.Hero {
  const row = rowOf(hero);
  const { level = 1, sectionLevel = 0, practiceLevel = 0, defendLevel = 0 } = hero;
  const growth: AttrPair[] = parse(row.upAttr).map(([id, value]: AttrPair) => [id, value * (level - 1)]);
  const extra: unknown[] = [
    tables.t_hero_section![sectionLevel]?.attr,
    ...rowsOf(tables.t_hero_resonate, row.subType)
      .filter(({ order }) => hero.resonate.includes(order))
      .map(({ attrAdd1 }) => attrAdd1),
    ...rowsOf(tables.t_hero_practice, row.subType)
      .filter(({ order }) => order <= practiceLevel)
      .map(({ attr }) => attr),
    ...rowsOf(tables.t_hero_defend, row.subType)
      .filter(other => other.level <= defendLevel)
      .map(({ attr }) => attr),
  ];
  const attributes = extra.reduce<AttrPair[]>(
    (sum, cell) => AttrAddAttr(sum, parse(cell)),
    AttrAddAttr(AttrAddAttr(parse(row.baseAttr), growth), worn.get(hero) ?? []),
  );
  const unlocks: number[] = parse(row.skillUnlock);
  return Object.assign(hero, {
    starLevel: row.initStar,
    attr: JSON.stringify(Object.fromEntries(attributes)),
    fightCap: worthOf(attributes),
    skillList: SKILL_CODE.flatMap((cell, slot) =>
      row[cell] && sectionLevel >= (unlocks[slot] ?? 0) ? [{ code: row[cell] }] : [],
    ),
  });
}

/** What a hero must have passed on its way to a level. */
const sectionsBelow = (level: number): number =>
  Object.values(tables.t_hero_section!).filter(section => section.level! < level).length;

/** Their level is far above all others: no opponent in the world is a match for them. */
export function makeMatchless({ heroes }: { heroes: Map<string, gameDef.Hero> }): void {
  for (const hero of heroes.values()) settle(Object.assign(hero, { level: 200 }));
}

export const makeHero = (code: number, more: Partial<gameDef.Hero> = {}): gameDef.Hero =>
  settle({
    uuid: `hero-${++born}`,
    code,
    level: 1,
    pos: 0,
    battlePos: 0,
    sectionLevel: sectionsBelow(more.level ?? 1),
    practiceLevel: 0,
    defendLevel: 0,
    isLocked: false,
    skillList: [],
    resonate: [],
    artifactResonate: [],
    resonateLevelList: [],
    ...more,
  } as gameDef.Hero);

/** Whom every new player meets: a team, and some to learn with. */
export const firstHeroes = (): gameDef.Hero[] => [
  makeHero(heroCode(1), { pos: 1, battlePos: 1, level: 6 }),
  makeHero(heroCode(6), { pos: 2, battlePos: 4, level: 3 }),
  makeHero(heroCode(14, 4), { pos: 3, battlePos: 5 }),
  // One who is ready for the steps behind the tenth star, and the copy that an awakening takes.
  makeHero(heroCode(11, 10), { resonate: [1, 2, 3, 4] }),
  makeHero(heroCode(11)),
  ...[heroCode(8), heroCode(5, 4), heroCode(13, 3)].map(code => makeHero(code)),
  ...[heroCode(1), heroCode(8), heroCode(14, 4), heroCode(2, 3), heroCode(16, 3), heroCode(7)].map(code =>
    makeHero(code),
  ),
  // One who can be reborn.
  makeHero(heroCode(3, 11), { level: 40 }),
];
