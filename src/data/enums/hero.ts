/** Hero profession. */
export const HeroProfessionType = {
  Common: 0,
  Warrior: 1,
  Enchanter: 2,
  Pastor: 3,
  Assassinator: 4,
  Hunter: 5,
  Pet: 6,
} as const;
export type HeroProfessionType = (typeof HeroProfessionType)[keyof typeof HeroProfessionType];

/** Sub-profession = profession × 100 + n. */
export const HeroProfessionSubType = {
  Common: 0,
  DefenseWarrior: 101,
  MadWarrior: 102,
  ElementEnchanter: 201,
  RiotEnchanter: 202,
  WizardEnchanter: 203,
  FetePastor: 301,
  Warlock: 302,
  RiotHunter: 501,
  NightHunter: 502,
} as const;
export type HeroProfessionSubType = (typeof HeroProfessionSubType)[keyof typeof HeroProfessionSubType];

/** Hero race. */
export const HeroRaceType = {
  Common: 0,
  Human: 1,
  Orc: 2,
  Elf: 3,
  Athanasy: 4,
  Demon: 5,
  Eldar: 6,
  Pet: 7,
} as const;
export type HeroRaceType = (typeof HeroRaceType)[keyof typeof HeroRaceType];

/** Equipment slot. */
export const HeroEquipType = {
  Weapon: 1,
  Armour: 2,
  Shoe: 3,
  Ornament: 4,
} as const;
export type HeroEquipType = (typeof HeroEquipType)[keyof typeof HeroEquipType];

/** Artifact kind. */
export const HeroArtifactType = {
  Normal: 1,
  Exp: 2,
  AdvanceExp: 3,
} as const;
export type HeroArtifactType = (typeof HeroArtifactType)[keyof typeof HeroArtifactType];

/** Summon kind. */
export const GashaponType = {
  Lower: 1,
  High: 2,
  Race: 3,
  Friend: 4,
} as const;
export type GashaponType = (typeof GashaponType)[keyof typeof GashaponType];

/** Jewel slot of a treasure. */
export const TreasureJewelType = {
  Atk: 1,
  Life: 2,
  Crit: 3,
  Parry: 4,
} as const;
export type TreasureJewelType = (typeof TreasureJewelType)[keyof typeof TreasureJewelType];

/** What a halo counts (heroes of the same race or of the same sub-profession in a line-up). */
export const HeroHaloType = {
  Race: 1,
  Profession: 2,
} as const;
export type HeroHaloType = (typeof HeroHaloType)[keyof typeof HeroHaloType];

/** Which game a halo row belongs to. */
export const HaloType = {
  Normal: 1,
  Chess: 2,
} as const;
export type HaloType = (typeof HaloType)[keyof typeof HaloType];

/** Kinds of equipment compound. */
export const HeroEquipCompoundType = {
  Normal: 1,
  ProfessionSuit: 2,
  ProfessionSuitReplacement: 3,
} as const;
export type HeroEquipCompoundType = (typeof HeroEquipCompoundType)[keyof typeof HeroEquipCompoundType];

/** Gear master kinds. */
export const HeroEquipMasterType = {
  Upgrade: 1,
  Enchant: 2,
  Quenchce: 3,
} as const;
export type HeroEquipMasterType = (typeof HeroEquipMasterType)[keyof typeof HeroEquipMasterType];

/** What a slot for materials asks for: one hero by name, or any of a race, star and profession, or of a quality. */
export const HeroUpStarCostType = {
  Appoint: 1,
  Condition: 2,
  Color: 3,
} as const;
export type HeroUpStarCostType = (typeof HeroUpStarCostType)[keyof typeof HeroUpStarCostType];
