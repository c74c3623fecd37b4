import { expect, test } from 'vitest';
import { viewStack } from '../../app/viewStack.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { settle, texts } from '../../engine/testing.ts';
import { playGame } from '../../../sample/playGame.ts';
import { handleQuickBattle } from './quickBattle.ts';

test('nobody pays at midnight for what the new day gives', async () => {
  const game = await playGame(player => (player.level = 60));
  const { mines } = GameMVC.guajiPy;
  mines.mineNum = 1;
  const question = () => viewStack.bySkinName('CommonQuickBattleTipsSkin');
  const ask = async () => {
    handleQuickBattle();
    await settle(600);
    return texts(question()).join('');
  };
  while (mines.quickBattleInfo!.count) await mines.quickBattle();
  await game.clear();
  expect(await ask()).toContain('是否花费');
  await game.passMidnight();
  expect(question()).toBeUndefined();
  expect(await ask()).toContain('是否免费');
});
