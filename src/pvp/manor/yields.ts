import { serverTime } from '../../data/calendar.ts';
import { Config } from '../../data/Config.ts';
import type { ManorEntityInfo } from '../../data/vo/maps.ts';

/** What a mine still holds, if each of its teams takes a unit in so many seconds. */
function surplus({ id, collectedTime, playerManorList }: ManorEntityInfo, secondsOfUnit: number): number {
  const now = serverTime();
  const taken = playerManorList.reduce(
    (sum, { captureDt = now }) => sum + Math.floor((now - captureDt) / secondsOfUnit),
    0,
  );
  return Math.max(0, (Config.manor()[id]?.maxCollectTime ?? 0) - collectedTime - taken);
}

export const calSurplusGoods = (mine: ManorEntityInfo): number =>
  surplus(mine, Config.manor()[mine.id]?.collectCycle || 1);

/** Seconds, for one team alone. */
export const calSurplusTime = (mine: ManorEntityInfo): number => surplus(mine, 1);
