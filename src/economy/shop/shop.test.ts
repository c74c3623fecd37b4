import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { facade, notify } from '../../app/AppFacade.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { startShell } from '../../app/testing.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { ShopType, ShopWorkType } from '../../data/enums/shop.ts';
import { advance, tap, texts } from '../../engine/testing.ts';
import { CommonMediator } from '../../ui/dialogs/CommonMediator.ts';
import { playGame } from '../../../sample/playGame.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { serverTime } from '../../data/calendar.ts';
import { BackpackPy } from '../BackpackPy.ts';
import type { BuyParams, ShopBuyNumView } from './amounts.ts';
import { ShopUIItem } from './goods.ts';
import { ShopProcessor, ShopPy } from './ShopPy.ts';
import type { ShopUI } from './ShopUI.ts';
import { ShopyMediator } from './ShopyMediator.ts';

const { ShopTypeArena: ARENA, ShopTypeRefresh: MYSTERY, ShopTypeShare: SHARE } = ShopType;

const goods = (id: number, type: number, more: object = {}) => ({
  id,
  type,
  name: `商品${id}`,
  reward: '[[1,2,5]]',
  costs: '[[1,1,10]]',
  unlock: '[0,0]',
  limit: '[1,3]',
  ...more,
});

let shopPy: ShopPy;
let medium: ShopyMediator;
/** Answers by message and shop; a function waits until it is called. */
let answer: (message: string, body: any) => unknown;
const sent: [message: string, body: any][] = [];

beforeEach(() => {
  loadGenerated();
  startShell();
  sent.length = 0;
  const rows = [
    goods(1, ARENA),
    goods(2, ARENA, { unlock: '[1,30]' }),
    goods(3, ARENA, { unlock: '[4,1]' }),
    goods(4, ARENA, { limit: '[0,0]', discount: '[[1,3,100],[4,0,80]]' }),
    goods(5, SHARE),
    ...Array.from({ length: 10 }, (_, index) => goods(40 + index, MYSTERY)),
    goods(50, MYSTERY, { wholeLifeDiscountDisplay: 1, wholeLifeCosts: '[[1,1,8]]' }),
  ];
  Object.assign(Config.pack, {
    t_shop: Object.fromEntries(rows.map(row => [row.id, row])),
    t_shop_work: {
      1: { shopType: MYSTERY, workType: ShopWorkType.FreeAndBuyRefresh, maxFreeRefreshTimes: 5 },
      2: { shopType: ARENA, workType: ShopWorkType.Common },
    },
    t_public_buy_cost: { 1: { type: MODULE.ShopMystical, num: 1, costs: '[[1,1,20]]' } },
    t_property_color: {
      1: { type: 1, code: 1, name: '钻石', icon: 'money_zuanshi' },
      2: { type: 1, code: 2, name: '金币', icon: 'money_jinbi' },
    },
    t_unlock: {},
  });
  const playerInfoVO = { level: 29, playerVip: { vipLevel: 0 }, playerMoney: { 1: 75, 2: 0 } };
  GameMVC.playerPy = { playerInfoVO } as never;
  GameMVC.guildPy = { isInGuild: () => false } as never;
  GameMVC.activityPy = { allActivityData: {} } as never;
  GameMVC.backpackPy = new BackpackPy();
  shopPy = GameMVC.shopPy = new ShopPy();
  medium = new ShopyMediator();
  for (const one of [medium, new CommonMediator()]) {
    facade().removeMediator(one.name);
    facade().registerMediator(one);
  }
  answer = () => ({ shopInfo: { buyRecords: [] } });
  vi.spyOn(Utils.Socket, 'send').mockImplementation((async (_pkg: string, message: string, body: object) => {
    sent.push([message, body]);
    return answer(message, body);
  }) as never);
});

const settle = async () => {
  for (let i = 0; i < 5; i++) await Promise.resolve();
  advance(1000);
};

test('what is locked or bought up can not be bought; slots count for themselves', () => {
  expect([1, 2, 3, 4, 99].map(id => shopPy.getMaxNum(id))).toEqual([3, 0, 0, 99_999_999, 0]);
  GameMVC.playerPy.playerInfoVO.level = 30;
  expect(shopPy.getMaxNum(2)).toBe(3);

  const buyRecords = [
    { id: 1, num: 1, grid: 2 },
    { id: 1, num: 3, grid: 5 },
    { id: 4, num: 3 },
  ];
  shopPy.updateShopInfo({ type: ARENA, info: { buyRecords } });
  expect([undefined, 2, 5].map(grid => shopPy.getPurchasedNum(1, grid))).toEqual([0, 1, 3]);
  expect(shopPy.calPriceInfoById(1, { grid: 2 })).toEqual({ unitPrice: 10, num: 2 });
  expect(shopPy.calPriceInfoById(4)).toEqual({ unitPrice: 8, num: 9 });

  const record = { data: { buyRecords: '[{"id":1,"num":2}]' }, startDt: 0, endDt: 0 };
  const code = EActivityType.CommonShopSpecialItem1;
  GameMVC.activityPy = { allActivityData: { [code]: { code, ...record } } } as never;
  expect([undefined, 5].map(grid => shopPy.getPurchasedNum(1, grid))).toEqual([2, 3]);
});

