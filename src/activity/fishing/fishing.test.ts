import { beforeEach, expect, test, vi } from 'vitest';
import { facade } from '../../app/AppFacade.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { Utils } from '../../app/Utils.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { advance, settle, tap, texts } from '../../engine/testing.ts';
import { ActivityProcessor } from '../ActivityProcessor.ts';
import { run, startActivities, type World } from '../testing.ts';
import { ActivityFishingRecordPanel } from './ActivityFishingRecordPanel.ts';
import type { ActivityFishingView } from './ActivityFishingView.ts';
import { newFish } from './news.ts';
import { fillOf, type Angler } from './pond.ts';

const price = [[1, 1, 20]];
const gear = [1, 2, 3].map(level => [level, price, 10 * level, 900 + level]);
const content: any = [gear, gear, gear, [[1, 31], [2, 32]], 0, price, 0, 5]; // prettier-ignore
const angler: Angler = {
  creel: [],
  curRodCode: 2,
  curBaitCode: 1,
  curCreelCode: 1,
  fishingDt: 0,
  snatchTimes: 2,
  buyCount: 0,
  snatchList: [[11, '甲', 3], [12, '乙', 4]], // prettier-ignore
  battleRecord: [],
  revengeList: [],
};
const pond = (more: Partial<Angler> = {}, fishingRecords: any[] = []) => ({
  playerInfo: { ...angler, ...more },
  fishingRecords,
});

let world: World;
const told = vi.fn();
let played: string[];

/** Figures of which only the actions are real. */
const figure = () => {
  const listeners: (() => void)[] = [];
  return {
    animation: {
      play: (action: string) => void played.push(action),
      once: (_type: string, done: () => void) => void listeners.push(done),
    },
    completeLoop: () => listeners.shift()?.(),
    dispose: vi.fn(),
  };
};

beforeEach(() => {
  const items = { 31: '银鲫', 32: '锦鲤', 901: '竹鱼竿' };
  world = startActivities({
    t_activity_img: { [A.ZoneFishing]: { id: A.ZoneFishing, entrance: 1, inList: 1, priority: 1, img_icon: '["a"]', des_title: '["b"]', img_title: '[]' } }, // prettier-ignore
    t_item: Object.fromEntries(
      Object.entries(items).map(([id, name]) => [id, { id: Number(id), name, color: 3, icon: 'x' }]),
    ),
  });
  played = [];
  ActivityProcessor.registerAll();
  vi.spyOn(Utils.MsgUtils, 'addMidMsg').mockImplementation(told.mockReset());
  vi.spyOn(Utils.DragonBoneTools, 'playOnce').mockResolvedValue();
  vi.spyOn(Utils.DragonBoneTools, 'create').mockImplementation(() => {});
});

async function open(data: object): Promise<ActivityFishingView> {
  run(A.ZoneFishing, content, data);
  GameMVC.activityMed.showViewByCode(A.ZoneFishing);
  await settle(200);
  return GameMVC.activityMed.getViewByCode(A.ZoneFishing) as ActivityFishingView;
}

const operations = () =>
  world.sent.flatMap(([message, body]) => (message === 'FishingOperation' ? [body] : []));

test.each([
  [0, 1],
  [2, 1],
  [3, 2],
  [5, 2],
  [6, 3],
  [10, 3],
])('%i fish of 10 look like %i', (count, fill) => {
  expect(fillOf(count, 10)).toBe(fill);
});

test('whoever has an empty creel can begin; a creel with fish can be emptied', async () => {
  const view = await open(pond());
  expect([view.btn_fish.visible, view.spot_2.gp_name.visible, view.spot_3.gp_name.visible]).toEqual([
    true,
    true,
    false,
  ]);
  tap(view.gp_effectCreel);
  expect(told).toHaveBeenLastCalledWith('暂无鱼可收取');
  tap(view.btn_fish);
  await settle();
  view.info!.updateData(pond({ creel: [[31, 4], [32, 6]] })); // prettier-ignore
  expect([view.btn_fish.visible, view.img_full.visible]).toEqual([false, true]);
  tap(view.gp_effectCreel);
  await settle();
  expect(operations().map(({ type }) => type)).toEqual([6, 8]);
});

test('the feed tells the newest catch first, with a rod that everybody knows', async () => {
  const records = [
    { fishCode: 1, rodCode: 1, name: '甲' },
    { fishCode: 2, rodCode: 9, name: '乙' },
  ];
  const view = await open(pond({}, records));
  expect(texts(view.list)).toEqual([
    '恭喜 乙 使用 黄金鱼竿 成功捕捉 锦鲤',
    '恭喜 甲 使用 竹鱼竿 成功捕捉 银鲫',
  ]);
});

