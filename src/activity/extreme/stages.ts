import { readTriples } from '../../data/cells.ts';
import type { Json, Triple } from '../../data/tables.ts';
import type { activity } from '../../gen/messages.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { rowsOfCycle, type Cycles } from '../rows.ts';

type Row = [id: number, unused: unknown, creeps: [code: number, isShown: unknown][], rewards: Json<Triple[]>];

export type LadderActivity = ActivityVO<[days: number, stages: Cycles<Row>], activity.ExtremeBattleInfo>;

/** The ladder is climbed stage by stage; each cycle has its own. */
export const stagesOf = ({ content, data }: LadderActivity) =>
  rowsOfCycle(content[1], data.curCycle).map(([id, , creeps, rewards]) => ({
    id,
    creep: (creeps.findLast(([, isShown]) => isShown) ?? creeps[0])?.[0] ?? 0,
    rewards: readTriples(rewards),
  }));

/** The one to fight next; when all are passed, the last one. */
export const currentStage = (activity: LadderActivity): number =>
  activity.data.passed ? stagesOf(activity).length : (activity.data.id ?? 1);
