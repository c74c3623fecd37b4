import { expect, test } from 'vitest';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { viewStack } from '../../app/viewStack.ts';
import { wallClock, weekdayOf } from '../../data/calendar.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { settle } from '../../engine/testing.ts';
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

test('tables and links can lead to the rewards, beside the match itself', async () => {
  const game = await playGame(player => (player.level = 60));
  await game.clear();
  MainJumpConfig.jumpTo(2402);
  await settle(1000);
  expect(layers.panelLayer.children.at(-1)).toHaveProperty('skinName', 'CommonRankAndRewardPanelSkin');
});

test('who still looks at the ranked match when it ends is led away', async () => {
  const game = await playGame(player => (player.level = 60));
  const today = [[0, 0], [24, 0], [weekdayOf(wallClock())]]; // prettier-ignore
  game.world.tables.t_const!.WorldKingDt!.constValue = JSON.stringify([today]);
  MainJumpConfig.jumpTo(MODULE.WorldKing);
  await settle(1000);
  expect(viewStack.current().mainLayer.at(-1)).toBe('WorldKingMainSkin');
  await game.passMidnight();
  expect(viewStack.current().mainLayer).not.toContain('WorldKingMainSkin');
});

test('the ranked match lets the player choose among the teams that the server keeps', async () => {
  const game = await playGame(player => (player.level = 60));
  const [hero] = GameMVC.heroPy.allHeroByUuid.keys();
  await GameMVC.heroMutiTeamPy.changeHero(1, 1, hero!);
  await game.restart();
  await game.open('WorldKingMediator', 'MAIN');
  await game.clear();
  await game.tap('WorldKingMainSkin#btn_mutiTeam');
  expect(GameMVC.heroMutiTeamPy.getHeroByPos(1, 1)?.originalUuid).toBe(hero);
  await settle(600);
  expect(layers.panelLayer.children.at(-1)).toHaveProperty('skinName', 'HeroMutiTeamView');
});
