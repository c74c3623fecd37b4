/*
 * Turns each recharge amount into a list row with progress and a fitting action, and sorts the
 * rows by status.
 */
import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import { byStatus, type ActivityRow } from '../base/ActivityCommonListItem.ts';
import { ActivityCommonListView } from '../base/ActivityCommonListView.ts';
import { goRecharge } from '../money.ts';
import { amountRows, amountTitle, type AmountActivity } from './amounts.ts';

/** Recharge an amount, take its reward. */
export class ActivitySecondOpenServerRecharge extends ActivityCommonListView<AmountActivity> {
  protected override getDataList(activity: AmountActivity): ActivityRow[] {
    const { code } = this;
    // The row's id is the amount, while the claim sends the id from the content. A target of 0
    // gets no progress, and an amount not yet known counts as 0.
    return amountRows(activity)
      .map(({ id, target, rewards, status }): ActivityRow => ({
        id: target,
        title: amountTitle(code, target),
        goal: target ? [activity.data.amount ?? 0, target] : undefined,
        rewards,
        status,
        btnFunc: status === S.GO_RECHARGE ? goRecharge : this.claimOf(status, { id, code }),
      }))
      .sort(byStatus);
  }
}
