import { expect, test } from 'vitest';
import { playGame } from '../../../sample/playGame.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { settle, tap } from '../../engine/testing.ts';
import type { CommonJiJieMyTeamPanelRender } from './ownTeam.ts';

test('members stand in the order that the server has taken', async () => {
  const game = await playGame(player => (player.level = 60));
  const { teamExpePy } = GameMVC;
  await teamExpePy.Create('');
  // Somebody asks to come along.
  await settle(5000);
  await teamExpePy.Agree(teamExpePy.applyRecords[0]!.member.baseInfo.playerId!);
  const panel = await game.open('TeamExpeMediator', 'JIJIE_MY_TEAM');
  await game.clear(panel);
  const slots = panel.gp_team.children as CommonJiJieMyTeamPanelRender[];
  const order = () => [...slots].sort((a, b) => a.y - b.y).map(({ vo }) => vo?.baseInfo.name);
  const [first, second] = order();
  for (const isTaken of [false, true]) {
    game.refuse(() => !isTaken);
    tap(slots.find(({ index }) => index === 1)!.btn_oppr);
    await settle(500);
    expect(order()).toEqual([...(isTaken ? [second, first] : [first, second]), undefined]);
  }
});
