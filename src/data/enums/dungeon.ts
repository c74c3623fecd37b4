/** State of a map point. */
export const VestagePointStatus = {
  UnPassed: 1,
  Passed: 2,
  Just: 3,
  Success: 4,
  Fail: 5,
} as const;
export type VestagePointStatus = (typeof VestagePointStatus)[keyof typeof VestagePointStatus];

/** Event of a map point. */
export const VestageEventType = {
  Empty: 0,
  Unknown: 1,
  Creep: 2,
  Shop: 3,
  Box: 4,
  Campsite: 5,
  CureLife: 6,
  UpHeroStar: 7,
} as const;
export type VestageEventType = (typeof VestageEventType)[keyof typeof VestageEventType];

/** Sub-kind of a Creep event (normal, elite, boss monster). */
export const VestageCreepType = {
  Normal: 2001,
  Elite: 2002,
  Boss: 2003,
} as const;
export type VestageCreepType = (typeof VestageCreepType)[keyof typeof VestageCreepType];

/** Kinds of dungeon items. */
export const VestagePropType = {
  Gold: 1,
  Buff: 2,
  LifePotion: 3,
  AngerPotion: 4,
  ResuscitatedPotion: 5,
  BuffPotion: 6,
  GoldBuff: 7,
  StoreBuff: 8,
  ReduceLife: 9,
  IncreaseLife: 10,
} as const;
export type VestagePropType = (typeof VestagePropType)[keyof typeof VestagePropType];

/** How an item is used. */
export const VestageItemUseType = {
  None: 1,
  Direct: 2,
  Prompt: 3,
} as const;
export type VestageItemUseType = (typeof VestageItemUseType)[keyof typeof VestageItemUseType];

/** Result kind of a random-event choice. */
export const VestageChoiceType = {
  Empty: 0,
  Cost: 2,
  Reward: 3,
  Event: 4,
} as const;
export type VestageChoiceType = (typeof VestageChoiceType)[keyof typeof VestageChoiceType];

/** Outcome of a random event. */
export const VestageResultSubType = {
  None: 0,
  AddLife: 1,
  MinusLife: 2,
  MinusGold: 3,
  GetHero: 4,
  GetBuff: 5,
  GetPotion: 6,
  GetGold: 7,
} as const;
export type VestageResultSubType = (typeof VestageResultSubType)[keyof typeof VestageResultSubType];

/** Phase of a run (processStatus). */
export const VestageProcessType = {
  SelectInitHero: 1,
  GetStartedBuff: 2,
  EnterMap: 3,
} as const;
export type VestageProcessType = (typeof VestageProcessType)[keyof typeof VestageProcessType];
