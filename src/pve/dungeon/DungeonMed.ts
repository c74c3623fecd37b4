import { facade } from '../../app/AppFacade.ts';
import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { VestageProcessType, VestagePropType } from '../../data/enums/dungeon.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { DungeonCampPanel, DungeonHeroUpPanel } from './camp.ts';
import { DungeonChoosePanel } from './DungeonChoosePanel.ts';
import { DungeonMainView } from './DungeonMainView.ts';
import { DungeonMapView } from './DungeonMapView.ts';
import { DungeonRandomEventPanel, DungeonRandomResultPanel } from './questions.ts';

const effects: Record<number, string> = {
  [VestagePropType.LifePotion]: 'common_ty_shengmingyihuifu',
  [VestagePropType.ResuscitatedPotion]: 'common_ty_fuhuochenggong',
};

/** Not every channel has the dungeon. */
const SWITCH_DUNGEON = 38;

export class DungeonMed extends BaseMediator {
  static readonly N = 'DungeonMed';
  static readonly SV = {
    MAIN: 1,
    MAP: 2,
    CHOOSE: 3,
    CAMP: 4,
    HERO_UP: 5,
    RANDOM_EVENT: 7,
    RANDOM_RESULT: 10,
  } as const;

  protected override readonly interests = {
    [CN.LOGIN_FINAL_DONE]: () => {
      const isThere = Utils.SDKMgr.getPerformConfig(SWITCH_DUNGEON);
      if (!isThere || !Utils.UnlockMgr.checkPass(MODULE.Vestage, false).allow) return;
      void GameMVC.dungeonPy.GetVestageMapInfo();
      void GameMVC.dungeonPy.GetVestageHeroInfo();
    },
    [CN.DUNGEON_UPDATE_HEROLIST]: () => this.updateView(DungeonMed.SV.MAP),
    [CN.DUNGEON_USE_ITEM]: (code: number) => {
      const effectName = effects[Config.vestageItemConfig()[code]?.type ?? 0];
      if (effectName) void Utils.DragonBoneTools.playOnce({ effectName, parent: layers.popMsgLayer });
    },
  };

  constructor() {
    super(DungeonMed.N);
    MainJumpConfig.register({ [MODULE.Vestage]: { clickFunc: () => this.#enter() } });
  }

  protected override initSubView(): void {
    const { SV } = DungeonMed;
    this.addSubView(SV.MAIN, DungeonMainView);
    this.addSubView(SV.MAP, DungeonMapView);
    this.addSubView(SV.CHOOSE, DungeonChoosePanel);
    this.addSubView(SV.CAMP, DungeonCampPanel);
    this.addSubView(SV.HERO_UP, DungeonHeroUpPanel);
    this.addSubView(SV.RANDOM_EVENT, DungeonRandomEventPanel);
    this.addSubView(SV.RANDOM_RESULT, DungeonRandomResultPanel);
  }

  async #enter(): Promise<void> {
    const { dungeonPy } = GameMVC;
    if (!(await dungeonPy.GetVestageMapInfo())) return;
    const isOnTheWay = dungeonPy.baseInfo.processStatus === VestageProcessType.EnterMap;
    facade().showSubView(DungeonMed.N, isOnTheWay ? 'MAP' : 'MAIN');
  }
}
