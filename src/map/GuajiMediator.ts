import { notify } from '../app/AppFacade.ts';
import { BaseMediator } from '../app/BaseMediator.ts';
import { CN } from '../app/CN.ts';
import { afterFight } from '../app/fight.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { layers } from '../app/layers.ts';
import { MainJumpConfig, ModuleStyle } from '../app/MainJumpConfig.ts';
import { PopUpManager } from '../app/PopUpManager.ts';
import { pushGroup } from '../app/pushGroup.ts';
import { Utils } from '../app/Utils.ts';
import { readCell } from '../data/cells.ts';
import { Config } from '../data/Config.ts';
import { SWITCH } from '../data/enums/SWITCH.ts';
import type { Json } from '../data/tables.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import { RiskEventType } from '../data/enums/map.ts';
import { TaskType } from '../data/enums/task.ts';
import type { EventVO } from '../data/vo/maps.ts';
import { clock } from '../engine/clock.ts';
import type { risk } from '../gen/messages.ts';
import { BaseEpRewardView } from '../ui/dialogs/BaseEpRewardView.ts';
import type { Tile } from './engine/terrain.ts';
import './events/points.ts';
import './events/quiz.ts';
import './events/recharge.ts';
import './events/task.ts';
import './games/points.ts';
import { GuajiView, type Target } from './GuajiView.ts';
import './layers/gate.ts';
import { chooseLayer } from './layers/GuajiGateListPanel.ts';
import './mines/mine.ts';
import { GuajiMinesListPanel } from './mines/GuajiMinesListPanel.ts';
import { GuajiCBTDetailPanel, type Treasure } from './panels/GuajiCBTDetailPanel.ts';
import { GuajiDemonPanel } from './panels/GuajiDemonPanel.ts';
import { GuajiMainTaskPanel } from './panels/GuajiMainTaskPanel.ts';
import { GuajiMiniMapPanel } from './panels/GuajiMiniMapPanel.ts';
import { GuajiMultiPanel } from './panels/GuajiMultiPanel.ts';
import { EPShop } from './shops/EPShop.ts';

/** Who is found must not open their shop in the middle of something else. */
const SHOP_OPENS = 2300;
const DROP = 200;
/** The list of maps in the backpack changes before the player has seen the reward. */
const NEW_MAP = 1000;

/** Points at a tile: [x, y, layer], or that as text. */
const pointer = (
  name:
    | typeof CN.GUAJI_PRETEND_CLICK_TILED
    | typeof CN.GUAJI_FINGER_TO_XY
    | typeof CN.GUAJI_FINGER_APPEAR_TO_XY,
  more?: Target,
) => ({
  clickFunc(param?: Json<number[]>) {
    const [tileX, tileY, num] = readCell(param);
    if (tileX !== undefined) notify(name, { tileX, tileY, num, ...more });
    else if (name === CN.GUAJI_FINGER_TO_XY) notify(name);
  },
  ignoreStack: true,
});

async function dig(uuid: string): Promise<void> {
  const { rewardCode = 0, clientReward: rewards } = (await GameMVC.guajiPy.treasures.OpenRiskMap(uuid)) ?? {};
  if (!rewards) return;
  const config = { titleFixed: '藏宝图', resultDesc: [Config.getRiskMapItemsByCode(rewardCode)?.desc ?? ''] };
  PopUpManager.addPopUp({ obj: new BaseEpRewardView({ config, rewards }) });
}

/** A secret shop opens by itself when the player has found it. */
function openMysticalShop(position: Partial<Tile>): void {
  clock.setTimeout(() => {
    const shop = () => GameMVC.guajiMed.guajiUI?.map.tile2EP(position as Tile);
    const found = shop();
    if (!(found instanceof EPShop) || found.viewShowed) return;
    afterFight('RISK_MYSTICAL_SHOP', () => GameMVC.guajiMed.guajiUI?.isSeen && shop()?.onTrigger());
  }, SHOP_OPENS);
}

export const GuajiProcessor = pushGroup({
  'risk.LayerInfoP': ({ info }) => info && GameMVC.guajiPy.updateLayerInfo(info),
  'risk.EventInfoP': ({ uuid, event }) => {
    GameMVC.guajiPy.updateEventInfo(uuid, event);
    if (event?.type === RiskEventType.MysticalShop) openMysticalShop(event.position ?? {});
  },
  'risk.MineFullP': () => GameMVC.guajiMed.updateMine(),
  'risk.LayerProgressP': ({ riskProgress }) => {
    const { guajiPy, guajiMed } = GameMVC;
    if (!riskProgress || riskProgress.uuid !== guajiPy.riskProgress?.uuid) return;
    guajiPy.riskProgress = riskProgress;
    afterFight('layerProgress', () => guajiMed.guajiUI?.showNewProgress());
  },
  'risk.QuickBattleInfoP': ({ info }) => GameMVC.guajiPy.mines.updateQuickBattleInfo(info),
  'risk.MineRewardP': ({ mines }) => GameMVC.guajiMed.showPayout(mines),
  'demon.DemonInfoP': ({ demon }) => {
    const { demons } = GameMVC.guajiPy;
    if (!demon) return;
    if (demons.isNewFind(demon)) {
      const parent = layers.popMsgLayer;
      void Utils.DragonBoneTools.playOnce({ effectName: 'common_swlx', parent, y: parent.height * 0.3 });
    }
    demons.updateDemonList([demon]);
  },
  'demon.PlayerDemonInfoP': ({ info }) => GameMVC.guajiPy.demons.updatePlayerDemonInfo(info),
  'riskMulti.RoomInfoP': ({ info }) => info && GameMVC.guajiPy.room.updateRiskMultiRoomInfo(info),
});

