import { skinned } from '../../engine/skin/skinned.ts';
import type { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { ActivityCommonListItem, showOffers, type ActivityRow } from './ActivityCommonListItem.ts';
import { titleImage } from './byCode.ts';
import { ActivityCommonView, type ActivityParams } from './screens.ts';

/** An activity that is a list of offers. Most need only `getDataList`. */
export class ActivityCommonListView<Activity extends ActivityVO = ActivityVO> extends skinned(
  'ActivityCommonListViewSkin',
  ActivityCommonView,
)<Activity> {
  /** Draws a row, if it shows more than the common one. */
  protected readonly renderer: new () => ItemRenderer = ActivityCommonListItem;

  protected override childrenCreated(): void {
    super.childrenCreated();
    this.list_itemList.itemRenderer = this.renderer;
  }

  override updateView(params?: ActivityParams): void {
    super.updateView(params);
    this.updateTitle();
  }

  override draw(activity: Activity): void {
    showOffers(this.list_itemList, this.getDataList(activity));
  }

  protected getDataList(_activity: Activity): ActivityRow[] {
    return [];
  }

  protected updateTitle(): void {
    this.img_title.source = titleImage(this.code);
    this.updateActivityTime(this.bm_time);
  }

  /** How many of an activity's rounds are done. */
  protected showRounds(completed: number, rounds: number): void {
    this.lb_round.isPresent = rounds > 1;
    this.lb_round.text = `完成次数(${completed}/${rounds})`;
  }
}
