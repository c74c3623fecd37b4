/*
 * Lists the rows that collectionRows builds from the conditions, in byStatus order. A row of an
 * unknown kind has no goal, so it stays in the list with an empty title and no progress to show.
 */
import { byStatus, type ActivityRow } from '../base/ActivityCommonListItem.ts';
import { ActivityCommonListView } from '../base/ActivityCommonListView.ts';
import { collectionRows, type CollectionActivity } from './collections.ts';

/** Own heroes or things, take a reward. */
export class ActivityCollectHeroView extends ActivityCommonListView<CollectionActivity> {
  protected override getDataList(activity: CollectionActivity): ActivityRow[] {
    return collectionRows(activity)
      .map(({ id, goal, rewards, status }): ActivityRow => ({
        id,
        title: goal?.title ?? '',
        goal: goal && [goal.progress, goal.need],
        rewards,
        status,
        btnFunc: this.claimOf(status, { id }),
      }))
      .sort(byStatus);
  }
}
