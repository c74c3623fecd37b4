import { GameMVC } from '../app/GameMVC.ts';
import { readCell } from '../data/cells.ts';
import { Config } from '../data/Config.ts';
import { HeroUpStarCostType } from '../data/enums/hero.ts';
import type { HeroVO } from '../data/vo/gear.ts';
import type { hero } from '../gen/messages.ts';

/** One slot for heroes that a star costs. The picker and the automatic choice change it in place. */
export interface MaterialSlot {
  /** JSON text of what the slot asks for; empty: nothing. */
  condition: string;
  uuids: string[];
  full: boolean;
}

/** Slot number, from 1, to what is chosen for it. */
export type UpstarData = Record<number, MaterialSlot>;

export const SLOT_CELLS = ['oneSlotCosts', 'twoSlotCosts', 'threeSlotCosts', 'fourSlotCosts'] as const;

export type SlotCosts = { readonly [Cell in (typeof SLOT_CELLS)[number]]?: string };

/** What a slot asks for; 0 is any. */
export interface Requirement {
  kind: HeroUpStarCostType;
  count: number;
  code: number;
  race: number;
  star: number;
  profession: number;
  /** Quality of the hero's kind. */
  color: number;
}

const { Appoint, Condition, Color } = HeroUpStarCostType;

export function readRequirement(condition: string): Requirement {
  const [kind, wanted] = readCell<[HeroUpStarCostType, any]>(condition);
  const any = { kind, code: 0, race: 0, star: 0, profession: 0, color: 0 };
  if (kind === Appoint) {
    const [[, code, count]] = wanted;
    return { ...any, code, count };
  }
  if (kind === Condition) {
    const [race, star, profession, count] = wanted;
    return { ...any, race, star, profession, count };
  }
  const [color, star, count] = wanted;
  return { ...any, color, star, count };
}

const isAnyOr = (wanted: number, value: number | undefined) => !wanted || wanted === value;

export function matches(hero: HeroVO, { kind, ...wanted }: Requirement): boolean {
  const row = hero.config;
  if (kind === Appoint) return hero.code === wanted.code;
  if (kind === Color) return row?.color === wanted.color && row.initStar === wanted.star;
  return (
    isAnyOr(wanted.race, row?.race) &&
    isAnyOr(wanted.star, hero.starLevel) &&
    isAnyOr(wanted.profession, row?.profession)
  );
}

/** A kind of hero that stands for all that a slot accepts. */
export function exampleOf({ kind, ...wanted }: Requirement): number | undefined {
  if (kind === Appoint) return wanted.code;
  return Object.values(Config.allHeroConfig()).find(
    row =>
      isAnyOr(wanted.race, row.race) &&
      isAnyOr(wanted.star, row.initStar) &&
      isAnyOr(wanted.profession, row.profession) &&
      isAnyOr(wanted.color, row.color),
  )?.code;
}

/** The player still has the hero, and it is neither locked nor in the main team. */
function isFree(uuid: string): boolean {
  const { allHeroByUuid, heroUuid22Pos } = GameMVC.heroPy;
  return allHeroByUuid.get(uuid)?.isLocked === false && !heroUuid22Pos.has(uuid);
}

/** What a row asks for in a slot. Tables write nothing as an empty cell or as an empty list. */
function conditionOf(row: SlotCosts, cell: (typeof SLOT_CELLS)[number]): string {
  const condition = row[cell] ?? '';
  return readCell<unknown[]>(condition).length ? condition : '';
}

/** Empty places for what a row asks for; those that are there already keep the heroes who are still free. */
export function openSlots(row: SlotCosts, chosen: UpstarData): number[] {
  return SLOT_CELLS.flatMap((cell, index) => {
    const condition = conditionOf(row, cell);
    if (!condition) return [];
    const slot = (chosen[index + 1] ??= { condition, uuids: [], full: false });
    const uuids = slot.uuids.filter(isFree);
    if (uuids.length < slot.uuids.length) Object.assign(slot, { uuids, full: false });
    return [index + 1];
  });
}

