import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { serverTime } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ResourceUtils } from '../../app/ResourceUtils.ts';
import { Utils } from '../../app/Utils.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { ShopType, ShopWorkType } from '../../data/enums/shop.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { PageScroller } from '../../ui/frames/CommonArrayList.ts';
import { SignTab } from '../../ui/frames/SignTab.ts';
import { ShopUIItem, type GoodsCell } from './goods.ts';
import { refreshGoods } from './refresh.ts';
import { specialGoods, type Goods } from './ShopPy.ts';
import { shopkeeperOf, ShopInfo } from './shops.ts';

const PAGE = 9;
/** Room for kinds of money, each with its gap. */
const [BAR, GAP] = [600, 12];
const W = ShopWorkType;

interface ShopTab {
  icon: string;
  module: number;
  title: string;
  type: number;
}

const shopTabs: readonly ShopTab[] = (
  [
    ['shangdian_icon_dfjjsd', MODULE.ShopPeakWar, '巅峰商店', ShopType.ShopTypePeakWar],
    ['shangdian_icon_jjsd', MODULE.ShopArean, '竞技商店', ShopType.ShopTypeArena],
    ['shangdian_icon_jtsd', MODULE.ShopDecompose, '分解商店', ShopType.ShopTypeDecompose],
    ['shangdian_icon_sksd', MODULE.ShopRaceGashapon, '时空商店', ShopType.ShopTypeRaceGashapon],
    ['shangdian_img_yzsd', MODULE.ShopExpedition, '远征商店', ShopType.ShopTypeExpedition],
    ['shangdian_icon_zdsd', MODULE.ShopTeamExpedition, '组队商店', ShopType.ShopTypeTeamExpedition],
    ['shangdian_icon_ghsd', MODULE.GuildShop, '公会商店', ShopType.ShopTypeGuild],
    ['shangdian_img_kzsd', MODULE.GuildShop, '矿战商店', ShopType.ShopTypeManor],
  ] as const
).map(([icon, module, title, type]) => ({ icon, module, title, type }));

/** Shops that the player may enter, the earliest first. */
function openTabs(): ShopTab[] {
  return shopTabs
    .map(tab => ({ tab, ...Utils.UnlockMgr.checkPass(tab.module, false) }))
    .filter(({ tab, allow }) => allow && (tab.module !== MODULE.GuildShop || GameMVC.guildPy.isInGuild()))
    .sort((a, b) => (a.ext?.requestLevel ?? 0) - (b.ext?.requestLevel ?? 0) || a.tab.module - b.tab.module)
    .map(({ tab }) => tab);
}

class ShopChosenItem extends skinned('ShopChosenItemSkin', SignTab)<ShopTab> {
  protected override dataChanged(): void {
    this.lb_title.text = this.data.title;
    this.img_icon.source = ResourceUtils.png(this.data.icon);
  }
}

class ShopPageItem extends skinned('ShopPageItemSkin', ItemRenderer)<GoodsCell[]> {
  protected override dataChanged(): void {
    this.list_items.show(ShopUIItem, this.data);
  }
}

type Offer = Pick<GoodsCell, 'data' | 'grid'>;

/** Shops with fixed goods, or with those that the server has put there. */
export class ShopUI extends skinned('ShopSkin', BasePanel)<{ shopType?: number }> {
  protected override _popActionType = 0;
  #type = 0;
  #tabs: readonly ShopTab[] = [];
  /** What the countdown leads to, in server seconds. */
  #endDt = 0;

