import { readTriples } from '../../data/cells.ts';
import type { Json, Triple } from '../../data/tables.ts';
import type { Group } from '../../engine/display/Group.ts';
import { BaseItemFactory } from './BaseItem.ts';

/** Fills a group with the cells of a table's reward. */
export function showRewards(group: Group, rewards: Json<Triple[]> | undefined, scale = 1): void {
  group.removeAll();
  for (const reward of readTriples(rewards))
    group.add(Object.assign(BaseItemFactory.create({ reward }), { scaleX: scale, scaleY: scale }));
}