/** The message's list, slot by slot. */
export const chosenHeroes = (chosen: UpstarData): hero.SlotUuidInfo[] =>
  Object.entries(chosen).flatMap(([slot, { uuids }]) => uuids.map(uuid => ({ slotNum: Number(slot), uuid })));

export const uuidsOf = (infos: readonly hero.SlotUuidInfo[]): string[] => infos.map(({ uuid = '' }) => uuid);

export const isComplete = (chosen: UpstarData): boolean =>
  Object.values(chosen).every(({ condition, full }) => full || !condition);

/** Owned heroes that a slot accepts: neither the one to be raised, nor chosen already, nor in the main team. */
export function candidatesOf(requirement: Requirement, targetUuid: string, chosen: UpstarData): HeroVO[] {
  const { allHeroByUuid, heroUuid22Pos } = GameMVC.heroPy;
  const taken = new Set(Object.values(chosen).flatMap(({ uuids }) => uuids));
  return [...allHeroByUuid.values()].filter(
    hero =>
      hero.uuid !== targetUuid &&
      !taken.has(hero.uuid) &&
      !heroUuid22Pos.has(hero.uuid) &&
      matches(hero, requirement),
  );
}

/**
 * Fills all slots with the heroes that the player will miss least, or none if there are not enough. The copies that
 * a slot asks for by name are kept for it while others are filled.
 */
export function chooseMaterials(target: HeroVO, row: SlotCosts, chosen: UpstarData): boolean {
  SLOT_CELLS.forEach((cell, index) => {
    chosen[index + 1] = { condition: conditionOf(row, cell), uuids: [], full: false };
  });
  const slots = Object.values(chosen).filter(({ condition }) => condition);
  const picks = pickFor(
    slots.map(({ condition }) => readRequirement(condition)),
    target.uuid,
  );
  if (!picks) return false;
  slots.forEach((slot, index) => (slot.uuids = picks[index]!));
  for (const slot of Object.values(chosen)) slot.full = true;
  return true;
}

function pickFor(requirements: readonly Requirement[], targetUuid: string): string[][] | undefined {
  const named = requirements.findLast(({ kind }) => kind === Appoint);
  const namedStar = Config.allHeroConfig()[named?.code ?? 0]?.initStar;
  const owned = new Map<number, number>();
  for (const { code } of GameMVC.heroPy.allHeroByUuid.values()) owned.set(code, (owned.get(code) ?? 0) + 1);
  if (named) owned.set(named.code, (owned.get(named.code) ?? 0) - named.count);

  const fitting = requirements.map(requirement => {
    const { kind, star } = requirement;
    const free = candidatesOf(requirement, targetUuid, {}).filter(hero => !hero.isLocked);
    const isCopy = (hero: HeroVO) => kind !== Appoint && hero.code === named?.code;
    const ordered = [...free.filter(isCopy).reverse(), ...free.filter(hero => !isCopy(hero))];
    const competes = named && kind !== Appoint && star === namedStar;
    return competes ? ordered.sort((a, b) => (owned.get(a.code) ?? 0) - (owned.get(b.code) ?? 0)) : ordered;
  });
  const slotOf = new Map<HeroVO, number>();
  /** One more for a slot. Who stands in another one may be taken if somebody else can go there. */
  const fill = (slot: number, asked = new Set<HeroVO>()): boolean => {
    const canLeave = (hero: HeroVO): boolean => {
      if (asked.has(hero)) return false;
      asked.add(hero);
      return fill(slotOf.get(hero)!, asked);
    };
    const hero = fitting[slot]!.find(one => !slotOf.has(one)) ?? fitting[slot]!.find(canLeave);
    if (hero) slotOf.set(hero, slot);
    return Boolean(hero);
  };
  for (const [slot, { count }] of requirements.entries())
    for (let place = 0; place < count; place++) if (!fill(slot)) return undefined;
  return requirements.map((_, slot) =>
    [...slotOf].filter(([, taken]) => taken === slot).map(([{ uuid }]) => uuid),
  );
}
