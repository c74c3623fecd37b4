import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import type { activity } from '../../gen/messages.ts';
import { claim, operate, type Kinds } from '../ActivityKind.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { instancesOf } from '../codes.ts';
import { hasAvailable } from '../rows.ts';
import { Activity176 } from './Activity176.ts';
import { ActivityEnjoyCardView } from './ActivityEnjoyCardView.ts';
import { ActivityMonthCard } from './ActivityMonthCard.ts';
import { ActivityNewGrowFund } from './ActivityNewGrowFund.ts';
import { ActivityNewYearWeekCrad } from './ActivityNewYearWeekCrad.ts';
import { hasCardGift, hasGrowth, hasPrivilege, isGrowing, weekRows, type WeekFund } from './cards.ts';

/** The month card's screen shows both cards, and its dot stands for both. */
function passToMonthCard(): boolean {
  NoticeManager.updateNotice(NT.ALL_ACTIVITY[A.MonthCard]);
  return false;
}

const isUnsold = ({ data }: ActivityVO<unknown, { day?: number }>): boolean => !data.day;

/** Who has bought it needs its offer no more. */
function closeOffer(push: activity.CommonActivityInfoP): void {
  GameMVC.activityPy.updateData_View_Reward(A.NewYearWeekCrad, push);
  GameMVC.activityMed.hideViewByCode(A.NewYearWeekCrad);
}

export const cards: Kinds = [
  {
    codes: [A.MonthCard],
    View: ActivityMonthCard,
    protoName: 'GetMonthCardInfo',
    getRewardName: 'GetMonthCardReward',
    checkNotice: hasCardGift,
  },
  { codes: [A.WholeLifeCard], protoName: 'GetWholeLifeCardInfo', checkNotice: passToMonthCard },
  {
    codes: instancesOf('EnjoyCard'),
    View: ActivityEnjoyCardView,
    protoName: 'GetEnjoyCardInfo',
    getRewardName: 'GetEnjoyCardReward',
    checkNotice: hasPrivilege,
  },
  {
    codes: [A.NewGrowFund],
    View: ActivityNewGrowFund,
    ...claim,
    checkNotice: hasGrowth,
    isOpen: isGrowing,
  },
  {
    codes: instancesOf('WeekFund'),
    View: Activity176,
    ...operate,
    checkNotice: (activity: WeekFund) => hasAvailable(weekRows(activity)),
  },
  {
    codes: [A.NewYearWeekCrad],
    View: ActivityNewYearWeekCrad,
    ...claim,
    applyPush: closeOffer,
    hasOffer: isUnsold,
  },
];
