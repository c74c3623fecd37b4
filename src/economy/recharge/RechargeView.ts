import { notify } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { MathUtils } from '../../app/numbers.ts';
import { ResourceUtils } from '../../app/ResourceUtils.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import type { Triple } from '../../data/tables.ts';
import { clock } from '../../engine/clock.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { pageParams } from '../../net/pageParams.ts';
import { PageScroller } from '../../ui/frames/CommonArrayList.ts';
import type { RechargeGoods } from './orders.ts';
import { privilegesOf, shownLevels } from './privileges.ts';
import { RechargeView_VipPage, type VipLevelPage } from './VipPage.ts';

export const VIEW_TYPE = { RECHARGE: 0, WELFARE: 1, PRIVILEGE: 2, DAILY_SHOP: 3 } as const;

interface Offer {
  goods: RechargeGoods;
  index: number;
  /** How many plain goods there are. */
  maxLength: number;
  /** An activity adds its own reward to the goods. */
  activity?: { code: number | string; rewards: readonly Triple[]; icon: string };
}

/** Price in the channel's currency; amounts keep two decimals at most. */
function priceOf({ price }: RechargeGoods): string {
  const { rate = 1, unit = '元' } = Utils.agentConfig.other ?? {};
  const { globalIAPRate, globalIAPSuffix } = Utils.SDKMgr;
  const isSwitched = Boolean(pageParams().switchRechargeType);
  const amount = price * (isSwitched ? Number(rate) : globalIAPRate);
  return MathUtils.toDecimal(amount, 2) + (isSwitched ? unit : globalIAPSuffix);
}

class RechargeView_RechargeItem extends skinned('RechargeView_RechargeItem', ItemRenderer)<Offer> {
  protected override childrenCreated(): void {
    this.onTap(() => this.#buy());
  }

  protected override dataChanged(): void {
    const { goods, index, maxLength, activity } = this.data;
    const { diamond, buy_num = 0 } = goods;
    // Some web APIs write numbers as text, or nothing as null.
    const give = Number(goods.give) || 0;
    const tier = maxLength - index;
    const picture = tier >= 1 && tier <= 3 ? tier : 4;
    const { globalIAPIcon } = Utils.SDKMgr;
    this.blb_price.text = priceOf(goods);
    // Without a width it takes no room.
    this.img_price_icon.width = globalIAPIcon ? 35 : 0;
    this.img_price_icon.source = globalIAPIcon;
    this.gp_extra.visible = !activity && give !== 0;
    this.blb_extra.text = `多送${give}`;
    this.gp_double.visible = !activity && buy_num <= 0;
    const [reward] = activity?.rewards ?? [];
    this.img_bg.source = `chongzhi_img_wupinkuan0${activity ? 1 : Math.min(picture, 3)}_png`;
    this.img_icon.source = activity
      ? ResourceUtils.png(activity.icon)
      : `chongzhi_img_zuanshi0${picture}_png`;
    this.img_canGet.source = reward
      ? ResourceUtils.png(GeneralConfig.getEntityConfigByCode(reward[0], reward[1])?.icon)
      : 'item_icon_zuanshi_png';
    this.blb_obtain.text = String(reward ? reward[2] : diamond - give);
  }

  #buy(): void {
    const { goods, activity } = this.data;
    const { rechargePy } = GameMVC;
    if (!activity) return void rechargePy.purchase(goods);
    const activityType = EActivityType.RechargeItem;
    const ext = JSON.stringify({ uuid: activity.code, activityType });
    void rechargePy.purchase(goods, 2, String(activity.code), ext, { activityType });
  }
}

/** Rows of the activity whose goods the channel does not sell are left out. */
function activityOffers(maxLength: number): Offer[] {
  const { activityPy, rechargePy } = GameMVC;
  const record = activityPy.allActivityData[EActivityType.RechargeItem];
  if (!record || !activityPy.isOpen(EActivityType.RechargeItem)) return [];
  const { totalMoney } = rechargePy.getRechargeInfo();
  return record.content
    .filter(([, , least]) => totalMoney >= least)
    .flatMap(([code, id, , rewards, icon]) => {
      const goods = rechargePy.getGoodInfo(id);
      return goods ? [{ goods, activity: { code, rewards, icon } }] : [];
    })
    .map((offer, row) => ({ ...offer, maxLength, index: maxLength + row }));
}

interface RechargeParams {
  viewType?: number;
  /** A gift was bought: on to the next one. */
  isJump?: boolean;
}

const tabs = [
  ['充值', VIEW_TYPE.RECHARGE],
  ['特权礼包', VIEW_TYPE.PRIVILEGE],
] as const;
/** Beyond this VIP level all pages count. */
const [HIGH_VIP, LAST_PAGE] = [14, 19];

/** Diamonds for money, and what the VIP levels bring. */
export class RechargeView extends skinned('RechargeSkin', BasePanel)<RechargeParams> {
  #viewType: number = VIEW_TYPE.RECHARGE;
  #lastTab = 0;
  /** Where the nearest gift lies that was not bought: -1 before, 1 behind this page. */
  #direction = 0;
  #isFirstVip = true;

  constructor() {
    super();
    notify(CN.RECHARGE_GET_DATA);
  }