/** The exploration of the world. */
export class GuajiMediator extends BaseMediator {
  static readonly N = 'GuajiMediator';
  static readonly SV = { MAIN: 1, MINES_LIST: 2, MINI_MAP: 3, MAIN_TASK: 4, DEMON: 5, MULTI: 6 } as const;
  static readonly VIEWS = {
    MAIN: GuajiView,
    MINES_LIST: GuajiMinesListPanel,
    MINI_MAP: GuajiMiniMapPanel,
    MAIN_TASK: GuajiMainTaskPanel,
    DEMON: GuajiDemonPanel,
    MULTI: GuajiMultiPanel,
  };

  protected override readonly askDaily = () => {
    void GameMVC.guajiPy.mines.getQuickBattleInfo();
    void GameMVC.guajiPy.demons.GetPlayerDemonInfo();
    void GameMVC.guajiPy.demons.GetDemonList();
  };
  override readonly interests = {
    [CN.LOGIN_FINAL_DONE]: () => this.#fetch(),
    [CN.TASK_UPDATE]: ({ type }: { type: number }) => {
      if (type === TaskType.Guide || type === TaskType.DifficultyGuide)
        this.updateView(GuajiMediator.SV.MAIN, { fromGuide: true });
    },
    [CN.HIDE_ALL_SUBVIEW]: () => {
      const view = this.guajiUI;
      if (!view?.visible) return;
      view.perClose();
      view.visible = false;
      view.parent?.setIndex(view, 0);
    },
    [CN.PLAYER_LEVEL_UP]: () => this.updateView(GuajiMediator.SV.MAIN),
    // Another mode needs the map's memory.
    [CN.GUAJI_HIDE_ALL_SUBVIEW]: () => this.hideAllSubView(true, true),
    [CN.GUAJI_LAYER_INFO_UPDATE]: (change: { isEnterNewLayer: boolean }) =>
      this.guajiUI?.updateLayerInfo(change),
    [CN.GUAJI_LAYER_INFO_TIPS_UPDATE]: () => this.guajiUI?.updateLayerInfoTips(),
    [CN.GUAJI_LAYER_EVENT_INFO_UPDATE]: ({ event }: { event?: EventVO }) => {
      this.guajiUI?.updateLayerEventInfo();
      if (event) this.#drop(event);
    },
    [CN.GUAJI_ENTER_LAYER]: ({ layerId = 0, source }: { layerId?: number; source: number }) => {
      if (source !== MODULE.Risk || !this.guajiUI) return;
      this.guajiUI.enterLayer(layerId);
    },
    [CN.GUAJI_ON_ME_WALK_TO]: ({
      tileX: x,
      tileY: y,
      source,
    }: {
      tileX: number;
      tileY: number;
      source: number;
    }) => {
      const { localType, treasures } = GameMVC.guajiPy;
      if (source !== MODULE.Risk || localType || !this.guajiUI?.isSeen) return;
      const vo = treasures.under({ x, y });
      if (!vo) return;
      this.guajiUI.map.me.forceStop();
      this.#openTreasure({ vo, canGet: true });
    },
    [CN.PLAYER_OUTLOOK_UPDATE]: () => this.guajiUI?.map.me.updateNPCOutLook(),
    [CN.FIGHT_ON_FIGHT_VISIBLE_SWITCH]: ({ isInFight }: { isInFight: boolean }) =>
      this.guajiUI?.map.onThisMapSwitch(!isInFight),
    [CN.GUAJI_OPEN_CBT]: (treasure: Treasure) => this.#openTreasure(treasure),
    [CN.GUAJI_MAP_BACKPACK_UPDATE]: () => clock.setTimeout(() => this.guajiUI?.updateCBTInfo(), NEW_MAP),
    [CN.GUAJI_PRETEND_CLICK_TILED]: (target: Target) => this.guajiUI?.handleTouchTap(target),
    [CN.GUAJI_FINGER_TO_XY]: (target?: Target) => this.#whenShown(view => view.showFingerToXY(target)),
    [CN.GUAJI_FINGER_APPEAR_TO_XY]: (target?: Target) =>
      this.#whenShown(view => view.riskFingerAppearToXY(target)),
    [CN.GUAJI_UPDATE_MINE]: () => this.updateMine(),
    [CN.GUAJI_UPDATE_RES_NOTICE]: (isFull: boolean) => {
      if (!this.guajiUI) return;
      this.guajiUI.mines.isFull = isFull;
      this.guajiUI.updateQuickBattle();
    },
    [CN.GUAJI_QUICK_BATTLE_UPDATE]: () => this.guajiUI?.updateQuickBattle(),
    [CN.GUAJI_DEMON_UPDATE]: () => {
      this.guajiUI?.updateDemonInfo();
      this.updateView(GuajiMediator.SV.DEMON);
    },
    [CN.GUAJI_MULTI_GUAJI_ROOM_UPDATE]: () => {
      if (this.getSubView(GuajiMediator.SV.MULTI)) this.updateView(GuajiMediator.SV.MULTI);
      // The room stays the same for ever, its guests don't: they can be invited again.
      GameMVC.friendPy.clearInviteHistory(MODULE.RiskMulti);
    },
  };

