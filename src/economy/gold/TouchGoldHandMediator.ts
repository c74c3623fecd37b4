import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { TouchGoldHand } from './TouchGoldHand.ts';

export class TouchGoldHandMediator extends BaseMediator {
  static readonly N = 'TouchGoldHandMediator';
  static readonly SV = { MAIN: 1 } as const;
  static readonly VIEWS = {
    MAIN: TouchGoldHand,
  };

  protected override readonly askDaily = () => void GameMVC.touchGoldHandPy.getTouchGoldHandInfo();
  override readonly interests = {
    [CN.GOLD_HAND_UPDATE]: () => this.updateView(TouchGoldHandMediator.SV.MAIN),
    // Ten at once are for VIPs.
    [CN.PLAYER_VIP_LEVEL_UP]: () => this.updateView(TouchGoldHandMediator.SV.MAIN),
    // It may have been opened by that, and gives more on higher levels.
    [CN.PLAYER_LEVEL_UP]: () => {
      NoticeManager.updateNotice(NT.GOLDHAND);
      this.updateView(TouchGoldHandMediator.SV.MAIN);
    },
  };

  constructor() {
    super(TouchGoldHandMediator.N);
    MainJumpConfig.registerViews(MODULE.TouchGoldHand, TouchGoldHandMediator, 'MAIN');
  }
}
