import { GameMVC } from '../../app/GameMVC.ts';
import { NT } from '../../app/NT.ts';
import { Config } from '../../data/Config.ts';
import { RankingType } from '../../data/enums/ranking.ts';
import { bandList, besideBest } from '../../ui/ranks/bands.ts';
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
      ...besideBest(
        bandList(rankType, () => GameMVC.arenaPy.arenaInfo?.rank ?? 0),
        () => GameMVC.arenaPy.arenaInfo?.hRank,
      ),
    },
    {
      title: '成就奖励',
      notice: NT.ARENA_REWARD_LINQU,
      ...goalList(achievements, rank => GameMVC.arenaPy.ReceiveHRankReward(rank)),
    },
  ],
};
