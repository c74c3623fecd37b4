import { Config } from '../data/Config.ts';
import { HeroEquipMasterType } from '../data/enums/hero.ts';
import type { HeroEquipVO } from '../data/vo/gear.ts';

const SLOTS = 4;

/** The level of a piece that counts for each kind of master. */
export const MASTER_FIELD = {
  [HeroEquipMasterType.Upgrade]: 'level',
  [HeroEquipMasterType.Enchant]: 'attachLevel',
  [HeroEquipMasterType.Quenchce]: 'quenchceLevel',
} as const;

/** All four belong to the suit of one profession. */
function isOneSuit(pieces: readonly HeroEquipVO[]): boolean {
  const [first] = pieces;
  const profession = first?.config?.professionSuit;
  return profession! > 0 && pieces.every(({ config }) => config?.professionSuit === profession);
}

/** The master level that four worn pieces reach together. */
export function masterLevelOf(
  pieces: readonly HeroEquipVO[],
  type: number,
  requireOneProfessionSuit = false,
): number {
  if (pieces.length < SLOTS) return 0;
  if (type === HeroEquipMasterType.Quenchce && requireOneProfessionSuit && !isOneSuit(pieces)) return 0;
  const field = MASTER_FIELD[type as HeroEquipMasterType];
  const weakest = Math.min(...pieces.map(piece => piece[field]));
  const rows = Config.getHeroEquipMasterConfig(type);
  return rows.findLast(({ level }) => level <= weakest)?.showLevel ?? 0;
}
