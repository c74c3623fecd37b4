import { readTriples } from '../../data/cells.ts';
import type { Json, Triple } from '../../data/tables.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { rowsOfCycle } from '../rows.ts';

type Row = [id: number, unused: unknown, creeps: [code: number, isShown: unknown][], rewards: Json<Triple[]>];

/** The ladder is climbed stage by stage; each cycle has its own. */
export const stagesOf = ({ content, data }: ActivityVO) =>
  (rowsOfCycle(content[1], data.curCycle) as Row[]).map(([id, , creeps, rewards]) => ({
    id,
    creep: (creeps.findLast(([, isShown]) => isShown) ?? creeps[0])?.[0] ?? 0,
    rewards: readTriples(rewards),
  }));

/** The one to fight next; when all are passed, the last one. */
export const currentStage = (activity: ActivityVO): number =>
  activity.data.passed ? stagesOf(activity).length : activity.data.id;
