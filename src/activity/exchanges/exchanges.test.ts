/*
 * Checks the exchanges from the offer to the screen: how many the amount dialog allows, which shop
 * rows are shown, and how large amounts are written. The first test calls the offer's button with
 * a stubbed backpack and dialog, while the others open the real views and wait for them to settle.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { settle, texts } from '../../engine/testing.ts';
import { playGame } from '../../../sample/playGame.ts';
import { run, startActivities } from '../testing.ts';
import { exchangeOffers } from './exchanges.ts';
import type { Activity250 } from './shops.ts';

beforeEach(() => void startActivities());

test.each([
  ['the scarcer of two costs', 9, 0, 3],
  ['the exchanges that are left', 9, 7, 2],
])('no more can be exchanged than %s allows', (_name, limit, times, most) => {
  // 50 at 10 each pay five times, 7 at 2 each only three times, so the second cost is the scarcer.
  // With 7 of 9 exchanges made, two are left, which is fewer still.
  const held: Record<number, number> = { 31: 50, 32: 7 };
  GameMVC.backpackPy.getInfoByCode = ((code: number) => ({ haveNum: held[code] })) as never;
  const row = [1, [[3, 40, 1]], [[3, 31, 10], [3, 32, 2]], limit]; // prettier-ignore
  const state = { curCycle: 1, targeted: [{ id: 1, num: times }] };
  const exchange = vi.fn();
  const [offer] = exchangeOffers(run(A.ItemGifts, [7, [[1, [row]]]], state), exchange);
  const open = vi.spyOn(facade(), 'showSubView').mockReturnValue(undefined);
  offer!.btnFunc!();
  const dialog = open.mock.lastCall![2] as any;
  expect([dialog.maxCount, dialog.shopConfig.cost]).toEqual([most, [[3, 32, 2]]]);
  dialog.doneCB({ num: 2 });
  expect(exchange).toHaveBeenCalledWith({ code: A.ItemGifts, giftCode: 1, num: 2 });
});

test('in the exchange shop what is used up makes room for what waited for it', async () => {
  // Row 1 is used up, so row 2, which waits for it, appears; row 3 waits for row 4, which is still
  // open.
  const rows = [[1, [], [], 1, 100, 0], [2, [], [], 1, 100, 1], [3, [], [], 1, 100, 4], [4, [], [], 1, 100, 0]]; // prettier-ignore
  run(A.SecondExchangeGifts, [7, [[1, rows]]], { targeted: [{ id: 1, num: 1 }] });
  GameMVC.activityMed.showViewByCode(A.SecondExchangeGifts);
  await settle(100);
  const { grid } = GameMVC.activityMed.getViewByCode(A.SecondExchangeGifts) as Activity250;
  expect(grid.list_items.dataProvider.map(({ id }) => id)).toEqual([2, 4]);
});

test('two large amounts in a cell are told in full, one below the other', async () => {
  // The first test leaves showSubView replaced by a spy that does nothing.
  vi.restoreAllMocks();
  await playGame(player => player.earn([[3, 30_000_001, 19_000_000]]));
  GameMVC.activityMed.showViewByCode(A.ItemGifts);
  await settle(600);
  expect(texts()).toContain('1900万\n/200');
});
