import { BaseMediator } from '../../app/BaseMediator.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { showRankings } from './rankings.ts';
import { WorldKingMainView } from './WorldKingMainView.ts';

/** The rewards stand in the panel that all contests share. */
class WorldKingRewardPanel extends BasePanel {
  override perShow(): boolean {
    showRankings('REWARD');
    return false;
  }
}

export class WorldKingMediator extends BaseMediator {
  static readonly N = 'WorldKingMediator';
  static readonly SV = { MAIN: 1, REWARD: 2 } as const;
  static readonly VIEWS = {
    MAIN: WorldKingMainView,
    REWARD: WorldKingRewardPanel,
  };

  protected override readonly canAsk = () => Utils.UnlockMgr.isUnlocked(MODULE.WorldKing);
  protected override readonly askDaily = () => void GameMVC.worldKingPy.GetWorldKingInfo();
  override readonly interests = {
    // Its hours begin and end with time alone.
    [CN.GAME_HEARTBEAT]: () => NoticeManager.updateNotice(NT.WORLD_KING),
    [CN.WORLD_KING_UPDATE]: () => this.updateView(WorldKingMediator.SV.MAIN),
    // A server that was left looks for nobody any more, and the way out of the search must not hang on its word.
    [CN.LOGIN_FINAL_DONE]: () => GameMVC.worldKingPy.setMatchingStatus(false),
  };

  constructor() {
    super(WorldKingMediator.N);
    MainJumpConfig.registerViews(MODULE.WorldKing, WorldKingMediator, 'REWARD');
    MainJumpConfig.register({
      [MODULE.WorldKing]: {
        isOpen() {
          const { isOpen } = GameMVC.worldKingPy.getOpenInfo();
          if (!isOpen) tell('暂未开启');
          return isOpen;
        },
        clickFunc: () => this.showSubView(WorldKingMediator.SV.MAIN),
      },
    });
  }
}
