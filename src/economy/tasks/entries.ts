import { GameMVC } from '../../app/GameMVC.ts';
import { Config } from '../../data/Config.ts';
import type { Json, Triple } from '../../data/tables.ts';
import { TaskSubType } from '../../data/enums/task.ts';
import { goalOf, isRankGoal, isReached, type TaskRow } from './TaskVO.ts';

/** The one task of a ladder that the player works on, or its last one when all are done. */
export interface TaskEntry {
  code: number;
  type: number;
  subType: number;
  current: number;
  total: number;
  desc: string;
  rewards: Json<Triple[]>;
  jumpModule: number | string | undefined;
  finish: boolean;
  isTarget: boolean;
}

function entryOf(type: number, rows: readonly TaskRow[]): TaskEntry | undefined {
  const { taskPy } = GameMVC;
  const isRank = isRankGoal(rows[0]!);
  const open = rows
    .filter(({ code }) => taskPy.getBraveTask(type, code)?.isTarget === false)
    // Ranks come down, everything else goes up.
    .sort((a, b) => (isRank ? goalOf(b) - goalOf(a) : goalOf(a) - goalOf(b)));
  const last = rows.at(-1)!;
  const row = open[0] ?? (taskPy.getBraveTask(type, last.code)?.isTarget ? last : undefined);
  if (!row) return undefined;
  const isTarget = !open.length;
  const goal = goalOf(row);
  const progress = isTarget ? goal : taskPy.getTaskKey(type, row.code);
  const [current, total] = isRank ? [goal, progress] : [progress, goal];
  const { code, subType, desc, rewards, jumpModule } = row;
  return {
    code,
    type,
    subType,
    ...(total ? { current, total } : { current: 1, total: 1 }),
    desc,
    rewards,
    jumpModule,
    finish: isTarget || isReached(row, progress),
    isTarget,
  };
}

/** What can be taken comes first, what has been taken last. */
const byUse = (a: TaskEntry, b: TaskEntry): number =>
  Number(a.isTarget) - Number(b.isTarget) || Number(b.finish) - Number(a.finish) || a.code - b.code;

/** The tasks of a kind as the task screen shows them; the one for having done all the others stands apart. */
export function entriesOf(type: number): { all: TaskEntry | undefined; list: TaskEntry[] } {
  const ladders = Object.values(Config.taskConfigByTypeSperBySubtype(type));
  const entries = ladders.flatMap(rows => entryOf(type, rows) ?? []);
  const isAll = ({ subType }: TaskEntry) => subType === TaskSubType.DoneAllDailyTask;
  return { all: entries.find(isAll), list: entries.filter(entry => !isAll(entry)).sort(byUse) };
}