test('the dot of the sharing shop stays dark when what can be paid is sold out', () => {
  const isLit = () => NoticeManager.isNoticeShow(NT.COMMON_SHOP[SHARE]!);
  shopPy.updateShopInfo({ type: SHARE, info: { buyRecords: [{ id: 5, num: 2 }] } });
  expect(isLit()).toBe(true);
  shopPy.updateShopInfo({ type: SHARE, info: { buyRecords: [{ id: 5, num: 3 }] } });
  expect(isLit()).toBe(false);
  // Also while the player is in another shop.
  shopPy.updateShopInfo({ type: ARENA, info: { buyRecords: [] } });
  NoticeManager.updateNotice(NT.COMMON_SHOP[SHARE]);
  expect(isLit()).toBe(false);
});

test('an answer for a shop that was left changes nothing', async () => {
  let arrive!: (reply: unknown) => void;
  const late = new Promise(resolve => (arrive = resolve));
  answer = (_message, { type }) => (type === ARENA ? late : { shopInfo: { buyRecords: [] } });
  notify(CN.SHOP_OPEN_BY_TYPE, { shopType: ARENA });
  notify(CN.SHOP_OPEN_BY_TYPE, { shopType: MYSTERY });
  await settle();
  arrive({ shopInfo: { buyRecords: [{ id: 1, num: 3 }] } });
  await settle();
  expect(shopPy.curShopInfo).toMatchObject({ type: MYSTERY, buyRecords: [] });
  const { COMMON_SHOP, REFRESH_SHOP } = ShopyMediator.SV;
  expect([COMMON_SHOP, REFRESH_SHOP].map(id => Boolean(medium.getSubView(id)))).toEqual([false, true]);
});

test('goods are refreshed for nothing first, then for a price that the player confirms', async () => {
  const shopInfo = (count: number) => ({ shopInfo: { buyRecords: [{ id: 41, num: 0, grid: 1 }], count } });
  answer = message => shopInfo(Number(message === 'GetShopInfo'));
  notify(CN.SHOP_OPEN_BY_TYPE, { shopType: MYSTERY });
  await settle();
  const screen = medium.getSubView<any>(ShopyMediator.SV.REFRESH_SHOP)!;
  expect(texts(screen)).toContain('商品41');
  tap(screen.btn_refresh.btn_oppr);
  await settle();
  tap(screen.btn_refresh.btn_oppr);
  await settle();
  const names = () => sent.map(([message]) => message);
  expect(names()).toEqual(['GetShopInfo', 'RefreshShop']);
  const dialog = facade().retrieveMediator<CommonMediator>('CommonMediator')!.getSubView<any>(2)!;
  tap(dialog.btn_confirm);
  await settle();
  expect(names().at(-1)).toBe('BuyRefreshCount');

  GameMVC.playerPy.playerInfoVO.playerMoney[1] = 19;
  tap(screen.btn_refresh.btn_oppr);
  await settle();
  expect(texts(layers.popMsgLayer).join()).toContain('刷新所需钻石不足');
  expect(names()).toHaveLength(3);
});

test('a plain shop shows nine goods a page, sold ones last, with what an activity adds for a time', async () => {
  const now = serverTime();
  const more = Array.from({ length: 7 }, (_, index) => goods(10 + index, ARENA));
  Object.assign(Config.pack.t_shop!, Object.fromEntries(more.map(row => [row.id, row])));
  const special = { startDt: 0, endDt: now + 2, data: {}, content: [[ARENA, [41]]] };
  const code = EActivityType.CommonShopSpecialItem;
  GameMVC.activityPy = { allActivityData: { [code]: { code, ...special } } } as never;
  answer = () => ({ shopInfo: { buyRecords: [{ id: 1, num: 3 }] } });
  notify(CN.SHOP_OPEN_BY_TYPE, { shopType: ARENA });
  await settle();
  const screen = medium.getSubView<ShopUI>(ShopyMediator.SV.COMMON_SHOP)!;
  const names = () => texts(screen.list_pages.shownCells[0]!).filter(text => text.startsWith('商品'));
  expect(names()).toEqual([4, 10, 11, 12, 13, 14, 15, 16, 41].map(id => `商品${id}`));
  advance(2000);
  expect(texts(screen)).toContain('已结束');
  tap(screen.btn_next);
  advance(500);
  expect(texts(screen.pages)).toEqual(expect.arrayContaining(['商品1', '商品2', '商品3']));
  expect([screen.btn_last.visible, screen.btn_next.visible]).toEqual([true, false]);
});

