import { asking } from '../../app/asking.ts';
import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { GameRootLayer } from '../../app/GameRootLayer.ts';
import { history } from '../../app/history.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { Utils } from '../../app/Utils.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { RankingType } from '../../data/enums/ranking.ts';
import { RankConfig } from '../../ui/ranks/definitions.ts';
import { DeepNestChallengePanel } from './DeepNestChallengePanel.ts';
import { DeepNestMainView } from './DeepNestMainView.ts';
import type { DeepNestParams } from './DeepNestPy.ts';
import { DeepNestResultPanel } from './DeepNestResultPanel.ts';

RankConfig.DeepNest = { rankType: RankingType.RankingTypeAbyssLair, keyWord: '总星数' };

export class DeepNestMediator extends BaseMediator {
  static readonly N = 'DeepNestMediator';
  static readonly SV = { MAIN: 1, CHALLENGE: 2, RESULT: 3 } as const;
  static readonly VIEWS = {
    MAIN: DeepNestMainView,
    CHALLENGE: DeepNestChallengePanel,
    RESULT: { View: DeepNestResultPanel, outlivesJumps: true },
  };

  protected override readonly canAsk = () => Utils.UnlockMgr.isUnlocked(MODULE.AbyssLair);
  protected override readonly askDaily = () => void GameMVC.DeepNestPy.GetAbyssLairInfo();
  override readonly interests = {
    [CN.LOGIN_FINAL_DONE]: () => (GameMVC.DeepNestPy.isFirst = true),
    [CN.DEEP_NEST_UPDATEMAIN]: (place: DeepNestParams) => {
      if (place.isOpen) GameRootLayer.gameLayer.switchCloudLoading(true);
      // It may come before the jump that leads back has its answer.
      const key = String(MODULE.AbyssLair);
      if (history.current() !== key) history.lastEvent = key;
      this.showSubView(DeepNestMediator.SV.MAIN, place);
    },
    [CN.BACKPACK_MULTI_TEAM_UPDATE]: () => this.#main?.updateNowHeroList(),
    [CN.DEEP_NEST_UPDATEREWARD]: () => this.#main?.updateNowReward(),
    [CN.DEEP_NEST_UPDATECOUNT]: () => this.#main?.updateChalCount(),
    [CN.DEEP_NEST_SETPOSBYWAIGUA]: ({ mapId }: { mapId: number }) => this.#main?.placeStages(mapId),
  };

  constructor() {
    super(DeepNestMediator.N);
    MainJumpConfig.register({
      [MODULE.AbyssLair]: { clickFunc: this.#enter },
    });
  }

  /** The end of a battle may lead back earlier, to the stage that was fought: then the player stays there. */
  readonly #enter = asking(
    () => GameMVC.DeepNestPy.GetAbyssLairInfo(),
    async () => {
      GameMVC.DeepNestPy.isFirst = false;
      await new Promise<void>(closed => GameRootLayer.gameLayer.switchCloudLoading(true, closed));
      this.showSubView(DeepNestMediator.SV.MAIN, { isOpen: true } satisfies DeepNestParams);
    },
  );

  get #main(): DeepNestMainView | undefined {
    return this.createdView(DeepNestMediator.SV.MAIN);
  }
}
