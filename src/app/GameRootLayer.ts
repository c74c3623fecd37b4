import { SWITCH } from '../data/enums/SWITCH.ts';
import { classByName } from '../engine/classes.ts';
import { clock, guard } from '../engine/clock.ts';
import type { DisplayObject } from '../engine/display/DisplayObject.ts';
import { Group } from '../engine/display/Group.ts';
import { Shape } from '../engine/display/Shape.ts';
import { stage } from '../engine/display/Stage.ts';
import { Ev } from '../engine/events.ts';
import { page } from '../engine/page.ts';
import { Button } from '../engine/ui/Button.ts';
import type { Component } from '../engine/ui/Component.ts';
import { LoadingUI, type LoadingCover } from './loadingScreens.ts';
import type { EffectDisplay } from './effects.ts';
import { FlowUtils } from './FlowUtils.ts';
import { GameMVC } from './GameMVC.ts';
import { layers, scenes } from './layers.ts';
import { untilTimeout } from './oneAtATime.ts';
import { PopUpManager } from './PopUpManager.ts';
import { TouchUtils } from './touch.ts';
import { UIActionManager } from './UIActionManager.ts';
import { Utils } from './Utils.ts';
import { viewStack } from './viewStack.ts';
import { colors } from '../data/display/colors.ts';

interface MaskHole {
  x: number;
  y: number;
  r?: number;
  /** A tap beside the hole. */
  maskCB?: () => void;
  cb?: () => void;
}

const FOG_CLOSES = 700;
const FOG_OPENS = 900;
const RESIZE_DELAY = 350;
/** The tutorial's record of the opening comic. */
const COMIC_SEEN = 30000001;

/** The root of everything that is drawn. */
export class GameRootLayer extends Group {
  static #instance: GameRootLayer | undefined;

  readonly tabLayer = layers.tabLayer;
  readonly mainLayer = layers.mainLayer;
  readonly panelLayer = layers.panelLayer;
  readonly maskLayer = layers.maskLayer;
  readonly loadLayer = layers.loadLayer;
  readonly popMsgLayer = layers.popMsgLayer;

  /** The door that closes over the game while something loads: until the main screen is there, and afterwards. */
  loadingUIEasy: LoadingCover | undefined;
  loadingUI: LoadingCover | undefined;

  /** Fits the stage to the page; the browser's start-up sets it. */
  fitScreen: (mode: 'fixedWidth' | 'showAll') => void = () => {};

  #fog: EffectDisplay | undefined;
  #fogCall = 0;
  #resizing = false;
  #hole: Group | undefined;
  readonly #blockers = new Set<unknown>();

