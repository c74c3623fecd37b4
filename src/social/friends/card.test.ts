/*
 * Plays the sample game to check that an open card changes its button once the other player
 * agrees.
 */
import { expect, test } from 'vitest';
import { playGame } from '../../../sample/playGame.ts';
import { neighbours } from '../../../sample/server/neighbours.ts';
import { settle } from '../../engine/testing.ts';

test('who becomes a friend while their card is open is not deleted by a button that offers to add them', async () => {
  const game = await playGame();
  const card = await game.open('FriendMediator', 'INFO', { playerId: neighbours[1]!.playerId! });
  await game.tap('PlayerCardSkin#btn_add');
  // A sent request makes no friend yet, so the button must still offer to add.
  expect(card.btn_add.label).toBe('加好友');
  // They agree after a moment.
  await settle(5000);
  expect(card.btn_add.label).toBe('删除好友');
});
