import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import type { ActivityRow } from '../base/ActivityCommonListItem.ts';
import { ActivityListPanel } from '../base/ActivityListPanel.ts';
import { taskOffers } from './taskOffers.ts';
import { PACK, rulesOf, type TaskActivity } from './taskRows.ts';

/** Goals of events say in their upper digits what is counted, some in more of them than others. */
function keyOf(taskType: number, target: number): number {
  const pack = [10 * PACK, PACK].find(size => target > size);
  return pack ? target - (target % pack) : taskType;
}

/** The tasks of an event. */
export class ActivityCommonTaskListPanel extends ActivityListPanel<TaskActivity> {
  protected getDataList(activity: TaskActivity): ActivityRow[] {
    const { code } = this;
    const go = (jump: number) => {
      if (jump > MODULE.Activity) GameMVC.activityMed.showIfOpen(jump % MODULE.Activity);
      else if (jump) MainJumpConfig.jumpTo(jump);
      this.hide();
    };
    const rules = { ...rulesOf(activity), keyOf };
    return taskOffers(activity, { rules, claim: id => void this.getReward({ code, id }), go }).offers;
  }
}
