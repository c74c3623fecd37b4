import { AttrAddAttr, AttrMutilAttr } from '../data/attributes.ts';
import { readCell } from '../data/cells.ts';
import { Config } from '../data/Config.ts';
import { SKILL_CODE } from '../data/display/heroes.ts';
import type { AttrPair } from '../data/tables.ts';
import type { HeroVO } from '../data/vo/gear.ts';
import { readRecord } from '../engine/json.ts';
import type { gameDef } from '../gen/messages.ts';

/** Encoded values from here on are amounts, smaller ones percentages. */
const FIXED = 100_000;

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
  readRecord(hero?.attr);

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
  const guarded = guardian ? readCell(guardian.skills) : undefined;
  return SKILL_CODE.slice(1).map((cell, index) => (guarded ? guarded[index] : config?.[cell]) || undefined);
}

/** The section that a hero has reached at a level; reaching a section's own level counts or not. */
function sectionAt(level: number, inclusive: boolean) {
  return Object.values(Config.heroAndPetSectionConfig()).findLast(section =>
    inclusive ? section.level <= level : section.level < level,
  );
}

const sumOf = (list: readonly AttrPair[]): AttrPair[] =>
  list.reduce<AttrPair[]>((sum, one) => AttrAddAttr(sum, [one]), []);

/** A kind of hero as it is at its highest level: what it knows and what it is worth. */
export function atMaxLevel(code: number, inclusive = true) {
  const row = Config.allHeroConfig()[code] ?? Config.creepConfig(code);
  if (!row?.code) return undefined;
  const section = sectionAt(row.maxLevel, inclusive);
  const unlocks = readCell(row.skillUnlock);
  const isUnlocked = (slot: number) => (section?.id ?? 0) >= (unlocks[slot] ?? Infinity);
  const skills = SKILL_CODE.map((cell, slot) => ({ code: row[cell] as number, unlock: isUnlocked(slot) }));

  let attributes = AttrAddAttr(readCell(row.baseAttr), AttrMutilAttr(readCell(row.upAttr), row.maxLevel - 1));
  attributes = AttrAddAttr(attributes, readCell<AttrPair[]>(section?.attr));
  const bonus = Config.heroAndPetUpstarConfig()[code]?.upAttr;
  if (bonus) attributes = AttrMutilAttr(attributes, readCell<AttrPair[]>(bonus));
  // The last passive skill doesn't count.
  const gifts = skills
    .slice(0, -1)
    .filter(skill => skill.code && skill.unlock)
    .flatMap(skill => readCell(Config.skillBaseConfig()[skill.code]?.attr));
  const isFixed = ([, value]: AttrPair) => value >= FIXED;
  attributes = AttrAddAttr(attributes, sumOf(gifts.filter(isFixed)));
  attributes = AttrAddAttr(attributes, sumOf(gifts.filter(gift => !isFixed(gift))));
  return { row, skills, attributes: attributes.map(([id, value]): AttrPair => [id, Math.floor(value)]) };
}
