import { beforeEach, expect, test, vi } from 'vitest';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { run, startActivities } from '../testing.ts';
import { exchangeOffers } from './exchanges.ts';

beforeEach(() => void startActivities());

test.each([
  ['the scarcer of two costs', 9, 0, 3],
  ['the exchanges that are left', 9, 7, 2],
])('no more can be exchanged than %s allows', (_name, limit, times, most) => {
  const held: Record<number, number> = { 31: 50, 32: 7 };
  GameMVC.backpackPy.getInfoByCode = ((code: number) => ({ haveNum: held[code] })) as never;
  const row = [1, [[3, 40, 1]], [[3, 31, 10], [3, 32, 2]], limit]; // prettier-ignore
  const state = { curCycle: 1, targeted: [{ id: 1, num: times }] };
  const exchange = vi.fn();
  const [offer] = exchangeOffers(run(A.ItemGifts, [7, [[1, [row]]]], state), exchange);
  const open = vi.spyOn(facade(), 'showSubView').mockReturnValue(undefined as never);
  offer!.btnFunc!();
  const dialog = open.mock.lastCall![2] as any;
  expect([dialog.maxCount, dialog.shopConfig.cost]).toEqual([most, [[3, 32, 2]]]);
  dialog.doneCB({ num: 2 });
  expect(exchange).toHaveBeenCalledWith({ code: A.ItemGifts, giftCode: 1, num: 2 });
});
