import { Config } from '../../data/Config.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { byStatus, type ActivityRow } from '../base/ActivityCommonListItem.ts';
import { ActivityCommonListView } from '../base/ActivityCommonListView.ts';
import { moneyText } from '../money.ts';
import { singleRows } from './amounts.ts';

/** Recharge a size once, take its reward; other sizes every day. */
export class ActivitySingleRecharge extends ActivityCommonListView {
  protected override getDataList(activity: ActivityVO): ActivityRow[] {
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
