import { readCell } from '../data/cells.ts';
import { Config } from '../data/Config.ts';
import { SKILL_CODE } from '../data/display/heroes.ts';
import type { HeroVO } from '../data/vo/gear.ts';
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

/** The highest level that the hero's stars and guardians allow. */
export function starLimitOf({ defendLevel, config }: HeroVO): number {
  const guardian = defendLevel > 0 && Config.heroDefendConfig(config?.subType ?? 0)[defendLevel - 1];
  return (guardian && guardian.maxLevel) || (config?.maxLevel ?? 0);
}

/** The hero's skills from the active one on, with those that its guardians have replaced. */
export function skillsOf({ defendLevel, config }: HeroVO): (number | undefined)[] {
  const guardian = defendLevel > 0 && Config.heroDefendConfig(config?.subType ?? 0)[defendLevel - 1];
  const guarded = guardian ? readCell<number[]>(guardian.skills) : undefined;
  return SKILL_CODE.slice(1).map((cell, index) => (guarded ? guarded[index] : config?.[cell]) || undefined);
}
