import { tell } from '../../app/tell.ts';
import { ActivityConfig } from '../ActivityConfig.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { byStatus, type ActivityRow } from '../base/ActivityCommonListItem.ts';
import { ActivityCommonListView } from '../base/ActivityCommonListView.ts';
import { titleImage } from '../base/byCode.ts';
import { ActivityListPanel } from '../base/ActivityListPanel.ts';
import { targetRows } from '../lists/targets.ts';

/** Rewards for the days on which the player came, since the server opened. */
export class ActivityDailyLogin extends ActivityListPanel {
  override draw(activity: ActivityVO): void {
    super.draw(activity);
    // After the first cycle it looks different.
    this.img_top.source = titleImage(this.code, Number(activity.data.curCycle > 1));
  }

  protected getDataList(activity: ActivityVO): ActivityRow[] {
    return targetRows(activity, ActivityConfig.Config[this.code]!)
      .map(({ id, need, rewards, status }) => ({
        id: need,
        title: `开服第${id}天可领取`,
        rewards,
        status,
        btnFunc: this.claimOf(status, { id }),
      }))
      .sort(byStatus);
  }
}

/** Rewards for coming day after day. */
export class ActivityDailyLoginWeal extends ActivityCommonListView {
  protected override getDataList(activity: ActivityVO): ActivityRow[] {
    const { code } = this;
    const rows = targetRows(activity, ActivityConfig.Config[code]!);
    if (!rows.length) tell('找不到配置');
    return rows
      .map(({ id, need, progress, rewards, status }) => ({
        id: need,
        title: `连续登录${need}天`,
        tips: `${Math.min(progress, need)}/${need}`,
        rewards,
        status,
        btnFunc: this.claimOf(status, { code, id }),
      }))
      .sort(byStatus);
  }
}
