import { expect, test } from 'vitest';
import { GameMVC } from '../../app/GameMVC.ts';
import { settle, tap } from '../../engine/testing.ts';
import { playGame } from '../../../sample/playGame.ts';
import { HeroMediator } from '../HeroMediator.ts';
import type { HeroSelectPanel } from '../pickers/HeroSelectPanel.ts';
import { HeroMutiTeamMediator } from './HeroMutiTeamMediator.ts';

test('who has closed the list of teams is not led to the hero that the server puts into one', async () => {
  const game = await playGame(player => (player.level = 60));
  const list = await game.open('HeroMutiTeamMediator', 'MAIN', { type: 1 });
  const row = list.list_teams.cellAt(1) as unknown as { gp_heroes: { childAt(index: number): never } };
  tap(row.gp_heroes.childAt(0));
  await settle(700);
  const picker = GameMVC.heroMed.getSubView<HeroSelectPanel>(HeroMediator.SV.SELECT)!;
  const release = game.holdReplies();
  tap((picker.list_hero.cellAt(0) as unknown as { btn_operate: never }).btn_operate);
  await settle(300);
  list.hide();
  await release();
  await settle(500);
  const detail = GameMVC.heroMutiTeamMed.getSubView(HeroMutiTeamMediator.SV.DETAIL);
  expect([game.sent.at(-1)![0], detail]).toEqual(['battleFormation.ModifyBattleFormationTeam', undefined]);
});

test('an empty team has nobody to arrange', async () => {
  const game = await playGame(player => (player.level = 60));
  const list = await game.open('HeroMutiTeamMediator', 'MAIN', { type: 1 });
  tap((list.list_teams.cellAt(1) as unknown as { btn_operate: never }).btn_operate);
  await settle();
  const editor = GameMVC.heroMed.getSubView(HeroMediator.SV.FORMATION);
  expect([game.toasts(), editor]).toEqual([['该阵容没有上阵英雄'], undefined]);
});
