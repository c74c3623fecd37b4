import { asking } from '../../app/asking.ts';
import type { BaseView } from '../../app/BaseView.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { RiskEventType, RiskShopType } from '../../data/enums/map.ts';
import { Ev } from '../../engine/events.ts';
import { EventPoint, EventPointFactory } from '../engine/EventPoint.ts';
import { trigger } from '../events/trigger.ts';
import { GuajiJiuGuanView } from './GuajiJiuGuanView.ts';
import { GuajiShopView } from './GuajiShopView.ts';

/** A shop or a tavern by the way. */
export class EPShop extends EventPoint {
  #view: BaseView | undefined;

  get viewShowed(): boolean {
    return this.#view !== undefined;
  }

  protected override onDataChange(): void {
    const isTavern = this.vo.type === RiskEventType.Tavern;
    const isRefreshing = this.vo.info.type === RiskShopType.Refresh;
    this.img_icon.source = `_guaji_m_json.${isTavern ? 'bd_jiuguan_01' : 'bd_shangdian_01'}`;
    this.label = isTavern ? (isRefreshing ? '刷新酒馆' : '酒馆') : isRefreshing ? '刷新商店' : '神秘商店';
    if (this.#view?.created) this.#view.updateView();
  }

  override onTrigger(done?: () => void, cancel?: () => void): void {
    if (!this.checkTriggerCD()) return cancel?.();
    this.handleStory(
      asking(
        () => trigger(this.vo.position),
        () => this.#open(done),
      ),
    );
  }

  #open(done: (() => void) | undefined): void {
    const { type, info } = this.vo;
    const isTavern = type === RiskEventType.Tavern && info.type !== RiskShopType.Refresh;
    const obj = (this.#view = isTavern ? new GuajiJiuGuanView(this.vo) : new GuajiShopView(this.vo));
    const close = () => obj.hide();
    // Its goods go with it.
    this.once(Ev.REMOVED, close);
    const closeCB = () => {
      this.off(Ev.REMOVED, close);
      this.#view = undefined;
      EventPoint.lastTriggerTime = 0;
      done?.();
    };
    PopUpManager.addPopUp({ obj, closeCB });
  }
}

const { Shop, MysticalShop, Tavern } = RiskEventType;
EventPointFactory.register(
  Object.fromEntries([Shop, MysticalShop, Tavern].map(type => [type, (map, vo) => new EPShop(map, vo)])),
);
