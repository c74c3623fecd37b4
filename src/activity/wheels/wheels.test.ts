import { beforeEach, expect, test } from 'vitest';
import { playGame } from '../../../sample/playGame.ts';
import { GameRootLayer } from '../../app/GameRootLayer.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { DAY } from '../../data/calendar.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { clock } from '../../engine/clock.ts';
import { advance, settle, tap, texts } from '../../engine/testing.ts';
import { CommonMediator } from '../../ui/dialogs/CommonMediator.ts';
import { NOW, run, startActivities, type World } from '../testing.ts';
import type { ActivityLuckyRotateView } from './ActivityLuckyRotateView.ts';
import { PrizeWheel } from './PrizeWheel.ts';

let world: World;
beforeEach(() => (world = startActivities()));

test('the wheel stops on the prize, from wherever it stood, and nothing can be tapped meanwhile', async () => {
  const wheel = layers.mainLayer.add(new PrizeWheel());
  void wheel.rotateToAngle(-500, 100);
  await settle(200);
  const stopped = wheel.rotateToIndex(2);
  await settle(2000);
  expect([wheel.isTurning, GameRootLayer.gameLayer.touchChildren]).toEqual([true, false]);
  advance(4000);
  await stopped;
  expect(wheel.gp_roll.rotation % 360).toBeCloseTo(112.5);
  expect([wheel.isTurning, GameRootLayer.gameLayer.touchChildren]).toEqual([false, true]);
});

test('what a wheel brings is told when it has stopped, also if the player has left', async () => {
  const activity = run(A.NewTurntable, Array(8).fill([0, []]), { total: 1 }); // prettier-ignore
  world.replies.DoCommonOperation = { info: '{"total":0,"rewardId":3}', clientReward: { rewards: [] } };
  GameMVC.activityMed.showViewByCode(A.NewTurntable);
  await settle(700);
  const view = GameMVC.activityMed.getViewByCode(A.NewTurntable) as any;
  tap(view.btn_roll);
  tap(view.btn_roll);
  await settle(500);
  expect([world.sent.length, activity.data.total]).toEqual([1, 1]);
  view.hide();
  await settle(700);
  expect(activity.data.total).toBe(0);
  expect(GameMVC.backpackPy.handleClientReward).toHaveBeenCalled();
});

test('a growing prize has its place on the wheel, though it names no amount', async () => {
  run(A.DiamondLottery, [[[1, [], 0, 0, 0.5]], []], {});
  world.replies.GetCommonActivityInfo = { info: '{"diamond":100}' };
  GameMVC.activityMed.showViewByCode(A.DiamondLottery);
  await settle(700);
  const view = GameMVC.activityMed.getViewByCode(A.DiamondLottery) as any;
  expect(texts(view.wheel)).toEqual(['稀有']);
});

test('when the next free refresh is due, the lucky wheel asks for it once', async () => {
  const pools = Array(8).fill([0, 0, 0, [[0, []]]]); // prettier-ignore
  run(A.LuckyRotate, [[[], []], [0, []], pools], { nFreeRefreshDt: NOW + 2, itemList: '[]' }); // prettier-ignore
  GameMVC.activityMed.showViewByCode(A.LuckyRotate);
  await settle(1000);
  expect(world.sent).toEqual([]);
  await settle(5000);
  expect(world.sent).toEqual([['GetLuckyRotateInfo', { code: A.LuckyRotate }]]);
});

test('who taps a reward away a moment after it has closed by itself does not pay for another draw', async () => {
  const game = await playGame(player => player.earn([[3, 30_000_006, 40]]));
  GameMVC.activityMed.showViewByCode(A.LuckyRotate);
  await settle(2000);
  const view = GameMVC.activityMed.getViewByCode(A.LuckyRotate) as ActivityLuckyRotateView;
  await game.clear(view);
  game.sent.length = 0;
  tap(view.btn_rotate10);
  const isRewarded = () => Boolean(GameMVC.commonMed.getSubView(CommonMediator.SV.REWARD_PANEL));
  for (const expected of [true, false])
    for (let tries = 0; tries < 100 && isRewarded() !== expected; tries++) await settle(100);
  await settle(150);
  tap(view.btn_rotate10);
  await settle(1000);
  expect(game.sent.map(([name]) => name)).toEqual(['activity.LuckyRotateRotate']);
});

test('nobody pays for a refresh that has become free while they were asked', async () => {
  const game = await playGame(player => (player.level = 60));
  GameMVC.activityMed.showViewByCode(A.LuckyRotate);
  await settle(2000);
  const view = GameMVC.activityMed.getViewByCode(A.LuckyRotate) as ActivityLuckyRotateView;
  for (const wait of [0, DAY / 2]) {
    await game.clear(view);
    tap(view.btn_refresh.btn_oppr);
    clock.sleep(wait * 1000);
    await settle(3000);
    game.sent.length = 0;
    await game.tap('CommonTipsDialogSkin#btn_confirm');
    await settle(1000);
    expect(game.sent).toContainEqual(['activity.LuckyRotateRefresh', { isFree: true, code: A.LuckyRotate }]);
  }
});
