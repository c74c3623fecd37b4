import { REWARD_STATUS as S, type RewardStatus } from '../../data/display/screens.ts';
import type { Triple } from '../../data/tables.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { hasAvailable, isListed, numberOf, type Pairs } from '../rows.ts';
import { getCurDay } from '../times.ts';

// Offers for recharging on several days.

export type DailyAmountActivity = ActivityVO<
  [
    amount: number,
    days: [id: number, rewards: Triple[]][],
    chests?: [id: number, days: number, rewards: Triple[]][],
    background?: string,
  ],
  {
    /** Recharged today. */ amounts: number;
    /** On which the amount was reached. */ rechargeDays: number;
    targeted: Pairs;
  }
>;

/** Today's reward for reaching the daily amount; nothing when the activity has no row for today. */
export function todayRow(activity: DailyAmountActivity) {
  const { content, data } = activity;
  const [amount, days] = content;
  const entry = days[getCurDay(activity) - 1];
  if (!entry) return undefined;
  const [id, rewards] = entry;
  const isReached = (data.amounts ?? 0) >= amount;
  const status: RewardStatus = isListed(data.targeted, id)
    ? S.RECEIVED
    : isReached
      ? S.AVAILABLE
      : S.GO_RECHARGE;
  return { id, rewards, amount, isReached, status };
}

/** Chests for the number of days on which the daily amount was reached. */
export function chestRows({ content, data }: DailyAmountActivity) {
  return (content[2] ?? [])
    .map(([id, days, rewards]) => {
      const taken = isListed(data.targeted, id) ? S.RECEIVED : S.AVAILABLE;
      const status: RewardStatus = days > (data.rechargeDays ?? 0) ? S.GO_RECHARGE : taken;
      return { id, days, rewards, status };
    })
    .sort((a, b) => a.id - b.id);
}

export function hasConsecutiveReward(activity: DailyAmountActivity): boolean {
  const today = todayRow(activity);
  return Boolean(today) && hasAvailable([today!, ...chestRows(activity)]);
}

// ---- The same with several daily amounts

type Grade = [amount: number, rows: [id: number, days: number, rewards: Triple[]][]];

export type GradeActivity = ActivityVO<
  Grade[],
  { /** Recharged today. */ amounts: number; /** By amount. */ rechargeDays: Pairs; targeted: Pairs }
>;

export const gradesOf = ({ content }: GradeActivity): number[] =>
  [...new Set(content.map(([amount]) => amount))].sort((a, b) => a - b);

const rowsOfGrade = ({ content }: GradeActivity, grade: number) =>
  content.flatMap(([amount, rows]) => (amount === grade ? rows : []));

export function gradeRows(activity: GradeActivity, grade: number) {
  const { amounts = 0, rechargeDays, targeted } = activity.data;
  const reached = numberOf(rechargeDays, grade);
  /** Today counts as soon as its amount is there; before that one more recharge may complete a row. */
  const statusOf = (days: number): RewardStatus => {
    if (reached >= days) return S.AVAILABLE;
    return amounts < grade && reached === days - 1 ? S.GO_RECHARGE : S.UNAVAILABLE;
  };
  return rowsOfGrade(activity, grade).map(([id, days, rewards]) => ({
    id,
    days,
    reached,
    rewards,
    status: isListed(targeted, id) ? S.RECEIVED : statusOf(days),
  }));
}

export const hasGradeReward = (activity: GradeActivity, grade: number): boolean =>
  hasAvailable(gradeRows(activity, grade));

export const hasGradedReward = (activity: GradeActivity): boolean =>
  gradesOf(activity).some(grade => hasGradeReward(activity, grade));
