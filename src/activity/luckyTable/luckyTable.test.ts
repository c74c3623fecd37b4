import { expect, test } from 'vitest';
import { playGame } from '../../../sample/playGame.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { settle, texts } from '../../engine/testing.ts';

test('a free refresh that is told while the wheel is filled anew is shown when it stands still', async () => {
  const game = await playGame(player => (player.level = 60));
  const { btn_refresh, wheel } = await game.open('LuckyTableMed', 'MAIN');
  const { tableInfo } = GameMVC.luckyTablePy;
  const push = (times: number) =>
    game.push('luckyTurntable.LuckyTurntableP', { info: { ...tableInfo, times } });
  push(0);
  await settle(100);
  expect(texts(btn_refresh)).toContain('50');
  push(0);
  await settle(100);
  expect(wheel.isTurning).toBe(true);
  push(1);
  await settle(2000);
  expect(texts(btn_refresh)).toEqual(['刷新']);
});
