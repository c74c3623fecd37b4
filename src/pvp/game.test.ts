import { expect, test } from 'vitest';
import { notify } from '../app/AppFacade.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { MainJumpConfig } from '../app/MainJumpConfig.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import { settle, texts } from '../engine/testing.ts';
import { playGame } from '../../sample/playGame.ts';
import { StormWarMediator } from './stormWar/StormWarMediator.ts';
import type { StormWarView } from './stormWar/StormWarView.ts';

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

test('a battle of the storm war that leads to another layer tells so', async () => {
  const game = await playGame(player => (player.level = 60));
  const { stormWarPy, stormWarMed } = GameMVC;
  MainJumpConfig.jumpTo(MODULE.StormWar);
  await settle(2000);
  const effect = () => stormWarMed.getSubView<StormWarView>(StormWarMediator.SV.MAIN)!.gp_effect;
  expect(effect().visible).toBe(false);
  const rival = stormWarPy.players.find(({ playerId }) => playerId !== game.player.id)!;
  stormWarPy.Challenge(rival.playerId!, false);
  await settle(3000);
  notify(CN.FIGHT_SKIP_FIGHT);
  await settle(2000);
  stormWarMed.getSubView(StormWarMediator.SV.RESULT)!.hide();
  await settle(500);
  expect(effect().visible).toBe(true);
  expect(texts(effect())).toEqual(['第2层']);
});
