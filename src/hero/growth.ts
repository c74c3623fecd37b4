import { Config } from '../data/Config.ts';
import { parseJson } from '../engine/json.ts';
import type { gameDef } from '../gen/messages.ts';

/** Attribute id to encoded value. */
export type Attributes = Record<number, number>;

/** Attack, life, defence and speed: what every hero screen shows. */
export const MAIN_ATTRIBUTES = [1, 2, 3, 4] as const;

/** What a rise changes, as it stands at one moment. */
export interface Snapshot {
  code: number;
  sectionLevel: number;
  attr: Attributes;
  skillList: readonly gameDef.HeroSkill[];
}

interface Raised {
  code?: number;
  sectionLevel?: number;
  attr?: string | undefined;
  skillList?: readonly gameDef.HeroSkill[];
}

export const attributesOf = (hero: { attr?: string | undefined } | undefined): Attributes =>
  hero?.attr ? parseJson(hero.attr) : {};

export const mainAttributesOf = (hero: { attr?: string | undefined } | undefined): Attributes => {
  const all = attributesOf(hero);
  return Object.fromEntries(MAIN_ATTRIBUTES.map(id => [id, all[id] ?? 0]));
};

export const snapshotOf = (hero: Raised | undefined): Snapshot => ({
  code: hero?.code ?? 0,
  sectionLevel: hero?.sectionLevel ?? 0,
  attr: attributesOf(hero),
  skillList: hero?.skillList ?? [],
});

/** The level at which a hero of this kind and section stops: its next section waits there, or its stars end. */
export function getMaxLevelByCodeAndSection(code: number, sectionLevel: number): number {
  const row = Config.allHeroConfig()[code];
  if (!row) return 0;
  return Math.min(row.maxLevel, Config.heroAndPetSectionConfig()[sectionLevel + 1]?.level ?? Infinity);
}