test('a caught fish is pulled out and rises from the creel; further ones meanwhile only rise', async () => {
  const own = figure();
  vi.spyOn(Utils.DragonBoneTools, 'create').mockImplementation((name, done) => {
    if (name === 'zhujiao_nan_dy_02') done(Object.assign(new (layers.popMsgLayer.constructor as any)(), own));
  });
  const view = await open(pond({ fishingDt: 5 }));
  const push = (creel: [number, number][]) =>
    facade().sendNotification('activity.CommonActivityInfoP', {
      code: A.ZoneFishing,
      info: JSON.stringify(pond({ fishingDt: 5, creel })),
    });
  const rise = vi.spyOn(Utils.MsgUtils, 'addRewardMsg').mockReturnValue();
  push([[31, 1]]);
  push([[31, 1], [32, 1]]); // prettier-ignore
  push([[31, 1], [32, 1]]); // prettier-ignore
  expect(rise.mock.calls.map(([{ rewards }]) => (rewards![0] as any).code)).toEqual([31, 32]);
  for (let loop = 0; loop < 4; loop++) own.completeLoop();
  expect(played).toEqual(['daiji', 'shougan', 'shuaigan', 'daiji']);
  view.hide();
});

test('rivals can be visited while there are snatches; other rivals come every few seconds', async () => {
  const view = await open(pond());
  const show = vi.spyOn(facade(), 'showSubView').mockReturnValue(undefined);
  tap(view.spot_2);
  tap(view.spot_3);
  await settle();
  expect(world.sent.at(-1)).toEqual(['FishingGetEnemyInfo', { targetId: 12 }]);
  expect(show.mock.lastCall?.[1]).toBe('FISHINGCHALLGE');
  tap(view.btn_change);
  await settle();
  expect([view.btn_change.enabled, view.blb_cd.text]).toEqual([false, '5s']);
  advance(5000);
  expect([view.btn_change.enabled, view.blb_cd.text]).toEqual([false, '0s']);
  advance(1000);
  expect([view.btn_change.enabled, view.blb_cd.text]).toEqual([true, '']);
  view.info!.updateData(pond({ snatchTimes: 0 }));
  tap(view.spot_1);
  expect(told).toHaveBeenLastCalledWith('当前无挑战次数');
  show.mockRestore();
});

test('a rival’s creel is seen with all that is in it', async () => {
  const fishes = Array.from({ length: 12 }, () => ({ code: 1, num: 5 }));
  facade().showSubView('ActivityMediator', 'FISHINGCHALLGE', { info: { heros: [], fishes }, content });
  await settle(700);
  const panel = GameMVC.activityMed.getSubView<any>(3)!;
  const { children, parent } = panel.gp_reward_show;
  expect(children).toHaveLength(12);
  expect(children[11].localToStage(100, 0).x).toBeLessThan(parent.localToStage(parent.width, 0).x);
  panel.hide();
});

test('only better gear is sold, and the shop follows the purchase', async () => {
  run(A.ZoneFishing, content, pond());
  facade().showSubView('ActivityMediator', 'FISHINGSHOP', { info: pond(), content });
  await settle(700);
  const panel = GameMVC.activityMed.getSubView<any>(2)!;
  const onSale = () => panel.list_gear.shownCells.map((cell: any) => Number(cell.gp_btn.visible)).join('');
  expect(onSale()).toBe('001011011');
  world.replies.FishingOperation = { info: JSON.stringify(pond({ curRodCode: 3 })) };
  tap(panel.list_gear.cellAt(2).gp_btn);
  await settle();
  expect(operations()).toEqual([{ code: A.ZoneFishing, type: 1, target: 3 }]);
  expect([onSale(), told.mock.lastCall]).toEqual(['000011011', ['购买成功']]);
  panel.hide();
});

test('a fight is told from the side of the player; revenge takes a snatch', async () => {
  const baseInfo = { playerId: 12, name: '乙' };
  const fight = (challengerId: number, result: number) => ({ challengerId, result, baseInfo });
  const data = {
    battleRecord: [fight(1, 1), fight(1, 3), fight(12, 1), fight(12, 3)],
    revengeList: [{ baseInfo, creel: Array.from({ length: 8 }, (): [number, number] => [31, 1]) }],
  };
  run(A.ZoneFishing, content, pond(data));
  const requested = vi.fn();
  facade().registerMediator({
    getMediatorName: () => 'battles',
    listNotificationInterests: () => [CN.FIGHT_REQ_ANY_FIGHT],
    handleNotification: notification => requested(notification.getBody().params),
  });
  const panel = layers.panelLayer.add(new ActivityFishingRecordPanel());
  await settle(100);
  const [revenge] = panel.list_items.shownCells as any[];
  expect(revenge.gp_items.children).toHaveLength(6);
  tap(revenge.btn_revenge);
  panel.info!.updateData(pond({ ...data, snatchTimes: 0 }));
  tap(revenge.btn_revenge);
  expect(requested.mock.calls).toEqual([[{ code: A.ZoneFishing, type: 5, target: 12 }]]);
  expect(told).toHaveBeenLastCalledWith('次数不足');
  panel.tabs.selectedIndex = 1;
  panel.updateView();
  await settle();
  expect(panel.list_items.shownCells.map((cell: any) => cell.img_result.state)).toEqual([
    'won',
    'lost',
    'lost',
    'won',
  ]);
  panel.hide();
});

test('the new fish is the one of which there is more', () => {
  expect(newFish([], [[3, 1]])).toBe(3);
  expect(newFish([[3, 1], [5, 2]], [[3, 1], [5, 3]])).toBe(5); // prettier-ignore
  expect(newFish([[3, 1]], undefined)).toBe(0);
});
