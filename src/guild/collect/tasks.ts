import { serverTime } from '../../data/calendar.ts';
import { Config } from '../../data/Config.ts';
import type { Row } from '../../data/tables.ts';
import type { guildCollect } from '../../gen/messages.ts';

export const TASK_STATUS = { READY: 0, WORKING: 1, GET: 2, DONE: 3 } as const;
export type TaskStatus = (typeof TASK_STATUS)[keyof typeof TASK_STATUS];

export interface CollectTask {
  id: number;
  /** When it was accepted, in server seconds; 0: not yet. */
  dt: number;
  isDone: boolean;
  row: Row<'t_guild_collect'>;
}

/** Tasks whose row is unknown are left out. */
export const tasksOf = (list: readonly guildCollect.CollectTaskInfo[]): CollectTask[] =>
  list.flatMap(({ id = 0, dt = 0, flag = false }) => {
    const row = Config.getGuildCollect()[id];
    if (!row) console.warn('找不到对应id:', id);
    return row ? [{ id, dt, isDone: flag, row }] : [];
  });

/** Seconds of work so far. */
export const workedTime = ({ dt }: CollectTask): number => (dt ? serverTime() - dt : 0);

export function statusOf(task: CollectTask): TaskStatus {
  if (!task.dt) return TASK_STATUS.READY;
  if (workedTime(task) < task.row.cycle) return TASK_STATUS.WORKING;
  return task.isDone ? TASK_STATUS.DONE : TASK_STATUS.GET;
}

const order = [TASK_STATUS.GET, TASK_STATUS.READY, TASK_STATUS.WORKING, TASK_STATUS.DONE];

/** What can be finished comes first, then what can be accepted; the best tasks before the others. */
export function byUrgency(a: CollectTask, b: CollectTask): number {
  const rank = (task: CollectTask) => order.indexOf(statusOf(task));
  return rank(a) - rank(b) || b.row.star - a.row.star || a.id - b.id;
}
