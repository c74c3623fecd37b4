/*
 * Lists, for the amount whose tab is selected, the rewards for recharging it on several days. Tabs
 * and rows both come from the same list of grades, so the selected index points to the right
 * amount as long as both keep its order.
 */
import { tell } from '../../app/tell.ts';
import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import { byStatus, type ActivityRow } from '../base/ActivityCommonListItem.ts';
import { ActivityTabbedListView } from '../base/ActivityTabbedListView.ts';
import { goRecharge, moneyText } from '../money.ts';
import { gradeRows, gradesOf, hasGradeReward, type GradeActivity } from './consecutive.ts';

/** Recharge the same amount on several days: each amount has its tab. */
export class ActivitySecondContinueRechargeReward extends ActivityTabbedListView<GradeActivity> {
  protected override getTabs(activity: GradeActivity) {
    return gradesOf(activity).map(grade => ({
      label: moneyText(grade),
      isDue: hasGradeReward(activity, grade),
    }));
  }

  protected override getDataList(activity: GradeActivity): ActivityRow[] {
    const { code } = this;
    // Without a grade at that index, 0 is looked up instead.
    return gradeRows(activity, gradesOf(activity)[this.selectIndex] ?? 0)
      .map(({ id, days, reached, rewards, status }): ActivityRow => {
        const isLocked = status === S.UNAVAILABLE;
        // A locked row gets no progress, and its tap only tells that it is locked. Otherwise two
        // days of three give the goal [2, 3], and the status decides between recharging and
        // claiming.
        const refuse = isLocked ? () => tell('未解锁') : undefined;
        return {
          id,
          title: `连续充值${days}天可领取`,
          tips: isLocked ? '未解锁' : '',
          goal: isLocked ? undefined : [reached, days],
          rewards,
          status,
          btnFunc: status === S.GO_RECHARGE ? goRecharge : (refuse ?? this.claimOf(status, { id, code })),
        };
      })
      .sort(byStatus);
  }
}
