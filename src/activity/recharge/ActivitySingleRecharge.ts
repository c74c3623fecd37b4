/*
 * Lists the rows of singleRows, each titled with the money of its goods, in the order of byStatus.
 */
import { Config } from '../../data/Config.ts';
import { byStatus, type ActivityRow } from '../base/ActivityCommonListItem.ts';
import { ActivityCommonListView } from '../base/ActivityCommonListView.ts';
import { moneyText } from '../money.ts';
import { singleRows, type SingleActivity } from './amounts.ts';

/** Recharge a size once, take its reward; other sizes every day. */
export class ActivitySingleRecharge extends ActivityCommonListView<SingleActivity> {
  protected override getDataList(activity: SingleActivity): ActivityRow[] {
    // Goods without a recharge entry are titled with 0 instead of failing. The sort works on the
    // fresh array from map.
    return singleRows(activity)
      .map(({ id, goods, rewards, status }) => ({
        id,
        title: `充值${moneyText(Config.getRechargeConfig()[goods]?.money ?? 0)}档次`,
        rewards,
        status,
        btnFunc: this.claimOf(status, { id }),
      }))
      .sort(byStatus);
  }
}
