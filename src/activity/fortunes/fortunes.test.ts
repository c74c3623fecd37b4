import { beforeEach, expect, test, vi } from 'vitest';
import { DAY, serverClock } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { Utils } from '../../app/Utils.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { settle, tap } from '../../engine/testing.ts';
import { run, startActivities, type World } from '../testing.ts';
import { Activity221EpView } from './Activity221EpView.ts';

let world: World;
let view: any;
let told: string[];

const content = [[[4, 0, [[1, 1, 8]], 'saying', 'lot']], [[1, 1, 30]]];
const lots = () => layers.panelLayer.children.filter(child => child instanceof Activity221EpView);

/** The third day of seven. */
beforeEach(async () => {
  world = startActivities();
  told = [];
  vi.spyOn(Utils.MsgUtils, 'addMidMsg').mockImplementation(text => void told.push(String(text)));
  Utils.DragonBoneTools.create = (_name, _done, _context, _options, failed) => failed?.();
  run(A.DailySignIn, JSON.stringify(content), { dailyCode: [[1, 0]] });
  GameMVC.activityPy.allActivityData[A.DailySignIn]!.startDt -= 3600;
  GameMVC.activityMed.showViewByCode(A.DailySignIn);
  await settle(700);
  view = GameMVC.activityMed.getViewByCode(A.DailySignIn);
});

const choose = async (day: number) => {
  tap(view.list_root.cellAt(day - 1));
  await settle();
};
const shown = () => [view.btn_ope.btn_oppr.label.trim(), view.CommonResourceBar.visible];

test('each day offers what can still be done', async () => {
  expect(shown()).toEqual(['占 卜', false]);
  await choose(1);
  expect(shown()).toEqual(['已领取', true]);
  await choose(2);
  expect(shown()).toEqual(['补领', true]);
  await choose(5);
  expect([shown()[0], told, lots()]).toEqual(['补领', ['时辰未到'], []]);
});

test('whoever has the lots open at midnight draws the new one', async () => {
  serverClock.offset += DAY * 1000;
  GameMVC.activityPy.allActivityData[A.DailySignIn]!.updateData({ dailyCode: [[1, 0]] });
  expect(shown()).toEqual(['占 卜', false]);
});

test("today's lot tells its fortune; a late one just brings its reward", async () => {
  const answer = (dailyCode: number[][]) =>
    (world.replies.DoCommonOperation = {
      info: JSON.stringify({ dailyCode }),
      clientReward: { rewards: [] },
    });
  answer([[1, 0], [3, 4]]); // prettier-ignore
  tap(view.btn_ope.btn_oppr);
  await settle(1000);
  expect(world.sent).toEqual([]);
  await settle(1000);
  expect(world.sent).toEqual([['DoCommonOperation', { code: A.DailySignIn, num: 3, id: 0 }]]);
  expect([shown()[0], lots().length]).toEqual(['已占卜', 1]);
  expect(GameMVC.backpackPy.handleClientReward).not.toHaveBeenCalled();
  (lots()[0] as Activity221EpView).hide();
  await settle(700);
  await choose(2);
  answer([[1, 0], [2, 0], [3, 4]]); // prettier-ignore
  tap(view.btn_ope.btn_oppr);
  await settle(2000);
  expect([shown()[0], lots().length]).toEqual(['已领取', 0]);
  expect(GameMVC.backpackPy.handleClientReward).toHaveBeenCalled();
});

test('who leaves before the lot is known reads what it has brought', async () => {
  const clientReward = { rewards: [{ type: 1, code: 1, num: 8 }] };
  vi.mocked(Utils.Socket.send).mockImplementationOnce(async () => {
    view.hide();
    return { info: JSON.stringify({ dailyCode: [[3, 4]] }), clientReward };
  });
  tap(view.btn_ope.btn_oppr);
  await settle(2000);
  expect(vi.mocked(GameMVC.backpackPy.handleClientReward).mock.calls.flat()).toContain(clientReward);
});
