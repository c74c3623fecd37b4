/** Shop kinds (number 1 is not used). */
export const ShopType = {
  ShopTypeArena: 2,
  ShopTypeGuild: 3,
  ShopTypeRefresh: 4,
  ShopTypeWorldKing: 5,
  ShopTypeTeamArena: 6,
  ShopTypeExpedition: 7,
  ShopTypeTeamExpedition: 8,
  ShopTypeDecompose: 9,
  ShopTypeRaceGashapon: 10,
  ShopTypeSmithy: 11,
  ShopTypeShare: 12,
  ShopTypeHeroChallenge: 13,
  ShopTypeManor: 14,
  ShopTypePeakWar: 15,
  ShopTypeHeroSpirit: 16,
  ShopTypeNationalDay: 17,
  ShopTypeTopFarm: 18,
  ShopTypeThanksGiving: 19,
  ShopTypeDoubleTwelve: 20,
  ShopTypeSF2020: 21,
} as const;
export type ShopType = (typeof ShopType)[keyof typeof ShopType];

/** How a shop refreshes (the shop-work table's workType). */
export const ShopWorkType = {
  Common: 1,
  FreeAndBuyRefresh: 2,
  BuyRefresh: 3,
  NoneGridRefresh: 4,
  Drop: 5,
  TimeOpen: 6,
} as const;
export type ShopWorkType = (typeof ShopWorkType)[keyof typeof ShopWorkType];

/** Kind of a shop item's unlock condition (first element of the item's condition). */
export const ShopItemUnlockType = {
  None: 0,
  Level: 1,
  Vip: 2,
  ArenaRank: 3,
  GuildLevel: 4,
  WorldKing: 5,
  TeamArenaRank: 6,
} as const;
export type ShopItemUnlockType = (typeof ShopItemUnlockType)[keyof typeof ShopItemUnlockType];
