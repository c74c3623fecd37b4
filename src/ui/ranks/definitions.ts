import { facade } from '../../app/AppFacade.ts';
import type { DisplayObject } from '../../engine/display/DisplayObject.ts';
import type { Json, Triple } from '../../data/tables.ts';
import type { gameDef } from '../../gen/messages.ts';

export type RankRow = Partial<gameDef.CommonRankItem & gameDef.TeamCommonRankItem>;

/** A leaderboard and how its rows look. */
export interface RankDefinition {
  rankType: number;
  /** Of the tab, where there are two. */
  title?: string;
  /** Title of the score; without it the fight power shows. */
  keyWord?: string;
  /** In the heads of the players. */
  showsLevel?: boolean;
  isGuild?: boolean;
  isTeam?: boolean;
  hideSelf?: boolean;
  blockTouch?: boolean;
  refreshInterval?: number;
  /** Something else instead of the score. */
  getExtraItem?: (row: RankRow) => DisplayObject;
  /** Lists that no request brings. */
  getRankList?: () => RankRow[];
  getRank?: () => RankRow[];
}

export const REWARD_VIEW = { RANK_REWARD: 1, SCORE_REWARD: 2 } as const;

export interface RewardRow {
  /** A place, or a band like "4-10". */
  rank?: number | string;
  icon?: string;
  desc?: string;
  pbMax?: number;
  pbValue?: number;
  status?: number;
  btnFunc?: () => void;
  rewards: Json<Triple[]>;
}

export interface RewardDefinition {
  type: (typeof REWARD_VIEW)[keyof typeof REWARD_VIEW];
  /** Of the tab, where there are two. */
  title?: string;
  /** The leaderboard that the own place above the list comes from. */
  rankType?: number;
  /** Titles over the two columns. */
  desc?: readonly [string, string];
  /** What the own place above the list is called, as a picture: the current one if nothing else is said. */
  img_bestRank?: string;
  /** Without a place only the words and the rewards show. */
  getTopRankInfo?: () => { topRank?: number; desc: string; targetRewards: Triple[] };
  getRewardList: () => RewardRow[];
  bottomBtn?: { label: string; callback: () => void };
  getBottomLeftLabel?: () => string;
  /** Red dot on the second tab. */
  notice?: number;
}

export const TAB_VIEW = { RANK: 1, REWARD: 2 } as const;

export interface TabDefinition extends Partial<RankDefinition> {
  type?: (typeof TAB_VIEW)[keyof typeof TAB_VIEW];
  mainTitle?: string;
  configs?: readonly (RankDefinition | RewardDefinition)[];
}

/** Where servers fight by themselves, a mode has lists of their own. */
type Scope = '' | '_SINGLE';

/** The keys under which leaderboards and rewards are opened. */
export type Ranking =
  | 'ARENA'
  | 'ARENA2'
  | 'CHAMPION'
  | 'DeepNest'
  | 'GUILD_BOSS'
  | 'GUILD_COPY'
  | 'HERO_CHALLENGE'
  | 'TEAM_COPY'
  | 'TEAMCOPY'
  | 'ZZQ_RANK'
  | `GACHA_${'HIGH' | 'RACE'}_ACHIEVMENT`
  | `GUILD_WAR${Scope}`
  | `HERO_SPRITE_${'RANK' | 'ACHIEVE'}`
  | `MANOR_${'RANK' | 'REWARD'}`
  | `PEAK_WAR_${'RANK' | 'REWARD'}_${'FREE' | 'HIGH'}`
  | `STORM_WAR_${'RANK' | 'REWARD' | 'ACHIEVE'}`
  | `TEAM_ARENA_${'RANK' | 'REWARD'}${Scope}`
  | `TRIBE_BATTLE_${'RANK' | 'REWARD' | 'ACHIEVE'}`
  | `WORLD_BOSS_${'RANK' | 'REWARD' | 'ACHIEVE'}${Scope}`
  | `WORLD_KING_${'RANK' | 'REWARD'}${Scope}`
  // Activities
  | 'ACTIVITY_EATINGZONGZI'
  | 'ACTIVITY_QUORA'
  | 'ActivityNewZoneConsumeRank'
  | 'ActivityNewZoneConsumeRank1'
  | 'DragonBoatGradeRank'
  | 'FishingRank'
  | 'NewYear2020RankReward'
  | 'NewZoneZongZiGradeRank'
  | 'SF_ACTIVITY_QUORA'
  | 'TopFarmMoneyRank'
  | 'ZoneDevoteGoods'
  | `RankingTypeActivityNewZoneNewYear2020${`FansRank${1 | 2 | 3}` | `Self${'Fans' | 'DaKa'}Rank`}`;

/** What stands under them; features add their own. */
export const RankConfig: { [Key in Ranking]?: readonly TabDefinition[] | TabDefinition } = {};

/** A listener that opens them. */
export const showRanking = (module: Ranking, index?: number) => (): void =>
  facade().showSubView('RankMediator', 'COMMON', { module, index });
