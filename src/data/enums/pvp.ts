/** Team arena phase. */
export const TeamArenaStatus = {
  NotOpen: 0,
  Close: 1,
  Enroll: 2,
  Adjust: 3,
  Battle: 4,
  Wait: 5,
  UnEnroll: 6,
  WaitBattle: 7,
  BattleEnd: 8,
  MatchAdjust: 9,
  MatchBattle: 10,
  MatchWaitBattle: 12,
  Rest: 13,
} as const;
export type TeamArenaStatus = (typeof TeamArenaStatus)[keyof typeof TeamArenaStatus];

/** Kinds of world king rewards. */
export const WorldKingRewardType = {
  Level: 1,
  LevelAccount: 2,
  BattleTimes: 3,
  SingleLevel: 4,
} as const;
export type WorldKingRewardType = (typeof WorldKingRewardType)[keyof typeof WorldKingRewardType];

/** Why the server moved the player's avatar on the manor map. */
export const ManorPlayerCoordinateChangeType = {
  Normal: 0,
  Battle: 1,
  ManorDisapper: 2,
  NoHero: 3,
} as const;
export type ManorPlayerCoordinateChangeType =
  (typeof ManorPlayerCoordinateChangeType)[keyof typeof ManorPlayerCoordinateChangeType];
