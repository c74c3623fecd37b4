import { expect, test } from 'vitest';
import { playGame } from '../../sample/playGame.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { NoticeManager } from '../app/NoticeManager.ts';
import { NT } from '../app/NT.ts';
import { settle } from '../engine/testing.ts';

test('what is open from midnight on calls at once, though the phone is half a second late', async () => {
  const game = await playGame(player => (player.level = 60));
  await game.passMidnight();
  expect(NoticeManager.isNoticeShow(NT.WORLD_BOSS)).toBe(true);
});

test('a battle that lasts over midnight costs nothing of the new day', async () => {
  const game = await playGame(player => (player.level = 60));
  const { demons } = GameMVC.guajiPy;
  const { count } = demons.playerDemonInfo!;
  demons.ChallengeDemon(demons.availableDemons[0]!.uuid);
  await settle(3000);
  await game.passMidnight();
  await game.winBattle();
  expect(demons.playerDemonInfo!.count).toBe(count);
});
