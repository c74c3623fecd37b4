import { beforeEach, describe, expect, test, vi } from 'vitest';
import { GameMVC } from '../src/app/GameMVC.ts';
import { layers } from '../src/app/layers.ts';
import { MainJumpConfig } from '../src/app/MainJumpConfig.ts';
import { TIMEOUT } from '../src/app/oneAtATime.ts';
import { Utils } from '../src/app/Utils.ts';
import { viewStack } from '../src/app/viewStack.ts';
import { MODULE } from '../src/data/enums/MODULE.ts';
import { clock } from '../src/engine/clock.ts';
import { stage } from '../src/engine/display/Stage.ts';
import { settle, tap, texts } from '../src/engine/testing.ts';
import { showHelp } from '../src/ui/dialogs/HelpDialog.ts';
import { playGame, type Game } from './playGame.ts';

// When a lost connection is back, nothing of the moment before is left.

let game: Game;

/** Skins of the panels that lie over the scenes. */
const panels = () => {
  viewStack.setDirty();
  return viewStack.current().panelLayer;
};

/** Skin of the scene or screen that is seen. */
const scene = () =>
  [...layers.tabLayer.children, ...layers.mainLayer.children]
    .filter(view => view.visible)
    .map(view => (view as { skinName?: string }).skinName)
    .filter(name => name !== 'MainUISkin');

describe('what is open when the line breaks is gone', () => {
  beforeEach(async () => {
    game = await playGame();
    await game.disconnect();
    await settle(1000);
    await game.clear();
  });

  test.each<[string, () => unknown]>([
    ['three teams', () => game.open('CommonMediator', 'TEAM_CHOOSE', { module: MODULE.AbyssLair })],
    ['a series of battles', () => game.open('CommonMediator', 'CONTINUOUS_BATTLE')],
    ['a price', () => game.open('CommonMediator', 'BUY_TIMES', { moduleId: 1901, hasBuyNum: 0 })],
    ['the rules', showHelp(MODULE.Arena)],
  ])('%s', async (_name, open) => {
    await open();
    await settle(600);
    await game.disconnect();
    await settle(1000);
    expect(panels()).toEqual([]);
    const tabs = { CITY: 'CitySkin', GUAJI: 'GuajiViewSkin', BACKPACK: 'BackpackUISkin' };
    for (const [tab, skin] of Object.entries(tabs)) {
      MainJumpConfig.jumpTo(tab);
      await settle(600);
      expect(scene()).toEqual([skin]);
    }
  });
});

test('so is what a battle lay over, whose result is still read', async () => {
  game = await playGame(player => (player.level = 60));
  await game.open('ExtEntranceMediator', 'ENTRANCE2');
  await GameMVC.worldKingPy.JoinMatching();
  await settle(8000);
  expect(panels()).toEqual(['PvpEntranceViewSkin', 'FightUISkin']);
  await game.disconnect();
  await settle(1000);
  expect(panels()).toEqual(['FightUISkin', 'FightResultPanelSkin']);
});

describe('a new player who is giving themselves a name', () => {
  const isAsked = () => panels().includes('ModifyRoleNameSkin');

  beforeEach(async () => {
    game = await playGame(player => (player.name = ''));
    await game.open('PlayerMediator', 'ROLE_NAME', { clickDarkClose: false });
  });

  test('has it, though the answer was lost', async () => {
    const release = game.holdReplies();
    await game.tap('ModifyRoleNameSkin#btn_confirm');
    await game.disconnect();
    await release();
    await settle(1000);
    expect([game.player.name !== '', isAsked()]).toEqual([true, false]);
  });

  test('is still asked if the server has not heard of it', async () => {
    game.drop(name => name === 'playerInfo.ChangeName');
    await game.tap('ModifyRoleNameSkin#btn_confirm');
    await game.disconnect();
    await settle(1000);
    expect([game.player.name, isAsked()]).toEqual(['', true]);
    game.drop(() => false);
    await game.tap('ModifyRoleNameSkin#btn_confirm');
    await settle(1000);
    expect([game.player.name !== '', isAsked()]).toEqual([true, false]);
  });
});

test('whether to log in anew is no question any more once a login has come through', async () => {
  game = await playGame();
  game.drop(name => name === 'playerInfo.GetPlayerInfo');
  await game.disconnect();
  clock.sleep(TIMEOUT);
  await settle(1000);
  const isAsked = () => texts(stage).some(text => text.includes('是否重新登录'));
  expect(isAsked()).toBe(true);
  game.drop(() => false);
  await game.disconnect();
  await settle(1000);
  expect(isAsked()).toBe(false);
});

test('a series of battles whose end was lost closes by a tap beside it', async () => {
  game = await playGame();
  await game.open('CommonMediator', 'CONTINUOUS_BATTLE');
  tap([360, 40]);
  await settle(1000);
  expect(panels()).toEqual([]);
});

test('a battle that ends after the new login leaves the map its music, and the tower in peace', async () => {
  game = await playGame(player => (player.level = 60));
  const { championPy, fightPy, guajiPy } = GameMVC;
  MainJumpConfig.jumpTo(MODULE.Champion);
  await settle(3000);
  championPy.ChampionBattle();
  await game.winBattle();
  await settle(3000);
  // From the second floor on, a result goes on by itself after some seconds.
  championPy.ChampionBattle();
  await settle(4000);
  expect(fightPy.isInFight).toBe(true);
  const play = vi.spyOn(Utils.SoundManager, 'playDelayBg');
  await game.disconnect();
  await settle(8000);
  expect([fightPy.isInFight, play.mock.lastCall]).toEqual([false, [guajiPy.curLayerTheme!.bgm]]);
  game.sent.length = 0;
  MainJumpConfig.jumpTo(MODULE.Champion);
  await settle(5000);
  expect(game.sent.map(([name]) => name)).not.toContain('champion.ChampionBattle');
});

test.each([
  ['GACHA', 'HeroGachaSkin#btn_gacha_1_high'],
  ['STARDOOR', 'StarDoorSkin#btn_gacha_1_race'],
] as const)('a summon that is cut short before its result frees the next one: %s', async (screen, button) => {
  game = await playGame();
  const view = await game.open('HeroMediator', screen);
  await settle(1000);
  await game.clear(view);
  await game.tap(button);
  const { summons } = GameMVC.heroPy;
  expect([game.sent.at(-1)![0], summons.canMakeGasha]).toEqual(['gashapon.MakeGashapon', false]);
  await game.disconnect();
  await settle(9000);
  expect([scene(), summons.canMakeGasha]).toEqual([['GuajiViewSkin'], true]);
});
