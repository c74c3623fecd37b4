/*
 * Turns the devotion activity into chests with a status and into the thing to devote. The player's
 * sum and the zone's sum are measured against separate chest lists with separate received lists.
 * The notice check joins both chest lists and then looks at the player's stock.
 */
import { readTriples } from '../../data/cells.ts';
import { REWARD_STATUS as S, type RewardStatus } from '../../data/display/screens.ts';
import type { Json, Triple } from '../../data/tables.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { canPay } from '../base/costs.ts';
import { hasAvailable, holds } from '../rows.ts';

// Wishes count for the player and for the whole zone; both have chests at some sums.

/** As many as the screen has room for. */
const ROOM = { own: 9, zone: 5 } as const;

type Chests = [at: number, rewards: Json<Triple[]>][];

export type DevotionActivity = ActivityVO<
  [
    unused: unknown,
    own: Chests,
    zone: Chests,
    unused: unknown,
    wish: [price: Json<Triple[]>, item: Json<Triple[]>],
  ],
  { grade?: number; totalGrade?: number; targeted?: number[]; zoneTargeted?: number[] }
>;

export const devotionChests = ({ content, data }: DevotionActivity, whose: keyof typeof ROOM) => {
  const isOwn = whose === 'own';
  const value = (isOwn ? data.grade : data.totalGrade) ?? 0;
  // The cut comes before the status, so a tenth own chest or a sixth zone chest would not light
  // the dot either.
  return content[isOwn ? 1 : 2].slice(0, ROOM[whose]).map(([at, rewards]) => {
    // Chests have no id here; the sum at which one opens marks it as received, so sums must be
    // unique within a list.
    const status: RewardStatus = holds(isOwn ? data.targeted : data.zoneTargeted, at)
      ? S.RECEIVED
      : value >= at
        ? S.AVAILABLE
        : S.UNAVAILABLE;
    return { at, rewards: readTriples(rewards), status };
  });
};

/** What is devoted, and what one costs. */
export function wishItem({ content }: DevotionActivity) {
  const [price, item] = content[4];
  return { price: readTriples(price), item: readTriples(item) };
}

export const hasDevotion = (activity: DevotionActivity): boolean =>
  hasAvailable([...devotionChests(activity, 'own'), ...devotionChests(activity, 'zone')]) ||
  canPay(wishItem(activity).item);
