import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import type { Json, Triple } from '../../data/tables.ts';
import { TaskStatus, TaskSubType, TaskType } from '../../data/enums/task.ts';
import type { task } from '../../gen/messages.ts';

/** The cells that all tables of tasks share. */
export interface TaskRow {
  code: number;
  type: number;
  subType: number;
  /** Its first element is the goal. */
  target: Json<number[]>;
  desc: string;
  rewards: Json<Triple[]>;
  /** Key of the place where the task is done. */
  jumpModule: number | string;
}

const { BraveBook, NewBraveBook, NewNewBraveBook, SecondAchievement } = TaskType;
const { ArenaChallengeRank, TeamArenaChallengeRank } = TaskSubType;

const tables: Record<number, () => object> = {
  [BraveBook]: Config.braveBook,
  [NewBraveBook]: Config.newBraveBookTasksConfig,
  [NewNewBraveBook]: Config.newBraveBookTasksConfig,
  [SecondAchievement]: Config.getSecAchievementConfig,
};

export const tasksOf = (type: number): Record<number, TaskRow> =>
  (tables[type] ?? Config.taskConfig)() as never;

/** The kind of a task whose code alone is known. */
export function kindOf(code: number | undefined): number | undefined {
  if (code === undefined) return undefined;
  const { taskConfig, braveBook, newBraveBookTasksConfig, getSecAchievementConfig } = Config;
  for (const table of [taskConfig, braveBook, newBraveBookTasksConfig] as (() => any)[]) {
    const row = table()[code];
    if (row) return row.type;
  }
  return getSecAchievementConfig()[code] ? SecondAchievement : undefined;
}

export const goalOf = (row: Pick<TaskRow, 'target'>): number => readCell(row.target)[0] ?? 0;

/** Goals of ranks are reached from above, and not without a rank. */
export const isRankGoal = ({ subType }: Pick<TaskRow, 'subType'>, type?: number): boolean =>
  type !== SecondAchievement &&
  (subType === ArenaChallengeRank ||
    // The passes count the team arena's rank upwards.
    (subType === TeamArenaChallengeRank && !tables[type ?? 0]));

export function isReached(row: TaskRow, progress: number, type?: number): boolean {
  const goal = goalOf(row);
  return isRankGoal(row, type) ? progress > 0 && progress <= goal : progress >= goal;
}

/** The progress of one task; it stays for the whole session and is changed in place. */
export class TaskVO {
  code = 0;
  /** What has been counted; a rank where the goal is one, 0: none. */
  key = 0;
  /** The reward has been taken. */
  isTarget = false;

  constructor(
    readonly type: number,
    message: task.Task,
  ) {
    this.update(message);
  }

  update({ code = 0, key = 0, isTarget = false }: task.Task): void {
    Object.assign(this, { code, key, isTarget });
  }

  get config(): TaskRow | undefined {
    return tasksOf(this.type)[this.code];
  }

  get status(): TaskStatus {
    if (this.isTarget) return TaskStatus.RECEIVE;
    return this.config && isReached(this.config, this.key, this.type) ? TaskStatus.DONE : TaskStatus.UNDONE;
  }
}