  protected override childrenCreated(): void {
    this.#type = GameMVC.shopPy.curShopType;
    this.model.update(shopkeeperOf(this.#type));
    this.btn_last.onTap(() => this.pages.scrollToLast());
    this.btn_next.onTap(() => this.pages.scrollToNext());
    this.pages.on(PageScroller.EVENT_SCROLL_COMPLETE, () => this.updatePageBtnStatus());
    this.btn_refresh.onTap(() => {
      const sell = ShopInfo[this.#type]?.refreshTapCB;
      if (sell) sell();
      else refreshGoods(this.#type, { costTips: '，刷新一次商店吗', source: 'shop' });
    });
    this.#createTabs();
    this.repeat(1000, () => this.#countDown());
  }

  #createTabs(): void {
    this.#tabs = openTabs();
    const chosen = this.#tabs.findIndex(({ type }) => type === this.#type);
    this.sl_tabs.visible = chosen >= 0;
    if (chosen < 0) return;
    this.list_tabs.show(ShopChosenItem, this.#tabs);
    this.list_tabs.selectedIndex = chosen;
    this.list_tabs.onItemTap(async (tab: ShopTab) => {
      const former = { type: this.#type, title: this.lb_title.text };
      const show = ({ type, title }: Pick<ShopTab, 'type' | 'title'>) => {
        this.lb_title.text = title;
        this.#type = type;
      };
      show(tab);
      if ((await GameMVC.shopPy.turnTo(tab.type)) || this.#type !== tab.type) return;
      show(former);
      this.list_tabs.selectedIndex = this.#tabs.findIndex(({ type }) => type === former.type);
    });
    if (chosen < 5) return;
    this.lb_title.text = this.#tabs[chosen]!.title;
    this.delay(100, () => (this.list_tabs.scrollX = 132 * (chosen - 4)));
  }

  override updateView({ shopType }: { shopType?: number } = {}): void {
    super.updateView();
    // An answer for a shop that was left meanwhile changes nothing here.
    if (shopType !== this.#type || GameMVC.shopPy.curShopInfo?.type !== shopType) return;
    const { workType } = Config.shopWork(this.#type);
    this.#updateControls(workType);
    this.updateList(this.#offers(workType));
  }

  #updateControls(workType: number | undefined): void {
    const { count = 0, lRCD = 0 } = GameMVC.shopPy.curShopInfo!;
    const { refreshBtnText, getEndDt } = ShopInfo[this.#type] ?? {};
    const isTimed = workType === W.TimeOpen;
    const cost = GameMVC.shopPy.refreshCosts(this.#type);
    this.gp_refresh.visible = isTimed || (workType === W.BuyRefresh && cost.length > 0);
    this.btn_refresh.updateData({
      cost: count || isTimed ? undefined : cost[0],
      text: refreshBtnText ?? '刷新',
    });
    this.#endDt = isTimed ? (getEndDt?.() ?? 0) : workType === W.FreeAndBuyRefresh ? lRCD : 0;
    this.lb_timeTip.text = isTimed ? '剩余时间：' : '刷新倒计时：';
    this.lb_hint.text = workType === W.Drop ? '每5关胜利后，将新增商品哦！' : '';
    this.#countDown();
  }

  #countDown(): void {
    const left = this.#endDt - serverTime();
    this.gp_time.visible = left > 0;
    this.lb_time.text = Utils.TimerManager.getFormatBySecond1(left);
  }

  #offers(workType: number | undefined): Offer[] {
    const { shopPy, guildFarmPy } = GameMVC;
    const goods = shopPy.getShopList(this.#type);
    if (workType === W.Common) return [...goods, ...this.#specials()].map(data => ({ data }));
    if (workType !== W.BuyRefresh && workType !== W.Drop && workType !== W.TimeOpen)
      return goods.map(data => ({ data }));
    // These offer what the server has put into their slots.
    return shopPy.curShopInfo!.buyRecords.flatMap(({ id, grid }): Offer[] => {
      const data = goods.find(one => one.id === id);
      if (!data) return [];
      const buy: GoodsCell['data']['customCB'] = ({ num }) =>
        void guildFarmPy.Buy(this.#type, data.id, num, grid);
      return [{ data: workType === W.TimeOpen ? { ...data, customCB: buy } : data, grid }];
    });
  }

  /** What an activity adds to this shop. */
  #specials(): GoodsCell['data'][] {
    const activity = specialGoods();
    if (!activity) return [];
    const ids = activity.content.findLast(([type]) => type === this.#type)?.[1] ?? [];
    return Object.values(Config.shop())
      .filter(({ id }) => ids.includes(id))
      .map((goods: Goods) => ({
        ...goods,
        endDt: activity.endDt,
        customCB: async ({ num }) => {
          if (await GameMVC.activityPy.DoCommonOperation(activity.code, num, goods.id))
            this.updateView({ shopType: this.#type });
        },
      }));
  }

  updateList(offers: readonly Offer[]): void {
    const { shopPy } = GameMVC;
    const isLeft = ({ data, grid }: Offer) => Number(shopPy.leftOf(data.id, grid) > 0);
    const cells = offers.toSorted(
      (a, b) =>
        isLeft(b) - isLeft(a) ||
        (a.data.displayPriority ?? 0) - (b.data.displayPriority ?? 0) ||
        a.data.id - b.data.id,
    );
    const pages = Array.from({ length: Math.max(1, Math.ceil(cells.length / PAGE)) }, (_, page) =>
      cells.slice(page * PAGE, (page + 1) * PAGE),
    );
    this.lb_empty.visible = !cells.length;
    this.list_pages.show(ShopPageItem, pages);
    if (this.pages.curPage >= pages.length) this.pages.scrollerToPage(pages.length - 1);
    else this.updatePageBtnStatus();
    this.updateResourceBar(offers);
  }

  updatePageBtnStatus(): void {
    this.btn_last.visible = this.pages.curPage > 0;
    this.btn_next.visible = this.pages.curPage < this.pages.getItemNum() - 1;
  }

  /** What the goods here cost. */
  updateResourceBar(offers: readonly Offer[]): void {
    const costs = offers.flatMap(({ data }) => readTriples(data.costs).slice(0, 1));
    const moneyType = costs
      .map(([type, code]) => [type, code])
      .filter(
        ([type, code], index, all) => all.findIndex(one => one[0] === type && one[1] === code) === index,
      );
    // Many kinds take the place of the title, never that of the way back.
    const width = Math.min(156, BAR / moneyType.length - GAP);
    this.lb_title.visible = moneyType.length < 3;
    this.resourceBar.updateBar({ costs: moneyType, needAdd: true, width, gap: GAP });
  }

  override perClose(): void {
    super.perClose();
    // The guild's hall may lie below, and shows what is left of its money.
    facade().updateView('GuildMediator', 'MAIN_MAP');
  }
}
