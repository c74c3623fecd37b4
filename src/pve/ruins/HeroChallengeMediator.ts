/*
 * Ties the ruins to the rest of the game: it registers the jump that opens the board and has the
 * board fetched once the login is done. Boards that the server pushes go straight into the proxy,
 * from which the view draws.
 */
import { notify } from '../../app/AppFacade.ts';
import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { pushGroup } from '../../app/pushGroup.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { HeroChallengeMainView, RUINS_PACK } from './HeroChallengeMainView.ts';

/**
 * Stores the board and draws nothing itself; an open view shows it at its next #draw.
 */
export const HeroChallengeProcessor = pushGroup({
  'challenge.ChessInfoP': ({ chessInfo }) => GameMVC.heroChallengePy.updateChess(chessInfo),
});

export class HeroChallengeMediator extends BaseMediator {
  static readonly N = 'HeroChallengeMediator';
  /**
   * The key has to match the one in VIEWS, as callers also open the view by the name MAIN.
   */
  static readonly SV = { MAIN: 1 } as const;
  static readonly VIEWS = {
    MAIN: { View: HeroChallengeMainView, resPack: RUINS_PACK },
  };

  override readonly interests = {
    [CN.LOGIN_FINAL_DONE]: () => void GameMVC.heroChallengePy.GetChessInfo(),
  };

  constructor() {
    super(HeroChallengeMediator.N);
    MainJumpConfig.register({
      [MODULE.Challenge]: { clickFunc: () => this.showSubView(HeroChallengeMediator.SV.MAIN) },
    });
  }

  protected override onViewCreate(): void {
    notify(CN.CITY_SWITCH_DBCLOCKPAUSE, true);
  }
}
