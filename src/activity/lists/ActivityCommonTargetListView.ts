import { format } from '../../engine/json.ts';
import { ActivityConfig } from '../ActivityConfig.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { byStatus, type ActivityRow } from '../base/ActivityCommonListItem.ts';
import { ActivityCommonListView } from '../base/ActivityCommonListView.ts';
import { currentRound, roundsOf } from '../base/rounds.ts';
import { targetRows } from './targets.ts';

/** Reach a number, take a reward. */
export class ActivityCommonTargetListView extends ActivityCommonListView {
  protected override getDataList(activity: ActivityVO): ActivityRow[] {
    const { code } = this;
    const entry = ActivityConfig.Config[code]!;
    const rounds = roundsOf(code);
    const { rows, from, completed } = currentRound(
      targetRows(activity, entry),
      rounds,
      activity.data.targeted?.length ?? 0,
    );
    this.showRounds(completed, rounds);
    return rows
      .map(({ id, need, progress, rewards, status }) => ({
        id,
        title: format(entry.formatString ?? '', [need - from]),
        tips: `${progress - from}/${need - from}`,
        rewards,
        status,
        btnFunc: this.claimOf(status, { id, code }),
      }))
      .sort(byStatus);
  }
}
