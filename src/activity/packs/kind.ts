import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { claim, never, operate, state, type Kinds } from '../ActivityKind.ts';
import { instancesOf } from '../codes.ts';
import { discounts } from '../lists/packs.ts';
import { hasAvailable } from '../rows.ts';
import { ends } from '../times.ts';
import { Activity174, nextPack } from './Activity174.ts';
import { Activity179 } from './Activity179.ts';
import { ActivityDailyLuxuryGifts } from './ActivityDailyLuxuryGifts.ts';
import { ActivityDiamondGifts } from './ActivityDiamondGifts.ts';
import { ActivityNewZoneGroupPurchase } from './ActivityNewZoneGroupPurchase.ts';
import { ActivityOneYuanGifts, hasPackOfDay } from './ActivityOneYuanGifts.ts';
import { ActivityOtherDiamondGifts } from './ActivityOtherDiamondGifts.ts';
import { ActivityWishGifts } from './ActivityWishGifts.ts';
import { dueDays } from './diary.ts';
import { ActivityAwakenGiftBag, ActivityThirdDiamondGifts } from './grids.ts';
import { canBuyTogether } from './groupPurchase.ts';
import { hasFreeLevelGift, hasLevelPacks, hasPack, packLevels } from './levelPacks.ts';
import { hasLuxury, hasLuxuryLeft } from './luxury.ts';
import { wishRewards } from './wishes.ts';

const forDiamonds = {
  protoName: 'GetExchangeGiftsInfo',
  getRewardName: 'BuyExchangeGifts',
  checkNotice: never,
  cycle: true,
} as const;

export const packs: Kinds = [
  {
    codes: [...instancesOf('DiamondGifts'), A.SecondDiamondGifts],
    View: ActivityDiamondGifts,
    ...forDiamonds,
  },
  { codes: instancesOf('ThirdDiamondGifts'), View: ActivityThirdDiamondGifts, ...forDiamonds },
  { codes: [A.AwakenGiftBag], View: ActivityAwakenGiftBag, ...discounts },
  {
    codes: [A.OneYuanGifts, A.OneYuanGifts2, A.SixtyEightYuanGifts, A.NewOneYuanGifts],
    View: ActivityOneYuanGifts,
    ...claim,
    hasOffer: hasPackOfDay,
  },
  {
    codes: instancesOf('DailyLuxuryGifts'),
    View: ActivityDailyLuxuryGifts,
    protoName: 'GetDailyLuxuryGiftsInfo',
    getRewardName: 'BuyFreeDailyLuxuryGifts',
    checkNotice: hasLuxury,
    hasOffer: hasLuxuryLeft,
    formatString: '%s累充礼包',
    getEndDt: ends.today,
  },
  {
    codes: [A.SecondDailyGifts],
    View: Activity174,
    ...operate,
    checkNotice: never,
    hasOffer: nextPack,
    getEndDt: ends.day,
  },
  {
    codes: [A.OtherDiamondGifts],
    View: ActivityOtherDiamondGifts,
    ...operate,
    checkNotice: activity => dueDays(activity).length,
  },
  {
    codes: instancesOf('WishGifts'),
    View: ActivityWishGifts,
    ...operate,
    checkNotice: activity => hasAvailable(wishRewards(activity)),
  },
  {
    codes: [A.SecondLevelReward],
    View: Activity179,
    ...operate,
    checkNotice: activity => packLevels(activity).some(hasPack),
    isOpen: hasLevelPacks,
  },
  { codes: [A.ThirdLevelReward2], ...operate, checkNotice: hasFreeLevelGift },
  {
    codes: [A.NewZoneGroupPurchase],
    View: ActivityNewZoneGroupPurchase,
    ...state,
    getRewardName: 'NewZoneGroupPurchasePurchase',
    checkNotice: canBuyTogether,
  },
];
