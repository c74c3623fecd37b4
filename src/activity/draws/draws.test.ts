/*
 * Plays the sample game past midnight with a hero chosen in the prayer activity, to see that the
 * choice survives a redraw but not a change of day.
 */
import { expect, test } from 'vitest';
import { playGame } from '../../../sample/playGame.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { settle, tap } from '../../engine/testing.ts';
import type { ActivityOneChoice } from './ActivityOneChoice.ts';

test('who chose yesterday does not pray for one of today’s heroes unawares', async () => {
  const game = await playGame(player => (player.level = 60));
  GameMVC.activityMed.showViewByCode(A.OneChoice);
  await settle(1500);
  const screen = GameMVC.activityMed.getViewByCode(A.OneChoice) as ActivityOneChoice;
  const { list_heroes } = screen;
  await game.clear(screen);
  tap(list_heroes.cellAt(1)!);
  expect(list_heroes.selectedIndex).toBe(1);
  const before = list_heroes.selectedItem;
  // A redraw on the same day fills the list again, and the choice must come through it.
  screen.updateView();
  expect(list_heroes.selectedIndex).toBe(1);
  await game.passMidnight();
  // The hero chosen before is no longer offered, so the selection has to be empty rather than move
  // to whoever now stands at index 1.
  expect(list_heroes.dataProvider).not.toContain(before);
  expect(list_heroes.selectedIndex).toBe(-1);
});
