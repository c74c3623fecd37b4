import { beforeEach, expect, test, vi } from 'vitest';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { Utils } from '../../app/Utils.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { EMailType } from '../../data/enums/mail.ts';
import { TaskStatus, TaskType } from '../../data/enums/task.ts';
import { settle, tap } from '../../engine/testing.ts';
import { playGame, type Game } from '../../../sample/playGame.ts';
import { deedsOf } from '../../../sample/server/activityRules.ts';
import { sendMail } from '../../../sample/server/features/mail.ts';
import { takenTasks } from '../../../sample/server/takenTasks.ts';
import { run, startActivities, type World } from '../testing.ts';
import { BraveBookMediator } from './BraveBookMediator.ts';

const chest = [
  [[[1, 1, 90]], [[3, 30_000_803, 1]], [], [[3, 30_000_803, 10]]],
  [0, []],
];
/** What of each kind the player owns. */
let owned: Record<number, number>;
let tasks: { code: number; key: number; status: number; isTarget: boolean }[];
let world: World;
let mediator: BraveBookMediator;

const rows = Object.fromEntries(
  Array.from({ length: 12 }, (_, index) => [
    index + 1,
    {
      code: index + 1,
      type: TaskType.BraveBook,
      subType: 102,
      sectionCode: 1 + Math.floor(index / 3),
      chapterCode: 1,
      target: '[5]',
      desc: '',
      rewards: '[]',
      jumpModule: '',
    },
  ]),
);

/** The first so many are done, the next so many can be taken, and the rest of the section is open. */
function reach(done: number, ready: number): void {
  const open = 3 * Math.ceil((done + Math.max(1, ready)) / 3);
  tasks = Object.values(rows)
    .slice(0, open)
    .map(({ code }, index) => {
      const isTarget = index < done;
      const status = isTarget
        ? TaskStatus.RECEIVE
        : index < done + ready
          ? TaskStatus.DONE
          : TaskStatus.UNDONE;
      return { code, key: 5, status, isTarget };
    });
}

beforeEach(() => {
  world = startActivities({ t_braveBook_task: rows, t_braveBook_level: {}, t_braveBook_starReward: {} });
  owned = { 1: 100 };
  GameMVC.backpackPy.checkEnough = ((costs: number[][]) => costs.every(([, code, num]) => (owned[code!] ?? 0) >= num!)) as never; // prettier-ignore
  GameMVC.taskPy = {
    getBraveTask: (_type: number, code: number) => tasks.find(task => task.code === code),
    getBraveBookTask: async () => {},
    readyLevels: () => [],
    GetTaskReward: vi.fn(),
  } as never;
  Utils.DragonBoneTools.playOnce = async () => {};
  facade().removeMediator(BraveBookMediator.N);
  facade().registerMediator((mediator = new BraveBookMediator()));
});

async function openBook(isBuy: boolean): Promise<any> {
  run(A.BraveBook, [[402], chest], { isBuy });
  mediator.showSubView(1);
  await settle(700);
  return mediator.getSubView(1);
}

test('the shown section stays while its rewards are taken, and goes on with the next news', async () => {
  reach(3, 3);
  const view = await openBook(true);
  const shown = () => view.list_tasks.dataProvider[0].sectionCode;
  expect(shown()).toBe(2);
  reach(6, 1);
  view.updateView({ unresetChapter: true });
  expect(shown()).toBe(2);
  view.updateView();
  expect(shown()).toBe(3);
});

test.each([
  ['only who bought the book takes its rewards', false, 0],
  ['a reward is taken for the task that was tapped', true, 1],
])('%s', async (_name, isBuy, asked) => {
  reach(0, 1);
  const view = await openBook(isBuy);
  tap(view.list_tasks.cellAt(0).btn_go);
  await settle(100);
  expect(GameMVC.taskPy.GetTaskReward).toHaveBeenCalledTimes(asked);
});

test.each([
  ['keys come first', { 1: 100, 30_000_803: 1 }, 'btn_1', [2]],
  ['without keys money pays', { 1: 100 }, 'btn_1', [1]],
  ['ten at once are not for money here', { 1: 5000 }, 'btn_10', []],
])('the chest: %s', async (_name, purse, button, expected) => {
  reach(0, 0);
  owned = purse;
  run(A.BraveBook, [[402], chest], { isBuy: true });
  mediator.showSubView(2);
  await settle(700);
  const view: any = mediator.getSubView(2);
  tap(view[button]);
  tap(view[button]);
  await settle(100);
  const draws = world.sent.filter(([message]) => message === 'BraveBookHuntTreasure');
  expect(draws.map(([, { costIndex }]) => costIndex)).toEqual(expected);
  expect(view.img_chest.visible).toBe(true);
});

test('a level’s reward is asked for without the warrant: which are free is the server’s business', async () => {
  const game = await playGame();
  const view = await game.open('BraveBookMediator', 'MAIN');
  tap(view.list_levels.cellAt(0)!);
  await settle();
  expect(game.sent).toContainEqual(['task.GetBraveBookLevelReward', { levels: [1] }]);
});

test('all that a level brings stands in its own place', async () => {
  const game = await playGame();
  const rewards = JSON.stringify(Array(6).fill([1, 1, 10]));
  Object.assign(game.world.tables.t_braveBook_level![1]!, { rewards });
  const view = await game.open('BraveBookMediator', 'MAIN');
  const cell: any = view.list_levels.cellAt(0);
  expect(cell.gp_rewards.numChildren).toBe(6);
  expect(cell.gp_rewards.width).toBeLessThan(cell.width);
});

const book = { level: 2, exp: 0, levelTargeted: [1], starTargeted: [] };
test.each([
  ['a new level', (game: Game) => game.push('task.NewBraveBookTaskP', { braveBookTask: book })],
  ['a key to its chest', () => GameMVC.mailPy.readMail()],
])('the book calls for %s that comes while the player is elsewhere', async (_what, come) => {
  const game = await playGame(player => {
    deedsOf(player, A.NewBraveBook).boughtAt = 1;
    sendMail(player, EMailType.EMailTypeReward, { attachs: [[3, 30_000_803, 1]] });
  });
  await GameMVC.taskPy.getNewBraveLevelReward([1]);
  NoticeManager.updateNotice(NT.NEWBRAVABOOK);
  const isLit = () => NoticeManager.isNoticeShow(NT.NEWBRAVABOOK);
  const before = isLit();
  void come(game);
  await settle(1000);
  expect([before, isLit()]).toEqual([false, true]);
});

test('the chest at the end of a chapter opens the next one', async () => {
  const game = await playGame();
  const { taskPy } = GameMVC;
  const tasks = () => taskPy.getTasks(TaskType.NewNewBraveBook);
  for (const { code } of tasks()) takenTasks(game.player).add(code);
  await taskPy.getNewBraveBookStarReward(1, TaskType.NewNewBraveBook);
  expect(tasks()).toHaveLength(40);
});
