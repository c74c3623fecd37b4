import { GameMVC } from '../../app/GameMVC.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { copiesOf } from '../../data/copies.ts';
import { EColorType } from '../../data/enums/economy.ts';
import { HeroUpStarCostType } from '../../data/enums/hero.ts';
import type { Row } from '../../data/tables.ts';
import type { HeroArtifactVO } from '../../data/vo/gear.ts';

/** What a slot asks for: one relic by name, or any of a quality and a number of stars. */
interface Requirement {
  count: number;
  code?: number;
  color?: number;
  star?: number;
}

/** One slot for relics that a star costs. */
export interface SlotRecord {
  /** From 1; a column without costs leaves its number out. */
  slotNum: number;
  requirement: Requirement;
  /** Keys of the chosen copies. */
  uuids: string[];
}

const CELLS = ['oneSlotCosts', 'twoSlotCosts', 'threeSlotCosts', 'fourSlotCosts'] as const;

function readRequirement(cell: string): Requirement {
  const [kind, wanted] = readCell<[number, any]>(cell);
  if (kind === HeroUpStarCostType.Appoint) {
    const [[, code, count]] = wanted;
    return { code, count };
  }
  const [color, star, count] = wanted;
  return { color, star, count };
}

export const slotsOf = (row: Row<'t_hero_artifact_upsection_costs'> | undefined): SlotRecord[] =>
  CELLS.flatMap((cell, index) =>
    row?.[cell] ? [{ slotNum: index + 1, requirement: readRequirement(row[cell]), uuids: [] }] : [],
  );

/** Free, and what the slot asks for. */
export function artifactFilter(relic: HeroArtifactVO, { code, color, star }: Requirement): boolean {
  if (relic.heroUuid) return false;
  if (code) return relic.code === code;
  return relic.config?.color === color && relic.config?.sectionLevel === star;
}

/** Copies that fit a slot and are chosen for no other one; the relic that rises itself stays. */
export function candidatesFor(
  slot: SlotRecord,
  slots: readonly SlotRecord[],
  target: HeroArtifactVO,
): Map<string, HeroArtifactVO> {
  const taken = new Set(slots.flatMap(other => (other === slot ? [] : other.uuids)));
  const fitting = [...GameMVC.heroThingPy.AllArtiInfo.values()].filter(relic =>
    artifactFilter(relic, slot.requirement),
  );
  const own = `${target.uuid}#${(target.num ?? 1) - 1}`;
  return new Map([...copiesOf(fitting)].filter(([key]) => !taken.has(key) && key !== own));
}

/** One that stands for all that fit. */
export function getRandomArtifactCode({ code, color, star }: Requirement): number {
  if (code) return code;
  const rows = Object.values(Config.getHeroArtifactConfig()).sort((a, b) => a.code - b.code);
  const found = rows.find(row => (!color || row.color === color) && (!star || row.sectionLevel === star));
  return found?.code ?? 0;
}

/** Picture of any relic of a quality. */
export const ANY_RELIC: Partial<Record<number, string>> = {
  [EColorType.EColorTypeOrange]: 'baowu_img_shengwucheng_png',
  [EColorType.EColorTypeRed]: 'baowu_img_shengwuhong_png',
  [EColorType.EColorTypeLegend]: 'baowu_img_shengwujin_png',
};

/**
 * Fills the slots with free, unlocked relics: those that a slot names itself are spared for it, then the least
 * grown and the rarest go first. Of a stack only one copy is taken.
 */
export function chooseRelics(slots: readonly SlotRecord[], target: HeroArtifactVO): string[][] {
  const free = [...GameMVC.heroThingPy.AllArtiInfo.values()].filter(
    relic => !relic.heroUuid && !relic.isLocked && relic !== target,
  );
  const counts = new Map<number, number>();
  for (const { code } of free) counts.set(code, (counts.get(code) ?? 0) + 1);
  const spared = slots.findLast(({ requirement }) => requirement.code)?.requirement.code;
  const pool = free.sort(
    (a, b) =>
      Number(a.code === spared) - Number(b.code === spared) ||
      a.level - b.level ||
      counts.get(a.code)! - counts.get(b.code)! ||
      a.code - b.code,
  );
  return slots.map(({ requirement }) => {
    const taken = pool.filter(relic => artifactFilter(relic, requirement)).slice(0, requirement.count);
    for (const relic of taken) pool.splice(pool.indexOf(relic), 1);
    return taken.map(({ uuid }) => `${uuid}#0`);
  });
}
