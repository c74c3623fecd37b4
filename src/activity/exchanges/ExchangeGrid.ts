/*
 * Shows exchange offers as shop goods, nine to a page, with buttons to turn the pages. New goods
 * and page turns go through the same method, which limits the page, updates the buttons and fills
 * the list.
 */
import { MathUtils } from '../../app/numbers.ts';
import { ResourceUtils } from '../../app/ResourceUtils.ts';
import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import { readTriples } from '../../data/cells.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { act } from '../base/ActivityCommonListItem.ts';
import type { ExchangeRow } from './exchanges.ts';

const PAGE = 9;

/** Goods of a shop that takes things. */
class ExchangeGoods extends skinned('ShopUIItemSkin', ItemRenderer)<ExchangeRow> {
  protected override childrenCreated(): void {
    this.gp_time.visible = false;
    // The data is read at the tap, so a renderer that was given another row acts for the new one.
    this.btn_buy.onTap(() => act(this.data));
  }

  protected override dataChanged(): void {
    const { rewards, costs, limit, discount = 100, status } = this.data;
    const [reward] = readTriples(rewards);
    const [cost] = costs;
    const isSold = status === S.RECEIVED;
    this.item.reset(true);
    if (reward) this.item.updateData({ reward });
    this.lb_name.text = reward && GeneralConfig.getEntityConfigByCode(reward[0], reward[1])?.name;
    this.gp_item.alpha = isSold ? 0.45 : 1;
    this.img_soldOut.visible = isSold;
    // A discount of 80 reads 8折. At 100 or 0 there is none, and a limit of 1 is told instead; the
    // discount wins if both apply.
    const badge = discount > 0 && discount < 100 ? `${discount / 10}折` : limit === 1 ? '限1' : '';
    this.gp_discount.visible = badge !== '';
    this.lb_discount.text = badge;
    this.btn_buy.skinName = isSold ? 'SoldOutButtonSkin' : 'PriceButtonSkin';
    this.btn_buy.label = cost ? MathUtils.formatNumStyle1(cost[2]) : '兑换';
    this.btn_buy.icon = cost
      ? ResourceUtils.png(GeneralConfig.getEntityConfigByCode(cost[0], cost[1])?.icon)
      : '';
  }
}

/** Goods in pages of nine. The page stays when the goods change. */
export class ExchangeGrid extends skinned('ExchangeGridSkin', Component) {
  #goods: readonly ExchangeRow[] = [];
  #page = 0;

  constructor() {
    super();
    this.createParts();
    this.btn_lastOne.onTap(() => this.#turn(-1));
    this.btn_nextOne.onTap(() => this.#turn(1));
  }

  show(goods: readonly ExchangeRow[]): void {
    this.#goods = goods;
    // Turning by zero keeps the page but pulls it back if the new goods fill fewer pages.
    this.#turn(0);
  }

  #turn(pages: number): void {
    // 19 goods give three pages, so the last index is 2; no goods give 0, shown as 1/1 rather than
    // 0/0.
    const last = Math.max(0, Math.ceil(this.#goods.length / PAGE) - 1);
    // Only the upper end is limited here; the lower one relies on the back button being disabled
    // on the first page.
    this.#page = Math.min(last, this.#page + pages);
    this.gp_pages.visible = last > 0;
    this.lb_page.text = `${this.#page + 1}/${last + 1}`;
    this.btn_lastOne.enabled = this.#page > 0;
    this.btn_nextOne.enabled = this.#page < last;
    this.list_items.show(ExchangeGoods, this.#goods.slice(this.#page * PAGE, (this.#page + 1) * PAGE));
  }
}
registerClass('ExchangeGrid', ExchangeGrid);
