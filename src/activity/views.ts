import type { BaseView } from '../app/BaseView.ts';
import { isXYX, Utils } from '../app/Utils.ts';
import { EActivityType } from '../data/enums/EActivityType.ts';
import { SWITCH } from '../data/enums/SWITCH.ts';
import { instancesOf } from './codes.ts';
import { Activity223 } from './newYear/Activity223.ts';
import { Activity224 } from './newYear/Activity224.ts';
import { Activity177 } from './rankings/Activity177.ts';
import { ActivityNewZoneConsumeRank1View } from './rankings/ActivityNewZoneConsumeRank1View.ts';
import { ActivityDragonBoatGrade } from './race/ActivityDragonBoatGrade.ts';
import { ActivityEatingZongZi } from './race/ActivityEatingZongZi.ts';
import { ActivityCommonShopSpecialItem } from './shows/ActivityCommonShopSpecialItem.ts';
import { Activity1188 } from './quiz/ActivitySFQuora.ts';
import { Activity184, Activity1184 } from './quiz/daily.ts';
import { Activity186, Activity1186 } from './quiz/timed.ts';
import { Activity194 } from './platform/Activity194.ts';
import { Activity210 } from './platform/Activity210.ts';
import { ActivityExchangeCode } from './platform/ActivityExchangeCode.ts';
import { ActivityShouCangYouLiView } from './platform/ActivityShouCangYouLiView.ts';
import { ActivityGZGZHView, ActivityGZGZHView2 } from './platform/followViews.ts';
import { Activity208, Activity209 } from './platform/platformGifts.ts';
import { ActivitySDKGZHView, ActivitySDKSMRZView, ActivitySDKWDXZView } from './platform/sdkViews.ts';
import { VIPPrivilegeView } from './qqzone/VIPPrivilegeView.ts';
import { ActivityFriendShare } from './sharing/ActivityFriendShare.ts';
import { ActivityInviteCode } from './sharing/ActivityInviteCode.ts';
import { ActivityWeChatShareCommonPanel } from './sharing/ActivityWeChatShareCommonPanel.ts';
import { ActivityHeroRollBackView } from './shows/ActivityHeroRollBackView.ts';
import { ActivityDrawCardRatioImprove } from './shows/ActivityDrawCardRatioImprove.ts';
import { ActivityNewHeroShow } from './shows/ActivityNewHeroShow.ts';
import { ActivityTodayShowPanel } from './shows/ActivityTodayShowPanel.ts';
import { Activity228 } from './spring/Activity228.ts';
import { Activity229 } from './spring/Activity229.ts';
import { Activity232 } from './spring/Activity232.ts';
import { Activity234 } from './spring/Activity234.ts';
import { ActivityChangeEqui } from './suits/ActivityChangeEqui.ts';
import { ActivityProfessionSuitView } from './suits/ActivityProfessionSuitView.ts';

const A = EActivityType;

type Views = readonly (readonly [View: new () => BaseView, codes: readonly number[], pack?: string])[];

/**
 * Which screen shows an activity, and the group of resources that it needs, if any. An activity without a screen can
 * run, but can't be opened.
 */
export const views: Views = [
  [ActivityHeroRollBackView, [A.HeroRollback]],
  [ActivityChangeEqui, [A.ProfessionSuitReplacement]],
  [ActivityProfessionSuitView, instancesOf('ProfessionSuit')],
  [
    ActivityDrawCardRatioImprove,
    [...instancesOf('DrawCardRatioImprove'), ...instancesOf('DermaJump'), A.WchessShow],
  ],
  [ActivityNewHeroShow, [A.NewHeroShow]],
  [ActivityTodayShowPanel, [A.TodayActivity]],
  [Activity184, [A.Quora]],
  [Activity1184, [A.Quora1]],
  [Activity186, [A.NewZoneQuora]],
  [Activity1186, [A.NewZoneQuora1]],
  [Activity1188, [A.QuoraNumTask1]],
  [ActivityFriendShare, [A.FriendShare]],
  [ActivityInviteCode, [A.InvitationCode]],
  [ActivityWeChatShareCommonPanel, [A.WeChatShare]],
  [ActivityExchangeCode, [A.ExchangeCode]],
  [Activity194, [A.CertificationReward]],
  [Activity208, [A.GameHallGift]],
  [Activity209, [A.BlueDiamondGift]],
  [Activity210, instancesOf('RedBag')],
  [ActivitySDKSMRZView, [A.ShiMingRenZheng]],
  [ActivitySDKWDXZView, [A.WeiDuanXiaZai]],
  [VIPPrivilegeView, [A.QQZoneVipGift]],
  [Activity177, [A.WorldRechargeRank]],
  [Activity223, [A.NewYear2020Rank]],
  [Activity224, [A.NewYear2020]],
  [Activity228, [A.SF2020SnowyCottage]],
  [Activity229, [A.SF2020JuBaoPen]],
  [Activity232, [A.SF2020GuaJi]],
  [Activity234, [A.SF2020]],
  [ActivityNewZoneConsumeRank1View, [A.NewZoneConsumeRank1, A.TopFarmMoneyRank]],
  [ActivityDragonBoatGrade, [A.DragonBoatGrade]],
  [ActivityEatingZongZi, [A.EatingZongZi]],
  [ActivityCommonShopSpecialItem, instancesOf('CommonShopSpecialItem')],
];

/** These differ between mini-games and pages: they are known once the configuration is there. */
export function channelViews(): Views {
  const inWords = Number(Utils.SDKMgr.getPerformConfig(SWITCH.GZGZH_VIEW_TYPE)) === 2;
  return isXYX()
    ? [
        [ActivityGZGZHView, [A.ShouCangYouLi]],
        [inWords ? ActivityGZGZHView2 : ActivityGZGZHView, [A.GuanZhuGongZhongHao]],
      ]
    : [
        [ActivityShouCangYouLiView, [A.ShouCangYouLi]],
        [ActivitySDKGZHView, [A.GuanZhuGongZhongHao]],
      ];
}
