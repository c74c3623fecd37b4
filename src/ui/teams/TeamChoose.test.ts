import { expect, test } from 'vitest';
import { playGame } from '../../../sample/playGame.ts';
import { notify } from '../../app/AppFacade.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { viewStack } from '../../app/viewStack.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { settle } from '../../engine/testing.ts';

test('that teams are saved is told when the server has taken them', async () => {
  const game = await playGame();
  const savedTips = '保存成功!';
  await game.open('CommonMediator', 'TEAM_CHOOSE', {
    module: MODULE.Manor,
    touchHoldCB: teams => ({ teams, savedTips }),
  });
  for (const isTaken of [false, true]) {
    game.refuse(() => !isTaken);
    await game.tap('CommonTeamChoosePanelSkin#btn_yes');
    await settle(300);
    expect(game.toasts().includes(savedTips)).toBe(isTaken);
  }
});

test('a pet that is chosen for a team goes with it, though other teams change before it is saved', async () => {
  const game = await playGame(player => void player.items.set(30_000_714, 2000));
  await GameMVC.petPy.PetActivate(100_000_001);
  await game.open('CommonMediator', 'TEAM_CHOOSE', { module: MODULE.AbyssLair });
  await game.tap('CommonTeamChoosePanelSkin#btn_pet');
  await settle(600);
  await game.tap('CommonTeamPetAndArtPanelSkin#list_item#0');
  await game.tap('CommonTeamPetAndArtPanelSkin#challge_fight');
  game.push('team.TeamInfoP', { moduleTeam: { type: MODULE.Manor, teams: [] } });
  await settle(600);
  await game.tap('CommonTeamChoosePanelSkin#btn_yes');
  const [pet] = GameMVC.petPy.allPetByUuid.keys();
  expect(game.sent.at(-1)![1].moduleTeams.teams[0].petUuid).toBe(pet);
});

test.each([
  ['', false],
  [' in which the line broke', true],
])('three teams that were being chosen don’t hide the city after a ranked match%s', async (_how, isLost) => {
  const game = await playGame(player => (player.level = 60));
  const { fightPy, worldKingPy } = GameMVC;
  await game.open('CommonMediator', 'TEAM_CHOOSE', { module: MODULE.AbyssLair });
  await worldKingPy.JoinMatching();
  await settle(8000);
  expect(fightPy.isInFight).toBe(true);
  if (isLost) await game.disconnect();
  for (let second = 0; second < 20 && fightPy.isInFight; second++) {
    notify(CN.FIGHT_SKIP_FIGHT);
    await settle(1000);
    await game.clear();
  }
  MainJumpConfig.jumpTo('CITY');
  await settle(1000);
  expect(layers.tabLayer.children.some(({ visible }) => visible)).toBe(true);
});

test('the way back from the line-up leads to the entrances, a jump past them', async () => {
  const game = await playGame(player => void (player.level = 100));
  const ways: [leave: () => unknown, leadsBack: boolean][] = [
    [() => game.tap('CommonTeamChoosePanelSkin#btn_back'), true],
    [() => MainJumpConfig.jumpTo('HERO'), false],
  ];
  for (const [leave, leadsBack] of ways) {
    await game.open('ExtEntranceMediator', 'ENTRANCE2');
    await game.tap('PvpEntranceViewSkin#list_entrances#2#btn_team');
    await game.clear();
    await leave();
    await settle(1000);
    const isShown = (skin: string) => Boolean(viewStack.bySkinName(skin));
    expect(['CommonTeamChoosePanelSkin', 'PvpEntranceViewSkin'].map(isShown)).toEqual([false, leadsBack]);
  }
});
