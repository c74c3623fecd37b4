import { readCell } from '../../data/cells.ts';
import type { Json, Triple } from '../../data/tables.ts';
import type { Group } from '../../engine/display/Group.ts';
import { BaseItemFactory, type ItemParams } from './BaseItem.ts';

type Rewards = readonly ItemParams['reward'][];

/** Fills a group with the cells of a reward, as tables or messages hold it. */
export function showRewards(group: Group, rewards: Json<Triple[]> | Rewards | undefined, scale = 1): void {
  group.removeAll();
  for (const reward of readCell<Rewards>(rewards))
    group.add(Object.assign(BaseItemFactory.create({ reward }), { scaleX: scale, scaleY: scale }));
}
