import { GameMVC } from '../../app/GameMVC.ts';
import { REWARD_STATUS as S, type RewardStatus } from '../../data/display/screens.ts';
import type { Json, Triple } from '../../data/tables.ts';
import type { activity } from '../../gen/messages.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { isRecorded } from '../rows.ts';

// Every day a free pack, then packs for money, and a reward for recharging an amount.

type Row = [day: number, id: number, goodsOrAmount: number, rewards: Json<Triple[]>, isPack: number];

export type LuxuryActivity = ActivityVO<Row[], activity.ActivityBaseInfo>;

/** The pack that comes next; the last one stays when all are bought. */
export function packOfToday({ content, data }: LuxuryActivity) {
  const packs = content.filter(([day, , , , isPack]) => day === data.day && isPack);
  const row = packs.find(([, id]) => !isRecorded(data.targeted, id)) ?? packs.at(-1);
  if (!row) return undefined;
  const [, id, goods, rewards] = row;
  const status: RewardStatus = isRecorded(data.targeted, id) ? S.RECEIVED : goods ? S.CANBUY : S.AVAILABLE;
  return { id, rewards, isFree: !goods, goods: GameMVC.rechargePy.getGoodInfo(goods), status };
}

export function rechargeOfToday({ content, data }: LuxuryActivity) {
  const row = content.find(([day, , , , isPack]) => day === data.day && !isPack);
  if (!row) return undefined;
  const [, id, amount, rewards] = row;
  const status: RewardStatus = isRecorded(data.targeted, id)
    ? S.RECEIVED
    : (data.key ?? 0) >= amount
      ? S.AVAILABLE
      : S.GO_RECHARGE;
  return { id, amount, rewards, status };
}

export const hasLuxury = (activity: LuxuryActivity): boolean =>
  [packOfToday(activity), rechargeOfToday(activity)].some(offer => offer?.status === S.AVAILABLE);

/** Whether something of today was not taken yet. */
export const hasLuxuryLeft = ({ content, data }: LuxuryActivity): boolean =>
  content.some(([day, id]) => day === data.day && !isRecorded(data.targeted, id));
