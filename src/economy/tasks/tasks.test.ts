import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { startShell } from '../../app/testing.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { TaskSubType, TaskType } from '../../data/enums/task.ts';
import { settle } from '../../engine/testing.ts';
import type { task } from '../../gen/messages.ts';
import { playGame } from '../../../sample/playGame.ts';
import { takenTasks } from '../../../sample/server/takenTasks.ts';
import { entriesOf } from './entries.ts';
import { TaskPy } from './TaskPy.ts';

const { Daily, Achievement, BraveBook, SecondAchievement } = TaskType;
const { ArenaChallengeRank, LevelUpTeam, DoneAllDailyTask } = TaskSubType;

const row = (code: number, type: number, subType: number, goal: number) => ({
  code,
  type,
  subType,
  target: JSON.stringify([goal]),
  rewards: '[]',
});
const byCode = (rows: { code: number }[]) => Object.fromEntries(rows.map(one => [one.code, one]));

let taskPy: TaskPy;
const replies: Record<string, object | undefined> = {};

beforeEach(() => {
  startShell();
  Object.assign(Config.pack, {
    t_task: byCode([
      row(20, Daily, LevelUpTeam, 3),
      row(21, Daily, DoneAllDailyTask, 1),
      ...[1000, 100, 10].map((goal, index) => row(30 + index, Achievement, ArenaChallengeRank, goal)),
      ...[5, 10].map((goal, index) => row(40 + index, Achievement, LevelUpTeam, goal)),
    ]),
    t_secondAchievement_task: byCode([row(90, SecondAchievement, LevelUpTeam, 2)]),
    t_secondAchievement_level: { 1: { level: 1, isShow: 0 }, 2: { level: 2, isShow: 1 } },
  });
  vi.spyOn(Utils.Socket, 'send').mockImplementation(
    async (_package: string, message: string) => replies[message],
  );
  GameMVC.backpackPy = { handleClientReward: vi.fn(), checkEnough: () => false } as never;
  taskPy = GameMVC.taskPy = new TaskPy();
});

test('a task of the day is ready, then taken', async () => {
  taskPy.update([{ code: 20, key: 2 }, { code: 21 }]);
  expect(NoticeManager.isNoticeShow(NT.TASK_ENTRANCE)).toBe(false);
  taskPy.update([{ code: 20, key: 3 }]);
  expect(NoticeManager.isNoticeShow(NT.TASK_ENTRANCE)).toBe(true);

  replies.GetTaskReward = undefined;
  await taskPy.GetTaskReward(Daily, 20);
  expect(taskPy.getBraveTask(Daily, 20)!.isTarget).toBe(false);
  replies.GetTaskReward = { tasks: [] };
  await taskPy.GetTaskReward(Daily, 20);
  expect(NoticeManager.isNoticeShow(NT.TASK_ENTRANCE)).toBe(false);
});

test('a ladder shows its next step; ranks come down', () => {
  const shown = () =>
    entriesOf(Achievement).list.map(({ code, current, total, finish, isTarget }) => [
      code,
      `${current}/${total}`,
      finish,
      isTarget,
    ]);
  const ranks = (rank: number, taken: number) =>
    [30, 31, 32].map((code, index) => ({ code, key: rank, isTarget: index < taken }));
  const levels = (level: number, taken: number) =>
    [40, 41].map((code, index) => ({ code, key: level, isTarget: index < taken }));

  taskPy.update([...ranks(0, 0), ...levels(7, 0)]);
  expect(shown()).toEqual([
    [40, '7/5', true, false],
    // Without a rank there is nothing to compare.
    [30, '1/1', false, false],
  ]);
  taskPy.update([...ranks(100, 1), ...levels(10, 2)]);
  expect(shown()).toEqual([
    [31, '100/100', true, false],
    [41, '10/10', true, true],
  ]);
  taskPy.update(ranks(101, 1));
  expect(shown()[0]).toEqual([31, '100/101', false, false]);
});

test('growth is rewarded by task and by shown level', async () => {
  const isLit = () => NoticeManager.isNoticeShow(NT.SECOND_ACHIEVEMENT);
  taskPy.update([{ code: 90, key: 2 }]);
  expect(isLit()).toBe(true);
  // It was the last one: nothing follows.
  replies.GetTaskReward = { secondAchievementTask: { level: 1, levelTargeted: [] }, tasks: [] };
  await taskPy.GetSecondAchievementReward(90);
  expect(isLit()).toBe(false);
  replies.GetSecondAchievementTask = { secondAchievementTask: { level: 2, levelTargeted: [] } };
  await taskPy.GetSecondAchievementTask();
  expect(isLit()).toBe(true);
  replies.GetSecondAchievementLevelReward = { secondAchievementTask: { level: 2, levelTargeted: [2] } };
  await taskPy.GetSecondAchievementLevelReward(2);
  expect(isLit()).toBe(false);
});

test('the bought pass calls for a level reward', () => {
  Object.assign(Config.pack, { t_braveBook_level: { 3: { level: 3, rewards: '[[1,1,5]]' } } });
  const activity = { data: { isBuy: false }, content: '[]' };
  GameMVC.activityPy = { allActivityData: { [EActivityType.BraveBook]: activity } } as never;
  taskPy.braveBookTask = { level: 3, levelTargeted: [] } as never;
  expect(taskPy.checkTaskNotice(BraveBook)).toBe(false);
  activity.data.isBuy = true;
  expect(taskPy.checkTaskNotice(BraveBook)).toBe(true);
  taskPy.braveBookTask = { level: 3, levelTargeted: [3] } as never;
  expect(taskPy.checkTaskNotice(BraveBook)).toBe(false);
});

test('the main task goes on when its reward was taken but the connection broke before the answer', async () => {
  // This server tells of the main task at hand alone.
  const isMain = ({ code }: task.Task) => Config.taskConfig()[code!]?.type === TaskType.Guide;
  const say = (body: { tasks?: task.Task[] }) =>
    body.tasks?.some(isMain) ? { ...body, tasks: [body.tasks.find(({ isTarget }) => !isTarget)] } : body;
  const game = await playGame(undefined, say);
  const current = () => GameMVC.taskPy.getCurGuideTask()!.code;
  const before = current();
  takenTasks(game.player).add(before);
  await game.disconnect();
  await settle(1000);
  expect(current()).toBe(before + 1);
});
