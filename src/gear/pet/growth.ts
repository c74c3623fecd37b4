import { GameMVC } from '../../app/GameMVC.ts';
import { readCell, readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import type { Row, Triple } from '../../data/tables.ts';
import { nextStep, type Ladder, type Step } from '../companion/ladder.ts';
import type { PetVO } from './PetVO.ts';

export type PetKind = Row<'t_pet'>;

/** The kinds in the order of all lists about them. */
export const petKinds = (): PetKind[] =>
  Object.values(Config.allPetConfig()).sort(GeneralConfig.simpleSort('code'));

export const canPay = (costs: readonly Triple[]): boolean => GameMVC.backpackPy.checkEnough(costs);

export const ladderOf = ({ subType }: PetKind): Ladder => ({
  levels: Config.petUpgradeConfig(),
  sections: Config.petSectionConfig(subType).map(row => ({ ...row, from: row.level })),
});

/** Nothing at the highest level, whatever sections there are. */
export function stepOf(kind: PetKind, pet: PetVO): Step | undefined {
  const ladder = ladderOf(kind);
  return ladder.levels[pet.level + 1] && nextStep(ladder, pet);
}

export interface PetSkill {
  /** 1 to 3: the server's name for it. */
  slot: number;
  /** The pet's level that opens it. */
  opensAt: number;
  level: number;
  /** By level, from 1; none: an empty place. */
  rows: readonly Row<'t_pet_skill_costs'>[];
}

/** The pet's three skills. */
export function skillsOf(kind: PetKind, pet?: PetVO): PetSkill[] {
  const unlocks = readCell(kind.skillUnlock);
  return [kind.actSkill, kind.posSkill1, kind.posSkill2].map((code, index) => {
    const level = pet?.skillDetailList[code] ?? 1;
    const rows = code ? Config.petSkillConfig(kind.subType, code) : [];
    return { slot: index + 1, opensAt: unlocks[index] ?? 0, level, rows };
  });
}

export const canRaiseSkill = (kind: PetKind, pet: PetVO): boolean =>
  skillsOf(kind, pet).some(({ opensAt, level, rows }) => {
    const next = rows[level];
    return next !== undefined && opensAt <= pet.level && canPay(readTriples(next.costs));
  });
