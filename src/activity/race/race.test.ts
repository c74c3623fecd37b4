/*
 * Checks the boat's geometry as a pure function, then both race views through the mediator with a
 * simulated world. The race helper starts the activity with a grade, opens its view and lets it
 * settle; the tests then tap controls and compare what is shown or sent. Dialogs are replaced by
 * spies, whose last call hands over the callback that a player's answer would trigger. The world
 * is made anew before each test, so sent messages and replies do not carry over.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { GameRootLayer } from '../../app/GameRootLayer.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { advance, settle, tap } from '../../engine/testing.ts';
import { run, startActivities, type World } from '../testing.ts';
import type { ActivityDragonBoatGrade } from './ActivityDragonBoatGrade.ts';
import type { ActivityEatingZongZi } from './ActivityEatingZongZi.ts';
import { boatAt } from './course.ts';

let world: World;

beforeEach(() => void (world = startActivities()));

// Third row: leg 5 climbs from y 480 to 308, and with nothing ahead the rest is held at 0.2, so y
// is 308 + 34.4 - 100 = 242.4 in the last case. At the start, leg 0 is exempt from resting, though
// a whole leg is ahead.
test.each([
  ['rows off at the start', 0, 1, { x: 250, y: 688, isMirrored: false, isResting: false }],
  [
    'rests above the chest that it has just left',
    4,
    0.9,
    { x: 34.9, y: 430, isMirrored: true, isResting: true },
  ],
  ['rows half the way up', 2, 0.5, { x: -247, y: 584, isMirrored: false, isResting: false }],
  ['never covers a corner', 5, 0, { x: 250, y: 242.4, isMirrored: false, isResting: true }],
])('the boat %s', (_name, leg, ahead, place) => {
  const boat = boatAt(leg, ahead);
  // Rounded to one decimal, since products such as 239 * 0.9 need not be exact in floating point.
  expect({ ...boat, x: Math.round(boat.x * 10) / 10, y: Math.round(boat.y * 10) / 10 }).toEqual(place);
});

/**
 * Chests at 300, 600 and so on to 6000 metres, so the tenth, at 3000, ends the first page.
 */
const chests = Array.from({ length: 20 }, (_, index) => [(index + 1) * 300, [[1, 1, 5]]]);
const content = [0, 0, [[[[3, 31, 1]]], [[[1, 1, 20]], 50]], chests]; // prettier-ignore

async function race(grade: number, targeted: number[] = []): Promise<ActivityDragonBoatGrade> {
  run(A.DragonBoatGrade, content, { grade, targeted });
  GameMVC.activityMed.showViewByCode(A.DragonBoatGrade);
  await settle(300);
  return GameMVC.activityMed.getViewByCode(A.DragonBoatGrade) as ActivityDragonBoatGrade;
}

// At 3000 metres the tenth chest is reached, so page 1 opens; the next chest has index 10, outside
// page 0, and the boat vanishes there.
test('the page is that of the boat until the player turns it', async () => {
  const screen = await race(3000);
  const shown = () => [screen.pageIndex, screen.btn_lastOne.visible, screen.gp_boat.visible];
  expect(shown()).toEqual([1, true, true]);
  tap(screen.btn_lastOne);
  expect(shown()).toEqual([0, false, false]);
});

test('far chests do not tell their distance; near ones open once the boat is there', async () => {
  const screen = await race(900);
  const [box] = screen.boxs;
  expect(screen.boxs.filter(({ gp_way }) => gp_way.visible)).toHaveLength(6);
  const preview = vi.spyOn(facade(), 'showSubView').mockReturnValue(undefined);
  tap(screen.boxs[3]!.btn_box);
  expect(preview.mock.lastCall![2]).toMatchObject({ rewards: [[1, 1, 5]] });
  // The reply must be in place before the tap that asks for it. It lists 300 as taken, which is
  // what makes the chest show as opened.
  world.replies.GetCommonReward = { info: '{"grade":900,"targeted":[300]}', clientReward: { rewards: [] } };
  tap(box!.btn_box);
  for (let turn = 0; turn < 4; turn++) await settle(300);
  // A chest is claimed by its metres, not by its index.
  expect(world.sent.at(-1)).toEqual(['GetCommonReward', { code: A.DragonBoatGrade, id: 300 }]);
  expect([box!.img_got.visible, GameRootLayer.gameLayer.touchChildren]).toEqual([true, true]);
});

test('ten boosts cost and drive ten times as much', async () => {
  const screen = await race(0);
  const ask = vi.spyOn(facade(), 'showSubView').mockReturnValue(undefined);
  tap(screen.btn_cost2);
  const question = ask.mock.lastCall![2] as any;
  // One paid boost costs 20 and drives 50 metres in the content above, hence 200 and 500 for ten.
  expect([question.cost, question.costTips]).toEqual([[[1, 1, 200]], '前进500m']);
  question.clickCB({ type: 1 });
  await settle();
  expect(world.sent.at(-1)).toEqual(['DoCommonOperation', { code: A.DragonBoatGrade, num: 10, id: 2 }]);
});

test('the zongzi are eaten first, and then the boat moves', async () => {
  const kinds = [1, 2, 3].map(id => [id, [[3, id, id === 3 ? 999 : 1]], [], 0, 10 * id]);
  run(A.EatingZongZi, [[[50, []]], kinds], { integral: 50 }); // prettier-ignore
  GameMVC.activityMed.showViewByCode(A.EatingZongZi);
  await settle(300);
  const screen = GameMVC.activityMed.getViewByCode(A.EatingZongZi) as ActivityEatingZongZi;
  expect(screen.img_notice.visible).toBe(true);
  const dialog = vi.spyOn(facade(), 'showSubView').mockReturnValue(undefined);
  const [, second, third] = screen.ActivityEatingZongZiItemList;
  tap(third!.btn_eat);
  expect(dialog).not.toHaveBeenCalled();
  tap(second!.btn_eat);
  (dialog.mock.lastCall![2] as any).doneCB({ num: 3 });
  const eaten = () => world.sent.filter(([message]) => message === 'DoCommonOperation');
  // The message goes out only between 1300 and 1500 milliseconds after the dialog is done.
  advance(1300);
  expect(eaten()).toEqual([]);
  advance(200);
  expect(eaten()).toEqual([['DoCommonOperation', { code: A.EatingZongZi, num: 3, id: 2 }]]);
});
