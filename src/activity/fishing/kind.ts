import { claim, type Kinds } from '../ActivityKind.ts';
import { ActivityFishingView } from './ActivityFishingView.ts';
import { applyNews } from './news.ts';
import { anglerOf, capacityOf, code, countOf, type FishingActivity } from './pond.ts';

/** A fight for fish is left, or the creel is full. */
function canFish(activity: FishingActivity): boolean {
  const { snatchTimes, creel } = anglerOf(activity.data);
  const capacity = capacityOf(activity);
  return snatchTimes > 0 || (capacity > 0 && countOf(creel) >= capacity);
}

export const fishing: Kinds = [
  { codes: [code], View: ActivityFishingView, ...claim, checkNotice: canFish, applyPush: applyNews },
];
