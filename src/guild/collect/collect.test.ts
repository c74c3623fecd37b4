import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { facade } from '../../app/AppFacade.ts';
import { serverClock, serverTime } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { startShell } from '../../app/testing.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { advance, settle, tap } from '../../engine/testing.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { GuildCollectMediator } from './GuildCollectMediator.ts';
import { GuildCollectPy } from './GuildCollectPy.ts';
import { GuildCollectView } from './GuildCollectView.ts';
import type { TaskItemRender } from './TaskItemRender.ts';
import { byUrgency, tasksOf } from './tasks.ts';

loadGenerated();

const HOUR = 3600;
let info: { num: number; taskList: object[]; rewardList: object[] };
let asked: string[];

beforeEach(() => {
  vi.restoreAllMocks();
  startShell();
  serverClock.offset = 0;
  const row = (id: number, star: number) => ({ id, star, desc: '', cycle: HOUR, rewards: '', costs: '' });
  Object.assign(Config.pack, {
    t_const: { GuildCollectRefreshCosts: { constValue: '[[1,1,5]]' } },
    t_guild_collect: { 1: row(1, 1), 2: row(2, 7), 3: row(3, 7), 4: row(4, 2) },
  });
  info = { num: 0, taskList: [], rewardList: [] };
  asked = [];
  vi.spyOn(Utils.Socket, 'send').mockImplementation(async (_package: string, message: string) => {
    asked.push(message);
    return { info };
  });
  GameMVC.guildPy = { isInGuild: () => true, isManager: false } as never;
  GameMVC.guildFarmPy = { getBuildLevel: () => 1 } as never;
  GameMVC.backpackPy = { getInfoByCode: () => ({ haveNum: 0 }), handleClientReward: vi.fn() } as never;
  GameMVC.guildCollectPy = new GuildCollectPy();
  facade().removeMediator(GuildCollectMediator.N);
  facade().registerMediator(new GuildCollectMediator());
});

test('finished work comes first, then what can be accepted, the best of each before the rest', () => {
  const now = serverTime();
  const list = [
    { id: 3, dt: now },
    { id: 4, dt: 0 },
    { id: 1, dt: now - HOUR },
    { id: 2, dt: 0 },
    { id: 99, dt: 0 },
  ];
  expect(
    tasksOf(list)
      .sort(byUrgency)
      .map(({ id }) => id),
  ).toEqual([1, 2, 4, 3]);
});

const open = async () => {
  const screen = layers.panelLayer.add(new GuildCollectView());
  await settle();
  screen.updateView();
  await settle();
  return { screen, row: () => screen.list_tasks.cellAt(0) as TaskItemRender };
};

test('work is done when its time has passed, without asking again', async () => {
  info.taskList = [{ id: 1, dt: serverTime() - HOUR + 60 }];
  const { screen, row } = await open();
  expect([row().btn_main.visible, screen.btn_refresh.enabled]).toEqual([false, true]);
  const before = asked.length;
  serverClock.offset += 60_000;
  advance(1000);
  expect([row().btn_main.visible, row().btn_main.label, asked.length]).toEqual([true, '完成', before]);
  tap(row().btn_main);
  expect(asked.at(-1)).toBe('FinishGuildCollect');
});

test('diamonds finish the task that the player asked about', async () => {
  info.taskList = [1, 2].map(id => ({ id, dt: serverTime() }));
  const { screen, row } = await open();
  const { id } = row().data;
  const question = vi.spyOn(facade(), 'showSubView').mockReturnValue(undefined);
  tap(row().btn_now);
  info.taskList = [{ id, dt: serverTime() }, { id: 4 }];
  await GameMVC.guildCollectPy.GetGuildCollectInfo();
  screen.updateView();
  expect(row().data.id).not.toBe(id);
  (question.mock.lastCall![2] as any).clickCB({ type: 1 });
  expect(Utils.Socket.send).toHaveBeenLastCalledWith('guildCollect', 'FinishGuildCollect', { id }, undefined);
});

test('only fresh tasks are replaced, each at its price', async () => {
  info.taskList = [{ id: 1, dt: 0 }, { id: 2 }, { id: 3, dt: serverTime() }];
  const { screen } = await open();
  const ask = vi.spyOn(facade(), 'showSubView').mockReturnValue(undefined);
  tap(screen.btn_refresh);
  expect(ask.mock.lastCall![2]).toMatchObject({ cost: [[1, 1, 10]] });

  info.taskList = [{ id: 3, dt: serverTime() }];
  await GameMVC.guildCollectPy.GetGuildCollectInfo();
  screen.updateView();
  const toast = vi.spyOn(Utils.MsgUtils, 'addMidMsg').mockReturnValue(undefined);
  tap(screen.btn_refresh);
  expect(toast).toHaveBeenCalledWith('无可刷新任务，请先完成');
});

test('the new day is asked for once', async () => {
  info.taskList = [{ id: 1 }];
  await open();
  const before = asked.length;
  let answer = (_reply: object) => {};
  vi.mocked(Utils.Socket.send).mockImplementation(async (_package: string, message: string) => {
    asked.push(message);
    return new Promise(resolve => (answer = resolve));
  });
  serverClock.offset += 24 * HOUR * 1000;
  advance(5000);
  expect(asked.length).toBe(before + 1);
  answer({ info });
  await settle();
  advance(5000);
  expect(asked.length).toBe(before + 1);
});

test('kept rewards wait for the end of a battle, and are taken when their panel closes', async () => {
  let leave = () => {};
  const queueExceExitCB = vi.fn();
  GameMVC.fightPy = {
    addDelayCBAfterFightExit: (run: () => void) => (leave = run),
    queueExceExitCB,
  } as never;
  info = { num: 1, taskList: [{ id: 1, flag: true }], rewardList: [{ id: 1 }] };
  await GameMVC.guildCollectPy.GetGuildCollectInfo();
  expect(NoticeManager.isNoticeShow(NT.GUILD_COLLECT)).toBe(false);
  const panel = () => facade().retrieveMediator<GuildCollectMediator>(GuildCollectMediator.N)!.getSubView(2);
  expect(panel()).toBeUndefined();
  leave();
  await settle(1000);
  expect(queueExceExitCB).toHaveBeenCalledTimes(1);
  panel()!.hide();
  expect(asked.at(-1)).toBe('GetCollectReward');
});
