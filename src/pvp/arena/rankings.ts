import { GameMVC } from '../../app/GameMVC.ts';
import { Config } from '../../data/Config.ts';
import { REWARD_STATUS } from '../../data/display/screens.ts';
import { RankingType } from '../../data/enums/ranking.ts';
import { bandList } from '../../ui/ranks/bands.ts';
import { RankConfig, REWARD_VIEW, TAB_VIEW, type RewardRow } from '../../ui/ranks/definitions.ts';

const { RankingTypeArena: rankType } = RankingType;
const { AVAILABLE, UNAVAILABLE, RECEIVED } = REWARD_STATUS;

/** What can be taken stands first, what was taken last. */
function achievements(): RewardRow[] {
  const { arenaPy } = GameMVC;
  return Object.values(Config.arena_hRankReward())
    .filter(({ rank }) => rank)
    .map(({ rank, rewards }) => ({
      rank,
      row: {
        desc: `排名达到${rank}名`,
        rewards,
        status: arenaPy.arenaInfo?.hRankTargeted.includes(rank)
          ? RECEIVED
          : arenaPy.canClaim(rank)
            ? AVAILABLE
            : UNAVAILABLE,
        btnFunc: () => void arenaPy.ReceiveHRankReward(rank),
      },
    }))
    .sort((a, b) => a.row.status - b.row.status || a.rank - b.rank)
    .map(({ row }) => row);
}

RankConfig.ARENA = { rankType };
RankConfig.ARENA2 = {
  type: TAB_VIEW.REWARD,
  configs: [
    { title: '排名奖励', ...bandList(rankType, () => GameMVC.arenaPy.arenaInfo?.hRank ?? 0) },
    {
      type: REWARD_VIEW.SCORE_REWARD2,
      title: '成就奖励',
      desc: ['成就', '奖励'],
      getRewardList: achievements,
      bottomBtn: { label: '一键领取', callback: () => void GameMVC.arenaPy.ReceiveHRankReward() },
    },
  ],
};
