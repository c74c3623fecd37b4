/*
 * Lists the rewards of levelRows in byStatus order. The progress is the player's level, which
 * lives outside the activity's data, so the view also redraws through followAmounts instead of
 * waiting for new activity data.
 */
import { format } from '../../engine/json.ts';
import { followAmounts } from '../../ui/money/amounts.ts';
import { ActivityConfig } from '../ActivityConfig.ts';
import { byStatus, type ActivityRow } from '../base/ActivityCommonListItem.ts';
import { ActivityCommonListView } from '../base/ActivityCommonListView.ts';
import { levelRows, type LevelActivity } from './levels.ts';

/** Grow up, take a reward. */
export class ActivityLevelReward extends ActivityCommonListView<LevelActivity> {
  protected override childrenCreated(): void {
    super.childrenCreated();
    followAmounts(this, () => this.redraw());
  }

  protected override getDataList(activity: LevelActivity): ActivityRow[] {
    const { formatString = '' } = ActivityConfig.Config[this.code]!;
    // The id is only the place in the content, from 1 on, given before the sort; the claim names
    // the level itself.
    return levelRows(activity)
      .map(({ level, progress, rewards, status }, index): ActivityRow => ({
        id: index + 1,
        title: format(formatString, [level]),
        goal: [progress, level],
        rewards,
        status,
        btnFunc: this.claimOf(status, { targetLevel: level }),
      }))
      .sort(byStatus);
  }
}
