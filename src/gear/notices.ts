import { GameMVC } from '../app/GameMVC.ts';
import { readTriples } from '../data/cells.ts';
import { Config } from '../data/Config.ts';
import { HeroEquipCompoundType } from '../data/enums/hero.ts';
import type { Row } from '../data/tables.ts';
import type { HeroVO } from '../data/vo/gear.ts';

/** All skins that heroes of a kind can have. */
export const skinsOf = (subType: number | undefined): Row<'t_hero_derma'>[] =>
  Object.values(Config.getHeroDermaConfig()).filter(row => row.subType === subType);

/** Enough spare pieces of one quality for some recipe of the smithy. */
export function checkEquipCompoundNotice(): boolean {
  const { heroThingPy, backpackPy } = GameMVC;
  const spare = new Map<number, number>();
  for (const { config, num = 0 } of heroThingPy.getHeroEquips(''))
    if (config) spare.set(config.color, (spare.get(config.color) ?? 0) + num);
  return Object.values(Config.HeroEquipCompound()).some(
    ({ type, color, num, costs }) =>
      type === HeroEquipCompoundType.Normal &&
      (spare.get(color) ?? 0) >= num &&
      backpackPy.checkEnough(readTriples(costs)),
  );
}

/** The first skin of the hero's kind could be had, and is not yet. */
export function checkDermaNotice({ info }: { info?: HeroVO } = {}): boolean {
  if (!info) return false;
  const { heroThingPy, backpackPy } = GameMVC;
  const owned = new Set([...heroThingPy.AllDermaInfo.values()].map(({ code }) => code));
  // Whatever stands behind an owned skin is no news.
  const first = skinsOf(info.config?.subType).find(
    ({ code, costs }) => owned.has(code) || backpackPy.checkEnough(readTriples(costs)),
  );
  return Boolean(first && !owned.has(first.code));
}
