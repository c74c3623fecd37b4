import { DAY, nextMidnight, serverTime } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { readTriples } from '../../data/cells.ts';
import { REWARD_STATUS as S, type RewardStatus } from '../../data/display/screens.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import type { Json, Triple } from '../../data/tables.ts';
import type { activity } from '../../gen/messages.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { recordOf } from '../base/byCode.ts';
import { hasAvailable, holds } from '../rows.ts';

// Paid for once, they give something day by day or level by level.

type Steps = [step: number, rewards: Json<Triple[]>][];

/** `daily`: only its first entry counts. */
export type MonthCard = ActivityVO<
  [unused: unknown, unused: unknown, rewards: Json<Triple[]>, daily: Json<Triple[]>],
  activity.MonthCardInfo
>;
export type LifeCard = ActivityVO<
  [unused: unknown, rewards: Json<Triple[]>, /** Seconds that mines work. */ mines?: number],
  activity.WholeLifeCardInfo
>;

export const lifeCard = (): LifeCard | undefined => recordOf(EActivityType.WholeLifeCard);

/** Both cards stand on one screen; either may have today's gift. */
export function hasCardGift({ data: { day = 0, giftFlag } }: MonthCard): boolean {
  const card = lifeCard()?.data;
  return (day > 0 && !giftFlag) || Boolean(card?.hasPurchased && !card.giftFlag);
}

export type PrivilegeCard = ActivityVO<[days: number, steps: Steps], activity.EnjoyCardInfo>;

/** When a card that was bought begins and ends, in server seconds, and on how many days it gives something. */
export function termOf({
  content: [length],
  data,
}: PrivilegeCard): { begin: number; end: number; days: number } | undefined {
  const { startEffectDt: begin, endEffectDt: end } = data;
  if (!begin || !end) return undefined;
  const days = (end - begin) / DAY;
  // Midnight may cut the last day short; some hours more begin no further block.
  const blocks = Math.ceil(Math.max(1, Math.floor(days)) / length);
  return { begin, end, days: Math.min(Math.ceil(days), blocks * length) };
}

/** The privilege card gives something for each day of a block, block after block, until it ends. */
export function privilegeRows(activity: PrivilegeCard) {
  const [length, steps] = activity.content;
  const { targeted } = activity.data;
  const term = termOf(activity);
  const today = term ? Math.max(1, Math.ceil((serverTime() - nextMidnight(term.begin)) / DAY) + 1) : 0;
  const last = term?.days ?? Infinity;
  let next = 1;
  while (next < last && holds(targeted, next)) next++;
  const block = Math.ceil(next / length) - 1;
  return steps
    .map(([step, rewards]) => {
      const day = block * length + step;
      const status: RewardStatus = holds(targeted, day)
        ? S.RECEIVED
        : day > today
          ? S.UNAVAILABLE
          : S.AVAILABLE;
      return { day, rewards, status };
    })
    .filter(({ day }) => day <= last);
}

export const hasPrivilege = (activity: PrivilegeCard): boolean => hasAvailable(privilegeRows(activity));

export type GrowthFund = ActivityVO<[unused: unknown, steps: Steps], { buy?: boolean; targeted?: number[] }>;

/** Levels that the growth fund rewards. */
export function growthRows({ content, data }: GrowthFund) {
  const { level: own } = GameMVC.playerPy.playerInfoVO;
  return content[1].map(([level, rewards]) => {
    const status: RewardStatus = holds(data.targeted, level)
      ? S.RECEIVED
      : level > own
        ? S.UNAVAILABLE
        : S.AVAILABLE;
    return { level, rewards, status };
  });
}

export const hasGrowth = (activity: GrowthFund): boolean =>
  Boolean(activity.data.buy) && hasAvailable(growthRows(activity));

/** It is listed for who has bought it, until the last reward is taken. */
export const isGrowing = (activity: GrowthFund | undefined): boolean =>
  Boolean(activity?.data?.buy) && growthRows(activity!).some(({ status }) => status !== S.RECEIVED);

/** `times` tells what its rewards are worth. */
export type WeekFund = ActivityVO<
  [least: number, steps: Steps, times: number],
  { amounts: number; day: number; targeted?: number[] }
>;

/** A single recharge of some size opens the days of the week fund. */
export function weekRows({ content: [least, steps], data }: WeekFund) {
  const { amounts = 0, day: today = 0 } = data;
  return steps.map(([day, rewards]) => {
    const isOpen = amounts >= least && today >= day;
    const status: RewardStatus = holds(data.targeted, day)
      ? S.RECEIVED
      : isOpen
        ? S.AVAILABLE
        : S.UNAVAILABLE;
    return { day, rewards: readTriples(rewards), status };
  });
}
