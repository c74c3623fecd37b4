import type { EActivityType as A } from '../data/enums/EActivityType.ts';
import type { Json, Triple } from '../data/tables.ts';
import type { ActivityVO } from './ActivityVO.ts';
import type { BookActivity } from './braveBook/books.ts';
import type { LifeCard } from './cards/cards.ts';
import type { LadderActivity } from './extreme/stages.ts';
import type { FishingActivity } from './fishing/pond.ts';
import type { PacketActivity } from './gifts/redPacket.ts';
import type { FirstRechargeActivity } from './recharge/firstRecharge.ts';
import type { ShopShowActivity } from './shows/ActivityCommonShopSpecialItem.ts';
import type { WelfareActivity } from './welfare/vipWelfare.ts';

/** Activities that other features read. They can't name these types, but the code of an activity leads to its own. */
interface KnownActivities {
  [A.BraveBook]: BookActivity;
  [A.NewBraveBook]: BookActivity;
  [A.CommonShopSpecialItem]: ShopShowActivity;
  [A.CommonShopSpecialItem1]: ShopShowActivity;
  [A.CommonShopSpecialItem2]: ShopShowActivity;
  [A.ExtremeBattle]: LadderActivity;
  [A.FirstRecharge1]: FirstRechargeActivity;
  [A.TimerLuckyMoney]: PacketActivity;
  [A.VipWelfare]: WelfareActivity;
  [A.WholeLifeCard]: LifeCard;
  [A.ZoneFishing]: FishingActivity;
  /** Further goods of the shop for money, from an amount on that was paid before. */
  [A.RechargeItem]: ActivityVO<
    [code: number | string, goods: number, least: number, rewards: Triple[], icon: string][]
  >;
  [A.SecondGiftBag]: ActivityVO<unknown, { targeted: Json<unknown[]> }>;
}

/** By code. */
export type Activities = Readonly<Partial<KnownActivities> & Record<number, ActivityVO | undefined>>;