  constructor() {
    super(GuajiMediator.N);
    MainJumpConfig.register({
      GUAJI: {
        moduleStyle: ModuleStyle.GUAJI,
        clickFunc: () => {
          const view = this.guajiUI;
          if (view) {
            view.curGuideAvailable = false;
            view.perShow();
          }
          this.showSubView(GuajiMediator.SV.MAIN, { isFromJump: true });
          notify(CN.MAIN_CHANGE_BTN, 'GUAJI');
        },
      },
      [MODULE.Risk]: { clickFunc: () => MainJumpConfig.jumpTo('GUAJI'), ignoreStack: true },
      [MODULE.RiskDifficulty]: { clickFunc: () => chooseLayer(1), ignoreStack: true },
      [MODULE.RiskMeToXY]: pointer(CN.GUAJI_PRETEND_CLICK_TILED),
      [MODULE.RiskFingerToXY]: pointer(CN.GUAJI_FINGER_TO_XY),
      [MODULE.RiskFingerAppearToXY]: pointer(CN.GUAJI_FINGER_APPEAR_TO_XY, { time: 1000 }),
      [MODULE.RiskMulti]: {
        isOpen: () => Boolean(Utils.SDKMgr.getPerformConfig(SWITCH.SWITCH_MULTI_GUAJI)),
        clickFunc: () => this.showSubView(GuajiMediator.SV.MULTI),
      },
    });
  }

  get guajiUI(): GuajiView | undefined {
    return this.getSubView<GuajiView>(GuajiMediator.SV.MAIN);
  }

  updateMine(): void {
    this.guajiUI?.mines.load();
  }

  /** Mines have paid out. */
  showPayout(mines: readonly risk.SMine[]): void {
    GameMVC.guajiPy.mines.updateMines(mines);
    if (this.getSubView(GuajiMediator.SV.MINES_LIST)) this.updateView(GuajiMediator.SV.MINES_LIST, { mines });
    this.guajiUI?.showPayout(mines);
    notify(CN.GUAJI_GOLD_REFRESH);
  }

  #fetch(): void {
    const { guajiPy } = GameMVC;
    // The screen may have missed its layer, or what has happened there meanwhile.
    if (this.guajiUI) void guajiPy.GetLayerInfo();
    this.updateMine();
    void guajiPy.treasures.GetRiskMapInfo();
    const { allow } = Utils.UnlockMgr.checkPass(MODULE.RiskMulti, false);
    if (allow && Utils.SDKMgr.getPerformConfig(SWITCH.SWITCH_MULTI_GUAJI))
      void guajiPy.room.RiskMultiCommand('GetRoomInfo');
  }

  #whenShown(run: (view: GuajiView) => void): void {
    this.setCBAfterSubViewShow(GuajiMediator.SV.MAIN, () => this.guajiUI && run(this.guajiUI));
  }

  /** What an event has left lies around it, when the battle for it is over. */
  #drop({ eventId, position }: EventVO): void {
    const drops = readCell(Config.riskEvent()[eventId]?.dropImg);
    if (!drops.length) return;
    const tile = { x: position.x ?? 0, y: position.y ?? 0 };
    afterFight('riskRewardDrop', () => {
      clock.setTimeout(() => this.guajiUI?.dropRewards(tile, drops), DROP);
    });
  }

  /** Digs where the player stands, or goes there. */
  #openTreasure(treasure: Treasure): void {
    const { vo, canGet, showAutoBtn } = treasure;
    const customCB = () => {
      if (vo && canGet) void dig(vo.uuid);
      else if (vo && showAutoBtn)
        this.guajiUI?.map.handleTouchTap(GameMVC.guajiPy.treasures.wayTo(vo) as Tile);
    };
    PopUpManager.addPopUp({ obj: new GuajiCBTDetailPanel({ ...treasure, customCB }) });
  }
}
