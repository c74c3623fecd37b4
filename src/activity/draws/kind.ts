/*
 * Ties the draw activities to their views and to the rules for notices and for being open. Each
 * entry spreads shared behaviour first, so that a rule written after it takes precedence.
 */
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { claim, operate, type Kinds } from '../ActivityKind.ts';
import { canPay } from '../base/costs.ts';
import { instancesOf } from '../codes.ts';
import { isListed } from '../rows.ts';
import { Activity162 } from './Activity162.ts';
import { ActivityGashaponView, type SummonActivity } from './ActivityGashaponView.ts';
import { ActivityOneChoice, dayOf, type PrayerActivity } from './ActivityOneChoice.ts';

/**
 * Open while today has a row whose key is not yet among the targeted ones; past the last day, or
 * without data, it is closed.
 */
function canChoose(activity: PrayerActivity | undefined): boolean {
  const today = activity?.data && dayOf(activity);
  return Boolean(today) && !isListed(activity!.data.targeted, today![0]);
}

export const draws: Kinds = [
  {
    codes: instancesOf('ActivityGashapon'),
    View: ActivityGashaponView,
    ...claim,
    // The notice depends on the single price alone.
    checkNotice: ({ content }: SummonActivity) => canPay(content[0]),
  },
  { codes: instancesOf('WishTree'), View: Activity162, ...operate },
  { codes: [EActivityType.OneChoice], View: ActivityOneChoice, ...operate, isOpen: canChoose },
];
