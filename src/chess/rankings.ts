import { GameMVC } from '../app/GameMVC.ts';
import { RankingType } from '../data/enums/ranking.ts';
import { bandList, besideBest } from '../ui/ranks/bands.ts';
import { RankConfig, TAB_VIEW } from '../ui/ranks/definitions.ts';
import { RANK_TYPE, TierLine } from '../ui/ranks/tiers.ts';

const { RankingTypeChessGrade } = RankingType;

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
    configs: [besideBest(bandList(RankingTypeChessGrade), () => GameMVC.zzqPy.curPlayer?.maxRank)],
  },
];
