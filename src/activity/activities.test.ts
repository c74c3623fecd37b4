import { beforeEach, expect, test, vi } from 'vitest';
import { facade, notify } from '../app/AppFacade.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { layers } from '../app/layers.ts';
import { NoticeManager } from '../app/NoticeManager.ts';
import { NT } from '../app/NT.ts';
import { PopUpManager } from '../app/PopUpManager.ts';
import { Utils } from '../app/Utils.ts';
import { DAY } from '../data/calendar.ts';
import { EActivityType as A } from '../data/enums/EActivityType.ts';
import { onError } from '../engine/guard.ts';
import { advance, settle, tap, texts } from '../engine/testing.ts';
import { Component } from '../engine/ui/Component.ts';
import { CommonMediator } from '../ui/dialogs/CommonMediator.ts';
import { ActivityConfig } from './ActivityConfig.ts';
import type { ActivityCommonListView } from './base/ActivityCommonListView.ts';
import { buyOffer } from './money.ts';
import { NOW, run, startActivities, type World } from './testing.ts';

const tab = (id: number, more: object = {}) => ({
  id,
  entrance: 1,
  inList: 1,
  priority: id,
  img_icon: '["huodong_icon_10"]',
  des_title: `["活动${id}"]`,
  img_title: '["huodong_biaoti_10"]',
  ...more,
});

let world: World;

beforeEach(() => {
  const tabs = [tab(A.FlashCapsuleHigh), tab(A.RiskLayer), tab(A.DiscountGiftBag, { inList: 0 })];
  world = startActivities({ t_activity_img: Object.fromEntries(tabs.map(row => [row.id, row])) });
});

const login = async (activityList: object[]) => {
  world.replies.GetActivityList = { activityList };
  notify(CN.LOGIN_FINAL_DONE);
  await settle(100);
};

const entry = (code: number, content: unknown = []) => ({
  code,
  startDt: NOW - DAY,
  endDt: NOW + DAY,
  content: JSON.stringify(content),
});

const summons = [[1, 1, [[1, 2, 100]]], [2, 10, [[1, 2, 900]]]]; // prettier-ignore
const high = entry(A.FlashCapsuleHigh, summons);

test('each activity is asked for with its own message, and what has ended goes dark', async () => {
  world.replies.GetFlashCapsuleHighInfo = { info: { key: 1 } };
  onError(() => {});
  const broken = { ...entry(A.DiscountGiftBag), content: '[[1,' };
  const plain = entry(A.RiskLayer, null);
  await login([high, broken, plain, entry(A.MidAutumn)]);
  const dot = NT.ALL_ACTIVITY[A.FlashCapsuleHigh]!;
  const asked = world.sent.filter(([, body]) => body?.code).map(([message, { code }]) => [message, code]);
  expect(asked).toEqual([
    ['GetFlashCapsuleHighInfo', A.FlashCapsuleHigh],
    ['GetRiskLayerInfo', A.RiskLayer],
  ]);
  expect(NoticeManager.isNoticeShow(dot)).toBe(true);
  expect(NoticeManager.isNoticeShow(NT.ACTIVITY_ENTRANCE[1]!)).toBe(true);
  await login([]);
  expect([GameMVC.activityPy.isOpen(A.RiskLayer), NoticeManager.isNoticeShow(dot)]).toEqual([false, false]);
  expect(GameMVC.activityPy.codesOfEntrance(1)).toEqual([]);
});

test('an activity whose content says nothing takes no other out of the hall', () => {
  startActivities({ t_activity_img: { 1: tab(A.NewGrowFund), 2: tab(A.RiskLayer) } });
  const reported = vi.fn();
  onError(reported);
  run(A.NewGrowFund, null, { buy: true });
  run(A.RiskLayer, []);
  expect(GameMVC.activityPy.codesOfEntrance(1)).toEqual([A.RiskLayer]);
  expect(reported).toHaveBeenCalledOnce();
});

test('while a channel is under review the activities that it names are hidden', async () => {
  vi.spyOn(Utils.SDKMgr, 'getPerformConfig').mockImplementation(
    id => ({ 1: true, 21: true, 51: [A.RiskLayer] })[id as number] ?? false,
  );
  await login([high, entry(A.RiskLayer)]);
  expect([A.FlashCapsuleHigh, A.RiskLayer].map(code => GameMVC.activityPy.isOpen(code))).toEqual([
    true,
    false,
  ]);
});

