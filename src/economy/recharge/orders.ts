import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { md5 } from '../../engine/digest.ts';
import { pageParams } from '../../net/pageParams.ts';

/** Goods as the channel's web API lists them. */
export interface RechargeGoods {
  id: number | string;
  /** The channel's own id of it. */
  productid: string;
  productname: string;
  price: number;
  /** With the bonus `give`. */
  diamond: number;
  give?: number;
  /** Nothing bought yet: the first time counts double. */
  buy_num?: number;
  is_show?: number;
  /** Whoever sells a card says so. */
  isMonthCard?: boolean;
}

/** One attempt to buy something for money. */
export interface PurchaseVO {
  itemId: string;
  itemSDKId: string;
  itemName: string;
  itemPrice: number;
  count: number;
  gold: number;
  goldEx: number;
  orderID: string;
  orderDt: number;
  playerName: string;
  playerId: number;
  serverId: string;
  serverName: string;
  type: number;
  userID: string;
  isMonthCard: boolean;
  code: string;
  modulePayExt: object;
}

export function newPurchase(
  goods: RechargeGoods,
  type: number,
  code: string,
  modulePayExt: object,
): PurchaseVO {
  const { playerPy, loginPy } = GameMVC;
  const { name, playerId = 0 } = playerPy.playerInfoVO;
  return {
    itemId: String(goods.id),
    itemSDKId: goods.productid,
    itemName: goods.productname,
    itemPrice: goods.price,
    count: 1,
    gold: goods.diamond,
    goldEx: 0,
    orderID: '',
    orderDt: 0,
    playerName: name,
    playerId,
    serverId: String(loginPy.serverSelect?.s_id ?? ''),
    serverName: loginPy.serverSelect?.s_name ?? '',
    type,
    userID: loginPy.userVO.uuid,
    isMonthCard: Boolean(goods.isMonthCard),
    code,
    modulePayExt,
  };
}

/** What the web API wants to know before a payment. */
export function orderRequest(purchase: PurchaseVO) {
  const { AgentCode, channelName = '' } = Utils.agentConfig;
  const { level, createDt } = GameMVC.playerPy.playerInfoVO;
  return {
    action: 'getOrder',
    device_id: '',
    flag: 'custom',
    gold: purchase.gold,
    goldEx: purchase.goldEx,
    level,
    money: purchase.itemPrice,
    name: purchase.playerName,
    os_code: Utils.DeviceUtils.getPlatform(),
    platform: AgentCode,
    player_id: purchase.playerId,
    product_id: purchase.itemId,
    month_card: String(purchase.isMonthCard),
    purchase_type: purchase.type,
    regist_dt: createDt,
    server_id: purchase.serverId,
    server_name: purchase.serverName,
    sub_platform: channelName,
    udid: '',
    user_id: purchase.userID,
    code: purchase.code,
    itemSDKId: purchase.itemSDKId,
    itemName: purchase.itemName,
    modulePayExt: JSON.stringify(purchase.modulePayExt),
  };
}

export function testPayment({ orderID, itemId, playerId, serverId, itemPrice, code }: PurchaseVO) {
  return {
    action: 'test_pay',
    order_id: orderID,
    product_id: itemId,
    playerID: playerId,
    server_id: serverId,
    money: itemPrice,
    os_code: Utils.DeviceUtils.getPlatform(),
    platform: Utils.agentConfig.AgentCode,
    code,
  };
}

/** The order as the channel's payment takes it. The signed text holds a secret: it is never written anywhere. */
export function channelOrder(purchase: PurchaseVO) {
  const { AgentCode, SERVER_KEY = '', other, gameUrl } = Utils.agentConfig;
  const { name, playerId, level } = GameMVC.playerPy.playerInfoVO;
  const { velmorAppId = '' } = pageParams();
  const { orderID, itemId, itemPrice, userID, serverId, serverName, code } = purchase;
  const time = Date.now();
  const ext = {
    player_id: playerId,
    player_level: level,
    area: serverId,
    areaName: serverName,
    item_id: itemId,
    platform: AgentCode,
    uuid: userID,
    app_store_checking: Number(other?.app_store_checking === 1),
  };
  return {
    velmorAppId,
    serialNumber: orderID,
    itemId,
    itemSDKId: purchase.itemSDKId,
    goodsName: purchase.itemName,
    game_uin: userID,
    ext: encodeURI(JSON.stringify(ext)),
    gameUrl: gameUrl || pageParams().gameUrl,
    time,
    money: itemPrice,
    sign: md5(`${orderID}${velmorAppId}${itemPrice}${time}${userID}${SERVER_KEY}`),
    name,
    playerId,
    level,
    doneCB: (result?: { msg?: string }) => result?.msg && tell(result.msg),
    code,
  };
}
