import { notify } from '../../app/AppFacade.ts';
import { BaseProxy } from '../../app/BaseProxy.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { Config } from '../../data/Config.ts';
import { TaskStatus, TaskType } from '../../data/enums/task.ts';
import type { gameDef, task } from '../../gen/messages.ts';
import { checkPassNotice, readyLevels } from './passes.ts';
import { isReached, kindOf, tasksOf, TaskVO } from './TaskVO.ts';

const T = TaskType;
/** The hidden chests of the city. */
const CHESTS = [500_008, 500_010];

const dots: Readonly<Record<number, number>> = {
  [T.Daily]: NT.DAILY_TASK,
  [T.BraveBook]: NT.BRAVABOOK,
  [T.NewBraveBook]: NT.NEWBRAVABOOK,
  [T.NewNewBraveBook]: NT.NEWBRAVABOOK,
  [T.SecondAchievement]: NT.SECOND_ACHIEVEMENT,
};

const isNewPass = (type: number): boolean => type === T.NewBraveBook || type === T.NewNewBraveBook;

/** Tasks of all kinds, the battle passes' records and the level of growth. */
export class TaskPy extends BaseProxy {
  static readonly N = 'TaskProxy';

  /** By kind, in the order in which they came. */
  readonly allTasks: TaskVO[][] = [];
  braveBookTask: task.BraveBookTask | undefined;
  newBraveBookTask: task.BraveBookTask | undefined;
  /** For the effect of the pass's new level. */
  NewBraveBooklevelParams: { level?: number; preLevel?: number; isShow?: boolean } | undefined;
  /** Finished tasks of the map; they open its layers. */
  readonly TaskDone: Record<number, task.Task[]> = {};
  secAchInfo: Partial<task.SecondAchievementTask> = { levelTargeted: [] };

  constructor() {
    super(TaskPy.N);
    NoticeManager.setChildType(NT.TASK_ENTRANCE, NT.DAILY_TASK);
    NoticeManager.registerCB(NT.DAILY_TASK, () => this.checkTaskNotice(T.Daily));
    NoticeManager.registerCB(NT.BRAVABOOK, () => this.checkTaskNotice(T.BraveBook));
    NoticeManager.registerCB(NT.NEWBRAVABOOK, () => this.checkTaskNotice(T.NewNewBraveBook));
    // The passes' chests open with keys.
    NoticeManager.followAmounts([NT.BRAVABOOK, NT.NEWBRAVABOOK]);
    NoticeManager.registerCB(NT.SECOND_ACHIEVEMENT, () => this.checkSecondAchievementNotice());
  }

  // ---- What is known

  getTasks = (type: number): readonly TaskVO[] => this.allTasks[type] ?? [];

  getBraveTask(type: number, code: number): TaskVO | undefined {
    return this.getTasks(type).find(held => held.code === code);
  }

  getTaskKey(type: number, code: number): number {
    return this.getBraveTask(type, code)?.key ?? 0;
  }

  /** The map's main task now. */
  getCurGuideTask(type: number = T.Guide): TaskVO | undefined {
    return this.getTasks(type).find(({ isTarget }) => !isTarget);
  }

  /** Takes over what the server tells; the first code says of which kind all are. */
  update(tasks: readonly task.Task[] = [], type = kindOf(tasks[0]?.code), params?: object): void {
    if (type === undefined) return;
    const list = (this.allTasks[type] ??= []);
    let newTask = false;
    for (const message of tasks) {
      const held = list.find(({ code }) => code === message.code);
      if (held) held.update(message);
      else list.push(new TaskVO(type, message));
      newTask ||= !held;
    }
    if (tasks.length && type === T.BraveBook && !this.braveBookTask) void this.getBraveBookTask();
    if (tasks.length && isNewPass(type) && !this.newBraveBookTask) void this.getNewBraveBookTask();
    const dot = dots[type];
    if (dot !== undefined) NoticeManager.updateNotice(dot);
    notify(CN.TASK_UPDATE, {
      type,
      params,
      ...((type === T.Guide || type === T.DifficultyGuide) && { newTask }),
    });
  }

  // ---- Tasks

  /** All that a new day changes. */
  fetchAll(): void {
    const { Daily, Achievement, Guide, BraveBook, NewBraveBook, NewNewBraveBook } = T;
    const { HideAchievement, DifficultyGuide, SecondAchievement } = T;
    for (const type of [
      Daily,
      Achievement,
      Guide,
      BraveBook,
      NewBraveBook,
      NewNewBraveBook,
      HideAchievement,
      DifficultyGuide,
      SecondAchievement,
    ])
      void this.fetch(type);
    void this.GetTaskDone(Guide);
    void this.GetTaskDone(DifficultyGuide);
    void this.GetSecondAchievementTask();
  }

  async fetch(type: number): Promise<void> {
    const reply = await ask('task', 'GetTaskInfo', { type });
    if (!reply) return;
    // Servers need not tell any more of what was taken while the connection was lost.
    const told = new Set(reply.tasks.map(({ code }) => code));
    this.allTasks[type] = this.getTasks(type).filter(({ code }) => told.has(code));
    this.update(reply.tasks, type);
    // What a pass has given is told apart from its tasks, and may have changed while the connection was lost.
    if (reply.tasks.length && type === T.BraveBook) void this.getBraveBookTask();
    if (reply.tasks.length && isNewPass(type)) void this.getNewBraveBookTask();
    if (type === T.HideAchievement) notify(CN.EGGS_UPDATE);
  }

