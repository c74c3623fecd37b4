import { facade, notify, showing } from '../app/AppFacade.ts';
import { BaseTab } from '../app/BaseFull.ts';
import { serverTime } from '../data/calendar.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { PopUpManager } from '../app/PopUpManager.ts';
import { tell } from '../app/tell.ts';
import { UIActionManager } from '../app/UIActionManager.ts';
import { Utils } from '../app/Utils.ts';
import { Config } from '../data/Config.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import { RiskNodeType } from '../data/enums/map.ts';
import { SWITCH } from '../data/enums/SWITCH.ts';
import { clock } from '../engine/clock.ts';
import { skinned } from '../engine/skin/skinned.ts';
import type { DisplayObject } from '../engine/display/DisplayObject.ts';
import type { risk } from '../gen/messages.ts';
import { dropRewards, flyToPile, type Drop } from './drops.ts';
import type { Tile } from './engine/terrain.ts';
import { TileMap } from './engine/TileMap.ts';
import { currentGuideTask } from './guideTasks.ts';
import { chooseLayer } from './layers/GuajiGateListPanel.ts';
import { helpInLayer, tellLayerStories } from './layerStories.ts';
import { handleQuickBattle } from './mines/quickBattle.ts';

/** A tile of a layer by its number; no place hides what was shown. */
export interface Target {
  tileX?: number;
  tileY?: number;
  num?: number;
  time?: number;
}

/** Where testers walk without a server. */
const OFFLINE = { uuid: '12312312dfa', num: 1, layerId: 4, position: { x: 10, y: 11, layerId: 4 } };
const FROM_RIGHT = 4;
const POLL = 15_000;
/** The bar of the main screen lies over the lower edge. */
const BAR = 126;
/** Above the lower edge. */
const SIDE_GLOW = 750;

const tileOf = ({ tileX, tileY }: Target): Tile | undefined =>
  tileX === undefined || tileY === undefined ? undefined : { x: tileX, y: tileY };

