import { expect, test } from 'vitest';
import { playGame } from '../../sample/playGame.ts';
import { NoticeManager } from '../app/NoticeManager.ts';
import { NT } from '../app/NT.ts';

test('what is open from midnight on calls at once, though the phone is half a second late', async () => {
  const game = await playGame(player => (player.level = 60));
  await game.passMidnight();
  expect(NoticeManager.isNoticeShow(NT.WORLD_BOSS)).toBe(true);
});
