import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { PEAK_WAR_TYPE } from '../../data/display/screens.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { ShopType } from '../../data/enums/shop.ts';
import './rankings.ts';
import { PeakWarFreeWarView } from './PeakWarFreeWarView.ts';
import { PeakWarHighWarView } from './PeakWarHighWarView.ts';

const { FREE, FREE_END, HIGH_END } = PEAK_WAR_TYPE;

export class PeakWarMed extends BaseMediator {
  static readonly N = 'PeakWarMed';
  static readonly SV = { FREE: 1, HIGH: 2 } as const;
  static readonly VIEWS = {
    FREE: PeakWarFreeWarView,
    HIGH: PeakWarHighWarView,
  };

  protected override readonly canAsk = () => Utils.UnlockMgr.isUnlocked(MODULE.PeakWar);
  protected override readonly askDaily = () => {
    const { peakWarPy } = GameMVC;
    peakWarPy.initSchedule();
    void peakWarPy.GetWarInfo(peakWarPy.updateCurType());
    // Its red dot hangs on what was bought there.
    void GameMVC.shopPy.GetShopInfo(ShopType.ShopTypePeakWar);
  };
  override readonly interests = {
    [CN.GAME_HEARTBEAT]: () => GameMVC.peakWarPy.followClock(),
    [CN.PEAK_WAR_FREE_INFO_UPDATED]: () => this.#follow(PeakWarMed.SV.FREE),
    [CN.PEAK_WAR_HIGH_INFO_UPDATED]: () => this.#follow(PeakWarMed.SV.HIGH),
  };

  constructor() {
    super(PeakWarMed.N);
    const { SV } = PeakWarMed;
    MainJumpConfig.register({
      [MODULE.PeakWar]: {
        isOpen() {
          const isOver = GameMVC.peakWarPy.updateCurType() === HIGH_END;
          if (isOver) tell('当前已结束');
          return !isOver;
        },
        clickFunc: () =>
          this.showSubView([FREE, FREE_END].includes(GameMVC.peakWarPy.curType as never) ? SV.FREE : SV.HIGH),
      },
    });
  }

  #follow(screen: number): void {
    NoticeManager.updateNotice([NT.PEAK_WAR_CHALLENGE, NT.PEAK_WAR_REWARD_FREE_TAB]);
    this.updateView(screen);
  }
}
