import { nextMidnight, serverTime } from '../../app/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { REWARD_STATUS as S, type RewardStatus } from '../../data/display/screens.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import type { Triple } from '../../data/tables.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { hasAvailable, holds } from '../rows.ts';

// Paid for once, they give something day by day or level by level.

const DAY = 86_400;

type Steps = [step: number, rewards: Triple[]][];

/** Both cards stand on one screen; either may have today's gift. */
export function hasCardGift({ data }: ActivityVO): boolean {
  const card = GameMVC.activityPy.allActivityData[EActivityType.WholeLifeCard]?.data;
  return (data.day > 0 && !data.giftFlag) || Boolean(card?.hasPurchased && !card.giftFlag);
}

export const isCardValid = ({ data }: ActivityVO): boolean => Boolean(data.startEffectDt && data.endEffectDt);

/** The privilege card gives something for each day of a block, block after block, from its purchase on. */
export function privilegeRows(activity: ActivityVO) {
  const [length, steps]: [number, Steps] = activity.content;
  const { startEffectDt, targeted = [] } = activity.data;
  const sinceFirstDay = serverTime() - nextMidnight(startEffectDt);
  const today = isCardValid(activity) ? Math.max(1, Math.ceil(sinceFirstDay / DAY) + 1) : 0;
  let next = 1;
  while (holds(targeted, next)) next++;
  const block = Math.ceil(next / length) - 1;
  return steps.map(([step, rewards]) => {
    const day = block * length + step;
    const status: RewardStatus = holds(targeted, day)
      ? S.RECEIVED
      : day > today
        ? S.UNAVAILABLE
        : S.AVAILABLE;
    return { day, rewards, status };
  });
}

export const hasPrivilege = (activity: ActivityVO): boolean => hasAvailable(privilegeRows(activity));

/** Levels that the growth fund rewards. */
export function growthRows({ content, data }: ActivityVO) {
  const { level: own } = GameMVC.playerPy.playerInfoVO;
  return (content[1] as Steps).map(([level, rewards]) => {
    const status: RewardStatus = holds(data.targeted, level)
      ? S.RECEIVED
      : level > own
        ? S.UNAVAILABLE
        : S.AVAILABLE;
    return { level, rewards, status };
  });
}

export const hasGrowth = (activity: ActivityVO): boolean =>
  Boolean(activity.data.buy) && hasAvailable(growthRows(activity));

/** It is listed for who has bought it, until the last reward is taken. */
export const isGrowing = (activity: ActivityVO | undefined): boolean =>
  Boolean(activity?.data?.buy) && growthRows(activity!).some(({ status }) => status !== S.RECEIVED);

/** A single recharge of some size opens the days of the week fund. */
export function weekRows({ content, data }: ActivityVO) {
  const [least, steps]: [number, Steps] = content;
  return steps.map(([day, rewards]) => {
    const isOpen = data.amounts >= least && data.day >= day;
    const status: RewardStatus = holds(data.targeted, day)
      ? S.RECEIVED
      : isOpen
        ? S.AVAILABLE
        : S.UNAVAILABLE;
    return { day, rewards, status };
  });
}
