import { expect, test } from 'vitest';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { viewStack } from '../../app/viewStack.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { settle, tap, texts } from '../../engine/testing.ts';
import { pioneerOf } from '../../../sample/server/features/teamExpedition.ts';
import { playGame } from '../../../sample/playGame.ts';
import type { Island } from '../../map/engine/islands.ts';
import type { TeamExpeView } from './TeamExpeView.ts';
import type { TeamGate } from './TeamGate.ts';

test('who was a member leads the way with a team of their own, and after a chapter chooses the next', async () => {
  const game = await playGame(player => {
    player.level = 60;
    pioneerOf(player).sectionId = 4;
  });
  const { teamExpePy, teamExpeMed } = GameMVC;
  MainJumpConfig.jumpTo(MODULE.TeamExpedition);
  await settle(1000);
  const mayWalk = () => !teamExpeMed.getSubView<TeamExpeView>(1)!.gp_follow.visible;
  await teamExpePy.GetCenterTeam();
  await teamExpePy.Apply(teamExpePy.centerTeams[0]!.id);
  await settle(2000);
  expect(mayWalk()).toBe(false);
  await teamExpePy.Quit();
  await teamExpePy.Create('');
  await settle();
  expect([teamExpePy.amILeader(), mayWalk()]).toEqual([true, true]);

  teamExpePy.Challenge(5);
  await game.winBattle();
  // The chapters are shown, and what opens the one after the next.
  const hint = '(通过前一章解锁)';
  for (let second = 0; second < 10 && !texts().includes(hint); second++) await settle(1000);
  expect(texts()).toContain(hint);
});

test('who leaves a team that stood in an earlier chapter finds the way back to their own', async () => {
  const game = await playGame(player => {
    player.level = 60;
    pioneerOf(player).sectionId = 8;
  });
  const { teamExpePy, teamExpeMed } = GameMVC;
  MainJumpConfig.jumpTo(MODULE.TeamExpedition);
  await settle(1000);
  const chapter = () => teamExpeMed.getSubView<TeamExpeView>(1)!.curChapterId;
  expect(chapter()).toBe(2);
  await teamExpePy.GetCenterTeam();
  await teamExpePy.Apply(teamExpePy.centerTeams[0]!.id);
  for (let second = 0; second < 40 && chapter() !== 1; second++) await settle(1000);
  expect(chapter()).toBe(1);
  await teamExpePy.Quit();
  await game.clear();
  await game.tap('TeamExpeViewSkin#btn_gate');
  const gate = layers.panelLayer.children.at(-1) as TeamGate;
  await settle(600);
  tap((gate.gp_way.children[2] as Island).img_map);
  await settle(1000);
  expect(chapter()).toBe(2);
});

test('who taps twice before the answer chooses friends from one list', async () => {
  const game = await playGame(player => (player.level = 60));
  MainJumpConfig.jumpTo(MODULE.TeamExpedition);
  await settle(1000);
  await GameMVC.teamExpePy.Create('');
  await game.open('TeamExpeMediator', 'JIJIE_MY_TEAM');
  const release = game.holdReplies();
  for (const place of [1, 2, 2]) await game.tap(`CommonJiJieMyTeamPanelSkin#gp_team#${place}#btn_invite`);
  await release();
  await settle(1000);
  const { panelLayer } = viewStack.current();
  expect(panelLayer.filter(skin => skin === 'InviteFriendViewSkin')).toHaveLength(1);
});
