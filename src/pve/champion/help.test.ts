import { expect, test } from 'vitest';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { settle } from '../../engine/testing.ts';
import { playGame } from '../../../sample/playGame.ts';

test('whoever is helped past the floor that they look at has to open its chest before they fight on', async () => {
  const game = await playGame(player => (player.level = 60));
  const comeTo = async (id: number) => {
    game.push('champion.PushChampionInfoP', { info: { id, targeted: [], challengeInfo: { count: 10 } } });
    await settle(1000);
  };
  await comeTo(5);
  MainJumpConfig.jumpTo(MODULE.Champion);
  await settle(2000);
  const floor = await game.open('ChampionMediator', 'PREVIEW', { id: 5 });
  await comeTo(5);
  expect(floor.stage).toBeDefined();
  await comeTo(6);
  expect([floor.stage, GameMVC.championPy.checkCurLayerCanGet()]).toEqual([undefined, true]);
});