  /** `closed` runs when the player closes the reward; without one, at once. */
  async GetTaskReward(type: number, code: number, closed?: () => void, params?: object): Promise<void> {
    const reply = await ask('task', 'GetTaskReward', { code, type });
    if (!reply) return;
    if (reply.secondAchievementTask) this.secAchInfo = reply.secondAchievementTask;
    // The answer may hold only what follows.
    const taken = { code, key: this.getTaskKey(type, code), isTarget: true };
    this.update([taken, ...reply.tasks], type, params);
    this.#reward(reply.clientReward, closed);
    if (CHESTS.includes(code)) notify(CN.EGGS_UPDATE);
  }

  async GetTaskAllReward(type: number): Promise<void> {
    const reply = await ask('task', 'GetTaskAllReward', { type });
    if (!reply) return;
    this.update(reply.tasks, type);
    this.#reward(reply.clientReward);
  }

  #reward(reward: gameDef.SClientReward | undefined, closed?: () => void): void {
    const onCloseCB = () => {
      notify(CN.TASK_GET_REWARDS_POP_CLOSE);
      closed?.();
    };
    GameMVC.backpackPy.handleClientReward(reward, { onCloseCB });
  }

  async GetTaskDone(type: number = T.Guide): Promise<void> {
    const reply = await ask('task', 'GetTaskDone', { type });
    if (reply) this.TaskDone[type] = reply.tasks ?? [];
  }

  updateTaskDone(type: number, tasks: readonly task.Task[]): void {
    (this.TaskDone[type] ??= []).push(...tasks);
  }

  // ---- Hidden achievements: chests that stand about

  claimHiddenAchievement(code: number): void {
    void this.GetTaskReward(T.HideAchievement, code);
  }

  isHiddenAchievementTaken(code: number): boolean {
    return this.getBraveTask(T.HideAchievement, code)?.isTarget ?? false;
  }

  // ---- Growth

  async GetSecondAchievementReward(code: number): Promise<void> {
    const reply = await ask('task', 'GetTaskReward', { code, type: T.SecondAchievement });
    if (!reply) return;
    this.#reward(reply.clientReward);
    if (reply.secondAchievementTask) this.secAchInfo = reply.secondAchievementTask;
    // The answer holds the tasks that follow.
    this.allTasks[T.SecondAchievement] = [];
    this.update(reply.tasks, T.SecondAchievement);
  }

  async GetSecondAchievementTask(): Promise<void> {
    const reply = await ask('task', 'GetSecondAchievementTask');
    this.#setGrowth(reply?.secondAchievementTask);
  }

  async GetSecondAchievementLevelReward(level: number): Promise<void> {
    const reply = await ask('task', 'GetSecondAchievementLevelReward', { level });
    if (!reply) return;
    GameMVC.backpackPy.handleClientReward(reply.clientReward);
    this.#setGrowth(reply.secondAchievementTask);
  }

  #setGrowth(info: task.SecondAchievementTask | undefined): void {
    if (info) this.secAchInfo = info;
    NoticeManager.updateNotice(NT.SECOND_ACHIEVEMENT);
  }

  // ---- Battle passes

  async getBraveBookTask(): Promise<void> {
    const reply = await ask('task', 'GetBraveBookTask');
    if (!reply) return;
    this.braveBookTask = reply.braveBookTask;
    NoticeManager.updateNotice(NT.BRAVABOOK);
  }

  async getNewBraveBookTask() {
    const reply = await ask('task', 'GetNewBraveBookTask');
    if (!reply) return undefined;
    this.newBraveBookTask = reply.braveBookTask;
    NoticeManager.updateNotice(NT.NEWBRAVABOOK);
    return reply;
  }

  /** Levels of a battle pass with a reward that waits. */
  readyLevels(type: number): number[] {
    return readyLevels(type, type === T.BraveBook ? this.braveBookTask : this.newBraveBookTask);
  }

  // These give whether there was a reward.

  getBraveLevelReward = (levels: number[]): Promise<boolean> =>
    this.#rewardPass('braveBookTask', ask('task', 'GetBraveBookLevelReward', { levels }));

  getBraveBookStarReward = (code: number): Promise<boolean> =>
    this.#rewardPass('braveBookTask', ask('task', 'GetBraveBookStarReward', { code }));

  getNewBraveLevelReward = (levels: number[]): Promise<boolean> =>
    this.#rewardPass('newBraveBookTask', ask('task', 'GetNewBraveBookLevelReward', { levels }));

  getNewBraveBookStarReward = (code: number, type: number): Promise<boolean> =>
    this.#rewardPass('newBraveBookTask', ask('task', 'GetNewBraveBookStarReward', { code }), type);

  async #rewardPass(
    pass: 'braveBookTask' | 'newBraveBookTask',
    asked: Promise<Partial<task.GetNewBraveBookStarRewardR> | undefined>,
    type?: number,
  ): Promise<boolean> {
    const reply = await asked;
    if (!reply) return false;
    this[pass] = reply.braveBookTask;
    this.update(reply.tasks, type);
    GameMVC.backpackPy.handleClientReward(reply.clientReward);
    return true;
  }

  // ---- Red dots

  checkTaskNotice(type: number): boolean {
    if (type === T.BraveBook) return checkPassNotice(type, this.getTasks(type), this.braveBookTask);
    if (type !== T.Daily) return checkPassNotice(type, this.getTasks(type), this.newBraveBookTask);
    return Object.values(tasksOf(type)).some(row => {
      const held = this.getBraveTask(type, row.code);
      return row.type === type && !held?.isTarget && isReached(row, held?.key ?? 0);
    });
  }

  checkSecondAchievementNotice(): boolean {
    if (this.getTasks(T.SecondAchievement).some(({ status }) => status === TaskStatus.DONE)) return true;
    const { level = 0, levelTargeted = [] } = this.secAchInfo;
    return Object.values(Config.getSecAchievementLevelConfig()).some(
      row => row.isShow && row.level <= level && !levelTargeted.includes(row.level),
    );
  }
}
