import { GameMVC } from '../app/GameMVC.ts';
import { RankingType } from '../data/enums/ranking.ts';
import { BEST_RANK, bandList } from '../ui/ranks/bands.ts';
import { RankConfig, TAB_VIEW } from '../ui/ranks/definitions.ts';
import { RANK_TYPE, TierLine } from '../ui/ranks/tiers.ts';

const { RankingTypeChessGrade } = RankingType;

const bands = bandList(RankingTypeChessGrade);

RankConfig.ZZQ_RANK = [
  {
    type: TAB_VIEW.RANK,
    rankType: RankingTypeChessGrade,
    keyWord: '段位',
    blockTouch: true,
    getExtraItem({ key }) {
      const tier = new TierLine();
      tier.update(RANK_TYPE.ZZQ, Number(key ?? 0));
      return tier;
    },
  },
  {
    type: TAB_VIEW.REWARD,
    configs: [
      {
        ...bands,
        img_bestRank: BEST_RANK,
        // Shown is the best place ever; the present one is rewarded.
        getTopRankInfo: () => ({
          ...bands.getTopRankInfo!(),
          topRank: GameMVC.zzqPy.curPlayer?.maxRank ?? 0,
        }),
      },
    ],
  },
];
