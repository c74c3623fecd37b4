import { BaseMediator } from '../app/BaseMediator.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { MainJumpConfig } from '../app/MainJumpConfig.ts';
import { pushGroup } from '../app/pushGroup.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import {
  CommonRankAndRewardPanel,
  CommonRankModel,
  CommonRankPanel,
  CommonRewardPanel,
} from '../ui/ranks/panels.ts';
import { MainRankPanel } from './MainRankPanel.ts';
import type { RankPy } from './RankPy.ts';

export const RankProcessor = pushGroup({
  'ranking.CommonRankP': push => (GameMVC.rankPy as RankPy).updateRankData(push),
});

/** The leaderboard, and the panels in which features show their own. */
export class RankMediator extends BaseMediator {
  static readonly N = 'RankMediator';
  static readonly SV = { MAIN: 1, COMMON: 2, COMMON_RANK: 3, COMMON_REWARD: 4, COMMON_MODEL: 5 } as const;
  static readonly VIEWS = {
    MAIN: MainRankPanel,
    COMMON: CommonRankAndRewardPanel,
    COMMON_RANK: CommonRankPanel,
    COMMON_REWARD: CommonRewardPanel,
    COMMON_MODEL: CommonRankModel,
  };

  override readonly interests = {
    [CN.RANK_OPEN_MAIN]: () => this.showSubView(RankMediator.SV.MAIN),
  };

  constructor() {
    super(RankMediator.N);
    MainJumpConfig.register({
      [MODULE.Ranking]: { clickFunc: () => this.showSubView(RankMediator.SV.MAIN) },
    });
  }

  hideAllContentPanel(): void {
    const { COMMON_RANK, COMMON_REWARD, COMMON_MODEL } = RankMediator.SV;
    for (const id of [COMMON_RANK, COMMON_REWARD, COMMON_MODEL]) this.hideSubView(id);
  }
}
