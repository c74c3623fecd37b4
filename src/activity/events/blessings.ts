/*
 * Works out what the blessing screen shows for two parts, 0 for the player and 1 for the zone. The
 * part number picks the pack, the grade and the chest list, so the two functions that read the
 * activity must be called with the same part to belong together. The notice check runs both for
 * both parts.
 */
import { GameMVC } from '../../app/GameMVC.ts';
import { REWARD_STATUS as S, type RewardStatus } from '../../data/display/screens.ts';
import type { Json, Triple } from '../../data/tables.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { hasAvailable, holds, numberOf } from '../rows.ts';

// Two packs raise a blessing each: the player's own and the one of the whole zone. Both have chests.

type Pack = [uuid: number | string, goods: number, rewards: Json<Triple[]>, unused: unknown, limit: number];
type Chest = [id: number, rewards: Triple[], at: number];

export const PARTS = [0, 1] as const;
type Part = (typeof PARTS)[number];

export type BlessingActivity = ActivityVO<
  [
    packs: [own: Pack, zone: Pack],
    ownChests: Chest[],
    zoneChests: Chest[],
    unused: unknown,
    rules: [plain: string, marked: string][],
  ],
  {
    recharged?: Json<[pack: number, count: number][]>;
    blessGrade?: number;
    zoneGrade?: number;
    targeted?: number[];
  }
>;

/**
 * Packs are counted under numbers from 1, so part 0 finds its purchases under 1 and part 1 under
 * 2.
 */
export function blessingPack({ content, data }: BlessingActivity, part: Part) {
  const [uuid, goods, rewards, , limit] = content[0][part];
  const bought = numberOf(data.recharged, part + 1);
  return { uuid, goods: GameMVC.rechargePy.getGoodInfo(goods), rewards, limit, bought };
}

export function blessingChests({ content, data }: BlessingActivity, part: Part) {
  const value = (part ? data.zoneGrade : data.blessGrade) ?? 0;
  const chests = content[part ? 2 : 1].map(([id, rewards, at]) => {
    // Both parts look in the same received list, so chest ids must differ between player and zone.
    const status: RewardStatus = holds(data.targeted, id)
      ? S.RECEIVED
      : value >= at
        ? S.AVAILABLE
        : S.UNAVAILABLE;
    return { id, rewards, at, status };
  });
  return { value, chests };
}

/**
 * A pack below its limit is enough for the dot, even with no chest ready.
 */
export const hasBlessing = (activity: BlessingActivity): boolean =>
  PARTS.some(part => {
    const { bought, limit } = blessingPack(activity, part);
    return bought < limit || hasAvailable(blessingChests(activity, part).chests);
  });
