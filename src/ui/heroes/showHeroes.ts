import { EEntityType } from '../../data/enums/economy.ts';
import type { Group } from '../../engine/display/Group.ts';
import { BaseItemFactory } from '../items/BaseItem.ts';

type Hero = number | { code?: number; level?: number };

/** Fills a group with the heads of a team, by codes or records. Those that can be tapped tell more of themselves. */
export function showHeroes(group: Group, heroes: readonly Hero[], scale: number, touchEnabled = false): void {
  group.removeAll();
  for (const hero of heroes) {
    const { code, level } = typeof hero === 'number' ? { code: hero } : hero;
    const cell = BaseItemFactory.create({ type: EEntityType.EEntityTypeHero, code, level });
    group.add(Object.assign(cell, { scaleX: scale, scaleY: scale, touchEnabled }));
  }
}
