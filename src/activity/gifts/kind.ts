import { notify } from '../../app/AppFacade.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import type { activity } from '../../gen/messages.ts';
import { claim, never, operate, state, type Kinds } from '../ActivityKind.ts';
import { ends } from '../times.ts';
import { ActivityPushGiftBag } from './ActivityPushGiftBag.ts';
import { ActivityTimerLuckyMoney } from './ActivityTimerLuckyMoney.ts';
import { ActivityTriggerGiftsView } from './ActivityTriggerGiftsView.ts';
import { ActivityVipPreferentialGift } from './ActivityVipPreferentialGift.ts';
import { hasGiftBag } from './giftBag.ts';
import { ofHeroes, triggered } from './triggered.ts';
import { hasPacketLeft, redPacketNow, type PacketActivity } from './redPacket.ts';
import { canBuyVipOffer, vipOffer } from './vipOffer.ts';

const panel = { View: ActivityTriggerGiftsView, checkNotice: never, formatString: '%s礼包' } as const;

function offerAnew(push: activity.CommonActivityInfoP): void {
  GameMVC.activityPy.updateData_View_Reward(A.BasicHeroGifts, push);
  notify(CN.ACTIVITY_BASIC_HERO_GIFG_UPDATE);
}

export const gifts: Kinds = [
  { codes: [A.TriggerGifts], ...panel, protoName: 'GetTriggerGiftsInfo', hasOffer: () => triggered().length },
  { codes: [A.BasicHeroGifts], ...panel, ...state, applyPush: offerAnew, hasOffer: () => ofHeroes().length },
  { codes: [A.PushGiftBag], View: ActivityPushGiftBag, ...claim, getEndDt: ends.day, hasOffer: hasGiftBag },
  {
    codes: [A.VipPreferentialGift],
    View: ActivityVipPreferentialGift,
    ...operate,
    checkNotice: canBuyVipOffer,
    hasOffer: activity => vipOffer(activity).next,
  },
  {
    codes: [A.TimerLuckyMoney],
    View: ActivityTimerLuckyMoney,
    ...claim,
    checkNotice: (activity: PacketActivity) => redPacketNow(activity) === 'ready',
    hasOffer: hasPacketLeft,
  },
  { codes: [A.TimerLuckyMoney1], ...claim, checkNotice: never },
];
