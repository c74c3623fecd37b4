/** Event of a board cell (a cell without a valid event counts as Empty). */
export const ChallengeEventType = {
  Empty: 1,
  Box: 2,
  DoubleDice: 3,
  OnearmBandit: 4,
  PlayFinger: 5,
  Ahead: 6,
  Backward: 7,
  Move: 8,
  Stop: 9,
  Ending: 10,
  AttackBoss: 11,
  Box2: 12,
} as const;
export type ChallengeEventType = (typeof ChallengeEventType)[keyof typeof ChallengeEventType];

/** Stage model of hero challenge two. */
export const HeroChallengeModel = {
  OneVsOne: 1,
  ThreeVsThree: 2,
  SixVsSix: 3,
} as const;
export type HeroChallengeModel = (typeof HeroChallengeModel)[keyof typeof HeroChallengeModel];