  get #vip() {
    return GameMVC.playerPy.playerInfoVO.playerVip;
  }

  protected override childrenCreated(): void {
    this.btn_oppr.onTap(() => {
      const { RECHARGE, PRIVILEGE } = VIEW_TYPE;
      this.updateView({ viewType: this.#viewType === PRIVILEGE ? RECHARGE : PRIVILEGE });
    });
    this.btn_page_last.onTap(() => this.cu_pageScroller.scrollToLast());
    this.btn_page_next.onTap(() => this.cu_pageScroller.scrollToNext());
    this.cu_pageScroller.on(PageScroller.EVENT_SCROLL_COMPLETE, () => this.#updateArrows());
    this.tabbar.dataProvider = tabs.map(([title]) => title);
    this.tabbar.onItemTap((_tab, index) => this.#tapTab(index));
    NoticeManager.addNoticeListener(NT.VIP_GIFT, this.gp_notice, this, { percentX: 4 / 12 });
    this.#updateArrows();
  }

  override updateView({ viewType, isJump }: RechargeParams = {}): void {
    this.#updateHeader();
    this.#viewType = viewType ?? this.#viewType;
    const tab = tabs.findIndex(([, type]) => type === this.#viewType);
    if (tab >= 0) this.tabbar.selectedIndex = tab;
    this.switchView();
    if (isJump) this.#jump();
    NoticeManager.updateNotice(NT.VIP_GIFT);
    this.#updateTabDot();
  }

  /** The tab of the gifts has its own dot while the goods are shown. */
  #updateTabDot(): void {
    this.img_DownNotice.visible =
      this.#viewType === VIEW_TYPE.RECHARGE && NoticeManager.isNoticeShow(NT.VIP_GIFT);
  }

  #updateHeader(): void {
    const { vipLevel, exp } = this.#vip;
    const next = Config.VIPUpgradeConfig()[vipLevel + 1];
    this.vipitem_current.update(vipLevel);
    this.vipitem_toBe.visible = Boolean(next);
    this.vipitem_toBe.update(vipLevel + 1);
    this.gp_tips.visible = Boolean(next) && Utils.SDKMgr.globalIAPSuffix === '元';
    this.pb_vipExp.maximum = next?.exp ?? exp;
    this.pb_vipExp.value = exp;
    if (next) this.blb_num.text = String(Math.ceil(next.exp - exp) / 10);
  }

  switchView(): void {
    const isRecharge = this.#viewType === VIEW_TYPE.RECHARGE;
    const isVip = this.#viewType === VIEW_TYPE.PRIVILEGE;
    this.gp_recharge.visible = isRecharge;
    this.gp_vip.visible = isVip;
    this.btn_oppr.visible = isRecharge || isVip;
    if (isRecharge || isVip) {
      this.cu_common_datanchu.title = isVip ? 'VIP特权' : '充 值';
      this.btn_oppr.label = isVip ? '充值' : 'vip特权';
      this.gp_notice.parent!.visible = isRecharge;
    }
    if (isRecharge) this.#showGoods();
    if (isVip) this.#showLevels();
  }

  #tapTab(index: number): void {
    if (index !== this.#lastTab) Utils.SoundManager.playSound('sound_beibaohuanye_mp3');
    this.#lastTab = index;
    this.#viewType = tabs[index]![1];
    this.switchView();
    this.#updateTabDot();
  }

  #showGoods(): void {
    const { goodList = [] } = GameMVC.rechargePy;
    const shown = goodList.filter(({ is_show }) => Number(is_show) === 1);
    const maxLength = shown.length;
    const offers: Offer[] = shown.map((goods, index) => ({ goods, index, maxLength }));
    this.list_recharge.show(RechargeView_RechargeItem, [...offers, ...activityOffers(maxLength)].reverse());
  }

  // ---- VIP levels: page 0 shows level 1

  #showLevels(): void {
    const { vipLevel, vipGiftGot } = this.#vip;
    const levels = shownLevels(vipLevel);
    const missing = levels.filter(level => !vipGiftGot[level]);
    const current = this.cu_pageScroller.curPage + 1;
    if (missing.some(level => level <= current)) this.#direction = -1;
    else this.#direction = missing.some(level => level <= vipLevel) ? 1 : 0;
    this.list_vip.show(
      RechargeView_VipPage,
      levels.map((level): VipLevelPage => ({
        vipLevel: level,
        info: privilegesOf(level),
      })),
    );
    if (!this.#isFirstVip) return this.#updateArrows();
    this.#isFirstVip = false;
    clock.nextFrame(() => {
      if (this.stage) this.cu_pageScroller.scrollerToPage(vipLevel - 1, false, () => this.#updateArrows());
    });
  }

  #updateArrows(): void {
    const { vipLevel, vipGiftGot } = this.#vip;
    const page = this.cu_pageScroller.curPage;
    const last = vipLevel >= HIGH_VIP ? LAST_PAGE : vipLevel + 2;
    const lacks = (from: number, to: number) => {
      for (let level = from; level <= to; level++) if (!vipGiftGot[level]) return true;
      return false;
    };
    this.btn_page_last.visible = page > 0;
    this.btn_page_next.visible = page < last;
    this.img_LeftNotice.visible = lacks(1, Math.min(page, vipLevel));
    this.img_RightNotice.visible = lacks(page + 2, vipLevel);
  }

  /** To the nearest page whose gift was not bought. */
  #jump(): void {
    const direction = this.#direction;
    if (!direction) return;
    const { curPage } = this.cu_pageScroller;
    this.cu_pageScroller.scrollerToPage(curPage + direction, true, () => {
      this.#updateArrows();
      const page = this.cu_pageScroller.curPage;
      if (page > 0 && page !== curPage && this.#vip.vipGiftGot[page + 1]) this.#jump();
    });
  }
}