/** The player walks the layers of the world; a tap says where to. */
export class GuajiView extends skinned('GuajiViewSkin', BaseTab)<{
  isFromJump?: boolean;
  fromGuide?: boolean;
}> {
  override guideEffectWait = true;
  map!: TileMap;
  #hasLayer = false;
  #isGlowing = false;
  #demonTimer: number | undefined;
  /** The tutorial points somewhere before the map is there. */
  #waitingFinger: Target | undefined;
  /** The player had gone elsewhere when this layer was there: they hear of it when they come back. */
  #untoldLayer: number | undefined;

  protected override childrenCreated(): void {
    const { guajiPy } = GameMVC;
    Utils.SDKMgr.nodeRecord(999_999_999);
    this.map = new TileMap({
      source: MODULE.Risk,
      view: this.cu_mls,
      miniMap: Utils.SDKMgr.getPerformConfig(SWITCH.EffectYange) ? undefined : this.gp_mini_map,
      hasFog: !Utils.agentConfig.OffLineTest,
      onStep: tile => guajiPy.updateCurPosition(tile),
      onWalked: tiles => void guajiPy.Walk(tiles),
      beforeEntry: done => this.#tellStories(guajiPy.curLayerInfo.curPosVO.layerId ?? 0, done),
    });
    this.progress.bind(this.gp_layer_progress);
    this.#wire();
    this.#arrangeMaps();
    this.mines.load();
    this.updateDemonInfo();
    guajiPy.resetCurLayerInfo();
    if (Utils.agentConfig.OffLineTest)
      this.delay(500, () => guajiPy.updateLayerInfo({ ...OFFLINE, events: [], grids: [] }));
    else void guajiPy.GetLayerInfo(true);
  }

  override updateView({ isFromJump, fromGuide }: { isFromJump?: boolean; fromGuide?: boolean } = {}): void {
    super.updateView();
    void GameMVC.guajiPy.GetLayerNum();
    this.updateMainTask();
    this.#arrangeMaps();
    this.updateQuickBattle();
    if (!isFromJump) return;
    if (!fromGuide) this.#slideIn();
    const layerId = this.#untoldLayer;
    this.#untoldLayer = undefined;
    // Unless they only pass by.
    if (layerId) clock.nextFrame(() => this.#tellStories(layerId, () => this.#teach(layerId)));
  }

  override perShow(): boolean {
    this.map?.onThisMapSwitch(true);
    return true;
  }

  override perClose(): void {
    this.map.onThisMapSwitch(false);
    this.progress.closeDetails();
    Utils.DragonBoneTools.removeAllNotStageDB();
  }

  override onDestroy(): void {
    clock.clearTimeout(this.#demonTimer);
  }

  // ---- The layer

  updateLayerInfo({ isEnterNewLayer }: { isEnterNewLayer: boolean }): void {
    const { guajiPy } = GameMVC;
    const { layerId = 0, x = 0, y = 0 } = guajiPy.curLayerInfo.curPosVO;
    const row = Config.riskLayer()[layerId];
    this.updateLayerInfoTips();
    if (!row) return;
    if (isEnterNewLayer || !this.#hasLayer) {
      this.#hasLayer = true;
      const { long: w, wide: h, tiled, theme } = row;
      this.map.update({ layerId, w, h, tiled, theme, start: { x, y } });
    } else {
      // The server hears of a walk when it has ended.
      if (this.map.me.isMoving) guajiPy.updateCurPosition(this.map.me.tile);
      else this.map.placeMe({ x, y });
      if (this.gp_layer_progress.isPresent) void this.#showProgress();
    }
    this.updateLayerEventInfo();
    this.updateMainTask();
    this.updateCBTInfo();
    const isHard = guajiPy.localType === 1;
    this.gp_eEffect.visible = isHard;
    if (isHard) this.#glow();
    this.btn_ditu1.icon = isHard ? 'maoxian_icon_putong_png' : 'maoxian_icon_emeng_png';
    this.btn_ditu1.label = isHard ? '普通' : '噩梦';
  }

  updateLayerEventInfo(): void {
    const { events, grids } = GameMVC.guajiPy.curLayerInfo;
    this.map.updateMWInfo(grids);
    this.map.updateLayerEvent(events);
  }

  updateLayerInfoTips(): void {
    const { position, curPosVO } = GameMVC.guajiPy.curLayerInfo;
    this.lb_info.text = GameMVC.guajiPy.getShowTipsForPosition(position, false);
    this.lb_info2.text = `X:${curPosVO.x ?? 0} Y:${curPosVO.y ?? 0}`;
  }

  /** The layer stands: what can be explored here, or the way out. */
  enterLayer(layerId: number): void {
    const canExplore = this.progress.enter(layerId);
    this.gp_layer_progress.isPresent = canExplore;
    this.gp_exit.isPresent = !canExplore;
    if (canExplore) void this.#showProgress();
    if (this.#waitingFinger) this.showFingerToXY(this.#waitingFinger);
    this.#waitingFinger = undefined;
    if (this.visible) Utils.SoundManager.playDelayBg(GameMVC.guajiPy.curLayerTheme?.bgm);
    this.#teach(layerId);
  }

  /** To who looks at the map, and isn't reading something else: the opening comic, for instance. */
  #tellStories(layerId: number, done: () => void): void {
    PopUpManager.whenFree(() => {
      if (this.stage && this.isSeen) void tellLayerStories(layerId).then(done);
      else done();
    });
  }

  #teach(layerId: number): void {
    if (this.visible) helpInLayer(layerId);
    else this.#untoldLayer = layerId;
  }

  /** A star brings it from the player. */
  showNewProgress(): void {
    if (this.gp_layer_progress.isPresent) this.progress.update(this.map.me);
  }

  dropRewards(tile: Tile, drops: readonly Drop[]): void {
    dropRewards(this.map, tile, drops);
  }

  /** What mines have just brought flies to the pile. */
  showPayout(mines: readonly risk.SMine[]): void {
    this.mines.addSome();
    for (const { id = 0, rewards } of mines) {
      const point = this.map.getEpByEventId(id);
      const [first] = rewards;
      if (!point?.visible || !first) continue;
      Utils.MsgUtils.addRewardMsg({ rewards }, point, { oriY: 0, offsetY1: -50, offsetY2: -50 });
      const { info } = GameMVC.backpackPy.getInfoByTypeCodeNum(first.type ?? 0, first.code ?? 0);
      flyToPile(this, point, this.mines.gp_pile, `${info?.icon}_png`);
    }
  }

  // ---- Where to

  /** Goes there, if the player is on that layer. */
  handleTouchTap(target: Target): void {
    const tile = tileOf(target);
    if (tile && this.#isOn(target)) this.map.handleTouchTap(tile);
    else console.log('不在指定冒险地图');
  }

  riskFingerAppearToXY(target: Target = {}): void {
    if (this.#isOn(target)) this.map.riskFingerAppearToXY(tileOf(target), target.time);
    else console.log('不在指定冒险地图');
  }

  showFingerToXY(target: Target = {}): void {
    if (!this.map.terrain) this.#waitingFinger = target;
    else if (this.#isOn(target)) this.map.showFingerToXY(tileOf(target));
    else tell('不在指定冒险地图');
  }

  #isOn({ num }: Target): boolean {
    const { type, num: current } = GameMVC.guajiPy.curLayerInfo.curPosVO;
    return num === undefined || (type === RiskNodeType.Risk && num === current);
  }

  // ---- Around the map

  updateMainTask(): void {
    const task = currentGuideTask();
    const isAway = this.gp_mainTask_show.visible;
    this.gp_mainTask.visible = Boolean(task) && !isAway;
    if (task) this.gp_mainTask.update(task);
  }

  updateCBTInfo(): void {
    const { guajiPy } = GameMVC;
    const map = guajiPy.treasures.checkCurLayerHasCBT();
    this.gp_cbt.isPresent = Boolean(map) && guajiPy.localType === 0;
    if (!map) return;
    const { x, y } = guajiPy.treasures.wayTo(map);
    this.blb_cbt_pos.text = `${x}:${y}`;
  }

  updateDemonInfo(): void {
    const { guajiPy } = GameMVC;
    const [demon] = guajiPy.demons.availableDemons;
    this.gp_demon.isPresent = Boolean(demon);
    clock.clearTimeout(this.#demonTimer);
    if (!demon) {
      const look = () => this.isSeen && void guajiPy.demons.GetDemonList();
      this.#demonTimer = clock.setInterval(look, POLL);
      return;
    }
    const countDown = () => {
      const left = demon.excapeDt - serverTime();
      this.blb_demon_dt.text = Utils.TimerManager.getFormatBySecond1(left);
      if (left > 0) return;
      // It has escaped, also if the server doesn't answer.
      this.updateDemonInfo();
      void guajiPy.demons.GetDemonList();
    };
    this.#demonTimer = clock.setInterval(countDown, 1000);
    countDown();
  }

  async #showProgress(): Promise<void> {
    if ((await GameMVC.guajiPy.GetLayerProgress()) && this.stage) this.progress.update();
  }

  /** Free hours are left, and there are mines to bring them. */
  updateQuickBattle(): void {
    const { quickBattleInfo, minesInfo } = GameMVC.guajiPy.mines;
    const { allow } = Utils.UnlockMgr.checkPass(MODULE.RiskQuickBattle, false);
    this.img_notice.visible = Boolean(quickBattleInfo?.count && minesInfo.length && allow);
  }

  /** Where the harder mode is open, its button takes the place of the small map. */
  #arrangeMaps(): void {
    const isHardOpen = Utils.UnlockMgr.isUnlocked(MODULE.RiskDifficulty);
    const hasButtons = isHardOpen || Boolean(Utils.SDKMgr.getPerformConfig(SWITCH.EffectYange));
    this.gp_mini_map_root.visible = !hasButtons;
    this.gp_maps.visible = hasButtons;
    this.btn_ditu1.isPresent = isHardOpen;
  }

  /** Nightmares glow at the lower edge and at both sides. */
  #glow(): void {
    const parent = this.gp_eEffect;
    if (this.#isGlowing) return;
    this.#isGlowing = true;
    const { width, height } = parent;
    for (const place of [
      { x: width / 2, y: height - BAR },
      { x: 0, y: height - SIDE_GLOW, rotation: 90 },
      { x: width, y: height - SIDE_GLOW, rotation: -90 },
    ])
      Utils.DragonBoneTools.create('common_maoxianztk', effect => {
        parent.add(Object.assign(effect, place, { scaleX: 2 }));
        effect.animation.play(undefined, 0);
      });
  }

  #slideIn(): void {
    const moving: DisplayObject[] = [this.gp_right_bottom];
    if (this.gp_mainTask.visible) moving.push(this.gp_mainTask);
    const isMapMoving = this.gp_mini_map_root.visible;
    if (isMapMoving) moving.push(this.gp_mini_map_root);
    for (const part of moving) part.visible = false;
    clock.nextFrame(() => {
      if (!this.stage) return;
      for (const part of moving) {
        part.visible = true;
        const isMap = part === this.gp_mini_map_root;
        UIActionManager.playUIAction(part, FROM_RIGHT, isMap ? () => this.setGuideAvailable() : undefined);
      }
      if (!isMapMoving) this.setGuideAvailable();
    });
  }

  #wire(): void {
    const { guajiPy } = GameMVC;
    const openMap = () => facade().showSubView('GuajiMediator', 'MINI_MAP', { map: this.map });
    const taps: [DisplayObject, () => unknown][] = [
      [this.gp_mini_map_root, openMap],
      [this.btn_ditu, openMap],
      [this.btn_ditu1, () => chooseLayer(1 - guajiPy.localType)],
      [this.gp_mainTask.gp_content, showing('GuajiMediator', 'MAIN_TASK')],
      [this.gp_mainTask.img_mainTask_hide, () => this.#putTaskAway(true)],
      [this.gp_mainTask_show, () => this.#putTaskAway(false)],
      [this.btn_cbt, () => this.#showTreasure()],
      [this.btn_demon, showing('GuajiMediator', 'DEMON')],
      [this.btn_exit, () => guajiPy.Quit()],
      [this.btn_quick, handleQuickBattle],
    ];
    for (const [part, act] of taps) part.onTap(act);
  }

  #putTaskAway(isAway: boolean): void {
    this.gp_mainTask_show.visible = isAway;
    this.updateMainTask();
    // The tutorial may point at it.
    const point = () => notify(CN.GUIDE_CHECK_CUR_STEP);
    if (isAway) point();
    else UIActionManager.playUIAction(this.gp_mainTask, FROM_RIGHT, point);
  }

  #showTreasure(): void {
    const { curLayerInfo, treasures } = GameMVC.guajiPy;
    const [vo] = treasures.curLayerCBT;
    const canGet = treasures.under(curLayerInfo.curPosVO) === vo;
    if (vo) notify(CN.GUAJI_OPEN_CBT, { vo, showAutoBtn: true, canGet });
  }
}
