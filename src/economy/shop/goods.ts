import { facade } from '../../app/AppFacade.ts';
import { serverTime } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MathUtils } from '../../app/numbers.ts';
import { ResourceUtils } from '../../app/ResourceUtils.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { readTriples } from '../../data/cells.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import type { Triple } from '../../data/tables.ts';
import { registerClass } from '../../engine/classes.ts';
import { clock } from '../../engine/clock.ts';
import { Ev } from '../../engine/events.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import type { BuyParams } from './amounts.ts';
import { percentAt, priceOf, type Goods } from './ShopPy.ts';

export interface GoodsCell {
  data: Goods & {
    /** When the offer ends, in server seconds. */
    endDt?: number;
    customCB?: BuyParams['doneCB'];
  };
  grid?: number | undefined;
  /** Else the store knows it. */
  buyNum?: number;
  hasWholeLifeCard?: boolean;
  hideDiscount?: boolean;
  /** The price follows how many were bought. */
  isTiered?: boolean;
  /** A glowing frame. */
  effect?: boolean;
  /** Instead of asking how many. */
  buyFunc?: () => void;
}

const GLOW = 'common_choukagaojiekuang';

/** Goods on a shelf. */
export class ShopUIItem extends skinned('ShopUIItemSkin', ItemRenderer)<GoodsCell> {
  #timer: number | undefined;
  #glows = false;

  constructor(data?: GoodsCell) {
    super();
    this.on(Ev.REMOVED, () => clock.clearTimeout(this.#timer));
    if (data) this.data = data;
  }

  protected override childrenCreated(): void {
    this.btn_buy.onTap(() => this.#buy());
  }

  protected override dataChanged(): void {
    const { data, hideDiscount } = this.data;
    const [reward] = readTriples(data.reward);
    this.item.reset(true);
    if (reward) this.item.updateData({ reward });
    this.lb_name.text = data.name;
    const isSoldOut = this.#left <= 0;
    this.img_soldOut.visible = isSoldOut;
    this.gp_item.alpha = isSoldOut ? 0.45 : 1;
    this.btn_buy.skinName = isSoldOut ? 'SoldOutButtonSkin' : 'PriceButtonSkin';
    const [type = 0, code = 0, price = 0] = this.#price ?? [];
    this.btn_buy.label = MathUtils.formatNumStyle1(price);
    this.btn_buy.icon = ResourceUtils.png(GeneralConfig.getEntityConfigByCode(type, code)?.icon) ?? '';
    const percent = hideDiscount ? 100 : this.#percent;
    this.gp_discount.visible = percent !== 100;
    this.lb_discount.text = `${percent / 10}折`;
    this.#countDown(data.endDt);
    this.#glow(this.data.effect);
  }

  get #hasCardPrice(): boolean {
    const { hasWholeLifeCard, data } = this.data;
    return Boolean(hasWholeLifeCard && data.wholeLifeDiscountDisplay);
  }

  get #price(): Triple | undefined {
    const { data, isTiered } = this.data;
    const price = priceOf(data, this.#hasCardPrice);
    if (!price || !isTiered) return price;
    const [type, code, amount] = price;
    return [type, code, Math.ceil((amount * percentAt(data, this.#bought)) / 100)];
  }

  get #percent(): number {
    const { data, isTiered } = this.data;
    const { discountDisplay, discountReview, wholeLifeDiscountReview } = data;
    if (isTiered) return discountDisplay ? percentAt(data, this.#bought) : 100;
    return (this.#hasCardPrice ? wholeLifeDiscountReview : discountDisplay && discountReview) || 100;
  }

  get #bought(): number {
    const { data, buyNum, grid } = this.data;
    return buyNum ?? GameMVC.shopPy.getPurchasedNum(data.id, grid);
  }

  get #left(): number {
    return GameMVC.shopPy.getMaxNum(this.data.data.id) - this.#bought;
  }

  #buy(): void {
    const { data, grid, hasWholeLifeCard, buyFunc } = this.data;
    if (buyFunc) return buyFunc();
    if (this.#left <= 0) return tell('该商品已无购买次数');
    if (!this.#price || !GameMVC.backpackPy.checkEnough([this.#price], true)) return;
    const params: BuyParams = {
      shopConfig: data,
      leftNum: this.#left,
      buyNum: this.#bought,
      ...(grid && { grid }),
      ...(hasWholeLifeCard && { hasWholeLifeCard }),
      ...(data.customCB && { doneCB: data.customCB }),
    };
    facade().showSubView('ShopyMediator', 'SHOP_BUY_NUM', params);
  }

  #countDown(endDt: number | undefined): void {
    clock.clearTimeout(this.#timer);
    this.gp_time.visible = Boolean(endDt);
    this.state = endDt ? 'timed' : '';
    if (!endDt) return;
    const { TimerManager } = Utils;
    const show = () => {
      const left = endDt - serverTime();
      this.lb_time.text = left > 0 ? TimerManager.getFormatBySecond1(left) : '已结束';
    };
    show();
    this.#timer = clock.setInterval(show, 1000);
  }

  #glow(on = false): void {
    if (on === this.#glows) return;
    this.#glows = on;
    this.gp_effect.removeAll();
    if (on) void Utils.DragonBoneTools.playOnce({ effectName: GLOW, parent: this.gp_effect, loop: true });
  }
}
registerClass('ShopUIItem', ShopUIItem);
