/*
 * Ties the recharge activities to their views, the names of their messages and the checks that
 * decide on notices and offers. Entries are plain data: activities with the same kind of content
 * share a set such as amounts or claim by spreading it, and add what is their own.
 */
import { pageParams } from '../../net/pageParams.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { claim, operate, type Kinds } from '../ActivityKind.ts';
import { instancesOf } from '../codes.ts';
import { hasAvailable, hasLeft } from '../rows.ts';
import { ActivityContinueRechargeReward } from './ActivityContinueRechargeReward.ts';
import { ActivityDiamondRebateView } from './ActivityDiamondRebateView.ts';
import { ActivityFifthOpenServerRecharge } from './ActivityFifthOpenServerRecharge.ts';
import { ActivityFirstRechargeView } from './ActivityFirstRechargeView.ts';
import { ActivitySecondContinueRechargeReward } from './ActivitySecondContinueRechargeReward.ts';
import { ActivitySecondOpenServerRecharge } from './ActivitySecondOpenServerRecharge.ts';
import { ActivitySeventhOpenServerRecharge } from './ActivitySeventhOpenServerRecharge.ts';
import { ActivitySingleRecharge } from './ActivitySingleRecharge.ts';
import { amountRows, amounts, singleRows } from './amounts.ts';
import { hasConsecutiveReward, hasGradedReward } from './consecutive.ts';
import { hasFirstRechargeLeft, hasFirstRechargeReward } from './firstRecharge.ts';

/** Only who comes from the platform as its VIP. */
function isPlatformVip(): boolean {
  const { channel, QQVipLevel } = pageParams();
  // Number turns a missing level into NaN, which is not above 0, so the answer is then false.
  return channel === 'QQVip' && Number(QQVipLevel) > 0;
}

/**
 * What is written after a spread wins over an entry of the same name in it, so checkNotice must
 * stay below ...claim.
 */
export const recharge: Kinds = [
  {
    codes: [A.FirstRecharge1],
    View: ActivityFirstRechargeView,
    protoName: 'GetFirstRechargeInfo',
    getRewardName: 'GetFirstRechargeReward',
    checkNotice: hasFirstRechargeReward,
    hasOffer: hasFirstRechargeLeft,
  },
  {
    codes: [A.SingleRecharge],
    View: ActivitySingleRecharge,
    protoName: 'GetSingleRechargeInfo',
    getRewardName: 'SingleRecharge',
    // hasAvailable takes rows and not an activity, so the rows are worked out anew at each check.
    checkNotice: activity => hasAvailable(singleRows(activity)),
  },
  {
    codes: instancesOf('ContinueRechargeReward'),
    View: ActivityContinueRechargeReward,
    ...claim,
    checkNotice: hasConsecutiveReward,
  },
  {
    codes: instancesOf('SecondContinueRechargeReward'),
    View: ActivitySecondContinueRechargeReward,
    ...claim,
    checkNotice: hasGradedReward,
  },
  {
    codes: [
      ...instancesOf('SecondOpenServerRecharge'),
      ...instancesOf('ThirdOpenServerRecharge'),
      ...instancesOf('FourthOpenServerRecharge'),
    ],
    View: ActivitySecondOpenServerRecharge,
    ...amounts,
  },
  {
    codes: [A.QqzoneOpenServerRecharge],
    View: ActivitySecondOpenServerRecharge,
    ...amounts,
    isOpen: isPlatformVip,
  },
  {
    codes: instancesOf('FifthOpenServerRecharge'),
    View: ActivityFifthOpenServerRecharge,
    ...amounts,
    // amountRows moves to a later stage once the earlier one is taken, so this turns false only
    // when the rows of all stages are taken, or when the cycle has none.
    hasOffer: activity => hasLeft(amountRows(activity)),
  },
  {
    codes: instancesOf('SeventhOpenServerRecharge'),
    View: ActivitySeventhOpenServerRecharge,
    ...amounts,
  },
  { codes: [A.DiamondRebate], View: ActivityDiamondRebateView, ...operate, needPullWhenOpen: true },
];
