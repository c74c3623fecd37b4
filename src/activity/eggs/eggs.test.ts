/*
 * Checks how the egg panel pays and what it tells. Each test starts with a fresh world, an open
 * panel and a small purse. Requests end up in `world.sent`, and the parameters of dialogs in
 * `asked`.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { Utils } from '../../app/Utils.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { settle, tap } from '../../engine/testing.ts';
import { run, startActivities, type World } from '../testing.ts';
import { EpView } from './EpView.ts';

const HAMMER = 30_000_811;
/**
 * Both eggs use this row. A single smash costs 1 hammer or 20 money, ten cost 10 hammers or 200
 * money, and the one special event has the id 7.
 */
const egg = [
  [[1, 0, [[1, 1, 5]]]],
  0,
  [[7, 0, [[1, 1, 300]], 0, '小鸡', '它留下了礼物', '']],
  [[3, HAMMER, 1]],
  [[1, 1, 20]],
  [[3, HAMMER, 10]],
  [[1, 1, 200]],
];

let world: World;
let view: any;
let owned: Record<number, number>;
let asked: any[];
beforeEach(async () => {
  world = startActivities();
  world.replies.DoCommonOperation = { info: '{"specialCode":0}' };
  // 3 hammers are enough for one smash but not for ten, while 500 money covers ten: this is what
  // makes the second smash ask.
  owned = { [HAMMER]: 3, 1: 500 };
  asked = [];
  GameMVC.backpackPy.checkEnough = ((costs: number[][]) => costs.every(([, code, num]) => (owned[code!] ?? 0) >= num!)) as never; // prettier-ignore
  Utils.DragonBoneTools.create = (_name, _done, _context, _options, failed) => failed?.();
  // Every animation fails to load, so these tests also go through the panel's path without any.
  run(A.BreakEggs, [egg, egg], {});
  GameMVC.activityMed.showViewByCode(A.BreakEggs);
  await settle(700);
  view = GameMVC.activityMed.getViewByCode(A.BreakEggs);
  vi.spyOn(facade(), 'showSubView').mockImplementation((_name, _id, params) => void asked.push(params));
});

test('hammers pay as long as there are enough; money only after a question', async () => {
  tap(view.btn_1);
  // Longer than the smash animation's wait, after which the request goes out.
  await settle(1500);
  expect(world.sent.pop()).toEqual(['DoCommonOperation', { code: A.BreakEggs, id: 1, num: 1 }]);
  tap(view.img_silver);
  tap(view.btn_10);
  await settle(1500);
  // The first request was popped above, so an empty list shows that nothing was sent before the
  // question was answered.
  expect(world.sent).toEqual([]);
  expect(asked.pop()).toMatchObject({
    cost: [[1, 1, 200]],
    costTips: '砸10次蛋',
    source: 'activity222_10_1',
  });
});

// 7 is in the row's events, 99 is not and must fall back to an empty title and the stock
// description.
test.each([
  [7, '小鸡', '它留下了礼物'],
  [99, '', '无描述'],
])('event %i is told instead of the reward', async (specialCode, title, text) => {
  const clientReward = { rewards: [{ type: 1, code: 1, num: 300 }] };
  world.replies.DoCommonOperation = { info: JSON.stringify({ specialCode }), clientReward };
  tap(view.btn_1);
  await settle(1500);
  const event = layers.panelLayer.children.find(child => child instanceof EpView)!;
  expect([event.frame.title, event.lb_desc.text]).toEqual([title, text]);
  expect(GameMVC.backpackPy.handleClientReward).not.toHaveBeenCalled();
});
