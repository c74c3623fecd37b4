import { readTriples } from '../../data/cells.ts';
import { REWARD_STATUS as S, type RewardStatus } from '../../data/display/screens.ts';
import type { Json, Triple } from '../../data/tables.ts';
import type { activity } from '../../gen/messages.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { instancesOf } from '../codes.ts';
import { moneyText } from '../money.ts';
import { hasAvailable, holds, isRecorded, isTaken, rowsOfCycle, type Cycles } from '../rows.ts';

// Rewards for the amount that was recharged while the activity runs.

type Row = [id: number, target: number, rewards: Json<Triple[]>, stage?: number, isBonus?: unknown];

export type AmountActivity = ActivityVO<
  [days: number, cycles: Cycles<Row>],
  activity.SecondOpenServerRecharge
>;

export interface AmountRow {
  id: number;
  target: number;
  rewards: Triple[];
  /** Comes with the ordinary row of the same amount. */
  isBonus: boolean;
  status: RewardStatus;
}

/** The rows of one stage: the next is shown when all of this one are taken. */
export function amountRows({ content, data }: AmountActivity): AmountRow[] {
  const rows = rowsOfCycle(content[1], data.curCycle || 1);
  const reached = data.amount ?? 0;
  let shown: AmountRow[] = [];
  let current = 1;
  for (const [index, [id, target, rewards, stage = 1, isBonus]] of rows.entries()) {
    if (stage > current) {
      if (shown.some(({ status }) => status !== S.RECEIVED)) break;
      current = stage;
      // A last row alone would leave the screen almost empty.
      if (index < rows.length - 1) shown = [];
    }
    const status: RewardStatus = holds(data.targeted, id)
      ? S.RECEIVED
      : reached >= target
        ? S.AVAILABLE
        : S.GO_RECHARGE;
    shown.push({ id, target, rewards: readTriples(rewards), isBonus: Boolean(isBonus), status });
  }
  return shown;
}

export const amounts = {
  protoName: 'GetSecondOpenServerRechargeInfo',
  getRewardName: 'SecondOpenServerRechargeReward',
  checkNotice: (activity: AmountActivity) => hasAvailable(amountRows(activity)),
  cycle: true,
} as const;

const anyAmount = instancesOf('FourthOpenServerRecharge');

export function amountTitle(code: number, target: number): string {
  if (anyAmount.includes(code)) return '今日充值任意金额可领取';
  return target ? `累计充值 ${moneyText(target)}可领取` : '免费领取';
}

export type SingleActivity = ActivityVO<
  Cycles<[id: number, goods: number, rewards: Triple[]]>,
  activity.SingleRechargeInfo
>;

/** Each of the day's sizes of recharge is rewarded once. */
export const singleRows = ({ content, data }: SingleActivity) =>
  rowsOfCycle(content, data.day).map(([id, goods, rewards]) => {
    const status: RewardStatus = isRecorded(data.targetedInfo, id)
      ? S.RECEIVED
      : isTaken(data.rechargeInfo, id)
        ? S.AVAILABLE
        : S.UNAVAILABLE;
    return { id, goods, rewards, status };
  });

type Tier = [from: number, below: number, rate: number];

export type RebateActivity = ActivityVO<Tier[], { /** Spent so far. */ total: number; rebate: number }>;

/** The share of spent diamonds that comes back rises with their sum. The first tier brings nothing. */
export function rebateTiers({ content: tiers, data }: RebateActivity) {
  const { total = 0 } = data;
  const current = Math.max(
    0,
    tiers.findLastIndex(([from, below]) => from <= total && total < below),
  );
  return tiers.map(([from, below, rate], index) => ({
    from,
    below,
    rate,
    isLast: index === tiers.length - 1,
    isCurrent: index === current,
  }));
}
