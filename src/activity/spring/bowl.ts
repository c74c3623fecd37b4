/*
 * Turns the table rows of the current cycle into tiers that know whether they are reached and
 * taken, for the view as well as for its red dot. A missing or zero cycle counts as the first.
 */
import { readTriples } from '../../data/cells.ts';
import type { Json, Triple } from '../../data/tables.ts';
import type { activity } from '../../gen/messages.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { holds, rowsOfCycle, type Cycles } from '../rows.ts';

type Row = [id: number, need: number, rewards: Json<Triple[]>];

export type BowlActivity = ActivityVO<[days: number, cycles: Cycles<Row>], activity.SecondOpenServerRecharge>;

/** Rewards for what was recharged, one after the other. */
export const bowlTiers = ({ content, data }: BowlActivity) =>
  rowsOfCycle(content[1], data.curCycle || 1).map(([id, need, rewards]) => ({
    id,
    need,
    rewards: readTriples(rewards),
    isTaken: holds(data.targeted, id),
    isReached: need <= (data.amount ?? 0),
  }));

/**
 * With 300 recharged, an untaken tier of 300 counts; once taken, it no longer does.
 */
export const hasBowlReward = (activity: BowlActivity): boolean =>
  bowlTiers(activity).some(({ isTaken, isReached }) => !isTaken && isReached);
