/*
 * Works out the first recharge offer from a flat list of rows, three to a tier, so that a row's
 * place decides its tier. statusOf judges a single row against the player's data; the tiers, the
 * notice and the check for what is left are all built on it.
 */
import { REWARD_STATUS as S, type RewardStatus } from '../../data/display/screens.ts';
import type { Triple } from '../../data/tables.ts';
import type { activity } from '../../gen/messages.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { hasAvailable, holds, numberOf } from '../rows.ts';

/** Each tier rewards this many days. */
const DAYS = 3;
const TIERS = 4;

type Row = [
  id: number,
  rewards: Triple[],
  amount: number,
  unused: unknown,
  days: number,
  background?: string,
  title?: string,
  model?: string,
  secondModel?: string,
];

export type FirstRechargeActivity = ActivityVO<Row[], activity.FirstRechargeInfo>;

const statusOf = ({ data }: FirstRechargeActivity, [id, , amount, , days]: Row): RewardStatus => {
  // Comes first, so a row whose day has not come is unavailable whatever else is recorded. With 2
  // recorded for the amount, days 1 and 2 pass and 3 does not; an amount without an entry counts
  // as 0.
  if (days > numberOf(data.rechargeTargeted, amount)) return S.UNAVAILABLE;
  if (holds(data.rewardTargeted, id)) return S.RECEIVED;
  return (data.key ?? 0) >= amount ? S.AVAILABLE : S.UNAVAILABLE;
};

/** A tier of the first recharges: an amount, and a reward on each of three days. */
export function tierOf(activity: FirstRechargeActivity, tier: number) {
  // Tier 1 takes the rows at 3 to 5. The first row speaks for the whole tier; past the end the
  // slice is empty and amount falls back to 0.
  const rows = activity.content.slice(tier * DAYS, (tier + 1) * DAYS);
  const [, , amount = 0, , , background, title, model, secondModel] = rows[0] ?? [];
  const days = rows.map(row => ({ rewards: row[1], status: statusOf(activity, row) }));
  const isRecharged = numberOf(activity.data.rechargeTargeted, amount) > 0;
  return { amount, background, title, model, secondModel, days, isRecharged };
}

export const tiersOf = (activity: FirstRechargeActivity) =>
  Array.from({ length: TIERS }, (_, tier) => tierOf(activity, tier));

/** The claim names a row by its place. */
export const placeOf = (tier: number, day: number): number => tier * DAYS + day + 1;

export const hasFirstRechargeReward = (activity: FirstRechargeActivity): boolean =>
  hasAvailable(activity.content.map(row => ({ status: statusOf(activity, row) })));

/** Until all days of all tiers are taken. */
export const hasFirstRechargeLeft = (activity: FirstRechargeActivity): boolean =>
  activity.content.slice(0, TIERS * DAYS).some(row => statusOf(activity, row) !== S.RECEIVED);
