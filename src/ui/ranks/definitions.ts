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

/** Leaderboards and rewards by the key under which a feature opens them; features add their own. */
export const RankConfig: Record<string, readonly TabDefinition[] | TabDefinition> = {};
