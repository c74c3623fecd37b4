/*
 * Checks which modes are listed for today, in which order, and which of them glow. The tests swap
 * the table of entrance times for small ones of their own, then either ask modesOfToday directly
 * or open the panel and look at its cells. Time is moved through the offset of the server clock
 * and through settle, which lets the panel's one-second check run.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { playGame } from '../../../sample/playGame.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { Utils } from '../../app/Utils.ts';
import { serverClock } from '../../data/calendar.ts';
import { Config } from '../../data/Config.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import type { Group } from '../../engine/display/Group.ts';
import { settle } from '../../engine/testing.ts';
import { startActivities } from '../testing.ts';
import { ActivityTodayShowPanel } from './ActivityTodayShowPanel.ts';
import { modesOfToday, type TodayMode } from './today.ts';

beforeEach(() => {
  // Nine o'clock on a Wednesday.
  startActivities();
  // A window is a start, an end and, if it is not for every day, its weekdays: [1, 3] reads as
  // Monday and Wednesday below. On this Wednesday 2403, with [7], must drop out.
  const windows = {
    2401: [[20, 0], [21, 5]],
    2402: [[9, 0], [10, 0], [1, 3]],
    2403: [[9, 0], [10, 0], [7]],
    2404: [[0, 0], [24, 0]],
  }; // prettier-ignore
  Config.pack['t_entrance_time'] = Object.fromEntries(
    Object.entries(windows).map(([id, window]) => [id, { timeConfig: JSON.stringify([window]) }]),
  ) as never;
  // 2404 is open around the clock but locked, which tells being open apart from being allowed in.
  vi.spyOn(Utils.UnlockMgr, 'checkPass').mockImplementation(id => ({ id, allow: id !== 2404 }));
});

test('of the modes of today the open ones come first, and locked ones last', () => {
  // 2402 is allowed and open, as nine o'clock already counts, so it comes first. 2401 is allowed
  // but opens later, and 2404 is open but locked, hence last.
  expect(modesOfToday().map(({ module, time, isOpen }) => [module, time, isOpen])).toEqual([
    [2402, '周一、周三9:00~10:00', true],
    [2401, '每天20:00~21:05', false],
    [2404, '每天0:00~24:00', true],
  ]);
});

test('a mode glows while it is open, also for whoever waits for it', async () => {
  // Ten o'clock on a Monday.
  await playGame(player => (player.level = 60));
  const rows = Config.entranceTimeConfig();
  Config.pack['t_entrance_time'] = {
    [MODULE.ServerBoss]: { ...rows[MODULE.ServerBoss]!, timeConfig: '[[[9,0],[12,0]]]' },
    [MODULE.StormWar]: { ...rows[MODULE.StormWar]!, timeConfig: '[[[20,0],[21,0]]]' },
  } as never;
  const panel = new ActivityTodayShowPanel();
  PopUpManager.addPopUp({ obj: panel });
  await settle(1100);
  const glowing = () => {
    const modes: readonly TodayMode[] = panel.list_task.dataProvider;
    // The skin's parts are not in the cell's static type, so the cast reaches its effect group.
    const lights = (row: number) => (panel.list_task.cellAt(row) as any).gp_effect.children;
    return modes
      .filter((_, row) => lights(row).some((light: Group) => light.visible))
      .map(mode => mode.module);
  };
  expect(glowing()).toEqual([MODULE.ServerBoss]);
  // Ten and a half hours on it is 20:30, past the first window and inside the second.
  serverClock.offset += 10.5 * 3600 * 1000;
  // One more second gives the panel's own check the time to notice; nobody calls updateView here.
  await settle(1000);
  expect(glowing()).toEqual([MODULE.StormWar]);
});

test('many rewards of the guild war leave its long time readable', async () => {
  await playGame();
  const row = Config.entranceTimeConfig()[MODULE.GuildWar]!;
  const rewards = JSON.stringify(Array(9).fill([1, 1, 1]));
  Config.pack['t_entrance_time'] = { [MODULE.GuildWar]: { ...row, rewards } } as never;
  const panel = new ActivityTodayShowPanel();
  PopUpManager.addPopUp({ obj: panel });
  await settle(1100);
  const { lb_day, gp_reward } = panel.list_task.cellAt(0) as any;
  expect(gp_reward.numChildren).toBe(9);
  expect(lb_day.x + lb_day.width).toBeLessThan(gp_reward.x);
});
