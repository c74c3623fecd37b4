import { Config } from '../../data/Config.ts';
import { HeroEquipMasterType } from '../../data/enums/hero.ts';
import type { HeroEquipVO } from '../../data/vo/gear.ts';

export const SLOTS = 4;

/** What makes each kind of master: its name, and the level of a piece that counts. */
export const MASTERS = {
  [HeroEquipMasterType.Upgrade]: { name: '强化', field: 'level' },
  [HeroEquipMasterType.Enchant]: { name: '附魔', field: 'attachLevel' },
  [HeroEquipMasterType.Quenchce]: { name: '淬炼', field: 'quenchceLevel' },
} as const;

/** All belong to the suit of one profession. */
export const isOneSuit = (pieces: readonly HeroEquipVO[]): boolean =>
  pieces.every(
    ({ config }) => config?.professionSuit && config.professionSuit === pieces[0]!.config?.professionSuit,
  );

/** The level that all slots have reached: none while one is empty. */
export const weakestLevel = (pieces: readonly HeroEquipVO[], type: HeroEquipMasterType): number =>
  pieces.length < SLOTS ? 0 : Math.min(...pieces.map(piece => piece[MASTERS[type].field]));

/** The master level that four worn pieces reach together. */
export function masterLevelOf(
  pieces: readonly HeroEquipVO[],
  type: number,
  requireOneProfessionSuit = false,
): number {
  if (type === HeroEquipMasterType.Quenchce && requireOneProfessionSuit && !isOneSuit(pieces)) return 0;
  const weakest = weakestLevel(pieces, type as HeroEquipMasterType);
  return Config.getHeroEquipMasterConfig(type).findLast(({ level }) => level <= weakest)?.showLevel ?? 0;
}
