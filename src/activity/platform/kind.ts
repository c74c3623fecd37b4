/*
 * Lists the platform's activities as entries that tie codes to a view and to rules on when they
 * are offered. Two entries choose their view by a getter, from whether this is a mini-game and,
 * for one of them, from the configured type of view. Where an entry spreads operate, its own rules
 * stand after it, so that they win over any of the same name.
 */
import { isXYX, Utils } from '../../app/Utils.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { SWITCH } from '../../data/enums/SWITCH.ts';
import { never, operate, type Kinds } from '../ActivityKind.ts';
import { instancesOf } from '../codes.ts';
import { Activity194, type CertificationActivity } from './Activity194.ts';
import { Activity210 } from './Activity210.ts';
import { ActivityExchangeCode } from './ActivityExchangeCode.ts';
import { ActivityShouCangYouLiView } from './ActivityShouCangYouLiView.ts';
import { ActivityGZGZHView, ActivityGZGZHView2 } from './followViews.ts';
import { Activity208, Activity209 } from './platformGifts.ts';
import { ActivitySDKGZHView, ActivitySDKSMRZView, ActivitySDKWDXZView } from './sdkViews.ts';

/**
 * Number lets the text '2' count as well; with nothing configured the result isn't 2, and the
 * picture is shown.
 */
const isInWords = () => Number(Utils.SDKMgr.getPerformConfig(SWITCH.GZGZH_VIEW_TYPE)) === 2;

export const platform: Kinds = [
  { codes: [A.ExchangeCode], View: ActivityExchangeCode },
  {
    codes: [A.CertificationReward],
    View: Activity194,
    ...operate,
    hasOffer: ({ data }: CertificationActivity) => !data.isTargeted,
  },
  { codes: [A.GameHallGift], View: Activity208, ...operate, checkNotice: never },
  { codes: [A.BlueDiamondGift], View: Activity209, ...operate, checkNotice: never },
  { codes: instancesOf('RedBag'), View: Activity210, ...operate, checkNotice: never },
  { codes: [A.ShiMingRenZheng], View: ActivitySDKSMRZView, isOpen: never },
  { codes: [A.WeiDuanXiaZai], View: ActivitySDKWDXZView, isOpen: never },
  // Mini-games have screens of their own: which it is, is known once the configuration is there.
  {
    codes: [A.ShouCangYouLi],
    // Worked out at each read; a plain property would be fixed when the module loads.
    get View() {
      return isXYX() ? ActivityGZGZHView : ActivityShouCangYouLiView;
    },
    isOpen: never,
  },
  {
    codes: [A.GuanZhuGongZhongHao],
    get View() {
      if (!isXYX()) return ActivitySDKGZHView;
      return isInWords() ? ActivityGZGZHView2 : ActivityGZGZHView;
    },
    isOpen: never,
  },
];
