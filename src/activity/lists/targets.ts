import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import type { Triple } from '../../data/tables.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { instancesOf } from '../codes.ts';
import { isTaken, rowsOfCycle } from '../rows.ts';

type Row = [id: number, need: number, rewards: Triple[]];

/** By cycle, by day or for the whole time: only the content tells, its state may hold both numbers. */
function rowsOf({ content, data }: ActivityVO, cycle: boolean | undefined): Row[] {
  if (!cycle) return content;
  if (typeof content[0] === 'number') return rowsOfCycle(content[1], data.curCycle);
  return Array.isArray(content[0]?.[1]) ? rowsOfCycle(content, data.day) : content;
}

const loginCodes = instancesOf('DailyLoginWeal');

/** Targets: whoever reaches the number takes the reward. */
export const targetRows = (activity: ActivityVO, { cycle }: { cycle?: boolean }) =>
  rowsOf(activity, cycle).map(([id, need, rewards]) => {
    // Who sees the days of logins has logged in once.
    const { targeted, key = loginCodes.includes(activity.code) ? 1 : 0 } = activity.data;
    const status = isTaken(targeted, id) ? S.RECEIVED : key >= need ? S.AVAILABLE : S.UNAVAILABLE;
    return { id, need, progress: key, rewards, status };
  });
