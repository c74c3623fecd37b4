/** Kind of a unit in a battle record. */
export const BattleEntityType = {
  Hero: 1,
  Creep: 2,
  Boss: 3,
  Magical: 4,
  Pet: 5,
} as const;
export type BattleEntityType = (typeof BattleEntityType)[keyof typeof BattleEntityType];

/** Bit numbers in the status flags of a battle effect. */
export const EEffectStatus = {
  Miss: 0,
  Crit: 1,
  Parry: 2,
} as const;
export type EEffectStatus = (typeof EEffectStatus)[keyof typeof EEffectStatus];

/** Side of a team in a battle. */
export const EBattleSide = {
  EBattleSideAttack: 1,
  EBattleSideDefence: 2,
} as const;
export type EBattleSide = (typeof EBattleSide)[keyof typeof EBattleSide];

/** Formation layout of a battle team, selecting its position set. */
export const PositionType = {
  Normal: 0,
  OneTwo: 1,
  TwoOne: 2,
  ZeroOne: 3,
  ZeroOneBig: 4,
  Chess8V8: 5,
} as const;
export type PositionType = (typeof PositionType)[keyof typeof PositionType];

/** Result of a battle. */
export const EBattleResult = {
  EBattleResultWin: 1,
  EBattleResultLose: 2,
  EBattleResultDraw: 3,
} as const;
export type EBattleResult = (typeof EBattleResult)[keyof typeof EBattleResult];

/** Kind of battle, sent as the battle request's type and as battleType when a battle ends (numbers 4 and 7 are not used). */
export const EBattleType = {
  EBattleTypeTest: 1,
  EBattleTypeFortress: 2,
  EBattleTypeDailyFortress: 3,
  EBattleTypeArena: 5,
  EBattleTypeGuildBoss: 6,
  EBattleTypeGuide: 8,
  EBattleTypePvP: 9,
  EBattleTypeServerBoss: 10,
  EBattleTypeWorldKing: 11,
  EBattleTypeChampion: 12,
  EBattleTypeTeamArena: 13,
  EBattleTypeBattleBack: 14,
  EBattleTypeBattleExpedition: 15,
  EBattleTypeTeamExpedition: 16,
  EBattleTypeHeroChallenge: 17,
  EBattleTypeRisk: 18,
  EBattleTypeGuildTranscript: 19,
  EBattleTypeGuildWar: 20,
  EBattleTypeExtremeBattle: 21,
  EBattleTypeHeroChallenge2: 22,
  EBattleTypeWchess: 23,
  EBattleTypeChampionHelp: 24,
  EBattleTypeDemon: 25,
  EBattleTypeZoneBoss: 26,
  EBattleTypeManor: 27,
  EBattleTypeAbyssLair: 28,
  EBattleTypeFishingSnatch: 29,
  EBattleTypeVestage: 30,
  EBattleTypeStormWar: 31,
  EBattleTypeTribeBattle: 32,
  EBattleTypePeakWar: 33,
  EBattleTypeMidAutumn: 34,
} as const;
export type EBattleType = (typeof EBattleType)[keyof typeof EBattleType];
