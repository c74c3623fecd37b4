import { beforeEach, expect, test } from 'vitest';
import { GameMVC } from '../src/app/GameMVC.ts';
import { GameRootLayer } from '../src/app/GameRootLayer.ts';
import { MainJumpConfig } from '../src/app/MainJumpConfig.ts';
import { TIMEOUT } from '../src/app/oneAtATime.ts';
import { Utils } from '../src/app/Utils.ts';
import { viewStack } from '../src/app/viewStack.ts';
import { MODULE } from '../src/data/enums/MODULE.ts';
import { clock } from '../src/engine/clock.ts';
import { settle } from '../src/engine/testing.ts';
import { playGame, type Game } from './playGame.ts';
import { heroChallenge } from './server/features/heroChallenge.ts';
import type { Context } from './server/handlers.ts';

// A refusal, or no answer at all, leaves nobody in a panel without a way out.

let game: Game;

const isOpen = (skin: string): boolean => Boolean(viewStack.bySkinName(skin));

beforeEach(async () => {
  game = await playGame(player => (player.level = 60));
  Utils.UnlockMgr.skipAllCheckForDebug = true;
  // What a login offers comes one after the other.
  for (let offers = 0; offers < 3; offers++) {
    await settle(1000);
    await game.clear();
  }
});

test('the ladder follows a choice that the server has taken, though its answer was lost', async () => {
  const ladder = heroChallenge.GetHeroChallengeInfo!({}, { player: game.player } as Context)!.info!;
  ladder.waitSelect = [1, 2, 3];
  await GameMVC.heroChallenge2Py.GetHeroChallengeInfo();
  await game.open('HeroChallenge2Mediator', 'MAIN');
  await settle(600);
  const choose = () => game.tap('HeroChallenge2BuffSelectSkin#list_buffs#0');
  game.refuse(name => name === 'heroChallenge.SelectBuff');
  await choose();
  await settle(1000);
  expect(isOpen('HeroChallenge2BuffSelectSkin')).toBe(true);
  ladder.waitSelect = [];
  await choose();
  await settle(1000);
  expect(isOpen('HeroChallenge2BuffSelectSkin')).toBe(false);
});

test('the way back leads out of three teams that the server refuses', async () => {
  await game.open('CommonMediator', 'TEAM_CHOOSE', { module: MODULE.AbyssLair });
  game.refuse(name => name === 'team.ChangeFormation');
  await game.tap('CommonTeamChoosePanelSkin#btn_yes');
  expect(isOpen('CommonTeamChoosePanelSkin')).toBe(true);
  await game.tap('CommonTeamChoosePanelSkin#btn_back');
  expect(isOpen('CommonTeamChoosePanelSkin')).toBe(false);
});

test('a run that was given up leads to the gate, though the next one is not told yet', async () => {
  await game.open('DungeonMed', 'MAP');
  game.drop(name => name === 'vestage.GetVestageMapInfo');
  expect(await GameMVC.dungeonPy.Restart(true)).toBe(true);
  GameMVC.dungeonMed.goTo('MAIN');
  await settle(1000);
  await game.tap('DungeonMainSkin#btn_start');
  await settle(1000);
  expect(isOpen('DungeonChoosePanelSkin')).toBe(true);
});

test('clouds over the mines open again without an answer', async () => {
  const { gameLayer } = GameRootLayer;
  gameLayer.preloadRes();
  MainJumpConfig.jumpTo(MODULE.Manor);
  await settle(5000);
  game.drop(name => name === 'manor.GetPlayerManorInfo');
  await game.tap('ManorSkin#tabs#1');
  await settle(1000);
  expect(gameLayer.isMiWuShow()).toBe(true);
  clock.sleep(TIMEOUT);
  await settle(1500);
  expect(gameLayer.isMiWuShow()).toBe(false);
});

test('the tower takes taps again after its climb, whatever news come meanwhile', async () => {
  const { championPy } = GameMVC;
  MainJumpConfig.jumpTo(MODULE.Champion);
  await settle(3000);
  championPy.isZiDong = false;
  championPy.ChampionBattle();
  await game.winBattle();
  const tower = GameMVC.championMed.getSubView(1)!;
  for (let tries = 0; tries < 20 && tower.touchChildren; tries++) await settle(100);
  expect(tower.touchChildren).toBe(false);
  await championPy.Champion();
  await settle(3000);
  expect(tower.touchChildren).toBe(true);
});
