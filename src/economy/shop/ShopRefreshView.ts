import { BaseFull } from '../../app/BaseFull.ts';
import { serverTime } from '../../data/calendar.ts';
import { confirm } from '../../app/confirm.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { Utils } from '../../app/Utils.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { TIP_COLOR } from '../../data/display/help.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { EPropertyType } from '../../data/enums/economy.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { ShopType } from '../../data/enums/shop.ts';
import { SWITCH } from '../../data/enums/SWITCH.ts';
import type { Group } from '../../engine/display/Group.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { TextRun } from '../../engine/text/Label.ts';
import { HelpDialog } from '../../ui/dialogs/HelpDialog.ts';
import { BTN_STYLE } from '../../ui/dialogs/TipsDialog.ts';
import { ShopUIItem, type GoodsCell } from './goods.ts';
import { refreshGoods } from './refresh.ts';
import { shopkeeperOf, ShopInfo } from './shops.ts';

/** They take one kind of money, and no card makes them cheaper. */
const plainShops = new Set<number>([
  ShopType.ShopTypeHeroSpirit,
  ShopType.ShopTypeNationalDay,
  ShopType.ShopTypeThanksGiving,
  ShopType.ShopTypeDoubleTwelve,
  ShopType.ShopTypeSF2020,
]);

/** Goods of the mystery shop whose daily amounts its help tells. */
const told = ['时空契约', '觉醒石', '守护石'];

const marked = (text: string): TextRun => ({ text, style: { textColor: TIP_COLOR } });

function mysteryHelp(secondsToRefresh: number): TextRun[] {
  const pool = Object.values(Config.refreshShop())
    .filter(({ shopType }) => Number(shopType) === ShopType.ShopTypeRefresh)
    .map(row => ({ ...row, goods: Config.shop()[row.id] }))
    .filter(({ goods }) => goods && told.includes(goods.name));
  const names = [...new Set(pool.map(({ goods }) => goods!.name))];
  const lines = names.flatMap((name): TextRun[] => {
    const rows = pool.filter(({ goods }) => goods!.name === name);
    const { level } = rows[0]!;
    const amount = rows.reduce(
      (sum, { goods, timesLimit }) => sum + (readTriples(goods!.reward)[0]?.[2] ?? 0) * timesLimit,
      0,
    );
    if (!level && !amount) return [];
    const head = `${name}${level ? `(${level}级解锁)` : ''}`;
    const rest = amount
      ? [{ text: `${head}：每日可购买` }, marked(String(amount)), { text: '个' }]
      : [{ text: head }];
    return [{ text: '\n' }, ...rest];
  });
  return [
    { text: '1、黑市商人可以购买到多种优惠道具，并且每天第一次可以免费刷新商店道具。' },
    { text: '\n' },
    { text: '2、每次自动刷新间隔时间为' },
    marked(`${secondsToRefresh / 60}分钟`),
    { text: '，同时也可以手动使用钻石刷新。' },
    { text: '\n' },
    { text: '3、某些道具拥有每日购买上限数量和等级限制，当日达到购买上限数量' },
    marked('（每日重置）'),
    { text: `或未达到该等级条件，将不会刷新获得${lines.length ? '：' : ''}` },
    ...lines,
  ];
}

interface Params {
  shopType?: number;
  onCloseCB?: () => void;
}

/** Shops whose goods change with time, and for a price at once. */
export class ShopRefreshView extends skinned('ShopRefreshViewSkin', BaseFull)<Params> {
  readonly #type = GameMVC.shopPy.curShopType;
  readonly #work = Config.shopWork(this.#type);
  #onClose: (() => void) | undefined;

