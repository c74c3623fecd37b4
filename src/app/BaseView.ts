import { clock } from '../engine/clock.ts';
import type { DisplayObject } from '../engine/display/DisplayObject.ts';
import type { Group } from '../engine/display/Group.ts';
import { Ev } from '../engine/events.ts';
import { Tween } from '../engine/tween.ts';
import { Component } from '../engine/ui/Component.ts';
import { Scroller } from '../engine/ui/Scroller.ts';
import { GameMVC } from './GameMVC.ts';
import { NoticeManager } from './NoticeManager.ts';
import { PopUpManager } from './PopUpManager.ts';
import { Utils } from './Utils.ts';

/** Who opened the view and closes it. */
interface Owner {
  hideSubView(view: BaseView): void;
  leaveSubView(view: BaseView): boolean;
}

const GUIDE_DELAY = 200;

/** The base of all screens. What a screen starts through it ends with it. */
export class BaseView<Params = any> extends Component {
  static readonly EVENT_GUIDE_AVAILABLE = 'EVENT_GUIDE_AVAILABLE';

  /** What lies below a screen can't be tapped. */
  override touchEnabled: boolean | undefined = true;
  /** Showing or hiding this view concerns the tutorial. */
  checkForGuide = true;
  /** The view says itself when the tutorial may point at it. */
  guideEffectWait = false;
  curGuideAvailable = false;
  /** The creation event has come: from now on new parameters are drawn at once. */
  isCreateComplete = false;
  /** Red dots that are shown in this view. */
  readonly registerNotices: number[] = [];
  mediator: Owner | undefined;
  viewID: string | undefined;
  /** Handed to the close callback of a panel. */
  opperationParams: unknown;

  protected _CLASS_NAME_ = 'BaseView';
  protected _popActionType = 0;
  protected _removeActionType = 0;
  readonly #timers: number[] = [];
  #hasLeft = false;
  #lockedScrollers: { scroller: Scroller; policies: readonly [Scroller['policyH'], Scroller['policyV']] }[] =
    [];

  constructor() {
    super();
    this.percentWidth = this.percentHeight = 100;
    this.on(Ev.ADDED, () => {
      // A view in another one shrinks with that.
      if (!this.parent!.isFrame) return;
      this.scaleX = this.scaleY = this.originScaleX = this.originScaleY = Utils.DeviceUtils.additionScale;
    });
    this.once(Ev.CREATED, () => {
      this.isCreateComplete = true;
      this.#wireClosing();
      if (!this.guideEffectWait) this.delay(GUIDE_DELAY, () => this.setGuideAvailable());
    });
    this.once(Ev.REMOVED, () => this.#end());
  }

  /** Until it has been filled, its buttons have nothing to work on. */
  override hitTest(x: number, y: number, isPart = false): DisplayObject | undefined {
    const hit = super.hitTest(x, y, isPart);
    return hit && !this.isCreateComplete ? this : hit;
  }

  log(...values: unknown[]): void {
    console.log(`【${this.skinName}】：`, ...values);
  }

  /** "BasePanel" opens as a pop-up; any other view is bound into its layer. */
  viewType(): string {
    return this._CLASS_NAME_;
  }

  /** The layer or group that the view goes into. */
  getParentView(): Group | undefined {
    return undefined;
  }

  popActionType(): number {
    return this._popActionType;
  }

  removeActionType(): number {
    return this._removeActionType;
  }

  /** Before a new view is shown; false drops it. */
  perShow(_params: Params): boolean {
    return true;
  }

  updateView(_params?: Params, _fromCreate = false): void {
    this.updateNotice();
  }

  perClose(): void {}

  /** The view has left the stage. */
  onDestroy(): void {}

  onOtherPanelPopup(_opened: boolean): void {}

  setUpdateParamsAfterCreated(params: Params, callback?: () => void): void {
    this.once(Ev.CREATED, () => {
      // It may have been closed at once.
      if (this.#hasLeft) return;
      callback?.();
      this.updateView(params, true);
    });
  }

  setGuideAvailable(): void {
    this.curGuideAvailable = true;
    this.emit(BaseView.EVENT_GUIDE_AVAILABLE);
  }

  setGuideCB(callback: () => void): void {
    if (this.curGuideAvailable) callback();
    else this.once(BaseView.EVENT_GUIDE_AVAILABLE, callback);
  }

  /** While a step of the tutorial is forced, nothing scrolls away from under its finger or distracts from it. */
  adaptForGuide(force: boolean): void {
    GameMVC.mainMed?.mainUI?.hideSideButtons(force);
    for (const { scroller, policies } of this.#lockedScrollers)
      [scroller.policyH, scroller.policyV] = policies;
    this.#lockedScrollers = [];
    if (!force) return;
    for (const part of Object.values(this.parts)) {
      if (!(part instanceof Scroller)) continue;
      this.#lockedScrollers.push({ scroller: part, policies: [part.policyH, part.policyV] });
      part.policyH = part.policyV = 'off';
    }
  }

  updateNotice(): void {
    NoticeManager.updateNotice(this.registerNotices);
  }

  removeNotice(): void {
    for (const id of this.registerNotices) NoticeManager.removeNoticeListener(id, this);
  }

  hide(): void {
    if (this.mediator) this.mediator.hideSubView(this);
    else PopUpManager.removePopUp(this);
  }

  /** What happens here is over: the player steps back, and who is somewhere else stays there. True: they were here. */
  leave(): boolean {
    if (this.mediator) return this.mediator.leaveSubView(this);
    this.hide();
    return false;
  }

  /** Runs until the view leaves the stage. */
  protected repeat(ms: number, run: () => void): number {
    return this.#own(clock.setInterval(run, ms));
  }

  /** Unless the view leaves the stage before. */
  protected delay(ms: number, run: () => void): number {
    return this.#own(clock.setTimeout(run, ms));
  }

  /** An answer may still draw a view that has left the stage: nothing would end its timers. */
  #own(timer: number): number {
    if (this.#hasLeft) clock.clearTimeout(timer);
    else this.#timers.push(timer);
    return timer;
  }

  /** Its cross and its way back close it, unless the class has wired them itself. */
  #wireClosing(): void {
    const close = () => this.hide();
    for (const [name, part] of Object.entries(this.parts)) {
      if ('onCloseCB' in part) part.onCloseCB ??= close;
      else if ((name === 'btn_close' || name === 'btn_back') && !part.has(Ev.TAP)) part.onTap(close);
    }
  }

  #end(): void {
    this.#hasLeft = true;
    for (const id of this.#timers) clock.clearTimeout(id);
    for (const target of [this, ...Object.values(this.parts)]) Tween.removeTweens(target);
    Tween.stopLoops(target => this.contains(target as DisplayObject));
    this.onDestroy();
    this.removeNotice();
  }
}
