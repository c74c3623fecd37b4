import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import type { Triple } from '../../data/tables.ts';
import type { activity } from '../../gen/messages.ts';
import { ActivityConfig } from '../ActivityConfig.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { instancesOf } from '../codes.ts';
import { hasAvailable, isTaken, rowsOfCycle, type Cycles } from '../rows.ts';

type Row = [id: number, need: number, rewards: Triple[]];

export type TargetActivity = ActivityVO<
  Row[] | Cycles<Row> | [days: number, cycles: Cycles<Row>],
  activity.ActivityBaseInfo
>;

/** By cycle, by day or for the whole time: only the content tells, its state may hold both numbers. */
function rowsOf({ code, content, data }: TargetActivity): Row[] {
  const { cycle } = ActivityConfig.Config[code]!;
  if (cycle && typeof content[0] === 'number') return rowsOfCycle(content[1] as Cycles<Row>, data.curCycle);
  const isDaily = cycle && Array.isArray((content[0] as Row | undefined)?.[1]);
  return isDaily ? rowsOfCycle(content as Cycles<Row>, data.day) : (content as Row[]);
}

const loginCodes = instancesOf('DailyLoginWeal');

/** Targets: whoever reaches the number takes the reward. */
export const targetRows = (activity: TargetActivity) =>
  rowsOf(activity).map(([id, need, rewards]) => {
    // Who sees the days of logins has logged in once.
    const { targeted, key = loginCodes.includes(activity.code) ? 1 : 0 } = activity.data;
    const status = isTaken(targeted, id) ? S.RECEIVED : key >= need ? S.AVAILABLE : S.UNAVAILABLE;
    return { id, need, progress: key, rewards, status };
  });

export const hasTarget = (activity: TargetActivity): boolean => hasAvailable(targetRows(activity));
