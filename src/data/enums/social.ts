/** Chat channels. */
export const EChatChannelType = {
  EChatChannelTypeWorld: 1,
  EChatChannelTypeGuild: 2,
  EChatChannelTypeSystem: 3,
  EChatChannelTypePrivate: 4,
  SameServer: 5,
  EChatChannelTypeZone: 6,
  EChatChannelNewZone: 7,
} as const;
export type EChatChannelType = (typeof EChatChannelType)[keyof typeof EChatChannelType];

/** Checks a chat send performs before sending. */
export const EChatSendCheckType = {
  None: 1,
  Level: 2,
  Length: 3,
  LevelAndLength: 4,
} as const;
export type EChatSendCheckType = (typeof EChatSendCheckType)[keyof typeof EChatSendCheckType];

/** Kind of a link inside a chat message. */
export const EChatJumpType = {
  JumpModule: 1,
  ShowInfo: 2,
} as const;
export type EChatJumpType = (typeof EChatJumpType)[keyof typeof EChatJumpType];

/** Relation to another player. */
export const EFriendType = {
  EFriendTypeStranger: 0,
  EFriendTypeApply: 1,
  EFriendTypeNormal: 2,
  EFriendTypeRelieve: 3,
  EFriendTypeBlack: 4,
} as const;
export type EFriendType = (typeof EFriendType)[keyof typeof EFriendType];

/** The money code of friendship points. */
export const FriendGoodType = {
  FriendPokeBall: 11,
} as const;
export type FriendGoodType = (typeof FriendGoodType)[keyof typeof FriendGoodType];

/** What a friend gift request does. */
export const FriendGoodOperationType = {
  GetOperation: 1,
  GiveOperation: 2,
  GetAndGiveOperation: 3,
  QuickGetAndGiveOperation: 4,
} as const;
export type FriendGoodOperationType = (typeof FriendGoodOperationType)[keyof typeof FriendGoodOperationType];

/** Kinds of relation between players. */
export const RelationType = {
  Recommend: 1,
  Share: 2,
  Invite: 3,
} as const;
export type RelationType = (typeof RelationType)[keyof typeof RelationType];

/** What an invited player must have done before they count. */
export const RelationRewardRequireType = {
  None: 0,
  Level: 1,
  Recharge: 2,
} as const;

/** Gifts for what players do on the channel. */
export const OperationType = {
  Act_Share: 1,
  Act_AppDownload: 2,
  Act_ShouCangYouLi: 3,
  Act_GuanZhuGongZhongHao: 4,
  Act_ShiMingRenZheng: 5,
  Act_EnterIntoByGongZhongHao: 8,
  Act_XYX_AUTHORIZE_BINDING_GZH: 9,
} as const;
export type OperationType = (typeof OperationType)[keyof typeof OperationType];

/** Share scenes. */
export const WeChatTargetType = {
  Share2Friend: -3,
  Regular: 0,
  Champion: 2,
  Arena: 5,
  ObtainFiveStarHero: 9,
  RiskAxe: 10,
  RiskClear: 12,
} as const;
export type WeChatTargetType = (typeof WeChatTargetType)[keyof typeof WeChatTargetType];

/** Who wrote a chat message. */
export const ChatMsgSourceType = {
  Player: 1,
  System: 2,
} as const;
export type ChatMsgSourceType = (typeof ChatMsgSourceType)[keyof typeof ChatMsgSourceType];

/** Where a system message of the broadcast table t_broadcast shows (its show column). */
export const SystemMessageShow = {
  Broadcast: 1,
  ChatChannel: 2,
  BroadChatChannel: 3,
} as const;
export type SystemMessageShow = (typeof SystemMessageShow)[keyof typeof SystemMessageShow];

/** What sends a system broadcast. */
export const SystemMessageTrigger = {
  event: 1,
  time: 2,
} as const;
export type SystemMessageTrigger = (typeof SystemMessageTrigger)[keyof typeof SystemMessageTrigger];

/** What a pushed reward is for. */
export const PushRewardSource = {
  EggRewardActivity: 1,
  HangUpDrop: 2,
  Redeem: 3,
  RiskEvent: 4,
  ZoneAuctionCostReturn: 5,
  ZoneAuctionBid: 6,
  GmCost: 7,
} as const;
export type PushRewardSource = (typeof PushRewardSource)[keyof typeof PushRewardSource];
