import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { startShell } from '../../app/testing.ts';
import { Utils } from '../../app/Utils.ts';
import { serverTime } from '../../data/calendar.ts';
import { Config } from '../../data/Config.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { settle, texts } from '../../engine/testing.ts';
import { pageParams } from '../../net/pageParams.ts';
import { playGame } from '../../../sample/playGame.ts';
import { PlayerInfoVO } from '../../data/vo/player.ts';
import type { RechargeGoods } from './orders.ts';
import { privilegesOf } from './privileges.ts';
import { RechargePy } from './RechargePy.ts';

const goods: RechargeGoods = {
  id: '101',
  productid: 'gem',
  productname: '60钻石',
  price: 6,
  diamond: 60,
};
const order = { status: 'ok', data: { order_id: 'A1', order_time: 5 } };

let rechargePy: RechargePy;
let toGet: ReturnType<typeof vi.spyOn>;
let toast: ReturnType<typeof vi.spyOn>;
let pay: ReturnType<typeof vi.spyOn>;

function start(config: object): void {
  startShell(config);
  const playerInfoVO = Object.assign(new PlayerInfoVO(), { playerId: 7, name: '旅人', level: 9 });
  GameMVC.playerPy = { playerInfoVO } as never;
  GameMVC.loginPy = { serverSelect: { s_id: 3, s_name: 's3' }, userVO: { uuid: 'u' } } as never;
  GameMVC.backpackPy = { checkEnough: () => true, UseProp: vi.fn() } as never;
  toGet = vi.spyOn(Utils.Http, 'toGet');
  toast = vi.spyOn(Utils.MsgUtils, 'addMidMsg').mockReturnValue(undefined);
  pay = vi.spyOn(Utils.SDKMgr, 'goPurchase').mockReturnValue(undefined);
  for (const spy of [toGet, toast, pay]) spy.mockClear();
  rechargePy = GameMVC.rechargePy = new RechargePy();
}

beforeEach(() => start({ thirdUserSystem: '0' }));

test.each([
  ['paid', [order, { msg: 'success' }], []],
  ['no order', [undefined], ['获取订单失败']],
  ['an order without a number', [{ status: 'ok', data: {} }], ['获取订单失败']],
  ['not paid', [order, undefined], ['充值失败']],
])('a purchase ends and frees the next one: %s', async (_case, replies, told) => {
  for (const reply of replies) toGet.mockResolvedValueOnce(reply);
  const first = rechargePy.purchase(goods);
  await rechargePy.purchase(goods);
  expect(toast).toHaveBeenCalledWith('有未完成的支付，请等待结果');
  toast.mockClear();
  await first;
  expect(toGet).toHaveBeenCalledTimes(replies.length);
  expect(toast.mock.calls.flat()).toEqual(told);
  expect(rechargePy.purchaseInfo).toBeUndefined();
});

test('the channel gets a signed order', async () => {
  start({ SERVER_KEY: 'key' });
  toGet.mockResolvedValueOnce(order);
  await rechargePy.purchase(goods, 2, '12', '', { activityType: 136 });
  expect(toGet.mock.calls[0]![0]).toMatchObject({
    money: 6,
    purchase_type: 2,
    code: '12',
    modulePayExt: '{"activityType":136}',
  });
  const sent = pay.mock.calls[0]![0] as Record<string, unknown>;
  expect(sent).toMatchObject({ serialNumber: 'A1', money: 6, sign: expect.stringMatching(/^[0-9a-f]{32}$/) });
  expect(JSON.parse(decodeURI(sent.ext as string))).toMatchObject({
    player_id: 7,
    area: '3',
    item_id: '101',
  });
  expect(JSON.stringify(sent)).not.toContain('key');
});

test('who taps again before the channel has shown its payment orders once', async () => {
  start({});
  toGet.mockResolvedValue(order);
  const other = { ...goods, id: 102 };
  const tap = async (...tapped: RechargeGoods[]) => {
    for (const one of tapped) await rechargePy.purchase(one);
    await settle(1200);
  };
  await tap(goods, goods);
  await tap(other);
  await tap(other, goods);
  expect((pay.mock.calls as any[][]).map(([sent]) => sent.itemId)).toEqual(['101', '102', '101']);
});

test('nobody pays for an offer that has ended, though it is listed until midnight', async () => {
  const game = await playGame();
  const { activityPy } = GameMVC;
  const activityType = EActivityType.OneYuanGifts;
  activityPy.allActivityData[activityType]!.endDt = serverTime();
  await GameMVC.rechargePy.purchase(goods, 2, '', '', { activityType });
  expect(game.toasts()).toEqual(['活动已结束']);
});

test('a voucher pays even while the channel takes no money', async () => {
  start({ isChecking: { Recharge: 1, Coupon: 1 } });
  Object.assign(Config.pack, { t_item: { 30_000_500: { type: 14, effect: '[101]' } } });
  const shown = vi.spyOn(facade(), 'showSubView').mockReturnValue(undefined);
  await rechargePy.purchase(goods, 0, '', 'ext');
  (shown.mock.calls[0]![2] as any).clickCB({ type: 1 });
  expect(GameMVC.backpackPy.UseProp).toHaveBeenCalledWith(30_000_500, 1, 101, false, 'ext');
  await rechargePy.purchase({ ...goods, id: 102 });
  expect(toast).toHaveBeenCalledWith('暂未开启');
  expect(toGet).not.toHaveBeenCalled();
});

test('each VIP level has a gift until it is bought', () => {
  const { playerVip } = GameMVC.playerPy.playerInfoVO;
  expect(rechargePy.checkVipGiftNotice()).toBe(false);
  Object.assign(playerVip, { vipLevel: 3, vipGiftGot: { 1: 1, 3: 1 } });
  expect(rechargePy.checkVipGiftNotice()).toBe(true);
  playerVip.vipGiftGot[2] = 1;
  expect(rechargePy.checkVipGiftNotice()).toBe(false);
});

test('privileges: only shown columns, without what everyone has', () => {
  const all = { vipGiftsLevel: 1, maxBagSize: 1, fightSpeed: 1, autoArena: 0 };
  const row = { vipGiftsLevel: 3, fightSpeed: 1, autoArena: 1 };
  Object.assign(Config.pack, {
    t_vip: { 2: { ...row, maxBagSize: 1000 }, 3: { maxBagSize: 1060 }, 999_999: all },
  });
  expect(privilegesOf(2).map(line => line.join(''))).toEqual(['可购买VIP2超值礼包', '开启战斗2倍速']);
  expect(privilegesOf(3).map(line => line.join(''))).toEqual(['背包容量增加60格']);
});

test.each([
  [false, '48点'],
  [true, '6元'],
])(
  'prices are told in the currency of the channel; the page has another one: %s',
  async (isSwitched, price) => {
    const game = await playGame();
    vi.spyOn(Utils.SDKMgr, 'globalIAPRate', 'get').mockReturnValue(8);
    vi.spyOn(Utils.SDKMgr, 'globalIAPSuffix', 'get').mockReturnValue('点');
    pageParams().switchRechargeType = isSwitched;
    expect(texts(await game.open('RechargeMediator', 'MAIN'))).toContain(price);
    delete pageParams().switchRechargeType;
  },
);