  protected override childrenCreated(): void {
    this.model.update(shopkeeperOf(this.#type));
    this.btn_refresh.onTap(() => this.#refresh());
    this.btn_discount.onTap(() => this.#offerCard());
    this.btn_help.visible = this.#type === ShopType.ShopTypeRefresh;
    this.btn_help.onTap(() =>
      PopUpManager.addPopUp({ obj: new HelpDialog({ text: mysteryHelp(this.#secondsToRefresh) }) }),
    );
    this.repeat(1000, () => this.#countDown());
  }

  get #secondsToRefresh(): number {
    return Number(this.#work.reFreeRefreshTimesCD ?? 0);
  }

  override updateView({ onCloseCB }: Params = {}): void {
    super.updateView();
    this.#onClose = onCloseCB ?? this.#onClose;
    const hasCard = Boolean(GameMVC.activityPy.hasWholeLifeCard);
    this.#showDiscount(hasCard);
    const { shopPy } = GameMVC;
    const { curShopInfo } = shopPy;
    if (curShopInfo?.type !== this.#type) return;
    const { money = [1, 1, 0] } = ShopInfo[this.#type] ?? {};
    const isPlain = plainShops.has(this.#type);
    const currency = [money[0], money[1]];
    this.resourceBar.updateBar({
      costs: isPlain ? [currency] : [[1, EPropertyType.EPropertyTypeGold], currency],
      needAdd: !isPlain,
      width: 156,
      gap: 12,
    });
    const { count = 0, buyCount = 0, buyRecords } = curShopInfo;
    const cost = count ? undefined : shopPy.refreshCosts(this.#type)[0];
    this.btn_refresh.updateData({ cost, text: '刷新' });
    const refreshes = Number(this.#work.maxFreeRefreshTimes ?? 0) - buyCount;
    this.lb_count.text = `今日剩余刷新次数:${refreshes}次`;
    this.#countDown();
    this.list_goods.show(
      ShopUIItem,
      buyRecords.flatMap(({ id = 0, grid, num = 0 }): GoodsCell[] => {
        const data = Config.shop()[id];
        return data
          ? [{ data, grid, buyNum: num, hasWholeLifeCard: hasCard, effect: Boolean(data.isSpecial) }]
          : [];
      }),
    );
  }

  override perClose(): void {
    super.perClose();
    this.#onClose?.();
  }

  /** Players without the card see what they miss. */
  #showDiscount(hasCard: boolean): void {
    const sdk = Utils.SDKMgr;
    const isHidden =
      plainShops.has(this.#type) ||
      (sdk.getPerformConfig(SWITCH.Recharge) && sdk.getPerformConfig(SWITCH.RechargeHideRechargeAct));
    this.btn_discount.isPresent = !isHidden;
    this.btn_discount.touchEnabled = !hasCard;
    this.btn_discount.skinName = hasCard ? 'SecondaryButtonSkin' : 'QuietButtonSkin';
  }

  #offerCard(): void {
    const commonTips = '购买终生卡可享受黑市商人额外8折优惠';
    confirm({ commonTips, btnStyle: { confirm: BTN_STYLE.GOTO } }, () => {
      if (MainJumpConfig.jumpTo(MODULE.Activity + EActivityType.MonthCard)) this.hide();
    });
  }

  async #refresh(): Promise<void> {
    if (!(await this.#isUpToDate()) || !this.stage) return;
    refreshGoods(this.#type, {
      costTips: '钻石，刷新一次商店吗',
      source: 'heishishop',
      shortage: '刷新所需钻石不足',
      isUpToDate: () => this.#isUpToDate(),
    });
  }

  /** Nobody pays for what has become free while they looked on: by the clock it may have, and the server knows. */
  async #isUpToDate(): Promise<boolean> {
    const { shopPy } = GameMVC;
    const isDue = !shopPy.curShopInfo?.count && this.#secondsToRefresh > 0 && this.#secondsLeft <= 0;
    return !isDue || Boolean(await shopPy.GetShopInfo(this.#type));
  }

  /** Until the next refresh for nothing. */
  get #secondsLeft(): number {
    const { count = 0, lRCD = 0 } = GameMVC.shopPy.curShopInfo ?? {};
    return count ? 0 : this.#secondsToRefresh - (serverTime() - lRCD);
  }

  #countDown(): void {
    this.gp_time.visible = this.#secondsLeft > 0;
    this.lb_time.text = Utils.TimerManager.getFormatBySecond1(this.#secondsLeft);
  }
}

/** The same above another screen. */
export class ShopRefreshPanel extends ShopRefreshView {
  protected override _CLASS_NAME_ = 'BasePanel';

  override getParentView(): Group {
    return layers.panelLayer;
  }
}
