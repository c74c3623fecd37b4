import type { ActivityVO } from '../ActivityVO.ts';
import { byStatus, type ActivityRow } from '../base/ActivityCommonListItem.ts';
import { ActivityCommonListView } from '../base/ActivityCommonListView.ts';
import { collectionRows } from './collections.ts';

/** Own heroes or things, take a reward. */
export class ActivityCollectHeroView extends ActivityCommonListView {
  protected override getDataList(activity: ActivityVO): ActivityRow[] {
    return collectionRows(activity)
      .map(({ id, goal, rewards, status }) => ({
        id,
        title: goal?.title ?? '',
        tips: goal && `${goal.progress}/${goal.need}`,
        rewards,
        status,
        btnFunc: this.claimOf(status, { id }),
      }))
      .sort(byStatus);
  }
}
