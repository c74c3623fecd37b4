import { expect, test } from 'vitest';
import { playGame } from '../../../sample/playGame.ts';
import { settle, tap } from '../../engine/testing.ts';
import type { CommonJiJieCenterItemRender } from './hall.ts';

test('the team that was applied to is marked, wherever the list is scrolled to', async () => {
  const game = await playGame(player => (player.level = 60));
  const hall = await game.open('TeamExpeMediator', 'JIJIE_CENTER');
  const { list_teams: list } = hall;
  const cells = () => list.shownCells as CommonJiJieCenterItemRender[];
  const marked = () =>
    cells()
      .filter(cell => cell.gp_has_oppr.visible)
      .map(cell => cell.itemIndex);
  const scroll = async (y: number) => {
    list.scrollY = y;
    await settle();
  };
  const release = game.holdReplies();
  tap(cells()[0]!.btn_oppr);
  await scroll(300);
  await release();
  const below = marked();
  await scroll(0);
  // Others form teams meanwhile.
  hall.updateView();
  expect([below, marked()]).toEqual([[], [0]]);
});