test('in the hall a reward is taken once, and its row goes to the end', async () => {
  world.replies.GetFlashCapsuleHighInfo = { info: { key: 1, targeted: [] } };
  await login([high, entry(A.RiskLayer)]);
  GameMVC.activityMed.showViewByCode(A.FlashCapsuleHigh);
  await settle(100);
  const { hall } = GameMVC.activityMed;
  expect(texts(hall!.list_actItem)).toEqual(['活动10', '活动83']);
  const view = () => GameMVC.activityMed.getViewByCode(A.FlashCapsuleHigh) as ActivityCommonListView;
  const rows = () =>
    view().list_itemList.shownCells.map(cell => texts(cell).filter(text => /级|领/.test(text)));
  expect(rows()).toEqual([['高级招募1次', '领取'], ['高级招募10次', '领取']]); // prettier-ignore

  const claimed = { info: { key: 1, targeted: [{ id: 1, num: 1 }] }, clientReward: { rewards: [] } };
  world.replies.FlashCapsuleHigh = claimed;
  const button = (view().list_itemList.cellAt(0) as any).btn_operate;
  tap(button);
  tap(button);
  await settle(100);
  expect(world.sent.filter(([message]) => message === 'FlashCapsuleHigh')).toEqual([
    ['FlashCapsuleHigh', { id: 1, code: A.FlashCapsuleHigh }],
  ]);
  expect(GameMVC.backpackPy.handleClientReward).toHaveBeenCalledWith(claimed.clientReward, undefined);
  expect(rows()).toEqual([['高级招募10次', '领取'], ['高级招募1次', '已领取']]); // prettier-ignore

  tap(hall!.list_actItem.cellAt(1)!);
  await settle(100);
  expect(view()).toBeUndefined();
  hall!.hide();
  await settle(100);
  expect(layers.mainLayer.children.filter(child => child.visible)).toEqual([]);
  expect(GameMVC.activityMed.getViewByCode(A.RiskLayer)).toBeUndefined();
});

test('an activity that is opened while the hall stands takes the place of the other one', async () => {
  await login([high, entry(A.RiskLayer), entry(A.DiscountGiftBag)]);
  GameMVC.activityMed.showViewByCode(A.FlashCapsuleHigh);
  await settle(100);
  GameMVC.activityMed.showViewByCode(A.RiskLayer);
  await settle(100);
  const { hall } = GameMVC.activityMed;
  expect(hall!.list_actItem.selectedItem.id).toBe(A.RiskLayer);
  // No tab leads here.
  GameMVC.activityMed.showViewByCode(A.DiscountGiftBag);
  await settle(100);
  expect(hall!.gp_content.children).toEqual([GameMVC.activityMed.getViewByCode(A.DiscountGiftBag)]);
  expect(hall!.list_actItem.selectedIndex).toBe(-1);
});

test('the hall closes when its activity ends, but not while the end is unknown', async () => {
  await login([{ ...high, endDt: NOW + 2 }, entry(A.RiskLayer)]);
  GameMVC.activityMed.showViewByCode(A.FlashCapsuleHigh);
  await settle(100);
  advance(1500);
  expect(GameMVC.activityMed.hall).toBeDefined();
  advance(3000);
  expect(GameMVC.activityMed.hall).toBeUndefined();
  // It is still listed, before the others.
  facade().showSubView('ActivityMediator', 'MAIN', { viewType: 1 });
  await settle(5000);
  expect(GameMVC.activityMed.hall?.list_actItem.selectedItem.id).toBe(A.RiskLayer);
});

test.each([
  ['turns to the next tab', A.FlashCapsuleHigh, [entry(A.RiskLayer)], A.RiskLayer],
  ['closes with its last tab', A.FlashCapsuleHigh, [], undefined],
  ['closes with what has no tab', A.DiscountGiftBag, [high], undefined],
])('when the list leaves out what is on screen the hall %s', async (_what, code, rest, next) => {
  await login([entry(code), ...rest]);
  GameMVC.activityMed.showViewByCode(code);
  await settle(100);
  await login(rest);
  const { hall } = GameMVC.activityMed;
  expect([GameMVC.activityMed.getViewByCode(code), hall?.list_actItem.selectedItem?.id]).toEqual([
    undefined,
    next,
  ]);
});

test('activities end with their cycle, their week or their month', () => {
  run(A.DiscountGiftBag17, [7, []], { curCycle: 2 });
  // Its hall tells the latest end of all.
  run(A.DiscountGiftBag, null, {});
  run(A.DiamondReward, [], { curCycle: 2 });
  for (const code of [A.WeekGift, A.MonthGift]) run(code, [], {});
  const at = (...date: [number, number, number, number, number, number]) =>
    Date.UTC(...date) / 1000 - 8 * 3600;
  expect(
    [A.DiscountGiftBag17, A.DiscountGiftBag, A.DiamondReward, A.WeekGift, A.MonthGift, A.MidAutumn].map(
      ActivityConfig.getActivityEndDt,
    ),
  ).toEqual([NOW + 12 * DAY, 0, NOW + 5 * DAY, at(2026, 11, 27, 23, 59, 59), at(2027, 0, 1, 0, 0, 0), 0]);
});

