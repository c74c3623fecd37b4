import { GameMVC } from '../app/GameMVC.ts';
import { Config } from '../data/Config.ts';
import { TaskStatus, TaskType } from '../data/enums/task.ts';
import type { Json, Triple } from '../data/tables.ts';

/** The main task that leads through the world, as its screens tell it. */
export interface GuideTask {
  code: number;
  type: number;
  status: TaskStatus;
  name: string;
  /** Where it is done. */
  map: string;
  desc: string;
  progress: string;
  rewards: Json<Triple[]>;
}

/** Each difficulty has tasks of its own. */
export const guideTypeOf = (difficulty: number): number =>
  difficulty ? TaskType.DifficultyGuide : TaskType.Guide;

export function currentGuideTask(difficulty = GameMVC.guajiPy.localType): GuideTask | undefined {
  const held = GameMVC.taskPy.getCurGuideTask(guideTypeOf(difficulty));
  const row = held && Config.taskConfig()[held.code];
  if (!row) return undefined;
  const { code, type, status, key } = held;
  const goal = Number(row.progress);
  const progress = goal === 1 ? `(${Number(status === TaskStatus.DONE)}/1)` : `${key}/${goal}`;
  return { ...row, code, type, status, progress };
}
