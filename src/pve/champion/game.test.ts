import { expect, test } from 'vitest';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { Config } from '../../data/Config.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { settle } from '../../engine/testing.ts';
import { playGame } from '../../../sample/playGame.ts';

/** The player before a floor of the tower. */
async function climbTo(floor: number) {
  const game = await playGame(player => (player.level = 60));
  const comeTo = async (id: number) => {
    game.push('champion.PushChampionInfoP', { info: { id, targeted: [], challengeInfo: { count: 10 } } });
    await settle(1000);
  };
  await comeTo(floor);
  MainJumpConfig.jumpTo(MODULE.Champion);
  await settle(2000);
  await game.clear();
  return { ...game, comeTo };
}

test('whoever is helped past the floor that they look at has to open its chest before they fight on', async () => {
  const game = await climbTo(5);
  const floor = await game.open('ChampionMediator', 'PREVIEW', { id: 5 });
  await game.comeTo(5);
  expect(floor.stage).toBeDefined();
  await game.comeTo(6);
  expect([floor.stage, GameMVC.championPy.checkCurLayerCanGet()]).toEqual([undefined, true]);
});

test.each([
  ['begins when the player has answered what came with the victory', undefined, 0, true],
  ['never begins for a player who has left', 'CITY', 0, false],
  ['never begins below a floor that is not open yet', undefined, 1, false],
])('the next battle by itself %s', async (_case, way, forceLock, isFought) => {
  const game = await climbTo(2);
  Config.champion()[3]!.forceLock = forceLock;
  const isAsked = () => game.sent.some(([name]) => name === 'champion.ChampionBattle');
  Object.assign(GameMVC.championPy, { isTwo: true, playWinActionBeforUpdate: true });
  const offer = await game.open('MailMediator', 'MAIN');
  await game.comeTo(3);
  await settle(3000);
  expect([offer.stage !== undefined, isAsked()]).toEqual([true, false]);
  if (way) MainJumpConfig.jumpTo(way);
  // Other pop-ups may have waited behind it.
  for (let time = 0; time < 5 && GameMVC.championPy.isTwo; time++) {
    await game.clear();
    await settle(600);
  }
  expect([isAsked(), GameMVC.championPy.isTwo]).toEqual([isFought, false]);
});

test('whoever has helped somebody can do so once less today', async () => {
  const game = await playGame(player => (player.level = 60));
  const { championPy } = GameMVC;
  championPy.HelpChallenge(`${game.player.id + 1} 3`);
  await settle(1000);
  expect(championPy.championInfo.challengeInfo.helpCount).toBe(1);
});
