import { serverTime } from '../../data/calendar.ts';
import { confirm } from '../../app/confirm.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { CommonIconStyle } from '../../data/display/screens.ts';
import { AuctionItemStatus } from '../../data/enums/activity.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import type { Triple } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { toneOnPaper } from '../../data/display/colors.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { recordOf } from '../base/byCode.ts';
import { isBiddingOpen, type AuctionActivity, type Lot } from './lots.ts';

const code = EActivityType.ZoneAuction;
const diamonds = (num: number): Triple => [1, 1, num];
const priceTag = (num: number) => ({ cost: diamonds(num), style: CommonIconStyle.RIGHT, needBg: true });

const thingOf = ({ rewards: [[type, thing] = [0, 0, 0]] }: Lot) =>
  GeneralConfig.getEntityConfigByCode(type, thing);

/** Asks before so many diamonds are offered; the server tells a bid from a purchase by the amount. */
function offer(lot: Lot, price: number, note = ''): void {
  const { activityPy, backpackPy } = GameMVC;
  const activity = recordOf<AuctionActivity>(code);
  if (!activity || !isBiddingOpen(activity)) return tell('战区竞拍于12点整开始拍卖');
  if (!backpackPy.checkEnough([diamonds(price)], true)) return;
  confirm({ cost: [diamonds(price)], costTips: `竞拍${thingOf(lot)?.name ?? ''}\n\n${note}` }, () =>
    activityPy.DoCommonOperation(code, price, lot.id),
  );
}

/** Something to bid for, or to buy at once. */
export class ActivityAuctionItem extends skinned('ActivityAuctionItem', ItemRenderer)<Lot> {
  protected override childrenCreated(): void {
    this.btn_bid.onTap(() => {
      if (this.#isLeading) tell('无法重复拍卖该商品');
      else offer(this.data, this.data.price, '（竞拍失败时，钻石会直接返还）');
    });
    this.btn_onePrice.onTap(() => offer(this.data, this.data.onePrice));
  }

  protected override dataChanged(): void {
    const { rewards, isRare, hasBid, status, price, onePrice, endDt, leader } = this.data;
    const thing = thingOf(this.data);
    const isOpen = status === AuctionItemStatus.Bidding;
    showRewards(this.gp_baseitem, rewards.slice(0, 1));
    this.lb_thing.text = thing?.name;
    this.lb_thing.textColor = toneOnPaper(thing?.color ?? 0);
    this.img_bg.source = isRare ? 'zqjp_img_dikuang_png' : 'common_img_kt_4_png';
    this.img_bought.visible = hasBid;
    this.gp_bidding.visible = isOpen;
    this.gp_bidDone.visible = status === AuctionItemStatus.Bid;
    this.gp_time.visible = isOpen && endDt > 0;
    this.img_nobody.visible = isOpen && !endDt;
    this.lb_name.text = `(${leader.serverId ?? 0}服)${leader.username ?? ''}`;
    this.price_bid.updateItem(priceTag(price));
    this.price_onePrice.updateItem(priceTag(onePrice));
    this.btn_bid.label = this.#isLeading ? '已拍' : '竞拍';
    this.btn_bid.skinName = this.#isLeading ? 'QuietSmallButtonSkin' : 'SecondarySmallButtonSkin';
    this.showTime();
  }

  /** Every second. */
  showTime(): void {
    const left = (this.data?.endDt ?? 0) - serverTime();
    this.bm_time.text = left > 0 ? Utils.TimerManager.getFormatBySecond1(left) : '已结束';
  }

  get #isLeading(): boolean {
    return GameMVC.loginPy.isSelf(this.data.leader.playerId);
  }
}
