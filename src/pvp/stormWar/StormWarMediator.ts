import { notify } from '../../app/AppFacade.ts';
import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import './rankings.ts';
import { StormWarDialog } from './StormWarDialog.ts';
import { StormWarRecordPanel } from './StormWarRecordPanel.ts';
import { StormWarResultPanel } from './StormWarResultPanel.ts';
import { StormWarView } from './StormWarView.ts';

export class StormWarMediator extends BaseMediator {
  static readonly N = 'StormWarMediator';
  static readonly SV = { MAIN: 1, DIALOG: 2, RECORD: 3, RESULT: 4 } as const;
  static readonly VIEWS = {
    MAIN: StormWarView,
    DIALOG: StormWarDialog,
    RECORD: StormWarRecordPanel,
    RESULT: { View: StormWarResultPanel, outlivesJumps: true },
  };

  protected override readonly canAsk = () => {
    const { isOpen, allow } = Utils.UnlockMgr.getOpenInfo(MODULE.StormWar);
    return isOpen && allow;
  };
  protected override readonly askDaily = () => {
    const { stormWarPy } = GameMVC;
    if (!this.#main) return void stormWarPy.GetStormWarPlayer();
    void stormWarPy.GetStormWarInfo();
    void stormWarPy.GetStormWarRank();
  };
  override readonly interests = {
    [CN.STORM_WAR_UPDATE_LAYER]: () => {
      this.#main?.updateLayer();
      this.getSubView<StormWarDialog>(StormWarMediator.SV.DIALOG)?.checkIsRemoveTarget();
    },
    [CN.STORM_WAR_UPDATE_SELF_PLAYER]: () => {
      this.#main?.updateSelfPlayer();
      NoticeManager.updateNotice(NT.STORM_WAR_ACHIEVE);
    },
    [CN.STORM_WAR_UPDATE_WAR]: () => this.#main?.updateWar(),
    [CN.STORM_WAR_UPDATE_RANKS]: () => this.#main?.updateRank(),
    [CN.STORM_WAR_FORCE_EXIT]: () => this.leaveSubView(StormWarMediator.SV.MAIN),
    // A screen that opens after the battle asks by itself.
    [CN.STORM_WAR_BATTLE_FINISH]: () => this.#main && void GameMVC.stormWarPy.GetStormWarInfo(),
  };

  constructor() {
    super(StormWarMediator.N);
    MainJumpConfig.register({
      [MODULE.StormWar]: {
        isOpen() {
          const { isOpen, allow, ext, openDayTip } = Utils.UnlockMgr.getOpenInfo(MODULE.StormWar);
          if (!allow) tell(ext?.tips ?? '暂未开启');
          else if (!isOpen) tell(`开放时间：${openDayTip}`);
          return allow && isOpen;
        },
        clickFunc: () => this.showSubView(StormWarMediator.SV.MAIN),
      },
    });
  }

  protected override onViewCreate(): void {
    notify(CN.CITY_SWITCH_DBCLOCKPAUSE, true);
    notify(CN.GUAJI_HIDE_ALL_SUBVIEW);
  }

  get #main(): StormWarView | undefined {
    return this.createdView(StormWarMediator.SV.MAIN);
  }
}
