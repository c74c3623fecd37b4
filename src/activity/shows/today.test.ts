import { beforeEach, expect, test, vi } from 'vitest';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { startActivities } from '../testing.ts';
import { modesOfToday } from './today.ts';

beforeEach(() => {
  // Nine o'clock on a Wednesday.
  startActivities();
  const windows = {
    2401: [[20, 0], [21, 5]],
    2402: [[9, 0], [10, 0]],
    2403: [[9, 0], [10, 0], [7]],
    2404: [[0, 0], [24, 0]],
  }; // prettier-ignore
  Config.pack['t_entrance_time'] = Object.fromEntries(
    Object.entries(windows).map(([id, window]) => [id, { timeConfig: JSON.stringify([window]) }]),
  ) as never;
  vi.spyOn(Utils.UnlockMgr, 'checkPass').mockImplementation(id => ({ id, allow: id !== 2404 }));
});

test('of the modes of today the open ones come first, and locked ones last', () => {
  expect(modesOfToday().map(({ module, time, isOpen }) => [module, time, isOpen])).toEqual([
    [2402, '今日9:00~10:00', true],
    [2401, '今日20:00~21:05', false],
    [2404, '今日0:00~24:00', true],
  ]);
});
