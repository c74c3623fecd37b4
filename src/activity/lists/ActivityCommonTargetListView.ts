/*
 * Lists the targets of the current round. targetRows judges the rows, currentRound picks those to
 * show, and the view counts titles and progress from that round's `from`.
 */
import { format } from '../../engine/json.ts';
import { ActivityConfig } from '../ActivityConfig.ts';
import { byStatus, type ActivityRow } from '../base/ActivityCommonListItem.ts';
import { ActivityCommonListView } from '../base/ActivityCommonListView.ts';
import { currentRound, roundsOf } from '../base/rounds.ts';
import { targetRows, type TargetActivity } from './targets.ts';

/** Reach a number, take a reward. */
export class ActivityCommonTargetListView extends ActivityCommonListView<TargetActivity> {
  protected override getDataList(activity: TargetActivity): ActivityRow[] {
    const { code } = this;
    const { formatString = '' } = ActivityConfig.Config[code]!;
    const rounds = roundsOf(code);
    const { rows, from, completed } = currentRound(
      targetRows(activity),
      rounds,
      activity.data.targeted?.length ?? 0,
    );
    this.showRounds(completed, rounds);
    // Both numbers lose `from`: with `from` 100, a row that needs 150 at progress 120 shows 20 of
    // 50, while its status still rests on the full numbers.
    return rows
      .map(({ id, need, progress, rewards, status }): ActivityRow => ({
        id,
        title: format(formatString, [need - from]),
        goal: [progress - from, need - from],
        rewards,
        status,
        btnFunc: this.claimOf(status, { id, code }),
      }))
      .sort(byStatus);
  }
}
