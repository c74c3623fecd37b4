import { BaseMediator } from '../../app/BaseMediator.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { Utils } from '../../app/Utils.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { SMITHY_PACK, SmithyMainView } from './SmithyMainView.ts';

export class SmithyMediator extends BaseMediator {
  static readonly N = 'SmithyMediator';
  static readonly SV = { MAIN: 1 } as const;
  static readonly VIEWS = {
    MAIN: { View: SmithyMainView, resPack: SMITHY_PACK },
  };

  protected override readonly canAsk = () => Utils.UnlockMgr.isUnlocked(MODULE.Smithy);
  protected override readonly askOnce = () => {
    void GameMVC.smithyPy.GetSmithyInfo();
    // They hang on what the player had before it opened.
    NoticeManager.updateNotice(NT.SMITHY_ENTRANCE);
  };

  constructor() {
    super(SmithyMediator.N);
    MainJumpConfig.registerViews(MODULE.Smithy, SmithyMediator, 'MAIN');
  }
}
