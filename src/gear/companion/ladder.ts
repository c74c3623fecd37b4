import type { AttrPair, Json, Triple } from '../../data/tables.ts';
import { readJson } from '../../engine/json.ts';

// Pets and magical weapons grow alike: levels lead up to a cap, and the next section raises it.

interface Rung {
  /** What it takes to get here from the one below. */
  costs: Json<Triple[]>;
  attr: Json<AttrPair[]>;
}

export interface Ladder {
  /** By level, from 0. */
  levels: readonly (Rung & { level: number })[];
  /** By section, from 0. At the level `from` a section can be entered. */
  sections: readonly (Rung & { from: number; skill: number | undefined })[];
}

interface Standing {
  level: number;
  sectionLevel: number;
}

export interface Step {
  isAdvance: boolean;
  costs: Json<Triple[]>;
}

export const topOf = ({ levels }: Ladder): number => levels.at(-1)?.level ?? 0;

/** The level at which growth stops until the next section. */
export const capOf = (ladder: Ladder, section: number): number =>
  ladder.sections[section + 1]?.from ?? topOf(ladder);

/** Nothing when all levels and sections are behind. */
export function nextStep(ladder: Ladder, { level, sectionLevel }: Standing): Step | undefined {
  const isAdvance = level >= capOf(ladder, sectionLevel);
  const rung = isAdvance ? ladder.sections[sectionLevel + 1] : ladder.levels[level + 1];
  return rung && { isAdvance, costs: rung.costs };
}

/** What the next section changes, for the panel that leads there. */
export function sectionRise(ladder: Ladder, { sectionLevel, attr }: Standing & { attr: string | undefined }) {
  const [present, next, further] = ladder.sections.slice(sectionLevel);
  return (
    next && {
      caps: [next.from, Math.min(topOf(ladder), further?.from || Infinity)] as const,
      values: attributesOf(attr),
      present,
      next,
      skill: next.skill,
    }
  );
}

/** Values by attribute; they come as an object or as a list of pairs. */
export function attributesOf(text: string | undefined): Record<number, number> {
  const values = readJson<Record<number, number> | AttrPair[]>(text);
  return Array.isArray(values) ? Object.fromEntries(values) : values;
}

/** Of attack, life, defence and speed the first two that there are. */
export const chiefAttributes = (values: Record<number, number>): { type: number; num: number }[] =>
  [1, 2, 3, 4].flatMap(type => (values[type] ? [{ type, num: values[type] }] : [])).slice(0, 2);
