import { tell } from '../../app/tell.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { ActivityCommonPanel } from '../base/screens.ts';
import { canPay } from '../base/costs.ts';
import { vipOffer, type VipOfferActivity } from './vipOffer.ts';

type Offer = ReturnType<typeof vipOffer>;

class VipStep extends skinned('VipStepSkin', ItemRenderer)<Offer['steps'][number] & { isNext: boolean }> {
  protected override dataChanged(): void {
    const { number, discount, isTaken, isNext } = this.data;
    this.lb_number.text = `第${number}次`;
    this.lb_discount.text = discount ? `${discount}折` : '免费';
    this.state = isNext ? 'next' : '';
    this.alpha = isTaken ? 0.45 : 1;
  }
}

/** A pack for VIP levels, cheaper or dearer each time. It closes when it is used up. */
export class ActivityVipPreferentialGift extends skinned(
  'ActivityVipPreferentialGift',
  ActivityCommonPanel<VipOfferActivity>,
) {
  #offer: Offer | undefined;

  protected override childrenCreated(): void {
    this.heroModel.update({ code: 41_150_066, isStatic: true });
    this.btn_buy.btn_oppr.onTap(() => this.#buy());
  }

  override draw(activity: VipOfferActivity): void {
    const offer = (this.#offer = vipOffer(activity));
    const { vip, rewards, steps, next, isOpen } = offer;
    if (!next) return this.hide();
    this.lb_vip.text = `vip${vip}及以上即可购买`;
    this.updateActivityTime(this.lb_time);
    showRewards(this.gp_rewards, rewards, 0.92);
    this.list_steps.show(
      VipStep,
      steps.map(step => ({ ...step, isNext: step === next })),
    );
    const isFree = isOpen && !next.discount;
    this.btn_buy.updateData({ text: isFree ? '领取' : '购买', cost: isFree ? undefined : next.costs[0] });
  }

  #buy(): void {
    const { id, next, isOpen } = this.#offer ?? {};
    if (!next) return;
    if (!isOpen) tell('vip等级不足，请升级vip再进行购买');
    else if (!canPay(next.costs)) tell('货币不足');
    else void this.getReward({ id, num: next.number, code: this.code });
  }
}
