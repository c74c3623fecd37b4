import { notify } from '../../app/AppFacade.ts';
import { serverTime } from '../../data/calendar.ts';
import { CN } from '../../app/CN.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { TriggerGiftsTriggerType as T } from '../../data/enums/activity.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { EEntityType, EPropertyType } from '../../data/enums/economy.ts';
import type { Triple } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { SignTab } from '../../ui/frames/SignTab.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { ActivityCommonFull } from '../base/screens.ts';
import { buyOffer, moneyText } from '../money.ts';
import { figureOf } from '../base/figures.ts';
import { areOffersKnown, triggeredOffers, type TriggeredOffer } from './triggered.ts';

const looks: Partial<Record<number, readonly [title: string, icon: string]>> = {
  [T.TeamLevelUp]: ['限时礼包', 'huodong_icon_xianshilibao_png'],
  [T.HeroUpStar]: ['成长礼包', 'huodong_icon_chengzhanglibao_png'],
};
const lookOf = ({ triggerType }: TriggeredOffer) =>
  looks[triggerType ?? 0] ?? (['英雄礼包', 'huodong_icon_yxlb_png'] as const);

class GiftTab extends skinned('ActivityRootPanel_ActivityItem', SignTab)<TriggeredOffer> {
  protected override dataChanged(): void {
    [this.bm_title.text, this.img_icon.source] = lookOf(this.data);
  }
}

/** Gifts for what the player has done, each for a while. It closes with the last of them. */
export class ActivityTriggerGiftsView extends skinned('ActivityTriggerGiftsViewSkin', ActivityCommonFull) {
  #gift: TriggeredOffer | undefined;

  override perShow(): boolean {
    return triggeredOffers().length > 0;
  }

  protected override childrenCreated(): void {
    this.btn_return.onTap(() => this.hide());
    this.btn_buy.onTap(() => this.#buy());
    this.list_actItem.onItemTap((gift: TriggeredOffer) => this.#choose(gift));
    UIActionManager.addEffect(this.gp_effect, 'common_xianshilibao');
    this.repeat(1000, () => this.#countDown());
    // Who is here needs no question about these gifts.
    notify(CN.ACTIVITY_SHOW_TRIGGER, { clear: true });
  }

  /** Gifts of two activities stand here, whichever it was opened for. */
  override updateView(): void {
    const { EPropertyTypeGold, EPropertyTypeDiamond } = EPropertyType;
    this.CommonResourceBar.updateBar({
      costs: [EPropertyTypeGold, EPropertyTypeDiamond],
      width: 156,
      gap: 12,
      needAdd: true,
    });
    if (!areOffersKnown()) return;
    const gifts = triggeredOffers();
    if (!gifts.length) return this.hide();
    this.list_actItem.show(GiftTab, gifts);
    // News of money redraws the screen: the player stays with the gift that was chosen.
    const chosen = Math.max(
      0,
      gifts.findIndex(({ uuid, activity }) => uuid === this.#gift?.uuid && activity === this.#gift.activity),
    );
    this.list_actItem.selectedIndex = chosen;
    this.#choose(gifts[chosen]!);
  }

  override onDestroy(): void {
    notify(CN.MAIN_UPDATE_BTN);
  }

  #choose(gift: TriggeredOffer): void {
    const { goods, rewards, model, triggerType, triggerKey = 0, activity } = gift;
    this.#gift = gift;
    if (!goods) tell('找不到商品信息');
    this.lb_title.text = triggerType === T.TeamLevelUp ? `恭喜达到${triggerKey}级` : lookOf(gift)[0];
    if (model) this.HeroDynamicModel.update({ ...figureOf(model), isStatic: true });
    const hero: Triple[] =
      activity === EActivityType.BasicHeroGifts && triggerKey
        ? [[EEntityType.EEntityTypeHero, triggerKey, 1]]
        : [];
    showRewards(this.gp_reward, [...hero, ...rewards], 0.92);
    this.btn_buy.label = goods ? moneyText(goods.price) : '购买';
    this.#countDown();
  }

  #buy(): void {
    const { goods, buyDt, activity, uuid } = this.#gift!;
    if (!goods) tell('找不到购买信息');
    else if (buyDt) tell('已购买');
    else buyOffer(goods, activity, { uuid });
  }

  #countDown(): void {
    const left = (this.#gift?.endDt ?? 0) - serverTime();
    this.lb_time.text = `剩余时间：${Utils.TimerManager.getFormatBySecond1(left)}`;
    if (left <= 0) this.updateView();
  }
}
