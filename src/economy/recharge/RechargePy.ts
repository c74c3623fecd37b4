import { notify } from '../../app/AppFacade.ts';
import { BaseProxy } from '../../app/BaseProxy.ts';
import { CN } from '../../app/CN.ts';
import { confirm } from '../../app/confirm.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { ask } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { follow, isUnderWay } from '../../app/oneAtATime.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { serverTime } from '../../data/calendar.ts';
import { readCell, readTriples } from '../../data/cells.ts';
import { pause } from '../../engine/clock.ts';
import { readList } from '../../engine/json.ts';
import { Config } from '../../data/Config.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { EEntityType, EPropertyType, EPropType } from '../../data/enums/economy.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { SWITCH } from '../../data/enums/SWITCH.ts';
import { pageParams } from '../../net/pageParams.ts';
import {
  channelOrder,
  newPurchase,
  orderRequest,
  testPayment,
  type PurchaseVO,
  type RechargeGoods,
} from './orders.ts';

const A = EActivityType;

/** Where the card goods of each activity stand. */
const cardSlots: Partial<Record<number, number>> = {
  [A.EnjoyCard]: 1,
  [A.EnjoyCard1]: 4,
  [A.EnjoyCard2]: 5,
  [A.EnjoyCard3]: 6,
  [A.EnjoyCard4]: 7,
  [A.EnjoyCard5]: 7,
};
const GROW_FUND = 401;
/** The channel's payment needs a moment until it can be seen: who taps again by then means the same one. */
const APPEARS = 2000;

/** An activity may end at any hour, and is listed until midnight: nobody pays for what is over. */
function hasEnded(activityType = 0): boolean {
  const { endDt = 0 } = GameMVC.activityPy?.allActivityData[activityType] ?? {};
  return endDt > 0 && endDt <= serverTime();
}

const offerOf = ({ itemId, code, modulePayExt }: PurchaseVO): string =>
  JSON.stringify([itemId, code, modulePayExt]);

/** Goods by their place. Some web APIs number the entries of a list, and leave places empty. */
const goodsIn = (list: object | null | undefined): Record<string, RechargeGoods | undefined> =>
  Object.fromEntries(Object.entries(list ?? {}).filter(([, goods]) => goods && typeof goods === 'object'));

/**
 * Goods for money, and the gifts of the VIP levels. The client never credits a purchase: the game server confirms it
 * with a push.
 */
export class RechargePy extends BaseProxy {
  static readonly N = 'RechargeProxy';
  /** None before the first answer. */
  goodList: RechargeGoods[] | undefined;
  /** Cards by their slot. */
  monthCard: Readonly<Record<number, RechargeGoods | undefined>> = {};
  /** The purchase under way; there is one at most. */
  purchaseInfo: PurchaseVO | undefined;

  constructor() {
    super(RechargePy.N);
    NoticeManager.setChildType(NT.VIP_MAIN, NT.VIP_GIFT);
    NoticeManager.setChildType(NT.VIP_ENTRANCE, NT.VIP_GIFT);
    NoticeManager.registerCB(NT.VIP_GIFT, this.checkVipGiftNotice, this);
  }

  // ---- Goods

  async getGoodList(): Promise<void> {
    const server = GameMVC.loginPy.serverSelect?.s_id;
    const reply = await Utils.Http.toGet({
      action: 'pay_goods_list',
      os_code: Utils.DeviceUtils.getPlatform(),
      platform: Utils.agentConfig.AgentCode,
      area: server,
      server_id: server,
      playerId: GameMVC.playerPy.playerInfoVO.playerId,
      zoneid: pageParams().platform ?? '',
    });
    if (!reply) return this.log('异常');
    this.goodList = reply.recharge && (Object.values(goodsIn(reply.recharge)) as RechargeGoods[]);
    this.monthCard = goodsIn(reply.vip_month);
    notify(CN.RECHARGE_UPDATE);
  }

  getGoodInfo(id: number | string): RechargeGoods | undefined {
    return this.goodList?.find(goods => String(goods.id) === String(id));
  }

  getRechargeInfo() {
    return GameMVC.playerPy.playerInfoVO.playerVip.rechargeInfo;
  }

  getMonthCardInfo = () => this.monthCard[0];
  getWholeLifeCardInfo = () => this.monthCard[2];
  getNewYearCardInfo = () => this.monthCard[3];

  getEnjoyCardInfo(activity: number): RechargeGoods | undefined {
    return this.monthCard[cardSlots[activity] ?? -1];
  }

  getGrowFund(activity: number): RechargeGoods | undefined {
    return activity === A.NewGrowFund ? this.getGoodInfo(GROW_FUND) : undefined;
  }

  isFirstRechargeOpen(): boolean {
    const { activityPy } = GameMVC;
    const data = activityPy.allActivityData[A.SecondGiftBag]?.data;
    return Boolean(data && readList(data.targeted).length < 2 && activityPy.isOpen(A.SecondGiftBag));
  }

