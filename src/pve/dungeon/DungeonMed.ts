import { facade, notify } from '../../app/AppFacade.ts';
import { asking } from '../../app/asking.ts';
import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { history } from '../../app/history.ts';
import { layers } from '../../app/layers.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { ShakeUtils } from '../../app/touch.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { VestageProcessType, VestagePropType } from '../../data/enums/dungeon.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { SWITCH } from '../../data/enums/SWITCH.ts';
import { DungeonCampPanel, DungeonHeroUpPanel } from './camp.ts';
import { DungeonChoosePanel } from './DungeonChoosePanel.ts';
import { DungeonMainView } from './DungeonMainView.ts';
import { DungeonMapView } from './DungeonMapView.ts';
import { DungeonResultPanel } from './DungeonResultPanel.ts';
import { flyHero } from './flights.ts';
import { DungeonRandomEventPanel, DungeonRandomResultPanel } from './questions.ts';

const potions: Record<number, string> = {
  [VestagePropType.LifePotion]: 'common_ty_shengmingyihuifu',
  [VestagePropType.ResuscitatedPotion]: 'common_ty_fuhuochenggong',
};
/** Marks of what has happened to a hero. */
const [BETTER, WORSE] = ['common_huijushengji_1', 'skill_dk_100001'];

export class DungeonMed extends BaseMediator {
  static readonly N = 'DungeonMed';
  static readonly SV = {
    MAIN: 1,
    MAP: 2,
    CHOOSE: 3,
    CAMP: 4,
    HERO_UP: 5,
    RANDOM_EVENT: 7,
    RESULT: 9,
    RANDOM_RESULT: 10,
  } as const;
  static readonly VIEWS = {
    MAIN: DungeonMainView,
    MAP: DungeonMapView,
    CHOOSE: DungeonChoosePanel,
    CAMP: DungeonCampPanel,
    HERO_UP: DungeonHeroUpPanel,
    RANDOM_EVENT: DungeonRandomEventPanel,
    RESULT: DungeonResultPanel,
    RANDOM_RESULT: DungeonRandomResultPanel,
  };

  protected override readonly canAsk = () =>
    Boolean(Utils.SDKMgr.getPerformConfig(SWITCH.SWITCH_DUNGEON)) &&
    Utils.UnlockMgr.isUnlocked(MODULE.Vestage);
  protected override readonly askDaily = () => {
    void GameMVC.dungeonPy.GetVestageMapInfo();
    void GameMVC.dungeonPy.GetVestageHeroInfo();
  };
  override readonly interests = {
    // What a run has ended with belongs to the day before.
    [CN.GENERAL_PASS_DAY]: () => {
      if (!GameMVC.dungeonPy.baseInfo.records) return;
      for (const screen of [DungeonMed.SV.MAIN, DungeonMed.SV.MAP]) this.leaveSubView(screen);
    },
    [CN.REWARD_CLOSE]: () => {
      const { dungeonPy } = GameMVC;
      if (dungeonPy.hasNewHeroGet) flyHero();
      dungeonPy.hasNewHeroGet = false;
    },
    [CN.DUNGEON_UPDATE]: () => {
      this.updateView(DungeonMed.SV.MAP);
      this.updateView(DungeonMed.SV.MAIN);
    },
    [CN.DUNGEON_UPDATE_HEROLIST]: () => this.updateView(DungeonMed.SV.MAP),
    [CN.DUNGEON_UPDATE_HEROLIST_EFFECT]: this.#onMap(map => map.playOnHeroes(BETTER)),
    [CN.DUNGEON_RANDOM_EVENT_ADDLIFE]: this.#onMap(map => map.playOnHeroes(BETTER)),
    [CN.DUNGEON_RANDOM_EVENT_MINUSLIFE]: this.#onMap(map => {
      ShakeUtils.shakeObj(map, 0.2, 60, 3);
      return map.playOnHeroes(WORSE);
    }),
    [CN.DUNGEON_RANDOM_EVENT_ADDGOLD]: this.#onMap(map => map.playGold()),
    [CN.DUNGEON_RANDOM_EVENT_MINUSGOLD]: this.#onMap(map => map.playThief()),
    [CN.DUNGEON_UPDATE_ONE_HERO]: (pos: number) => void this.#onMap(map => map.playOnHeroes(BETTER, pos))(),
    [CN.DUNGEON_USE_ITEM]: async (code: number) => {
      const type = Config.vestageItemConfig()[code]?.type ?? 0;
      const effectName = potions[type];
      if (effectName) await Utils.DragonBoneTools.playOnce({ effectName, parent: layers.popMsgLayer });
      if (type === VestagePropType.LifePotion) notify(CN.DUNGEON_UPDATE_HEROLIST_EFFECT);
    },
  };

  constructor() {
    super(DungeonMed.N);
    MainJumpConfig.register({ [MODULE.Vestage]: { clickFunc: this.#enter } });
  }

  /** Answers may come after the player has left. */
  get isOnMap(): boolean {
    return this.getSubView(DungeonMed.SV.MAP)?.visible ?? false;
  }

  /** Between the gate and the map; the way back stays the same. */
  goTo(screen: 'MAIN' | 'MAP'): void {
    const { MAIN, MAP } = DungeonMed.SV;
    this.hideSubView(screen === 'MAP' ? MAIN : MAP);
    history.lastEvent = String(MODULE.Vestage);
    this.showSubView(DungeonMed.SV[screen]);
  }

  /** Whoever waits for an effect goes on also when nobody looks at the map. */
  #onMap(play: (map: DungeonMapView) => Promise<void>) {
    return async ({ cb }: { cb?: () => void } = {}): Promise<void> => {
      const map = this.getSubView<DungeonMapView>(DungeonMed.SV.MAP);
      if (map?.isCreateComplete) await play(map);
      cb?.();
    };
  }

  readonly #enter = asking(
    async () => {
      const { dungeonPy } = GameMVC;
      // Its heroes may not have come at the login: the ruins open to players while they play.
      const [isKnown] = await Promise.all([dungeonPy.GetVestageMapInfo(), dungeonPy.GetVestageHeroInfo()]);
      return isKnown;
    },
    () => {
      const isOnTheWay = GameMVC.dungeonPy.baseInfo.processStatus === VestageProcessType.EnterMap;
      facade().showSubView(DungeonMed.N, isOnTheWay ? 'MAP' : 'MAIN');
    },
  );
}
