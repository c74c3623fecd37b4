import { GameMVC } from '../../app/GameMVC.ts';
import { constant } from '../../data/Config.ts';
import { RankingType } from '../../data/enums/ranking.ts';
import { bandList, bandRewards } from '../../ui/ranks/bands.ts';
import { RankConfig, TAB_VIEW } from '../../ui/ranks/definitions.ts';

const {
  RankingTypeTeamArena: TEAMS,
  RankingTypeSingleTeamArena: SINGLE_TEAMS,
  RankingTypeTeamArenaMatch: MATCHES,
  RankingTypeTeamArenaEliminate: BRACKETS,
  RankingTypeTeamArenaEliminateSingle: SINGLE,
} = RankingType;

const ownRank = () => GameMVC.battleZoneArenaPy.arenaInfo.teamInfo.rank;
const ranking = { rankType: TEAMS, keyWord: '积分', isTeam: true };

/** A won bet stands above the places. */
function bracketRewards() {
  const [, rewards] = constant('TeamArenaVoteConfig') ?? [];
  return [...(rewards ? [{ icon: 'zdjj_icon_toupiao_png', rewards }] : []), ...bandRewards(BRACKETS)];
}

Object.assign(RankConfig, {
  TEAM_ARENA_RANK: ranking,
  TEAM_ARENA_RANK_SINGLE: ranking,
  TEAM_ARENA_REWARD: {
    type: TAB_VIEW.REWARD,
    configs: [
      { title: '本服奖励', ...bandList(MATCHES, ownRank, TEAMS) },
      { title: '晋级奖励', ...bandList(BRACKETS, ownRank, TEAMS), getRewardList: bracketRewards },
    ],
  },
  TEAM_ARENA_REWARD_SINGLE: { type: TAB_VIEW.REWARD, configs: [bandList(SINGLE, ownRank, SINGLE_TEAMS)] },
} satisfies typeof RankConfig);
