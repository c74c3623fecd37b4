import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { SWITCH } from '../../data/enums/SWITCH.ts';
import { operate, type Kinds } from '../ActivityKind.ts';
import { ends } from '../times.ts';
import { Activity175 } from './Activity175.ts';
import { ActivityShop } from './ActivityShop.ts';
import { ActivitySignIn, type SignInActivity } from './ActivitySignIn.ts';
import { ActivityVipGift } from './ActivityVipGift.ts';
import { welfareNotices } from './vipWelfare.ts';

export const welfare: Kinds = [
  {
    codes: [A.SignIn],
    View: ActivitySignIn,
    protoName: 'GetSignInInfo',
    getRewardName: 'SignIn',
    checkNotice: ({ data }: SignInActivity) => !data.count,
    getEndDt: ends.list,
  },
  {
    codes: [A.VipWelfare],
    View: Activity175,
    ...operate,
    checkNotice: activity => welfareNotices(activity).includes(true),
  },
  {
    codes: [A.VipLevelGift],
    View: ActivityVipGift,
    checkNotice: () => GameMVC.rechargePy.checkVipGiftNotice(),
    isOpen: activity => activity && !Utils.SDKMgr.getPerformConfig(SWITCH.PHP),
  },
  {
    codes: [A.ActivityShop],
    View: ActivityShop,
    protoName: 'GetActivityShopInfo',
    getRewardName: 'PurchaseCommodity',
  },
];
