/*
 * Shows login rewards in two views over the same targetRows: one a panel with a title image by
 * cycle, the other a common list with progress. In both, the row's id is the number needed, while
 * the claim sends the id from the content.
 */
import { tell } from '../../app/tell.ts';
import { byStatus, type ActivityRow } from '../base/ActivityCommonListItem.ts';
import { ActivityCommonListView } from '../base/ActivityCommonListView.ts';
import { titleImage } from '../base/byCode.ts';
import { ActivityListPanel } from '../base/ActivityListPanel.ts';
import { targetRows, type TargetActivity } from '../lists/targets.ts';

/** Rewards for the days on which the player came, since the server opened. */
export class ActivityDailyLogin extends ActivityListPanel<TargetActivity> {
  override draw(activity: TargetActivity): void {
    super.draw(activity);
    // After the first cycle it looks different.
    this.img_top.source = titleImage(this.code, Number((activity.data.curCycle ?? 1) > 1));
  }

  /**
   * The day in the title is the content's id, not `need`.
   */
  protected getDataList(activity: TargetActivity): ActivityRow[] {
    return targetRows(activity)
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
export class ActivityDailyLoginWeal extends ActivityCommonListView<TargetActivity> {
  /**
   * This view serves several codes, so the claim names the code too.
   */
  protected override getDataList(activity: TargetActivity): ActivityRow[] {
    const { code } = this;
    const rows = targetRows(activity);
    // Without rows the player gets a message and an empty list.
    if (!rows.length) tell('找不到配置');
    return rows
      .map(({ id, need, progress, rewards, status }): ActivityRow => ({
        id: need,
        title: `连续登录${need}天`,
        goal: [progress, need],
        rewards,
        status,
        btnFunc: this.claimOf(status, { code, id }),
      }))
      .sort(byStatus);
  }
}
