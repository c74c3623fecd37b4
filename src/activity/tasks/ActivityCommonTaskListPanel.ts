import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { ActivityCommonListItem, type ActivityRow } from '../base/ActivityCommonListItem.ts';
import { titleImage } from '../base/ActivityCommonListView.ts';
import { ActivityCommonPanel } from '../base/screens.ts';
import { taskOffers } from './taskOffers.ts';
import { PACK, rulesOf } from './taskRows.ts';

/** Goals of events say in their upper digits what is counted, some in more of them than others. */
function keyOf(taskType: number, target: number): number {
  const pack = [10 * PACK, PACK].find(size => target > size);
  return pack ? target - (target % pack) : taskType;
}

/** The tasks of an event, as a pop-up over its screen. */
export class ActivityCommonTaskListPanel extends skinned('ActivityTaskPanelSkin', ActivityCommonPanel) {
  protected override childrenCreated(): void {
    super.childrenCreated();
    this.rootPanel.title = '任务';
    this.rootPanel.onCloseCB = () => this.hide();
    this.list_items.itemRenderer = ActivityCommonListItem;
  }

  override draw(activity: ActivityVO): void {
    const [title] = readCell<string[]>(Config.activityConfigs()[this.code]?.des_title);
    if (title) this.rootPanel.title = title;
    this.img_top.source = titleImage(this.code);
    this.list_items.dataProvider = this.getDataList(activity);
  }

  protected getDataList(activity: ActivityVO): ActivityRow[] {
    const { code } = this;
    const go = (jump: number) => {
      if (jump > MODULE.Activity) GameMVC.activityMed.showViewByCode(jump % MODULE.Activity);
      else MainJumpConfig.jumpTo(jump);
      this.hide();
    };
    const rules = { ...rulesOf(activity), keyOf };
    return taskOffers(activity, { rules, claim: id => void this.getReward({ code, id }), go }).offers;
  }
}
