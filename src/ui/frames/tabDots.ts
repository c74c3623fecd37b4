import type { BaseView } from '../../app/BaseView.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import type { TabBar } from '../../engine/ui/TabBar.ts';

/** The upper right corner of a segment. */
const CORNER = { percentX: 0.92, percentY: -0.08 };

/** Red dots on the tabs of a screen, in the order of the tabs. */
export function dotTabs(screen: BaseView, tabs: TabBar, ids: readonly (number | undefined)[]): void {
  screen.validateNow();
  for (const [index, tab] of tabs.shownCells.entries())
    if (ids[index]) NoticeManager.addNoticeListenerAtParent(ids[index], tab, screen, CORNER);
}
