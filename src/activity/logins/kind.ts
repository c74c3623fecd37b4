import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { claim, type Kinds } from '../ActivityKind.ts';
import { instancesOf } from '../codes.ts';
import { hasTarget } from '../lists/targets.ts';
import { ActivityDailyLogin, ActivityDailyLoginWeal } from './logins.ts';

export const logins: Kinds = [
  {
    codes: [A.DailyLogin],
    View: ActivityDailyLogin,
    protoName: 'GetDailyLoginInfo',
    getRewardName: 'DailyLogin',
    checkNotice: hasTarget,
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
