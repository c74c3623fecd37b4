import { GameMVC } from '../../app/GameMVC.ts';
import { readJson } from '../../engine/json.ts';
import type { activity } from '../../gen/messages.ts';
import { recordOf } from '../base/byCode.ts';
import { anglerOf, code, type Catch, type FishingActivity, type Pond } from './pond.ts';

/** The fish of which there is more than before; 0 if there is none. */
export function newFish(before: readonly Catch[] | undefined, after: readonly Catch[] | undefined): number {
  const held = new Map(before);
  return after?.findLast(([fish, count]) => count > (held.get(fish) ?? 0))?.[0] ?? 0;
}

export function applyNews(push: activity.CommonActivityInfoP): void {
  const { playerInfo } = readJson<Partial<Pond>>(push.info, {});
  const caught = newFish(anglerOf(recordOf<FishingActivity>(code)?.data).creel, playerInfo?.creel);
  GameMVC.activityMed.updateViewByCode(code, { newFish: caught });
  GameMVC.activityPy.updateData_View_Reward(code, push);
}
