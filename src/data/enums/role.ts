/** The role's sex, chosen at role creation and stored as camp. */
export const ESexType = {
  ESexTypeMale: 1,
  ESexTypeFemale: 2,
} as const;
export type ESexType = (typeof ESexType)[keyof typeof ESexType];

/** What changed the fight power. */
export const EFightCapChangeSource = {
  ChangeFormation: 1,
} as const;
export type EFightCapChangeSource = (typeof EFightCapChangeSource)[keyof typeof EFightCapChangeSource];

/** How many of the talents that a condition names must be learned: any or all. */
export const RoleSkillUnlockType = { Or: 0, And: 1 } as const;
