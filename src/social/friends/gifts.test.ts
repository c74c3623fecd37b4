/*
 * Checks gifts and friendships in the running sample game instead of with stubbed answers. The
 * tests tap buttons, push server messages or let time pass, and then read the screen or the
 * notices.
 */
import { expect, test } from 'vitest';
import { playGame } from '../../../sample/playGame.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { settle, tap } from '../../engine/testing.ts';
import type { Button } from '../../engine/ui/Button.ts';

test('at midnight friends can be given presents again, also before the eyes of the player', async () => {
  const game = await playGame();
  const screen = await game.open('FriendMediator', 'MAIN');
  await game.tap('FriendUISkin#btn_oneKey');
  expect([screen.btn_oneKey.enabled, screen.lb_points.text]).toEqual([false, '今日友情点 20/200']);
  await game.passMidnight();
  // The screen was not opened again in between, so midnight itself must have refreshed both the
  // button and the points.
  expect([screen.btn_oneKey.enabled, screen.lb_points.text]).toEqual([true, '今日友情点 0/200']);
});

test('a friend who was given a present is given no second one after a search', async () => {
  const game = await playGame();
  const screen = await game.open('FriendMediator', 'MAIN');
  const [friend] = GameMVC.friendPy.friendList.values();
  screen.ed_name.text = friend!.friendName;
  await game.tap('FriendUISkin#btn_search');
  // The row is taken once and read again after the tap, so the change has to show in the row
  // already on screen.
  const { btn_give } = screen.list_friends.cellAt(0) as unknown as { btn_give: Button };
  expect(btn_give.isPresent).toBe(true);
  tap(btn_give);
  await settle();
  expect(btn_give.isPresent).toBe(false);
});

test('whoever ends a friendship takes a waiting gift along', async () => {
  const game = await playGame();
  const givers = [...GameMVC.friendPy.friendList.values()].filter(({ hasGift }) => hasGift);
  // Makes sure that a gift is waiting at first; otherwise the last check would pass without
  // proving anything.
  expect(NoticeManager.isNoticeShow(NT.FRIEND_GIFT)).toBe(true);
  for (const { friendId } of givers) game.push('friend.DelFriendP', { friendId });
  await settle();
  expect(NoticeManager.isNoticeShow(NT.FRIEND_GIFT)).toBe(false);
});

test('who was found by a search and says yes can be given a present at once', async () => {
  const game = await playGame();
  const screen = await game.open('FriendMediator', 'MAIN');
  screen.ed_name.text = '勇敢的诗人';
  await game.tap('FriendUISkin#btn_search');
  const { btn_add, btn_give } = screen.list_friends.cellAt(0) as unknown as Record<string, Button>;
  tap(btn_add!);
  await settle();
  // The request is out but not yet answered: adding is still offered and giving is not.
  expect([btn_add!.isPresent, btn_give!.isPresent]).toEqual([true, false]);
  // Long enough for the other player to agree, after which the same row swaps its two buttons.
  await settle(4000);
  expect([btn_add!.isPresent, btn_give!.isPresent]).toEqual([false, true]);
});
