import { BaseFull } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { history } from '../../app/history.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { ResourceUtils } from '../../app/ResourceUtils.ts';
import { serverTime } from '../../data/calendar.ts';
import { readCell } from '../../data/cells.ts';
import { EPropertyType } from '../../data/enums/economy.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import type { Row } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { SignTab } from '../../ui/frames/SignTab.ts';
import { recordOf } from '../base/byCode.ts';
import { ActivityConfig } from '../ActivityConfig.ts';

type Tab = Row<'t_activity_img'>;

class ActivityItem extends skinned('ActivityRootPanel_ActivityItem', SignTab)<Tab> {
  protected override dataChanged(): void {
    const { id, img_icon, des_title } = this.data;
    // Some are listed for who could join them, though they don't run for this player.
    const { skinId = 0 } = recordOf(id) ?? {};
    this.img_icon.source = ResourceUtils.png(readCell(img_icon)[skinId]);
    this.bm_title.text = readCell(des_title)[0];
  }
}

/** What ends before midnight is listed until then. Its screen closes the hall, and would do so at every opening. */
function firstOf(tabs: readonly Tab[]): Tab | undefined {
  const hasEnded = ({ id }: Tab) => {
    const end = ActivityConfig.getActivityEndDt(id);
    return end > 0 && end < serverTime();
  };
  return tabs.find(tab => !hasEnded(tab)) ?? tabs[0];
}

interface HallParams {
  /** The entrance; without it the hall stays at the one it shows. */
  viewType?: number;
  /** The activity to choose, and what its screen is to know. */
  code?: number;
  params?: object;
}

/** The activities of one entrance: their tabs, and the screen of the chosen one. */
export class ActivityRootPanel extends skinned('ActivityRootPanelSkin', BaseFull)<HallParams> {
  #entrance = 0;
  #code = 0;

  protected override childrenCreated(): void {
    this.btn_return.onTap(() => this.hide());
    this.list_actItem.onItemTap((tab: Tab) => {
      // A task may lead there again.
      history.forget(String(MODULE.Activity + this.#code));
      this.onItemTap(tab);
    });
    this.updateResourceBar();
  }

  override updateView({ viewType = this.#entrance, code, params }: HallParams = {}): void {
    this.#entrance = viewType;
    const tabs = this.#showTabs();
    super.updateView();
    const id = code ?? firstOf(tabs)?.id;
    if (id) this.onItemTap({ id }, params);
  }

  /** Activities begin and end while the hall is open. */
  updateTabs(): void {
    const before: readonly Tab[] = this.list_actItem.dataProvider;
    const hadTab = before.some(({ id }) => id === this.#code);
    const tabs = this.#showTabs();
    const first = firstOf(tabs);
    if (!hadTab || tabs.some(({ id }) => id === this.#code)) this.updateSelected(this.#code);
    else if (first) this.onItemTap(first);
    else this.hide();
  }

  #showTabs(): readonly Tab[] {
    const tabs = ActivityConfig.getActivityConfigByType(this.#entrance);
    this.list_actItem.show(ActivityItem, tabs);
    this.#putDots(tabs);
    return tabs;
  }

  /** A tap on the open tab draws its screen anew. */
  onItemTap({ id }: Pick<Tab, 'id'>, params?: object): void {
    const { activityMed } = GameMVC;
    if (this.#code) activityMed.hideViewByCode(this.#code);
    this.#code = id;
    this.updateSelected(id);
    activityMed.showView(id, { ...params, activityType: id });
  }

  updateSelected(code: number): void {
    const tabs: readonly Tab[] = this.list_actItem.dataProvider;
    const index = tabs.findIndex(({ id }) => id === code);
    this.list_actItem.selectedIndex = index;
    this.#reveal(index);
  }

  updateResourceBar(): void {
    const { EPropertyTypeGold, EPropertyTypeDiamond } = EPropertyType;
    this.CommonResourceBar.updateBar({
      costs: [EPropertyTypeGold, EPropertyTypeDiamond],
      width: 156,
      gap: 12,
      needAdd: true,
    });
  }

  /** What stands in the hall ends with it. */
  override perClose(): void {
    GameMVC.activityMed.hideViews();
  }

  /** The chosen tab may lie beyond the edge. */
  #reveal(index: number): void {
    const { list_actItem: list } = this;
    this.validateNow();
    const cell = list.cellAt(index);
    if (!cell) return;
    const { x, width } = cell;
    list.scrollX = Math.min(x, Math.max(list.scrollX, x + width - list.width));
  }

  /** The cells keep their places when the tabs change: the dots go with the activities. */
  #putDots(tabs: readonly Tab[]): void {
    this.removeNotice();
    this.registerNotices.length = 0;
    for (const [index, { id }] of tabs.entries()) {
      const cell = this.list_actItem.cellAt(index) as ActivityItem | undefined;
      NoticeManager.addNoticeListener(NT.ALL_ACTIVITY[id], cell?.img_icon, this, {
        percentX: 0.72,
        percentY: 0.08,
      });
    }
  }
}
