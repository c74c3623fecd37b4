import { EActivityType } from '../../data/enums/EActivityType.ts';
import { claim, type Kinds } from '../ActivityKind.ts';
import { canPay } from '../base/costs.ts';
import { ActivityNewYearChallenge } from './ActivityNewYearChallenge.ts';
import { openingAt, sectionOf, type BossActivity } from './challenge.ts';

function canFight(activity: BossActivity): boolean {
  const section = sectionOf(activity);
  return section !== undefined && openingAt(activity).isOpen && canPay(section[1]);
}

export const boss: Kinds = [
  {
    codes: [EActivityType.NewYearChallenge],
    View: ActivityNewYearChallenge,
    ...claim,
    checkNotice: canFight,
  },
];
