import { expect, test } from 'vitest';
import { GameMVC } from '../../app/GameMVC.ts';
import { playGame } from '../../../sample/playGame.ts';

test('the search for an opponent ends with the connection on which it began', async () => {
  const game = await playGame(player => (player.level = 60));
  const { worldKingPy } = GameMVC;
  await worldKingPy.JoinMatching();
  game.refuse(name => name === 'worldKing.CancelMatch');
  await worldKingPy.CancelMatch();
  expect(worldKingPy.isMatching).toBe(true);
  await game.disconnect();
  expect(worldKingPy.isMatching).toBe(false);
});
