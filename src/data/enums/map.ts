/** Kinds of event points on the map. */
export const RiskEventType = {
  None: 0,
  Creep: 1,
  Fortress: 2,
  Maze: 3,
  Tavern: 4,
  Shop: 5,
  Box: 6,
  Quora: 7,
  Mine: 8,
  Hinder: 9,
  Gate: 10,
  Start: 11,
  Npc: 12,
  Select: 13,
  Collect: 14,
  FingerGame: 15,
  GuessSize: 16,
  Trigger: 17,
  Recharge: 18,
  StoryCreep: 19,
  BoxCreep: 20,
  Trigger2: 21,
  MysticalShop: 22,
  Manor: 23,
  Task: 24,
  StormWarCreep: 25,
} as const;
export type RiskEventType = (typeof RiskEventType)[keyof typeof RiskEventType];

/** Mini-games of an event point. */
export const RiskTrigger2Type = {
  FlipCard: 1,
  Unicursal: 2,
  Puzzle: 3,
  Sieve: 4,
} as const;
export type RiskTrigger2Type = (typeof RiskTrigger2Type)[keyof typeof RiskTrigger2Type];

/** The choices of the finger game. */
export const FingerGameType = {
  Rock: 1,
  Scissors: 2,
  Paper: 3,
} as const;
export type FingerGameType = (typeof FingerGameType)[keyof typeof FingerGameType];

/** The two bets of the guess game, buttons "大" and "小". */
export const GuessSizeType = {
  Big: 1,
  Small: 2,
} as const;
export type GuessSizeType = (typeof GuessSizeType)[keyof typeof GuessSizeType];

/** Kind of a mystical-shop point. */
export const RiskShopType = {
  Normal: 1,
  Refresh: 2,
} as const;
export type RiskShopType = (typeof RiskShopType)[keyof typeof RiskShopType];

/** Kind of a gate point. */
export const GateType = {
  Any: 1,
  UpOne: 2,
  UpTwo: 3,
  DownOne: 4,
  DownTwo: 5,
  Quit: 6,
  start: 7,
} as const;
export type GateType = (typeof GateType)[keyof typeof GateType];

/** Categories of a layer's progress. */
export const RiskDataType = {
  Creep: 1,
  Fortress: 2,
  Maze: 3,
  Box: 6,
  Npc: 7,
  Mine: 8,
  Main: 13,
} as const;
export type RiskDataType = (typeof RiskDataType)[keyof typeof RiskDataType];

/** Kind of a location node. */
export const RiskNodeType = {
  Risk: 1,
  Fortress: 2,
  Maze: 3,
} as const;
export type RiskNodeType = (typeof RiskNodeType)[keyof typeof RiskNodeType];

/** State of a task point. */
export const RiskTaskStatus = {
  UnGot: 0,
  Got: 1,
  Finish: 2,
} as const;
export type RiskTaskStatus = (typeof RiskTaskStatus)[keyof typeof RiskTaskStatus];

/** What a mine yields. */
export const RiskMineType = {
  PlayerExp: 1,
  HeroExp: 2,
  Gold: 3,
  Diamond: 4,
  Artifact: 5,
  Equip: 6,
} as const;
export type RiskMineType = (typeof RiskMineType)[keyof typeof RiskMineType];
