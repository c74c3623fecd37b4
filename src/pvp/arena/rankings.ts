import { GameMVC } from '../../app/GameMVC.ts';
import { Config } from '../../data/Config.ts';
import { RankingType } from '../../data/enums/ranking.ts';
import { BEST_RANK, bandList } from '../../ui/ranks/bands.ts';
import { RankConfig, TAB_VIEW } from '../../ui/ranks/definitions.ts';
import { goalList, type Goal } from '../../ui/ranks/goals.ts';

const { RankingTypeArena: rankType } = RankingType;

function achievements(): Goal[] {
  const { arenaPy } = GameMVC;
  return Object.values(Config.arena_hRankReward())
    .filter(({ rank }) => rank)
    .map(({ rank, rewards }) => ({
      code: rank,
      order: rank,
      desc: `排名达到${rank}名`,
      rewards,
      isReached: arenaPy.canClaim(rank),
      isTaken: Boolean(arenaPy.arenaInfo?.hRankTargeted.includes(rank)),
    }));
}

RankConfig.ARENA = { rankType };
RankConfig.ARENA2 = {
  type: TAB_VIEW.REWARD,
  configs: [
    {
      title: '排名奖励',
      img_bestRank: BEST_RANK,
      ...bandList(rankType, () => GameMVC.arenaPy.arenaInfo?.hRank ?? 0),
    },
    { title: '成就奖励', ...goalList(achievements, rank => GameMVC.arenaPy.ReceiveHRankReward(rank)) },
  ],
};
