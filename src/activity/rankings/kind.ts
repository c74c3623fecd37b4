import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { claim, never, operate, type Kinds } from '../ActivityKind.ts';
import { Activity177 } from './Activity177.ts';
import { ActivityNewZoneConsumeRank1View } from './ActivityNewZoneConsumeRank1View.ts';

export const rankings: Kinds = [
  { codes: [A.WorldRechargeRank], View: Activity177, ...operate, checkNotice: never },
  { codes: [A.NewZoneConsumeRank1, A.TopFarmMoneyRank], View: ActivityNewZoneConsumeRank1View },
  // While it runs, the task of spending diamonds leads to its leaderboard.
  { codes: [A.ZoneConsumeRank], ...claim },
];
