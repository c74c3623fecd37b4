import { EActivityType } from '../../data/enums/EActivityType.ts';
import { claim, type ActivityKind } from '../ActivityKind.ts';
import { canPay } from '../base/costs.ts';
import { ActivityNewYearChallenge } from './ActivityNewYearChallenge.ts';
import { openingAt, sectionOf, type BossActivity } from './challenge.ts';

export const newYearChallenge: ActivityKind<BossActivity> = {
  codes: [EActivityType.NewYearChallenge],
  View: ActivityNewYearChallenge,
  ...claim,
  checkNotice: activity => openingAt(activity).isOpen && canPay(sectionOf(activity)?.[1]),
};
