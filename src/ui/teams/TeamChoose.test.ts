import { expect, test } from 'vitest';
import { playGame } from '../../../sample/playGame.ts';
import { GameMVC } from '../../app/GameMVC.ts';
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
