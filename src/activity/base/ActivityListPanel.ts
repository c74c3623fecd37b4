import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { followAmounts } from '../../ui/money/amounts.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { ActivityCommonListItem, showOffers, type ActivityRow } from './ActivityCommonListItem.ts';
import { titleImage } from './byCode.ts';
import { ActivityCommonPanel } from './screens.ts';

/** The offers of an event, as a pop-up over its screen. */
export abstract class ActivityListPanel<Activity extends ActivityVO = ActivityVO> extends skinned(
  'ActivityListPanelSkin',
  ActivityCommonPanel,
)<Activity> {
  protected readonly renderer: new () => ItemRenderer = ActivityCommonListItem;

  protected abstract getDataList(activity: Activity): ActivityRow[];

  protected override childrenCreated(): void {
    followAmounts(this, () => this.redraw());
    this.list_items.itemRenderer = this.renderer;
  }

  override draw(activity: Activity): void {
    this.rootPanel.title = readCell(Config.activityConfigs()[this.code]?.des_title)[0] ?? '';
    this.img_top.source = titleImage(this.code);
    showOffers(this.list_items, this.getDataList(activity));
  }
}