test('only shops that are open to the player have a tab', async () => {
  Config.pack.t_unlock = { [MODULE.ShopDecompose]: { condition: '[1,30]' } };
  notify(CN.SHOP_OPEN_BY_TYPE, { shopType: ARENA });
  await settle();
  const screen = medium.getSubView<ShopUI>(ShopyMediator.SV.COMMON_SHOP)!;
  expect(texts(screen.list_tabs)).toEqual(['远征商店', '组队商店', '时空商店', '竞技商店', '巅峰商店']);
  tap(screen.list_tabs.cellAt(0)!);
  await settle();
  expect(sent.at(-1)).toEqual(['GetShopInfo', { type: ShopType.ShopTypeExpedition }]);
  expect([screen.lb_title.text, screen.lb_empty.visible]).toEqual(['远征商店', true]);
});

test('a shop that takes many kinds of money can still be left', async () => {
  const game = await playGame();
  for (const row of Object.values(game.world.tables.t_shop!)) row.costs = `[[1,${1 + (row.id % 4)},5]]`;
  await GameMVC.shopyMed.openShop({ shopType: ARENA });
  await game.tap('ShopSkin#btn_back');
});

test('a price by tiers follows what was bought, and goods of others are bought their way', () => {
  const buyFunc = vi.fn();
  const data = { ...Config.shop()[4]!, discountDisplay: 1 };
  const cell = new ShopUIItem({ data, buyNum: 3, isTiered: true, buyFunc });
  layers.mainLayer.add(cell);
  advance(50);
  expect(texts(cell)).toEqual(expect.arrayContaining(['8折', '8']));
  tap(cell.btn_buy);
  expect(buyFunc).toHaveBeenCalledOnce();
});

const open = (params: BuyParams): ShopBuyNumView => {
  medium.showSubView(ShopyMediator.SV.SHOP_BUY_NUM, params);
  advance(1000);
  return medium.getSubView<ShopBuyNumView>(ShopyMediator.SV.SHOP_BUY_NUM)!;
};

test('nobody buys more than can be had, however it is asked for', () => {
  const done: unknown[] = [];
  const shopConfig = goods(1, ARENA, {
    limit: '[5,4]',
    discountDisplay: 1,
    discount: '[[1,3,100],[4,0,80]]',
  });
  const panel = open({
    shopConfig,
    buyNum: 3,
    maxCount: 7,
    limitTip: '兑换次数',
    doneCB: answered => done.push(answered),
  });
  expect(texts(panel)).toEqual(expect.arrayContaining(['兑换次数1次', '8折', '库存：0']));
  const shown = () => panel.ed_num.text;
  tap(panel.btn_more10);
  expect(shown()).toBe('7');
  tap(panel.btn_less100);
  expect(shown()).toBe('1');
  panel.ed_num.text = '';
  panel.ed_num.type('25');
  expect([shown(), panel.lb_total.text]).toEqual(['7', 'x70']);
  tap(panel.btn_confirm);
  expect(done).toEqual([{ type: ARENA, id: 1, num: 7 }]);
});

test.each([
  [true, '8'],
  [false, '10'],
])('the price on the shelf is asked for: with the card for life (%s) %s', (hasWholeLifeCard, price) => {
  const cell = layers.mainLayer.add(new ShopUIItem({ data: Config.shop()[50]!, hasWholeLifeCard }));
  expect(cell.btn_buy.label).toBe(price);
  tap(cell.btn_buy);
  advance(50);
  expect(medium.getSubView<any>(ShopyMediator.SV.SHOP_BUY_NUM)!.lb_unit.text).toBe(price);
});

test('nobody is told that they hold none of a hero whom they have', () => {
  const panel = open({ shopConfig: goods(1, ARENA, { reward: '[[4,41100001,1]]' }), maxCount: 1 });
  expect(texts(panel).filter(text => text.startsWith('库存'))).toEqual([]);
});

test('the last one needs no count, and nothing is sent where nothing can be had', () => {
  GameMVC.playerPy.playerInfoVO.playerMoney[1] = 5;
  const panel = open({ shopConfig: goods(1, ARENA), leftNum: 1 });
  expect([panel.gp_count.visible, panel.ed_num.text]).toEqual([false, '0']);
  tap(panel.btn_confirm);
  expect(sent).toEqual([]);
});

test('new goods of the hero challenge appear when the battle is over', async () => {
  const addDelayCBAfterFightExit = vi.fn();
  GameMVC.fightPy = { addDelayCBAfterFightExit } as never;
  ShopProcessor.registerAll();
  answer = () => ({ shopInfo: { buyRecords: [{ id: 1 }] } });
  const push = async (type: number) => {
    facade().sendNotification('shop.ShopRefreshP', { type });
    await settle();
  };
  await push(ARENA);
  expect(sent).toEqual([]);
  shopPy.curShopType = ShopType.ShopTypeHeroChallenge;
  await push(ShopType.ShopTypeHeroChallenge);
  await push(ShopType.ShopTypeHeroChallenge);
  expect(addDelayCBAfterFightExit).toHaveBeenCalledOnce();
});
