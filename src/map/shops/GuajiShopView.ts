import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { serverTime } from '../../data/calendar.ts';
import { confirm } from '../../app/confirm.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { readCell, readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { RiskEventType, RiskShopType } from '../../data/enums/map.ts';
import { SWITCH } from '../../data/enums/SWITCH.ts';
import type { EventVO } from '../../data/vo/maps.ts';
import { classByName } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import type { risk } from '../../gen/messages.ts';
import { BTN_STYLE } from '../../ui/dialogs/TipsDialog.ts';

const KEEPER = 'hero_018_03';

/** The goods cells of all shops draw and sell it. */
interface Goods {
  data: object;
  grid: number;
  buyNum: number;
  hasWholeLifeCard?: boolean;
  hideDiscount?: boolean;
  isTiered?: boolean;
  buyFunc?: () => void;
}

const showCard = (): void => GameMVC.activityMed?.showViewByCode(EActivityType.MonthCard);

/** Shops on the way: one with a few things, a secret one, and those whose goods change. */
export class GuajiShopView extends skinned('GuajiShopViewSkin', BasePanel) {
  /** `lastUpdateDt` of the goods for which others were asked: once, whatever the answer brings. */
  #askedDt = 0;

  constructor(private readonly vo: EventVO) {
    super();
  }

  get #info(): risk.SShopInfo {
    return this.vo.info;
  }

  get #isRefreshing(): boolean {
    return this.#info.type === RiskShopType.Refresh;
  }

  get #isMystical(): boolean {
    return !this.#isRefreshing && this.vo.type === RiskEventType.MysticalShop;
  }

  protected override childrenCreated(): void {
    this.btn_discount.onTap(() => this.#offerCard());
    this.list_goods.itemRenderer = classByName<ItemRenderer>('ShopUIItem');
    const { title, desc } = this.vo.description ?? {};
    this.frame.title = title || (this.vo.type === RiskEventType.Tavern ? '酒馆' : '商店');
    this.lb_greeting.text = desc || '走过路过，不要错过！';
    this.repeat(1000, () => this.#countDown());
    this.updateView();
  }

  override updateView(): void {
    super.updateView();
    const { SDKMgr } = Utils;
    const hasCard = Boolean(GameMVC.activityPy?.hasWholeLifeCard);
    const isReviewed =
      SDKMgr.getPerformConfig(SWITCH.Recharge) && SDKMgr.getPerformConfig(SWITCH.RechargeHideRechargeAct);
    this.btn_discount.isPresent = this.#isMystical && !isReviewed;
    this.btn_discount.enabled = !hasCard;
    const goods = (this.#info.items ?? []).flatMap(item => this.#cellOf(item, hasCard));
    this.list_goods.dataProvider = goods;
    const [reward] = goods.length ? readTriples((goods.at(-1)!.data as { reward: string }).reward) : [];
    const [kind, code] = readCell<number[][]>(Config.itemConfig()[reward?.[1] ?? 0]?.effect)[0] ?? [];
    // Whoever sells a hero in a box shows that hero.
    const isHero = this.#isMystical && kind === EEntityType.EEntityTypeHero;
    if (!this.model.data) this.model.update({ isStatic: true, ...(isHero ? { code } : { model: KEEPER }) });
    this.#countDown();
  }

  #cellOf({ id = 0, num = 0, grid = 0 }: risk.SShopItem, hasWholeLifeCard: boolean): Goods[] {
    const row = Config.shop()[id];
    if (!row) {
      console.warn('找不到配置', id);
      return [];
    }
    const buy = (count: number) => void GameMVC.guajiPy.ShopBuy(grid, count, this.vo.position);
    const cell = { grid, buyNum: num };
    if (this.#isRefreshing) {
      const customCB = ({ num: count }: { num: number }) => buy(count);
      return [{ ...cell, data: { ...row, customCB }, isTiered: true }];
    }
    const isLeft = GameMVC.shopPy.getMaxNum(id) > num;
    const price = readTriples(row.costs).slice(0, 1);
    const buyOne = () => isLeft && GameMVC.backpackPy.checkEnough(price, true) && buy(1);
    if (!this.#isMystical) return [{ ...cell, data: row, buyFunc: buyOne }];
    const buyFunc = () => {
      if (hasWholeLifeCard) buy(1);
      else if (isLeft) this.#askForCard(buyOne);
    };
    return [{ ...cell, data: row, hasWholeLifeCard, hideDiscount: true, buyFunc }];
  }

  #countDown(): void {
    const { interval = 0, lastUpdateDt = 0 } = this.#info;
    const now = serverTime();
    const left = this.#isMystical ? this.vo.dt - now : interval - (now - lastUpdateDt);
    this.gp_time.isPresent = left > 0 && (this.#isMystical || this.#isRefreshing);
    this.lb_timeTip.text = this.#isMystical ? '商人将在此后离开' : '刷新倒计时';
    this.lb_time.text = Utils.TimerManager.getFormatBySecond1(left);
    if (left > 0) return;
    if (this.#isMystical) this.hide();
    else if (this.#isRefreshing && lastUpdateDt > this.#askedDt) {
      this.#askedDt = lastUpdateDt;
      // The next goods have the same numbers.
      facade().hideSubView('ShopyMediator', 'SHOP_BUY_NUM');
      void GameMVC.guajiPy.GetLayerInfo();
    }
  }

  #offerCard(): void {
    confirm(
      {
        commonTips: '购买终生卡可享受神秘商店额外3折优惠',
        btnStyle: { cancel: BTN_STYLE.CANCEL, confirm: BTN_STYLE.GOTO },
      },
      () => this.#leaveForCard(),
    );
  }

  #askForCard(buy: () => void): void {
    facade().showSubView('CommonMediator', 'TIPS_DIALOG', {
      commonTips: '购买终生卡可享受3折优惠，\n是否前往购买？',
      btnStyle: {
        confirm: { text: '前往开卡', skin: BTN_STYLE.CONFIRM.skin },
        cancel: { text: '我意已决', skin: BTN_STYLE.CANCEL.skin },
      },
      clickCB: ({ type }: { type: 0 | 1 }) => (type ? this.#leaveForCard() : buy()),
    });
  }

  #leaveForCard(): void {
    this.hide();
    showCard();
  }
}
