import { expect, test } from 'vitest';
import { GameMVC } from '../app/GameMVC.ts';
import { MainJumpConfig } from '../app/MainJumpConfig.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import { settle, texts } from '../engine/testing.ts';
import { playGame } from '../../sample/playGame.ts';
import { StormWarMediator } from './stormWar/StormWarMediator.ts';

test('whoever loses the connection in a battle still sees how it has ended', async () => {
  const game = await playGame(player => (player.level = 60));
  const { stormWarPy, stormWarMed, fightPy } = GameMVC;
  MainJumpConfig.jumpTo(MODULE.StormWar);
  await settle(2000);
  const rival = stormWarPy.players.find(({ playerId }) => playerId !== game.player.id)!;
  stormWarPy.Challenge(rival.playerId!, false);
  await settle(3000);
  await game.disconnect();
  await settle(2000);
  const result = stormWarMed.getSubView(StormWarMediator.SV.RESULT)!;
  expect(texts(result)).toContain(game.player.name);
  result.hide();
  await settle(500);
  expect(fightPy.isInFight).toBe(false);
});
