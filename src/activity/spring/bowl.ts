import { readTriples } from '../../data/cells.ts';
import type { Json, Triple } from '../../data/tables.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { holds, rowsOfCycle } from '../rows.ts';

type Row = [id: number, need: number, rewards: Json<Triple[]>];

/** Rewards for what was recharged, one after the other. */
export const bowlTiers = ({ content, data }: ActivityVO) =>
  (rowsOfCycle(content[1], data.curCycle || 1) as Row[]).map(([id, need, rewards]) => ({
    id,
    need,
    rewards: readTriples(rewards),
    isTaken: holds(data.targeted, id),
    isReached: need <= (data.amount ?? 0),
  }));

export const hasBowlReward = (activity: ActivityVO): boolean =>
  bowlTiers(activity).some(({ isTaken, isReached }) => !isTaken && isReached);