  // ---- Purchases

  async purchase(
    goods: RechargeGoods,
    type = 0,
    code = '',
    payExt = '',
    modulePayExt: { activityType?: number } = {},
  ): Promise<void> {
    if (hasEnded(modulePayExt.activityType)) return tell('活动已结束');
    if (this.#offerVoucher(goods, payExt) || this.isPaymentClosed()) return;
    const purchase = newPurchase(goods, type, code, modulePayExt);
    if (this.purchaseInfo || isUnderWay(offerOf(purchase))) return tell('有未完成的支付，请等待结果');
    this.purchaseInfo = purchase;
    try {
      if (!(await this.#order(purchase))) tell('获取订单失败');
      else if (!(await this.#pay(purchase))) tell('充值失败');
    } finally {
      this.purchaseInfo = undefined;
    }
  }

  /** True if the channel takes no money now; the player is told. */
  isPaymentClosed(): boolean {
    const { SDKMgr } = Utils;
    if (!SDKMgr.getPerformConfig(SWITCH.Recharge)) return false;
    if (SDKMgr.getPerformConfig(SWITCH.RechargePopGZGZH)) GameMVC.activityMed.showViewByCode(A.ShouCangYouLi);
    else tell(SDKMgr.getPerformConfig(SWITCH.ReqSDKPayTips) || '暂未开启');
    return true;
  }

  /** A voucher pays for the goods that it names. */
  #offerVoucher({ id }: RechargeGoods, payExt: string): boolean {
    if (!Utils.SDKMgr.getPerformConfig(SWITCH.Coupon)) return false;
    const isFor = (effect: any) =>
      readCell<number[]>(effect)
        .map(Number)
        .includes(parseInt(String(id), 10));
    const found = Object.entries(Config.itemConfig()).find(
      ([, { type, effect }]) => type === EPropType.EPropTypeRecharge && isFor(effect),
    );
    if (!found) return false;
    const voucher = Number(found[0]);
    const cost = [[EEntityType.EEntityTypeItem, voucher, 1]] as [number, number, number][];
    if (!GameMVC.backpackPy.checkEnough(cost)) return false;
    confirm({ cost, costTips: '进行购买' }, () =>
      GameMVC.backpackPy.UseProp(voucher, 1, Number(id), false, payExt),
    );
    return true;
  }

  async #order(purchase: PurchaseVO): Promise<boolean> {
    const { needGetOrderBySDK } = Utils.agentConfig;
    const params = orderRequest(purchase);
    if (needGetOrderBySDK) Utils.SDKMgr.cmd({ type: 'GetOrderBySDK', params });
    const reply = await Utils.Http.toGet(params);
    if (reply?.status !== 'ok' || !reply.data?.order_id) return false;
    purchase.orderID = reply.data.order_id;
    purchase.orderDt = reply.data.order_time;
    if (needGetOrderBySDK) Utils.SDKMgr.cmd({ type: 'SetOrderBySDK', params: reply.data });
    return true;
  }

  /** The channel's payment tells its own result. */
  async #pay(purchase: PurchaseVO): Promise<boolean> {
    const { thirdUserSystem } = Utils.agentConfig;
    if (String(thirdUserSystem) === '0')
      return (await Utils.Http.toGet(testPayment(purchase)))?.msg === 'success';
    Utils.SDKMgr.goPurchase(channelOrder(purchase));
    follow(offerOf(purchase), pause(APPEARS));
    return true;
  }

  // ---- VIP gifts

  async GetVipLevelGift(vipLevel: number): Promise<void> {
    const { playerMoney, playerVip } = GameMVC.playerPy.playerInfoVO;
    const [price] = readTriples(Config.VIPUpgradeConfig()[vipLevel]?.costs);
    if ((playerMoney[EPropertyType.EPropertyTypeDiamond] ?? 0) < (price?.[2] ?? 0))
      return this.#tellShortage();
    const reply = await ask('playerInfo', 'GetVipLevelGift', { vipLevel });
    if (!reply) return;
    GameMVC.backpackPy.handleClientReward(reply.clientReward);
    playerVip.update(reply.playerVip);
    notify(CN.RECHARGE_UPDATE, { isJump: true });
  }

  /** Only who has never paid is led to the offers. */
  #tellShortage(): void {
    const isNew = () =>
      GameMVC.activityPy.allActivityData[A.FirstRecharge1] &&
      this.getRechargeInfo().count <= 0 &&
      this.goodList?.length;
    confirm('很遗憾，您的钻石不足，购买失败', () => isNew() && MainJumpConfig.jumpTo(MODULE.VIP));
  }

  checkVipGiftNotice(): boolean {
    const { vipLevel, vipGiftGot } = GameMVC.playerPy.playerInfoVO.playerVip;
    return Array.from({ length: vipLevel }, (_, index) => index + 1).some(level => !vipGiftGot[level]);
  }
}
