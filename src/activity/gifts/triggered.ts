import { serverTime } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { readTriples } from '../../data/cells.ts';
import { TriggerGiftsTriggerType as T } from '../../data/enums/activity.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import type { Json, Triple } from '../../data/tables.ts';
import { readList } from '../../engine/json.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { recordOf } from '../base/byCode.ts';
import { HOSTESS } from '../base/figures.ts';

/** A gift that something the player did has unlocked. */
export interface TriggeredGift {
  code: number;
  uuid: number | string;
  /** In server seconds. Gifts of heroes end with their activity. */
  triggerDt?: number;
  /** Absent or 0 until it is bought. */
  buyDt?: number;
  triggerType?: number;
  /** The level that was reached, or the hero. */
  triggerKey?: number;
}

type Kind = [
  code: number,
  goods: number,
  rewards: Json<Triple[]>,
  seconds?: number,
  unused?: unknown,
  model?: string,
];

/** `hero`: whom gifts show that name nobody. */
export type GiftsActivity = ActivityVO<
  [kinds: Kind[], unused?: unknown, unused?: unknown, hero?: number],
  { gifts?: Json<TriggeredGift[]> }
>;

export const giftsOf = (code: number): TriggeredGift[] =>
  readList(recordOf<GiftsActivity>(code)?.data?.gifts);
export const kindOf = (activity: number, { code }: TriggeredGift): Kind | undefined =>
  recordOf<GiftsActivity>(activity)?.content[0].find(([kind]) => kind === code);

function offerOf(activity: number, gift: TriggeredGift, endDt: number, model: number | string | undefined) {
  const [, goods = 0, rewards] = kindOf(activity, gift) ?? [];
  return {
    ...gift,
    activity,
    goods: GameMVC.rechargePy.getGoodInfo(goods),
    rewards: readTriples(rewards),
    endDt,
    model,
  };
}

export type TriggeredOffer = ReturnType<typeof offerOf>;

/** Gifts that something the player did has unlocked, from the oldest on; each lasts for a while. */
export const triggered = (): TriggeredOffer[] =>
  giftsOf(A.TriggerGifts)
    .map(gift => {
      const [, , , seconds = 0, , model] = kindOf(A.TriggerGifts, gift) ?? [];
      const figure = gift.triggerType === T.HeroUpStar ? gift.triggerKey : model || HOSTESS;
      return offerOf(A.TriggerGifts, gift, (gift.triggerDt ?? 0) + seconds, figure);
    })
    .filter(({ buyDt, endDt }) => !buyDt && endDt > serverTime())
    .sort((a, b) => (a.triggerDt ?? 0) - (b.triggerDt ?? 0));

/** Gifts of heroes, the last one first. They stay until their activity ends, bought or not. */
export function ofHeroes(): TriggeredOffer[] {
  const { content, endDt } = recordOf<GiftsActivity>(A.BasicHeroGifts) ?? { endDt: 0 };
  if (endDt <= serverTime()) return [];
  return giftsOf(A.BasicHeroGifts)
    .map(gift => offerOf(A.BasicHeroGifts, gift, endDt, gift.triggerKey ?? content?.[3]))
    .reverse();
}

/** After a new list of activities their states are still on their way. */
export const areOffersKnown = (): boolean =>
  [A.TriggerGifts, A.BasicHeroGifts].map(recordOf).every(record => !record || record.data);

export const triggeredOffers = (): TriggeredOffer[] => [...ofHeroes(), ...triggered()];
