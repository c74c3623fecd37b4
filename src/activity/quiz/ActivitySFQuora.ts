import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import type { Group } from '../../engine/display/Group.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { closeEnded } from '../base/screens.ts';
import { ActivityCommonTaskView } from '../tasks/ActivityCommonTaskView.ts';

const tabs = [
  ['每日答题', A.Quora1],
  ['定时答题', A.NewZoneQuora1],
  ['答题好礼', A.QuoraNumTask1],
] as const;

/** The activities that stand in the hub, in the order of its tabs. */
export const hubCodes: readonly number[] = tabs.map(([, code]) => code);

/** All quizzes of an event, and what right answers earn. */
export class ActivitySFQuora extends skinned('ActivitySFQuora', BasePanel)<{ index?: number } | undefined> {
  curIndex = -1;

  protected override childrenCreated(): void {
    this.tabbar.dataProvider = tabs.map(([name]) => name);
    this.tabbar.onItemTap((_name, index) => this.updateView({ index }));
    for (const [index, code] of hubCodes.entries())
      NoticeManager.addNoticeListenerAtParent(NT.ALL_ACTIVITY[code], this.gp_notice, this, {
        percentX: (index + 0.94) / tabs.length,
        percentY: 0,
      });
  }

  override updateView({ index = Math.max(0, this.curIndex) }: { index?: number } = {}): void {
    super.updateView();
    if (index === this.curIndex) return;
    this.curIndex = index;
    this.tabbar.selectedIndex = index;
    this.#hideScreens();
    const code = hubCodes[index]!;
    GameMVC.activityMed.showView(code, { code });
  }

  /** What stands in it ends with it. */
  override perClose(): void {
    this.#hideScreens();
  }

  #hideScreens(): void {
    for (const code of hubCodes) GameMVC.activityMed.hideViewByCode(code);
  }
}

/** Right answers, wherever they were given. */
export class Activity1188 extends skinned('Activity1188Skin', ActivityCommonTaskView) {
  override getParentView(): Group | undefined {
    return GameMVC.activityMed.quizHub?.gp_content;
  }

  override expire(): void {
    closeEnded(GameMVC.activityMed.quizHub);
  }
}