test('states come as messages or as text; older ones and unchanged parts are kept out', () => {
  const festival = run(A.MidAutumn, [], { keng: 1, playerInfo: 2 });
  festival.updateData('{"keng":3,"list":{}}');
  expect(festival.data).toEqual({ keng: 3, playerInfo: 2 });
  const gift = run(A.LimitNumGift, [], { cId: 7, left: 1 });
  gift.updateData({ cId: 6, left: 2 });
  expect(gift.data.left).toBe(1);
  gift.updateData('{"cId":7,"left":{}}');
  expect(gift.data.left).toEqual([]);
});

test.each([
  ['the first gift that is sold is offered', 60, true],
  ['gifts that have run out are not offered', 1, false],
])('when all panels have closed, %s', async (_name, seconds, isOffered) => {
  const dialogs = new CommonMediator();
  facade().removeMediator(dialogs.name);
  facade().registerMediator(dialogs);
  GameMVC.rechargePy.getGoodInfo = id => (id === 302 ? ({ price: 6 } as never) : undefined);
  const occasion = { triggerType: 3, triggerKey: 30, triggerDt: NOW };
  const gifts = [1, 2].map(code => ({ code, uuid: code, ...occasion }));
  run(A.TriggerGifts, [[[1, 301, '[]', seconds], [2, 302, '[]', seconds]]], { gifts }); // prettier-ignore
  for (const gift of gifts) notify(CN.ACTIVITY_ADD_TRIGGER, gift);
  const panel = new Component();
  PopUpManager.addPopUp({ obj: panel });
  notify(CN.ACTIVITY_SHOW_TRIGGER);
  await settle(1000);
  expect(texts(layers.panelLayer)).toEqual([]);
  PopUpManager.removePopUp(panel);
  await settle(2000);
  expect(texts(layers.panelLayer).join('').includes('恭喜你激活了30级等级礼包')).toBe(isOffered);
});

test.each([
  [A.TriggerGifts, '{"uuid":"u7","activityType":90}', { activityType: 90 }],
  [A.SecondDailyGifts, '{"uuid":"u7","activityType":174}', { uuid: 'u7', activityType: 174 }],
])('an order of %i names its activity, a voucher the offer as well', (code, voucher, order) => {
  const goods = { id: 3, price: 6 } as never;
  buyOffer(goods, code, { uuid: 'u7' });
  expect(GameMVC.rechargePy.purchase).toHaveBeenCalledWith(goods, 2, 'u7', voucher, order);
});

test('what the server tells while a claim is shown is newer than its reply, and drawn again after it', async () => {
  const { activityPy, activityMed } = GameMVC;
  const activity = run(A.HuntTreasure, [], {});
  world.replies.GetCommonReward = { info: '{"step":2}' };
  const draw = vi.spyOn(activityMed, 'updateViewByCode');
  const play = () => {
    activity.updateData('{"step":3}');
    draw.mockClear();
  };
  await activityPy.claim(A.HuntTreasure, 'GetCommonReward', { id: 1 }, { play });
  expect([activity.data, draw.mock.calls]).toEqual([{ step: 3 }, [[A.HuntTreasure]]]);
});

test('while a claim is shown no other one goes out; what it has brought is told, also if its show fails', async () => {
  const { activityPy, backpackPy } = GameMVC;
  const activity = run(A.HuntTreasure, [], {});
  world.replies.GetCommonReward = { info: '{"step":2}', clientReward: {} };
  let fail = () => {};
  const play = () => new Promise((_done, reject) => (fail = () => reject(new Error('no stage'))));
  const claim = activityPy.claim(A.HuntTreasure, 'GetCommonReward', { id: 1 }, { play });
  await settle(100);
  await activityPy.GetCommonReward(A.HuntTreasure, 2);
  expect([activity.data, world.sent]).toEqual([{}, [['GetCommonReward', { id: 1 }]]]);
  fail();
  await expect(claim).rejects.toThrow('no stage');
  expect(activity.data).toEqual({ step: 2 });
  expect(backpackPy.handleClientReward).toHaveBeenCalledOnce();
  await activityPy.GetCommonReward(A.HuntTreasure, 2);
  expect(world.sent).toHaveLength(2);
});
