import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import type { Json, Triple } from '../../data/tables.ts';
import type { ActivityVO } from '../ActivityVO.ts';

type Pack = [goods: number, vip: number, rewards: Json<Triple[]>];

export type GiftBagActivity = ActivityVO<
  [day: number, packs: Pack[]][],
  { vipLevel?: number; purchaseTime?: number }
>;

/** The gift bag of the day hangs on the server's age and the player's VIP level. */
export function giftBagOfToday({ content, data }: GiftBagActivity) {
  const today = Utils.TimerManager.getServerOpenDays();
  const pack = content
    .flatMap(([day, packs]) => (day === today ? packs : []))
    .findLast(([, vip]) => vip === data.vipLevel);
  return pack && { id: pack[0], goods: GameMVC.rechargePy.getGoodInfo(pack[0]), rewards: pack[2] };
}

/** Once a day. */
export const hasGiftBag = (activity: GiftBagActivity): boolean =>
  !activity.data.purchaseTime && Boolean(giftBagOfToday(activity)?.id);
