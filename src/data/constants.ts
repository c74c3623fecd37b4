import type { ClockTime, TimeWindow } from './calendar.ts';
import type { Triple } from './tables.ts';

/** What rises with the number of rounds, or of victories in a row: [from this number on, coins]. */
type Steps = [from: number, coins: number][];

/** Teams or guilds enrol on one day of a week, and fight in the next one. */
type Season<Battles> = readonly [
  enrolment: readonly [weekday: number, begin: ClockTime, end: ClockTime],
  battles: Battles,
  enrolsInEvenWeeks: number,
];

/** The constant table: a name that doesn't stand here is not asked for. Lengths of time are seconds. */
export interface Constants {
  // ---- The player
  maxLevel: number;
  DefaultAvatar: string[];
  DefaultFrame: string[];
  /** Cards, or else money. */
  ChangeNameExpense: [cards: Triple[], money: Triple[]];
  /** Up to this level the way into battle warns of heroes who could rise. */
  ExpHintMaxLevel: number;
  RoleSkillResetCosts: Triple[];

  // ---- Talk, mails and friends
  SystemMessageShowMax: number;
  /** Milliseconds. */
  chatSendDuration: number;
  contentLengthLimit: number;
  maxMailNum: number;
  FriendNum: number;
  FriendSelectTime: number;
  FriendPokeBallGetLimit: number;
  OnceFriendIntimacyNum: number;

  // ---- Heroes and what they wear
  HeroBagMaxSize: number;
  /** Stars of heroes who can be exchanged, both included. */
  HeroReplaceRange: [lowest: number, highest: number];
  /** Players from one level to below another are asked before they use up a hero of these tiers. */
  HeroUpstarHintLimit: [from: number, below: number, tiers: number[]];
  MaxBattleFormationNameNum: number;
  SmithyForgeIronCosts: Triple[];
  HeroEquipDecomposeProcess: number;
  HeroEquipDecomposeRewards: Triple[];
  HeroArtifactBaptizeActivateCosts: Triple[];
  HeroArtifactBaptizeCosts: Triple[];
  HeroArtifactBaptizeResetCosts: Triple[];

  // ---- Exploration
  QuickBattleGainTime: [first: number, more: number];
  riskMultiConfig: [unused: number, stay: number, capacity: number];
  ChallengeThrowDiceCosts: Triple[];
  ChampionMaxCount: number;
  ChampionRecoveryCD: number;
  ChampionHelpCount: number;
  ChampionHelpNumLimit: number;
  MaxTeamExpeditionHelpRewardTime: number;
  /** Days after the server's opening. */
  HeroChallengeUnlockServerOpenDt: number;

  // ---- Contests
  ArenaMaxCount: number;
  WorldKingDt: TimeWindow[];
  SingleWorldKingDt: TimeWindow[];
  WorldKingMaxBuyChallengeTimes: number;
  PeakWarFreedomTime: Required<TimeWindow>[];
  EliminateTeamArenaDt: Season<
    readonly [days: number, adjust: ClockTime, wait: ClockTime, battle: ClockTime]
  >;
  TeamArenaVoteConfig: [cost: Triple[], rewards: Triple[]];
  StormWarAttackCD: number;
  StormWarChampionAccountRewards: Triple[];
  ManorBirthPlace: (readonly [x: number, y: number, size: number])[];
  ManorInitBlood: number;
  ManorEnterIntoManorArenaMinBlood: number;
  ManorEnterIntoManorArenaHintBlood: number;
  ManorResurgenceCycle: number;
  ManorResurgenceCosts: Triple[];
  ManorResurgenceRound: [usual: number, most: number];
  ManorMaxPlayerEntityShowNum: number;
  ManorRedPointHintCycle: number;

  // ---- Guilds
  CreateGuildCosts: Triple[];
  /** Cards, or else money. */
  ModiyGuildNameCosts: [cards: Triple[], money: Triple[]];
  GuildInviteCD: number;
  GuildCollectRefreshCosts: Triple[];
  GuildBossStartDt: ClockTime;
  GuildBossEndDt: ClockTime;
  GuildBossUnlockLevel: number;
  /** Days after the server's opening. */
  GuildBossUnlockServerOpenDt: number;
  GuildWarDt: Season<
    readonly [
      days: number,
      adjustBegin: ClockTime,
      adjustEnd: ClockTime,
      battleBegin: ClockTime,
      battleEnd: ClockTime,
    ]
  >;
  GuildWarEnrollLimit: number;
  GuildWarRouteLimit: number;
  /** The first of them is for a victory. */
  GuildWarDailyRewards: Triple[][];
  TopFarmPlayerLandCount: number;
  TopFarmShopTime: TimeWindow[];
  /** Of the loser's goods, in per cent; the second is the least that is left of the first. */
  TribeBattleChallengeGoodsReduceRatio: number;
  TribeBattleMaxRatioReduceTime: number;
  TribeBattleChallengeFixedGoods: number;
  TribeBattleColorNumPersion: number;
  TribeBattleForbidLootCycle: number;
  TribeBattleChallengeTimeRefreshCycle: number;
  TribeBattleInitChallengeTime: number;
  TribeBattleInitRevengeTime: number;

  // ---- Auto-chess
  WchessTimeCycle: [prepare: number, fight: number];
  WchessExpShop: [experience: number, coins: number];
  /** For every so many coins, so many more, up to a limit. */
  WchessGoldInterest: [step: number, gain: number, most: number];
  WchessWinRewards: number;
  ChessRefreshCardsCosts: number;
  ChessAutoIncreaseMoneyNum: Steps;
  ChessWinStreakRewards: Steps;
  ChessLoseStreakRewards: Steps;
  ChessStarLevelReward: [level: number, rewards: Triple[]][];

  // ---- Activities
  LuckyTurntableCosts: Triple[];
  LuckyTurntableRefreshCosts: Triple[];
  /** Activities that give what a turn takes; the first that runs is opened. */
  LuckyTurntableJumpCode: number[];
  MaxShareRelationRewardsGetTime: number;
  /** Per cent. */
  FriendRelationRedBagRatio: number;
}
