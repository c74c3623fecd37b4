import { NoticeManager } from '../../app/NoticeManager.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { ActivityCommonListView } from './ActivityCommonListView.ts';

/** A list for each of several tabs. */
export class ActivityTabbedListView<Activity extends ActivityVO = ActivityVO> extends skinned(
  'ActivityTabbedListViewSkin',
  ActivityCommonListView,
)<Activity> {
  protected selectIndex = 0;

  protected override childrenCreated(): void {
    super.childrenCreated();
    this.tabbar.onItemTap((_tab, index) => {
      if (this.canSelect(index)) this.selectIndex = index;
      this.updateView();
    });
  }

  /** May refuse, and says why itself. */
  protected canSelect(_index: number): boolean {
    return true;
  }

  /** Names of the tabs, and which of them have something to take. */
  protected getTabs(_activity: Activity): { label: string; isDue: boolean }[] {
    return [];
  }

  override draw(activity: Activity): void {
    super.draw(activity);
    const tabs = this.getTabs(activity);
    this.tabbar.dataProvider = tabs.map(({ label }) => label);
    this.tabbar.selectedIndex = this.selectIndex;
    this.validateNow();
    for (const [index, { isDue }] of tabs.entries()) {
      const cell = this.tabbar.cellAt(index);
      NoticeManager.redp(cell, isDue, { x: (cell?.width ?? 0) - 18, y: -8 });
    }
  }
}
