import { skinned } from '../../engine/skin/skinned.ts';
import type { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { ActivityCommonListItem, showOffers, type ActivityRow } from './ActivityCommonListItem.ts';
import { titleImage } from './byCode.ts';
import { PageHost } from './PageHost.ts';
import { ActivityCommonView, type ActivityParams } from './screens.ts';

/** Up to so many leave half of the page to somebody with a word to say. */
const LONELY = 2;

/** An activity that is a list of offers. Most need only `getDataList`. */
export class ActivityCommonListView<Activity extends ActivityVO = ActivityVO> extends skinned(
  'ActivityCommonListViewSkin',
  ActivityCommonView,
)<Activity> {
  /** Draws a row, if it shows more than the common one. */
  protected readonly renderer: new () => ItemRenderer = ActivityCommonListItem;
  #host: PageHost | undefined;

  protected override childrenCreated(): void {
    this.list_itemList.itemRenderer = this.renderer;
  }

  override updateView(params?: ActivityParams): void {
    super.updateView(params);
    this.updateTitle();
  }

  override draw(activity: Activity): void {
    const offers = this.getDataList(activity);
    showOffers(this.list_itemList, offers);
    const isLonely = offers.length > 0 && offers.length <= LONELY;
    if (isLonely)
      this.#host ??= this.add(
        Object.assign(new PageHost(), { bottom: 0, text: '别着急，更多好礼正在路上！' }),
      );
    if (this.#host) this.#host.visible = isLonely;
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
