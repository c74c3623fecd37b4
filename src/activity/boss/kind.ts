import { EActivityType } from '../../data/enums/EActivityType.ts';
import { claim, type Kinds } from '../ActivityKind.ts';
import { canPay } from '../base/costs.ts';
import { ActivityNewYearChallenge } from './ActivityNewYearChallenge.ts';
import { openingAt, sectionOf, type BossActivity } from './challenge.ts';

const canFight = (activity: BossActivity): boolean =>
  openingAt(activity).isOpen && canPay(sectionOf(activity)?.[1]);

export const boss: Kinds = [
  {
    codes: [EActivityType.NewYearChallenge],
    View: ActivityNewYearChallenge,
    ...claim,
    checkNotice: canFight,
  },
];
