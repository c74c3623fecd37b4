import type { BaseView } from '../app/BaseView.ts';
import type { activity, Requests } from '../gen/messages.ts';
import type { ActivityVO } from './ActivityVO.ts';

type Messages = Requests['activity'];
/** Messages that bring an activity's state. */
export type StateMessage = {
  [Name in keyof Messages]: 'info' extends keyof Messages[Name]['reply'] ? Name : never;
}[keyof Messages];
/** What any of them takes. */
export type Claim = Exclude<Messages[StateMessage]['body'], Record<string, never>>;

/** What the client knows about a kind of activity. Which of them run, and what they offer, is told by the server. */
export interface ActivityKind<Activity extends ActivityVO = ActivityVO> {
  /** Its own code, and those of its further instances. */
  codes: readonly number[];
  /** Without a screen it can run, but can't be opened. */
  View?: new () => BaseView;
  /** The group of resources that the screen needs, if any. */
  resPack?: string;
  /** Asks for the state; none: the activity has no state of its own. */
  protoName?: StateMessage;
  /** Claims, buys or operates; the reply brings the new state. */
  getRewardName?: StateMessage;
  /** Whether the red dot is lit; asked as soon as the state is known. None: only dots below light it. */
  checkNotice?: (activity: Activity) => unknown;
  /** For pushes that bring something else than just the new state and a reward. */
  applyPush?: (push: activity.CommonActivityInfoP) => void;
  /** Whether its button on the main screen still has something to offer. None: as long as it runs. */
  hasOffer?: (activity: Activity) => unknown;
  /** Title of a row in the lists. */
  formatString?: string;
  /** The offers change by cycles. */
  cycle?: boolean;
  /** When it ends, if not with its cycle or as the list says. */
  getEndDt?: (code: number) => number;
  /** Whether the hall lists it, if that is not just whether it runs. */
  isOpen?: (activity: Activity | undefined) => unknown;
  /** The state changes without a push: it is asked for at each opening. */
  needPullWhenOpen?: boolean;
}

/** The kinds of one folder. A rule that reads the activity names its type. */
export type Kinds = readonly ActivityKind<never>[];

/** The messages that most kinds share. */
export const state = { protoName: 'GetCommonActivityInfo' } as const;
export const claim = { ...state, getRewardName: 'GetCommonReward' } as const;
export const operate = { ...state, getRewardName: 'DoCommonOperation' } as const;

/** An update darkens the activity's own dot. */
export const never = (): boolean => false;
