import { readCell, readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import type { Row, Triple } from '../../data/tables.ts';
import type { Ladder } from '../companion/ladder.ts';
import type { MagicalVO } from './MagicalVO.ts';

export type WeaponKind = Row<'t_magical'>;

/** The kinds in the order of all lists about them. */
export const weaponKinds = (): WeaponKind[] =>
  Object.values(Config.allMagicalConfig()).sort(GeneralConfig.simpleSort('code'));

export const ladderOf = ({ code }: WeaponKind): Ladder => ({
  levels: Config.magicalUpgradeConfig(code),
  sections: Config.magicalSectionConfig(code).map(row => ({
    ...row,
    from: row.magicalLevel,
    skill: row.skillShow,
  })),
});

/** Level 0 is where a new weapon begins. */
export const activationCosts = ({ code }: WeaponKind): Triple[] =>
  readTriples(Config.magicalUpgradeConfig(code)[0]?.costs);

export interface WeaponSkill {
  code: number | undefined;
  isOpen: boolean;
  /** What opens it; the first skill is always open. */
  tips: string;
}

/** The weapon's three skills; without a weapon, those that a new one would have. */
export function skillsOf({ code }: WeaponKind, weapon?: MagicalVO): WeaponSkill[] {
  const levels = Config.magicalUpgradeConfig(code);
  const sections = Config.magicalSectionConfig(code);
  const { level = 0, sectionLevel = 0, skillList } = weapon ?? {};
  const section = sections[sectionLevel];
  // Right after an advance the section's own list holds.
  const isFresh = weapon && level === section?.magicalLevel;
  const codes = readCell((isFresh ? section : levels[level])?.skills);
  const unlocks = readCell(levels[0]?.skillUnlock);
  return [0, 1, 2].map(slot => {
    const from = unlocks[slot] ?? 0;
    return {
      code: slot ? codes[slot] : (skillList?.[0]?.code ?? readCell(levels[0]?.skills)[0]),
      isOpen: !slot || sectionLevel >= from,
      tips: slot ? `${sections[from]?.magicalLevel ?? ''}级进阶解锁` : '',
    };
  });
}
