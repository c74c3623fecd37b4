/** What unlocked a triggered gift. */
export const TriggerGiftsTriggerType = {
  HeroUpStar: 2,
  TeamLevelUp: 3,
} as const;
export type TriggerGiftsTriggerType = (typeof TriggerGiftsTriggerType)[keyof typeof TriggerGiftsTriggerType];

/** What a push of the cross-server auction tells. */
export const ZoneAuctionInfoPType = {
  Refresh: 1,
  Account: 2,
  Bidding: 3,
  Bid: 4,
} as const;
export type ZoneAuctionInfoPType = (typeof ZoneAuctionInfoPType)[keyof typeof ZoneAuctionInfoPType];

/** State of an auction item. */
export const AuctionItemStatus = {
  Bidding: 1,
  Bid: 2,
} as const;
export type AuctionItemStatus = (typeof AuctionItemStatus)[keyof typeof AuctionItemStatus];

/** Operations of the fishing activity. */
export const FishingActivityOper = {
  ChangeRod: 1,
  ChangeBait: 2,
  ChangeCreel: 3,
  Snatch: 4,
  Revenge: 5,
  StartFishing: 6,
  BuySnatch: 7,
  GetFish: 8,
  RefreshSnatchList: 9,
} as const;
export type FishingActivityOper = (typeof FishingActivityOper)[keyof typeof FishingActivityOper];

/** Operations of the wish tree. */
export const WishTreeOper = {
  SetWishId: 1,
  Wish: 2,
} as const;
export type WishTreeOper = (typeof WishTreeOper)[keyof typeof WishTreeOper];

/** Event kinds of the board activity. */
export const MagpieEventType = {
  Empty: 0,
  Box: 1,
  FingerGame: 2,
  Talk: 3,
  Item: 4,
  Gift: 5,
  GuessSize: 6,
} as const;
export type MagpieEventType = (typeof MagpieEventType)[keyof typeof MagpieEventType];

/** What an achievement of the board activity counts. */
export const MagpieAchieveType = {
  Collect: 1,
  FinishRound: 2,
  ThrowDiceTimes: 3,
  ChatWith: 4,
} as const;
export type MagpieAchieveType = (typeof MagpieAchieveType)[keyof typeof MagpieAchieveType];

/** Sale venues of the shopping festival. */
export const DoubleElevenPlace = {
  Hero: 1,
  Artifact: 2,
  Equip: 3,
  Horse: 4,
  Pet: 5,
  Role: 6,
} as const;
export type DoubleElevenPlace = (typeof DoubleElevenPlace)[keyof typeof DoubleElevenPlace];
