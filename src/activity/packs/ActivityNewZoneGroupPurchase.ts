import { MathUtils } from '../../app/numbers.ts';
import { tell } from '../../app/tell.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { ActivityCommonView } from '../base/screens.ts';
import { canPay } from '../base/costs.ts';
import { showRules, titleImage } from '../base/byCode.ts';
import { groupGoods, progressOf, type GroupActivity, type GroupGoods } from './groupPurchase.ts';

const discountOf = (percent: number): string => (percent < 100 ? `${percent / 10}折` : '');

class ActivityNewZoneGroupPurchaseItem extends skinned(
  'ActivityNewZoneGroupPurchaseItem',
  ItemRenderer,
)<GroupGoods> {
  protected override dataChanged(): void {
    const { rewards, percent, left } = this.data;
    showRewards(this.gp_main, rewards.slice(0, 1));
    this.gp_main.alpha = left ? 1 : 0.45;
    this.img_hasBuy.visible = !left;
    this.gp_discount.visible = percent < 100;
    this.blb_discount0.text = discountOf(percent);
  }
}

/** One step of the discount, and how many buyers it takes. */
class DiscountTier extends skinned('DiscountTierSkin', ItemRenderer)<GroupGoods['tiers'][number]> {
  protected override dataChanged(): void {
    const [buyers, percent] = this.data;
    this.lb_discount.text = discountOf(percent) || '原价';
    this.lb_buyers.text = `${buyers}人`;
  }
}

const PROGRESS = 1000;

/** The zone buys together. */
export class ActivityNewZoneGroupPurchase extends skinned(
  'ActivityNewZoneGroupPurchase',
  ActivityCommonView<GroupActivity>,
) {
  #goods: readonly GroupGoods[] = [];
  #chosen = 0;

  protected override childrenCreated(): void {
    this.list_goods.onItemTap((_goods: GroupGoods, index) => this.#choose(index));
    this.btn_help.onTap(() => showRules(this.code));
    this.btn_buy.onTap(() => this.#buy());
  }

  override draw(activity: GroupActivity): void {
    this.img_title.source = titleImage(this.code);
    this.updateActivityTime(this.bm_time);
    this.#goods = groupGoods(activity);
    this.list_goods.show(ActivityNewZoneGroupPurchaseItem, this.#goods);
    this.#choose(this.#chosen);
  }

  #choose(index: number): void {
    const goods = this.#goods[index];
    this.#chosen = this.list_goods.selectedIndex = index;
    if (!goods) return;
    const { rewards, left, fullPrice, price, percent, tiers, buyers } = goods;
    const [[type = 0, code = 0] = []] = rewards;
    showRewards(this.gp_reward, rewards.slice(0, 1));
    this.lb_rewardname.text = GeneralConfig.getEntityConfigByCode(type, code)?.name;
    this.bm_oldPrice.text = percent < 100 ? `原价 ${fullPrice}` : '';
    this.bm_newPrice.text = MathUtils.formatNumStyle1(price);
    this.lb_canBuy.text = `可购买${left}次`;
    this.bm_hasSale.text = `全服已有${buyers}人购买`;
    this.pb_progress.maximum = PROGRESS;
    this.pb_progress.value = Math.floor(PROGRESS * progressOf(goods));
    this.list_tiers.show(DiscountTier, tiers);
    this.btn_buy.skinName = left ? 'PrimaryButtonSkin' : 'DoneButtonSkin';
    this.btn_buy.label = left ? '购买' : '已购买';
  }

  async #buy(): Promise<void> {
    const goods = this.#goods[this.#chosen];
    if (!goods) return tell('读取配置失败');
    const { code: id, left, price } = goods;
    if (!left) tell('当前没有可购买数量');
    else if (!canPay([[1, 1, price]])) tell('当前钻石不足');
    else await this.getReward({ code: this.code, num: 1, id, diamonds: Math.floor(price) });
  }
}
