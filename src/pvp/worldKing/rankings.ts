import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Config } from '../../data/Config.ts';
import { WorldKingRewardType } from '../../data/enums/pvp.ts';
import { RankingType } from '../../data/enums/ranking.ts';
import { bandList } from '../../ui/ranks/bands.ts';
import { RankConfig, TAB_VIEW } from '../../ui/ranks/definitions.ts';
import { goalList } from '../../ui/ranks/goals.ts';
import { RANK_TYPE, TierLine } from '../../ui/ranks/tiers.ts';
import { goalOf, isSingleServer, rewardRows } from './WorldKingPy.ts';

const { RankingTypeWorldWorldKing, RankingTypeServerWorldKing } = RankingType;
const { Level, SingleLevel } = WorldKingRewardType;

for (const [suffix, rankType, reward] of [
  ['', RankingTypeWorldWorldKing, Level],
  ['_SINGLE', RankingTypeServerWorldKing, SingleLevel],
] as const) {
  RankConfig[`WORLD_KING_RANK${suffix}`] = {
    rankType,
    keyWord: '段位',
    getExtraItem({ key }) {
      const tier = new TierLine();
      tier.update(RANK_TYPE.WORLD_KING, Number(key ?? 0));
      return tier;
    },
  };
  RankConfig[`WORLD_KING_REWARD${suffix}`] = {
    type: TAB_VIEW.REWARD,
    configs: [
      { title: '排名奖励', ...bandList(rankType, () => GameMVC.worldKingPy.worldKingInfo?.cWorldRank ?? 0) },
      {
        title: '成就奖励',
        ...goalList(
          () =>
            rewardRows(reward).map(row => ({
              code: row.code,
              order: row.code,
              desc: `段位达到${Config.worldKingLevelConfig()[goalOf(row)]?.name ?? ''}`,
              rewards: row.rewards,
              isReached: (GameMVC.worldKingPy.worldKingInfo?.hLevel ?? 0) >= goalOf(row),
              isTaken: Boolean(GameMVC.worldKingPy.worldKingInfo?.hasGot(row.code)),
            })),
          code => GameMVC.worldKingPy.GetReward(reward, code),
        ),
      },
    ],
  };
}

export const showRankings = (kind: 'RANK' | 'REWARD'): void =>
  facade().showSubView('RankMediator', 'COMMON', {
    module: `WORLD_KING_${kind}${isSingleServer() ? '_SINGLE' : ''}`,
  });
