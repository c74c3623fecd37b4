/** Money kinds. */
export const EPropertyType = {
  EPropertyTypeDiamond: 1,
  EPropertyTypeGold: 2,
  EPropertyTypeArena: 3,
  EPropertyTypeDevote: 4,
  EPropertyTypeBossHonor: 5,
  EpropertyTypeWorldKingHonor: 6,
  EPropertyTypeWorldKingGrade: 7,
  EPropertyTypeExpedition: 8,
  EPropertyTypeIntegralShop: 9,
  EPropertyTypeTeamExpedition: 10,
  EPropertyTypeFriendIntimacy: 11,
  EPropertyTypeSoul: 12,
  EPropertyTypeSpaceTime: 13,
  EPropertyTypeQqxyxXingBi: 14,
  EPropertyTypeManor: 15,
  EPropertyTypeTribeBattleGoods: 16,
  EPropertyTypePeakWarMoney: 17,
  EPropertyTypeTopFarmMoney: 18,
  EPropertyTypeSF2020Coin: 19,
} as const;
/**
 * `as const` keeps each value a literal, so this is the union 1 to 19; without it the type would
 * be plain `number`. Constant and type share a name, and one ordinary import brings both.
 */
export type EPropertyType = (typeof EPropertyType)[keyof typeof EPropertyType];

/** Experience kinds. */
export const EExpType = {
  EExpTypePlayer: 1,
  EExpTypeVip: 2,
  EExpTypeGuild: 3,
  EExpTypeBraveBook: 4,
  EExpTypeNewBraveBook: 5,
  EExpTypeDoubleEleven: 6,
} as const;
/**
 * These numbers overlap with the money kinds: 1 is player experience here and diamonds there.
 * TypeScript compares literal unions by value, so an EExpType passes for an EPropertyType
 * unnoticed; keep the kind beside the number.
 */
export type EExpType = (typeof EExpType)[keyof typeof EExpType];

/** Item kinds. */
export const EPropType = {
  EPropTypeGemeral: 0,
  EPropTypePokemonExp: 1,
  EPropTypePokemonFoster: 2,
  EPropTypePokemonBall: 3,
  EPropTypeGem: 4,
  EPropTypeVictory: 5,
  EPropTypeSkillBook: 6,
  EPropTypeFashion: 7,
  EPropTypeRandomBox: 8,
  EPropTypeSelectBox: 9,
  EPropTypeEdenTimes: 10,
  EPropTypeFixedBox: 11,
  EPropTypeChip: 12,
  EPropTypeMonthCard: 13,
  EPropTypeRecharge: 14,
  EPropTypeWorldBoss: 15,
  EPropTypeRedPacket: 16,
  EPropTypeMap: 17,
  EPropTypeAvatar: 18,
  EPropTypeBraveBook: 19,
  EPropTypeFrame: 20,
  EPropTypeNewBraveBook: 21,
  EPropTypeStormWarScore: 22,
  EPropTypeHeroSpirit: 23,
  EPropTypeManorScore: 24,
  EPropTypePeakWarScore: 25,
  EPropTypeTopFarmCrop: 26,
  EPropTypeTopFarmSeed: 27,
  EPropTypeThannksGivingScore: 28,
  EPropTypeChristmasTreeCount: 29,
  EPropTypeSF2020Active: 30,
} as const;
/**
 * The range 0 to 30 includes zero, so EPropTypeGemeral is falsy. Compare with `undefined` when
 * asking whether a kind is present, because a truth test would take 0 for a missing one.
 */
export type EPropType = (typeof EPropType)[keyof typeof EPropType];

/** Entity kinds. */
export const EEntityType = {
  EEntityTypeMoney: 1,
  EEntityTypeExp: 2,
  EEntityTypeItem: 3,
  EEntityTypeHero: 4,
  EEntityTypePlayer: 5,
  EEntityTypeGuild: 6,
  EEntityTypeHeroUuid: 7,
  EEntityTypeHeroEquip: 8,
  EEntityTypeHeroArtifact: 9,
  EEntityTypePet: 10,
  EEntityTypeTreasure: 11,
  EEntityTypeMagical: 12,
  EEntityTypeMap: 13,
  EEntityTypeDerma: 14,
  EEntityTypeHeroArtifactCode: 15,
  EEntityTypeVestageItem: 16,
  EEntityTypeVestageHero: 17,
  EEntityTypeTitle: 18,
  EEntityTypeHorse: 19,
  EEntityTypeFashion: 20,
} as const;
/**
 * ENTITY_2_NAME has entries for 4, 8, 9 and 11 only and is keyed by `number`, not by this type. A
 * lookup with EEntityTypePet (10) gives `undefined`.
 */
export type EEntityType = (typeof EEntityType)[keyof typeof EEntityType];

/** Qualities, the color column of items, heroes and gear. */
export const EColorType = {
  EColorTypeWhite: 1,
  EColorTypeGreen: 2,
  EColorTypeBlue: 3,
  EColorTypePurple: 4,
  EColorTypeOrange: 5,
  EColorTypeRed: 6,
  EColorTypeLegend: 7,
} as const;
/**
 * A quality is used directly as an index: COLOR_2_FRAME starts with an empty entry so that 1 finds
 * the white frame and 7 the last one. A new quality needs its place in the frame lists and colour
 * tables too.
 */
export type EColorType = (typeof EColorType)[keyof typeof EColorType];

/** Attribute ids. */
export const EAttrType = {
  Atk: 1,
  Life: 2,
  Defence: 3,
  Speed: 4,
  Anger: 5,
  Crit: 11,
  CritHurt: 12,
  Toughness: 13,
  Hit: 14,
  Miss: 15,
  HurtRate: 16,
  FreeHurtRate: 17,
  Precise: 18,
  Parry: 19,
  ParryCoff: 20,
  FreeControl: 21,
  ArmorBreak: 22,
  SockBlood: 23,
  AntiInjury: 24,
  Crue: 25,
  BeCrue: 26,
  SkillHurt: 27,
  BeSkillHurt: 28,
  SkillHurtAdd: 29,
  SkillHurtFree: 30,
  BossHurtAdd: 31,
  FreeHurtRate2: 32,
  BuffControl: 33,
  Tenacity: 34,
  HurtRate2: 35,
} as const;
/**
 * The ids run from 1 to 5 and then from 11 to 35, so counting from 1 to the number of members
 * would hit 6 to 10, which are no attributes, and miss the last ones. Go through the values
 * instead.
 */
export type EAttrType = (typeof EAttrType)[keyof typeof EAttrType];

/** Kinds of things in the bag; up to 4 also the places of the tabs. */
export const ITEM_TYPE = {
  HERO: 0,
  ITEM: 1,
  EQUIP: 2,
  CHIP: 3,
  ARTIFACT: 4,
  TREASURE: 6,
  HERO_SPRITE: 15,
} as const;
