/*
 * Describes the two kinds of login rewards. Both borrow the rows and the notice check of the
 * target lists, and only the first also tells through hasLeft whether it has something to offer.
 */
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { claim, type Kinds } from '../ActivityKind.ts';
import { instancesOf } from '../codes.ts';
import { hasTarget, targetRows } from '../lists/targets.ts';
import { hasLeft } from '../rows.ts';
import { ActivityDailyLogin, ActivityDailyLoginWeal } from './logins.ts';

export const logins: Kinds = [
  {
    codes: [A.DailyLogin],
    View: ActivityDailyLogin,
    protoName: 'GetDailyLoginInfo',
    getRewardName: 'DailyLogin',
    checkNotice: hasTarget,
    hasOffer: activity => hasLeft(targetRows(activity)),
    cycle: true,
  },
  {
    codes: instancesOf('DailyLoginWeal'),
    View: ActivityDailyLoginWeal,
    ...claim,
    checkNotice: hasTarget,
    cycle: true,
  },
];
