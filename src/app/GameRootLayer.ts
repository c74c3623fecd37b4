import { clock, guard } from '../engine/clock.ts';
import type { DisplayObject } from '../engine/display/DisplayObject.ts';
import { Group } from '../engine/display/Group.ts';
import { stage } from '../engine/display/Stage.ts';
import { Ev } from '../engine/events.ts';
import { page } from '../engine/page.ts';
import { resources } from '../engine/resources.ts';
import { Button } from '../engine/ui/Button.ts';
import type { Component } from '../engine/ui/Component.ts';
import { isComicDue, offerNews, showComic } from './firstSight.ts';
import { LoadingUI, type EasyLoadingUI, type LoadingCover } from './loadingScreens.ts';
import { FlowUtils } from './FlowUtils.ts';
import { isMiWuShow, preloadFog, switchCloudLoading } from './fog.ts';
import { switchDarkMaskForGuide } from './guideMask.ts';
import { keepClear, layers, scenes } from './layers.ts';
import { untilTimeout } from './oneAtATime.ts';
import { TouchUtils } from './touch.ts';
import { UIActionManager } from './UIActionManager.ts';
import { Utils } from './Utils.ts';
import { viewStack } from './viewStack.ts';

const RESIZE_DELAY = 350;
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
  loadingUIEasy: EasyLoadingUI | undefined;
  loadingUI: LoadingCover | undefined;

  /** Fits the stage to the page; the browser's start-up sets it. */
  fitScreen: (mode: 'fixedWidth' | 'showAll') => void = () => {};

  #resizing = false;
  readonly #blockers = new Set<unknown>();

  readonly switchDarkMaskForGuide = switchDarkMaskForGuide;
  readonly preloadRes = preloadFog;
  readonly switchCloudLoading = switchCloudLoading;
  readonly isMiWuShow = isMiWuShow;

  static get gameLayer(): GameRootLayer {
    return (GameRootLayer.#instance ??= new GameRootLayer());
  }

  private constructor() {
    super();
    this.percentWidth = this.percentHeight = 100;
    // It hears every tap, but takes none itself.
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

  /** A tap anywhere, or the end of the time, calls back once. */
  makeTouchLayer(callback: () => void, context?: unknown, ms?: number): void {
    const layer = new Group();
    layer.percentWidth = layer.percentHeight = 100;
    layer.bleeds = true;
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
    const isNew = isComicDue();
    if (!isNew) guard(offerNews);
    this.switchMenLoading(false, () => isNew && guard(showComic), 'LOGIN_INTO_MAP');
    clock.setTimeout(() => {
      guard(() => FlowUtils.enterFlow('EnterMain'));
      this.loadingUIEasy?.removeSelf();
      this.loadingUIEasy = undefined;
    }, 250);
    // The player will go there, but not at once.
    void resources.whenQuiet().then(() => resources.loadGroup('group_city'));
  }

  /** The page has another shape, or the host has told what covers it. */
  fillPage(): void {
    this.fitScreen(page.innerWidth > page.innerHeight ? 'showAll' : 'fixedWidth');
    const { statusBarHeight, statusBottomHeight, additionScale } = Utils.DeviceUtils;
    keepClear(statusBarHeight, statusBottomHeight);
    // Open screens have shrunk to the height that there was when they opened.
    for (const view of Object.values(layers).flatMap(({ children }) => children)) {
      if (!view.originScaleX) continue;
      const change = additionScale / view.originScaleX;
      view.scaleX *= change;
      view.scaleY *= change;
      view.originScaleX = view.originScaleY = additionScale;
    }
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
    this.fillPage();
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
        this.fillPage();
      }, RESIZE_DELAY);
    });
  }
}