  static get gameLayer(): GameRootLayer {
    return (GameRootLayer.#instance ??= new GameRootLayer());
  }

  private constructor() {
    super();
    this.percentWidth = this.percentHeight = 100;
    this.touchEnabled = false;
    this.add(scenes);
    for (const layer of Object.values(layers)) if (!layer.parent) this.add(layer);
    this.once(Ev.ADDED, () => this.#start());
  }

  /** Shows a view in a container; views without a place of their own go into the tab layer. */
  bindView(
    view: DisplayObject,
    action = 0,
    container: Group = layers.tabLayer,
    index?: number,
    callback?: () => void,
  ): void {
    if (view.parent !== container) container.add(view, index);
    viewStack.arrange();
    callback?.();
    UIActionManager.playUIAction(view, action);
  }

  /** Several may block touches at once; they come back when the last one has let go. */
  switchTouchEnable(enable: boolean, source?: unknown): void {
    if (source !== undefined) {
      if (enable) this.#blockers.delete(source);
      else this.#blockers.add(source);
    }
    this.touchChildren = enable && this.#blockers.size === 0;
  }

  /**
   * Blocks touches on behalf of an object, at most as long as it is on the stage and until a request times out: who
   * has left blocks nobody.
   */
  blockTouches(owner: DisplayObject): () => void {
    if (!owner.stage) return () => {};
    const release = untilTimeout(() => {
      owner.off(Ev.REMOVED, release);
      this.switchTouchEnable(true, owner);
    });
    this.switchTouchEnable(false, owner);
    owner.once(Ev.REMOVED, release);
    return release;
  }

  /** The tutorial's mask: only the hole lets touches through. */
  switchDarkMaskForGuide(show: boolean, { x = 0, y = 0, r, maskCB, cb }: Partial<MaskHole> = {}): void {
    this.#hole?.removeSelf();
    this.#hole = undefined;
    if (!show) return;
    const half = 0.78 * ((r || 65) + 5);
    const mask = new Group();
    mask.name = 'GUIDE_MASK';
    mask.percentWidth = mask.percentHeight = 100;
    mask.touchEnabled = false;
    const { width, height } = stage;
    const [left, right, top, bottom] = [x - half, x + half, y - half, y + half];
    // Four covers around the hole, out to the edges of the stage wherever the hole lies.
    for (const [fromX, fromY, toX, toY] of [
      [0, 0, width, top],
      [0, bottom, width, height],
      [0, top, left, bottom],
      [right, top, width, bottom],
    ] as const) {
      if (toX <= fromX || toY <= fromY) continue;
      const cover = mask.add(new Shape().rect(0, 0, toX - fromX, toY - fromY, colors.ink950, 0.6));
      Object.assign(cover, { x: fromX, y: fromY });
      cover.onTap(() => maskCB?.());
    }
    const corners = [left, top, right, top, right, bottom, left, bottom, left, top];
    mask.add(new Shape().line(corners, 4, colors.amber)).touchEnabled = false;
    this.#hole = this.maskLayer.add(mask);
    cb?.();
  }

  /** A tap anywhere, or the end of the time, calls back once. */
  makeTouchLayer(callback: () => void, context?: unknown, ms?: number): void {
    const layer = new Group();
    layer.percentWidth = layer.percentHeight = 100;
    const end = () => {
      if (!layer.parent) return;
      clock.clearTimeout(timer);
      layer.removeSelf();
      callback.call(context);
    };
    const timer = ms ? clock.setTimeout(end, ms) : undefined;
    layer.onTap(end);
    this.popMsgLayer.add(layer);
  }

  preloadRes(): void {
    if (this.#fog) return;
    Utils.DragonBoneTools.create(
      'common_miwu',
      fog => {
        this.#fog = fog;
        Object.assign(fog, { x: this.maskLayer.width / 2, y: this.maskLayer.height / 2, visible: false });
        this.loadLayer.add(fog);
      },
      undefined,
      { noCleanAfterRemove: true },
    );
  }

  /** Fog closes over the screen, or opens. */
  switchCloudLoading(close: boolean, callback?: () => void): void {
    const fog = this.#fog;
    if (!fog || (!close && !fog.visible)) return callback?.();
    const call = ++this.#fogCall;
    if (close) fog.visible = true;
    fog.animation.play(close ? 'guan' : 'kai', 1);
    clock.setTimeout(
      () => {
        // Closed again meanwhile: it stays.
        if (!close && call === this.#fogCall) fog.visible = false;
        callback?.();
      },
      close ? FOG_CLOSES : FOG_OPENS,
    );
  }

  isMiWuShow(): boolean {
    return this.#fog?.visible ?? false;
  }

  switchMenLoading(show: boolean, callback?: () => void, owner?: string): void {
    const door = this.loadingUIEasy ?? this.loadingUI;
    if (door) door.switchMenLoading(show, callback, owner);
    else callback?.();
  }

  isMenShow(): boolean {
    return (this.loadingUIEasy ?? this.loadingUI)?.isMenShow() ?? false;
  }

  /**
   * The main screen stands for the first time: the door opens, and the notices of the day follow. A new player sees
   * the opening comic instead.
   */
  onEnterMain(): void {
    this.loadingUI ??= this.loadLayer.add(new LoadingUI());
    const isNew =
      GameMVC.playerPy.playerInfoVO.level === 1 &&
      !GameMVC.guidePy?.serverGuideInfo[COMIC_SEEN] &&
      !Utils.SDKMgr.getPerformConfig(SWITCH.CLOSE_GUIDE_MANHUA);
    if (!isNew) guard(offerNews);
    this.switchMenLoading(false, () => isNew && guard(showComic), 'LOGIN_INTO_MAP');
    clock.setTimeout(() => {
      guard(() => FlowUtils.enterFlow('EnterMain'));
      this.loadingUIEasy?.removeSelf();
      this.loadingUIEasy = undefined;
    }, 250);
  }

  getViewStackJsonStr(): string {
    return JSON.stringify(viewStack.current());
  }

  /** The screen on top; the main screen alone does not cover the scene below it. */
  getCurViewSkinName(): string | undefined {
    const { tabLayer, mainLayer, panelLayer } = viewStack.current();
    return (
      panelLayer.at(-1) ??
      (mainLayer.length > 1 ? mainLayer.at(-1) : undefined) ??
      tabLayer.at(-1) ??
      mainLayer.at(-1)
    );
  }

  getViewBySkinName(name: string): Component | undefined {
    return viewStack.bySkinName(name);
  }

  #start(): void {
    console.log('当前stage尺寸', stage.width, stage.height, page.innerWidth, page.innerHeight);
    this.#fit();
    clock.frameRate = 30;
    TouchUtils.activateGlobalTouch(this);
    TouchUtils.addGlobalTouch(({ target }) => {
      if (target instanceof Button) Utils.SoundManager.playSound('sound_btn_tap_mp3');
    }, 'CLICK_SOUND_EFFECT');
    stage.on(Ev.PAGE_RESIZE, () => {
      if (this.#resizing) return;
      this.#resizing = true;
      clock.setTimeout(() => {
        this.#resizing = false;
        this.#fit();
      }, RESIZE_DELAY);
    });
  }

  #fit(): void {
    this.fitScreen(page.innerWidth > page.innerHeight ? 'showAll' : 'fixedWidth');
  }
}

function showComic(): void {
  void GameMVC.guidePy?.setGuideInfo(COMIC_SEEN);
  PopUpManager.addPopUp({ obj: new (classByName('StartAnimation'))(), effectType: 0 });
  GameMVC.activityPy.relations.checkRedBag();
}

function offerNews(): void {
  const offer = () => {
    GameMVC.playerPy.checkNeedAndPopUpdateLog();
    GameMVC.playerPy.checkAndPopAds();
    GameMVC.activityPy.relations.checkRedBag();
  };
  if (Utils.SDKMgr.getPerformConfig(SWITCH.DelayPopNoticePanel)) void GameMVC.loginPy.getGameNotice(offer);
  else offer();
}
