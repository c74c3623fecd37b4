import { GameMVC } from '../../app/GameMVC.ts';
import { RankingType } from '../../data/enums/ranking.ts';
import { bandList } from '../../ui/ranks/bands.ts';
import { RankConfig, TAB_VIEW, type RankRow } from '../../ui/ranks/definitions.ts';

const rankType = RankingType.RankingTypeActivityNewZoneNewYear2020Rank;

export interface Popularity {
  ranks: RankRow[];
  selfRank?: RankRow | undefined;
}

/** Always as it is now: a worship changes it. */
export const askPopularity = (): Promise<Popularity | undefined> =>
  GameMVC.rankPy.GetRankList({ rankType, refreshInterval: 0 });

/** Leaderboards are called like their rankings. */
export const FANS = [
  'RankingTypeActivityNewZoneNewYear2020FansRank1',
  'RankingTypeActivityNewZoneNewYear2020FansRank2',
  'RankingTypeActivityNewZoneNewYear2020FansRank3',
] as const;
export const REWARDS = 'NewYear2020RankReward';
export const OWN_FANS = 'RankingTypeActivityNewZoneNewYear2020SelfFansRank';
export const OWN_IDOLS = 'RankingTypeActivityNewZoneNewYear2020SelfDaKaRank';

const mainTitle = '他的粉丝';
for (const module of FANS)
  RankConfig[module] = [
    { rankType: RankingType[module], mainTitle, keyWord: '贡献人气' },
    { type: TAB_VIEW.REWARD, mainTitle, configs: [bandList(RankingType[module])] },
  ];
RankConfig[REWARDS] = { type: TAB_VIEW.REWARD, configs: [bandList(rankType)] };
RankConfig[OWN_FANS] = {
  rankType: RankingType[OWN_FANS],
  mainTitle: '我的粉丝',
  keyWord: '贡献人气',
  hideSelf: true,
};
RankConfig[OWN_IDOLS] = {
  rankType: RankingType[OWN_IDOLS],
  mainTitle: '我的大咖',
  keyWord: '人气',
  hideSelf: true,
};
