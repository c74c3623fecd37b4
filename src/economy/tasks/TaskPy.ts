import { facade, notify } from '../../app/AppFacade.ts';
import { BaseProxy } from '../../app/BaseProxy.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { Config } from '../../data/Config.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { TaskStatus, TaskType } from '../../data/enums/task.ts';
import type { gameDef, task } from '../../gen/messages.ts';
import { checkPassNotice } from './passes.ts';
import { isReached, kindOf, tasksOf, TaskVO } from './TaskVO.ts';

const T = TaskType;
/** The hidden chests of the city. */
const CHESTS = [500_008, 500_010];

type Run = (() => void) | undefined;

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
  update(tasks: readonly task.Task[] | undefined, type = kindOf(tasks?.[0]?.code), params?: object): void {
    if (!tasks?.length || type === undefined) return;
    const list = (this.allTasks[type] ??= []);
    let newTask = false;
    for (const message of tasks) {
      const held = list.find(({ code }) => code === message.code);
      if (held) held.update(message);
      else list.push(new TaskVO(type, message));
      newTask ||= !held;
    }
    this.#show(type, params);
    notify(CN.TASK_UPDATE, {
      type,
      ...((type === T.Guide || type === T.DifficultyGuide) && { newTask }),
    });
  }

  #show(type: number, params?: object): void {
    switch (type) {
      case T.Daily:
        facade().updateView('TaskMediator', 'MAIN');
        return NoticeManager.updateNotice(NT.DAILY_TASK);
      case T.Guide:
      case T.DifficultyGuide:
        return facade().updateView('GuajiMediator', 'MAIN', { fromGuide: true });
      case T.BraveBook:
        if (!this.braveBookTask) void this.getBraveBookTask();
        facade().updateView('BraveBookMediator', 'MAIN', params);
        return NoticeManager.updateNotice(NT.BRAVABOOK);
      case T.NewBraveBook:
      case T.NewNewBraveBook:
        if (!this.newBraveBookTask) void this.getNewBraveBookTask();
        GameMVC.activityMed.updateViewByCode(EActivityType.NewBraveBook, params);
        return NoticeManager.updateNotice(NT.NEWBRAVABOOK);
      case T.SecondAchievement:
        NoticeManager.updateNotice(NT.SECOND_ACHIEVEMENT);
        return facade().updateView('TaskMediator', 'SECOND_ACHIEVEMENT');
      default:
    }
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

  async fetch(type: number, done?: Run): Promise<void> {
    const reply = await ask('task', 'GetTaskInfo', { type });
    if (!reply) return;
    this.update(reply.tasks, type);
    done?.();
    if (type === T.HideAchievement) notify(CN.EGGS_UPDATE);
  }

  async GetTaskReward(type: number, code: number, done?: Run, params?: object): Promise<void> {
    const reply = await ask('task', 'GetTaskReward', { code, type });
    if (!reply) return;
    if (reply.secondAchievementTask) this.secAchInfo = reply.secondAchievementTask;
    const held = this.getBraveTask(type, code);
    if (held) held.isTarget = true;
    this.update(reply.tasks, type, params);
    this.#reward(reply.clientReward, done);
    if (CHESTS.includes(code)) notify(CN.EGGS_UPDATE);
  }

  async GetTaskAllReward(type: number, done?: Run, params?: object): Promise<void> {
    const reply = await ask('task', 'GetTaskAllReward', { type });
    if (!reply) return;
    this.update(reply.tasks, type, params);
    this.#reward(reply.clientReward, done);
  }

  /** `done` runs when the player closes the reward; without one, at once. */
  #reward(reward: gameDef.SClientReward | undefined, done: Run): void {
    const onCloseCB = () => {
      notify(CN.TASK_GET_REWARDS_POP_CLOSE);
      done?.();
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

  async GetSecondAchievementReward(code: number, done?: Run): Promise<void> {
    const reply = await ask('task', 'GetTaskReward', { code, type: T.SecondAchievement });
    if (!reply) return;
    this.#reward(reply.clientReward, done);
    if (reply.secondAchievementTask) this.secAchInfo = reply.secondAchievementTask;
    // The answer holds the tasks that follow.
    this.allTasks[T.SecondAchievement] = [];
    this.update(reply.tasks, T.SecondAchievement);
  }

  async GetSecondAchievementTask(): Promise<void> {
    const reply = await ask('task', 'GetSecondAchievementTask');
    this.#setGrowth(reply?.secondAchievementTask);
  }

  async GetSecondAchievementLevelReward(level: number, done?: Run): Promise<void> {
    const reply = await ask('task', 'GetSecondAchievementLevelReward', { level });
    if (!reply) return;
    GameMVC.backpackPy.handleClientReward(reply.clientReward);
    this.#setGrowth(reply.secondAchievementTask);
    done?.();
  }

  #setGrowth(info: task.SecondAchievementTask | undefined): void {
    if (info) this.secAchInfo = info;
    NoticeManager.updateNotice(NT.SECOND_ACHIEVEMENT);
  }

  // ---- Battle passes

  async getBraveBookTask({ cb }: { cb?: () => void } = {}): Promise<void> {
    const reply = await ask('task', 'GetBraveBookTask');
    if (!reply) return;
    this.braveBookTask = reply.braveBookTask;
    NoticeManager.updateNotice(NT.BRAVABOOK);
    cb?.();
  }

  async getBraveLevelReward({ levels, cb }: { levels: number[]; cb?: () => void }): Promise<void> {
    this.#rewardPass('braveBookTask', await ask('task', 'GetBraveBookLevelReward', { levels }), cb);
  }

  async getBraveBookStarReward({ code, cb }: { code: number; cb?: () => void }): Promise<void> {
    this.#rewardPass('braveBookTask', await ask('task', 'GetBraveBookStarReward', { code }), cb);
  }

  async getNewBraveBookTask({ cb }: { cb?: () => void } = {}): Promise<void> {
    const reply = await ask('task', 'GetNewBraveBookTask');
    if (!reply) return;
    this.newBraveBookTask = reply.braveBookTask;
    NoticeManager.updateNotice(NT.NEWBRAVABOOK);
    cb?.();
  }

  async getNewBraveLevelReward({ levels, cb }: { levels: number[]; cb?: () => void }): Promise<void> {
    this.#rewardPass('newBraveBookTask', await ask('task', 'GetNewBraveBookLevelReward', { levels }), cb);
  }

  #rewardPass(
    pass: 'braveBookTask' | 'newBraveBookTask',
    reply: task.GetBraveBookLevelRewardR | undefined,
    done: Run,
  ): void {
    if (!reply) return;
    this[pass] = reply.braveBookTask;
    GameMVC.backpackPy.handleClientReward(reply.clientReward);
    done?.();
  }

  async getNewBraveBookStarReward(options: { code: number; type: number; cb?: () => void }): Promise<void> {
    const { code, type, cb } = options;
    const reply = await ask('task', 'GetNewBraveBookStarReward', { code });
    if (!reply) return;
    this.newBraveBookTask = reply.braveBookTask;
    this.update(reply.tasks, type);
    GameMVC.backpackPy.handleClientReward(reply.clientReward);
    cb?.();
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
