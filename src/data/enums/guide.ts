/** Category of a guide condition. */
export const GuideConditionType = {
  PLAYER: 0,
  FORTRESS: 1,
  VIEW: 2,
  HERO: 3,
  BAG: 4,
  TASK: 5,
  GACHA: 6,
  GUIDE: 7,
  FIGHT: 8,
  EQUIP: 9,
  RISK: 10,
  TOWER: 12,
  RECHARGE: 14,
} as const;
/**
 * PLAYER is 0 and therefore falsy, so test for a missing category with `undefined`. The numbers
 * skip 11 and 13; nothing may assume an unbroken range up to 14.
 */
export type GuideConditionType = (typeof GuideConditionType)[keyof typeof GuideConditionType];

/** What a condition checks. */
export const GuideConditionSubType = {
  PLAYER_LEVEL_MATCH: 1,
  FORTRESS_ID_DONE: 10,
  FORTRESS_ID_UNDONE: 11,
  VIEW_STACK: 20,
  VIEW_STACK_NOT: 21,
  VIEW_CUR_RISK_TYPE: 22,
  HERO_HAS_HERO_LEVEL_GREATER: 30,
  HERO_HAS_HERO_SECTION_GREATER: 31,
  HERO_POS_OCCUPY: 32,
  HERO_CUR_SELECTED: 33,
  HERO_VIEW_CUR_INDEX: 34,
  HERO_HAS_FREE: 35,
  HERO_NO_SUBTYPE_ON_FORM: 36,
  BAG_HAS_ENOUGH: 40,
  BAG_ONE_TYPE_HAS_ENOUGH: 41,
  BAG_VIEW_CUR_INDEX: 42,
  BAG_CHIP_AVAILABLE: 43,
  BAG_EQUIP_AVAILABLE: 44,
  BAG_ARTIFACT_AVAILABLE: 45,
  TASK_GUIDE_TASK_CUR_CODE: 50,
  TASK_GUIDE_TASK_STATUS: 51,
  GACHA_HTIMES: 60,
  GUIDE_RECODRD: 70,
  GUIDE_FLOW_TARGET: 71,
  GUIDE_FLOW_COND: 72,
  FIGHT_RESULT: 80,
  EQUIP_POS_HAS_STH: 90,
  EQUIP_POS_GEM_LEVEL: 91,
  EQUIP_ALL_MIN_LEVEL: 92,
  RISK_EVENT_EXIST: 100,
  RISK_EVENT_COMPLETE: 101,
  RISK_CUR_POS: 102,
  ACTIVITY_OPEN: 110,
  TOWER_LEVEL_PASS: 120,
  UNLOCK_ID_UNLOCK: 130,
  FIRST_RECHARGE_OPEN: 140,
} as const;
/**
 * The tens give the category: 22 divided by 10 and rounded down is 2, VIEW, and 102 gives 10,
 * RISK. PLAYER_LEVEL_MATCH, 1, gives 0, PLAYER. ACTIVITY_OPEN and UNLOCK_ID_UNLOCK give 11 and 13,
 * which GuideConditionType does not name.
 */
export type GuideConditionSubType = (typeof GuideConditionSubType)[keyof typeof GuideConditionSubType];

/** Element 0 of a step's operation. */
export const GuideOperationType = {
  BUTTON_TAP: 1,
  DRAG: 2,
  MAP_GUIDE: 3,
  EVENT_INTERACT: 4,
} as const;
/**
 * The type exists only while compiling: a number read from data at run time is not checked against
 * 1 to 4.
 */
export type GuideOperationType = (typeof GuideOperationType)[keyof typeof GuideOperationType];
