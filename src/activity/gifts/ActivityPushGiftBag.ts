import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { readTriples } from '../../data/cells.ts';
import type { Json, Triple } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { BaseItemFactory } from '../../ui/items/BaseItem.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { ActivityCommonPanel } from '../base/screens.ts';
import { buyOffer, moneyText } from '../money.ts';
import { giftBagOfToday, type GiftBagActivity } from './giftBag.ts';

/** Kept until the next day: the chest of today was opened. */
const OPENED = 'PUSH_GIFT_BAG';
const SCALE = 0.8;

/** The gift bag of the day comes in a chest, which the player opens once. */
export class ActivityPushGiftBag extends skinned(
  'ActivityPushGiftBag',
  ActivityCommonPanel<GiftBagActivity>,
) {
  #phase: 'closed' | 'falling' | 'waiting' | 'open' = 'closed';
  #shown: Json<Triple[]> | undefined;

  protected override childrenCreated(): void {
    this.gp_main.visible = false;
    this.btn_buy.onTap(() => this.#buy());
    this.gp_effect.onTap(() => void this.#open());
  }

  override draw(activity: GiftBagActivity): void {
    if (activity.data.purchaseTime) return this.hide();
    const pack = giftBagOfToday(activity);
    this.btn_buy.label = pack?.goods ? moneyText(pack.goods.price) : 'error';
    this.updateActivityTime(this.bm_time);
    if (this.#phase === 'closed') {
      if (!Utils.LocalStorageUtil.getTodayVaild(OPENED)) return void this.#arrive();
      void this.#lift();
      this.gp_main.visible = true;
    }
    // A payment may bring another VIP level, which has another bag.
    if (this.#phase === 'open' && pack?.rewards !== this.#shown)
      showRewards(this.gp_rewards, (this.#shown = pack?.rewards), SCALE);
  }

  async #arrive(): Promise<void> {
    this.#phase = 'falling';
    await Utils.DragonBoneTools.playOnce({ effectName: 'common_jingxilibao_01', parent: this.gp_box });
    this.#phase = 'waiting';
    if (this.stage) UIActionManager.addEffect(this.gp_box, 'common_jingxilibao_03');
  }

  async #open(): Promise<void> {
    if (this.#phase !== 'waiting') return;
    Utils.LocalStorageUtil.setTodayVaild(OPENED);
    UIActionManager.removeEffect(this.gp_box);
    await this.#lift();
    this.gp_main.visible = true;
    await this.#reveal();
  }

  /** The lid stays open. */
  #lift(): Promise<void> {
    this.#phase = 'open';
    this.gp_effect.visible = false;
    this.state = 'open';
    return Utils.DragonBoneTools.playOnce({
      effectName: 'common_jingxilibao_02',
      parent: this.gp_box,
      keep: true,
    });
  }

  /** One reward after the other. */
  async #reveal(): Promise<void> {
    const rewards = (this.#shown = this.info?.data && giftBagOfToday(this.info)?.rewards);
    this.gp_rewards.removeAll();
    for (const reward of readTriples(rewards)) {
      if (!this.stage || this.#shown !== rewards) return;
      const cell = this.gp_rewards.add(BaseItemFactory.create({ reward }));
      cell.scaleX = cell.scaleY = SCALE;
      await Utils.DragonBoneTools.playOnce({ effectName: 'common_choukayingxiong', parent: cell.gp_effect });
    }
  }

  #buy(): void {
    const pack = this.info?.data && giftBagOfToday(this.info);
    if (!pack) tell('找不到商品id');
    else if (pack.goods) buyOffer(pack.goods, this.code, { uuid: pack.id });
    else tell('找不到商品配置');
  }
}
