/*
 * Ties the mount screens to the app's notifications: each interest redraws one sub view from what
 * GameMVC.mountPy holds. The names in SV and VIEWS must match, since other code opens a sub view
 * by number or by name. The mount data is asked for through askOnce, with the Horse unlock as the
 * condition.
 */
import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { MountMainView } from './MountMainView.ts';
import { MountUpstarPanel } from './MountUpstarPanel.ts';
import { MountUpstarResultPanel } from './MountUpstarResultPanel.ts';

export class MountMediator extends BaseMediator {
  static readonly N = 'MountMediator';
  static readonly SV = { MAIN: 1, UP_STAR: 2, UP_STAR_RESULT: 3 } as const;
  static readonly VIEWS = {
    MAIN: MountMainView,
    UP_STAR: MountUpstarPanel,
    UP_STAR_RESULT: MountUpstarResultPanel,
  };

  protected override readonly canAsk = () => Utils.UnlockMgr.isUnlocked(MODULE.Horse);
  protected override readonly askOnce = () => void GameMVC.mountPy.GetHorseInfo();
  /**
   * These arrow fields are assigned after super returns, so code running inside the BaseMediator
   * constructor can't use them.
   */
  override readonly interests = {
    [CN.MOUNT_UPDATEMAIN]: () => this.updateView(MountMediator.SV.MAIN),
    [CN.MOUNT_UPDATESTAR]: () => this.updateView(MountMediator.SV.UP_STAR),
  };

  constructor() {
    super(MountMediator.N);
  }
}
