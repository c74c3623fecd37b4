/** A member's position. */
export const EGuildPositionType = {
  EGuildPositionTypeNone: 0,
  EGuildPositionTypeOridinary: 1,
  EGuildPositionTypeVicePresident: 2,
  EGuildPositionTypePresident: 3,
} as const;
export type EGuildPositionType = (typeof EGuildPositionType)[keyof typeof EGuildPositionType];

/** Kind of a guild update push. */
export const EGuildUpdateType = {
  Base: 1,
  Member: 2,
  Apply: 3,
} as const;
export type EGuildUpdateType = (typeof EGuildUpdateType)[keyof typeof EGuildUpdateType];

/** Member operations sent to the server. */
export const EGuildOperationType = {
  AppointVice: 1,
  RelieveVice: 2,
  TickOut: 3,
  Transfer: 4,
  Quit: 5,
  Join: 6,
  CancelJoin: 7,
  AgreeJoin: 8,
  AgreeAll: 9,
  RejectJoin: 10,
  RejectAll: 11,
  CancelAll: 12,
} as const;
export type EGuildOperationType = (typeof EGuildOperationType)[keyof typeof EGuildOperationType];

/** Guild war phase from the weekly schedule built from the constant GuildWarDt. */
export const GuildWarStatus = {
  NotOpen: 0,
  Close: 1,
  Enroll: 2,
  Adjust: 3,
  Battle: 4,
  Wait: 5,
  UnEnroll: 6,
  WaitBattle: 7,
  BattleEnd: 8,
} as const;
export type GuildWarStatus = (typeof GuildWarStatus)[keyof typeof GuildWarStatus];

/** Guild farm buildings. */
export const TopFarmBuild = {
  Farm: 1,
  Market: 2,
  Research: 3,
  Collect: 4,
} as const;
export type TopFarmBuild = (typeof TopFarmBuild)[keyof typeof TopFarmBuild];

/** Chores that a farm plot needs. */
export const TopFarmWork = {
  Worm: 1,
  Water: 2,
  Fat: 3,
} as const;
export type TopFarmWork = (typeof TopFarmWork)[keyof typeof TopFarmWork];

/** Whose a tribe battle achievement is. */
export const TribeBattleAchieveType = {
  SelfAchieve: 1,
  GuildAchieve: 2,
} as const;
export type TribeBattleAchieveType = (typeof TribeBattleAchieveType)[keyof typeof TribeBattleAchieveType];
