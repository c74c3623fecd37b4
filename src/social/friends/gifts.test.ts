import { expect, test } from 'vitest';
import { playGame } from '../../../sample/playGame.ts';

test('at midnight friends can be given presents again, also before the eyes of the player', async () => {
  const game = await playGame();
  const screen = await game.open('FriendMediator', 'MAIN');
  await game.tap('FriendUISkin#btn_oneKey');
  expect([screen.btn_oneKey.enabled, screen.lb_points.text]).toEqual([false, '今日友情点 20/200']);
  await game.passMidnight();
  expect([screen.btn_oneKey.enabled, screen.lb_points.text]).toEqual([true, '今日友情点 0/200']);
});
