import { classByName, type Classes } from '../engine/classes.ts';
import type { Mediator, Notification } from '../engine/mvc.ts';
import type { Group } from '../engine/display/Group.ts';
import { resources } from '../engine/resources.ts';
import { notify } from './AppFacade.ts';
import { BaseFull } from './BaseFull.ts';
import type { BaseView } from './BaseView.ts';
import { CN } from './CN.ts';
import { dropQuestions } from './confirm.ts';
import type { PanelParams } from './GameMVC.ts';
import { GameRootLayer } from './GameRootLayer.ts';
import { layers } from './layers.ts';
import { MainJumpConfig } from './MainJumpConfig.ts';
import { PopUpManager } from './PopUpManager.ts';
import { history } from './history.ts';
import { viewStack } from './viewStack.ts';

export type Id = number | `#${number}`;

interface SubView {
  View: new () => BaseView;
  obj?: BaseView;
  /** Index in its layer; none: on top. */
  z?: number;
  /** Resource groups to load before the first showing. */
  resPack?: string | readonly string[];
  /** Key of the navigation step that opened it. */
  jumpCode?: string;
  /** Hiding only tells the view; it stays. */
  keepAlive: boolean;
  /** It belongs to a battle, and goes with that. */
  outlivesJumps?: boolean;
  /** Opens it when its pack has loaded; none if it was closed meanwhile. */
  show?: (() => void) | undefined;
}

/** When counts of the day may be those of yesterday. */
const days: readonly string[] = [CN.LOGIN_FINAL_DONE, CN.GENERAL_PASS_DAY];

/** When a feature may have opened: what opens with an hour or a deed is seen at the next heartbeat. */
const openings: readonly string[] = [
  CN.PLAYER_LEVEL_UP,
  CN.PLAYER_VIP_LEVEL_UP,
  CN.GUILD_INFO_UPDATE,
  CN.GAME_HEARTBEAT,
];

type Options = Partial<Pick<SubView, 'z' | 'resPack' | 'keepAlive' | 'outlivesJumps'>>;
type ViewClass = new () => BaseView<any>;
type Views = Record<string, ViewClass | keyof Classes | (Options & { View: ViewClass })>;

/**
 * Opens the screens of a feature and hears the notifications that concern them. Each concrete mediator has `N`, its
 * name, `SV`, the numbers of its views, and `VIEWS`, their classes; 1 is the feature's main view.
 */
export abstract class BaseMediator implements Mediator {
  /** Notifications and what they do; handlers get the body. */
  readonly interests: { readonly [name: string]: (body?: any) => void } = {};
  /** Asks for what the player has: after every login. */
  protected readonly askOnce: (() => void) | undefined;
  /** Asks for what the server counts by the day: after every login to it, and when a new day begins. */
  protected readonly askDaily: (() => void) | undefined;
  /** Whether the feature is open to the player. If it opens while they are there, it asks at once. */
  protected readonly canAsk: (() => boolean) | undefined;
  /** Its screens go when the player goes somewhere else. */
  protected readonly closesOnJumps: boolean = true;
  protected viewComponent: BaseView | undefined;
  readonly #views = new Map<Id, SubView>();
  readonly #afterShow = new Map<Id, () => void>();
  #ready = false;
  #couldAsk: boolean | undefined;

  constructor(readonly name: string) {}

  getMediatorName(): string {
    return this.name;
  }

  listNotificationInterests(): string[] {
    const names = Object.keys(this.interests);
    if (this.closesOnJumps) names.push(CN.HIDE_ALL_SUBVIEW);
    if (this.askDaily ?? this.askOnce) names.push(...days);
    if (this.canAsk) names.push(...openings);
    return [...new Set(names)];
  }

  handleNotification(notification: Notification): void {
    const name = notification.getName();
    const react = this.interests[name];
    if (react) react(notification.getBody());
    else if (name === CN.HIDE_ALL_SUBVIEW)
      for (const id of this.#passingViews) this.hideSubView(id, undefined, true);
    if (days.includes(name) || openings.includes(name)) this.#ask(name);
  }

  #ask(occasion: string): void {
    const couldAsk = this.#couldAsk;
    this.#couldAsk = this.canAsk?.() ?? true;
    if (!this.#couldAsk) return;
    const isNew = occasion === CN.LOGIN_FINAL_DONE || couldAsk === false;
    if (isNew) this.askOnce?.();
    if (isNew || occasion === CN.GENERAL_PASS_DAY) this.askDaily?.();
  }

  log(...values: unknown[]): void {
    console.log(`【${this.name}】：`, ...values);
  }

  /** Registers the sub-views; called once, after the mediator's own fields are set. */
  protected initSubView(): void {
    const { SV = {}, VIEWS = {} } = this.constructor as { SV?: Record<string, number>; VIEWS?: Views };
    for (const [key, row] of Object.entries(VIEWS)) {
      const { View, ...options } = typeof row === 'object' ? row : { View: row };
      this.addSubView(
        SV[key]!,
        typeof View === 'string' ? classByName<BaseView>(View as string) : View,
        options,
      );
    }
  }

  /** A new view has been created and brought to the front. */
  protected onViewCreate(_id?: Id): void {}

  /** A view has been brought to the front. */
  protected onViewResume(_id: Id): void {}

  protected addSubView(id: Id, View: new () => BaseView<any>, options: Options = {}): void {
    if (!this.#views.has(id)) this.#views.set(id, { View, keepAlive: false, ...options });
  }

  /** Numbers first, in ascending order, then the others as they were registered. */
  get subViewIds(): Id[] {
    const ids = [...this.#all().keys()];
    const numbers = ids.filter(id => typeof id === 'number').sort((a, b) => a - b);
    return [...numbers, ...ids.filter(id => typeof id !== 'number')];
  }

  /** All but what belongs to a battle. */
  get #passingViews(): Id[] {
    return this.subViewIds.filter(id => !this.#all().get(id)!.outlivesJumps);
  }

  getSubView<T extends BaseView = BaseView>(id: Id): T | undefined {
    const entry = this.#all().get(id);
    if (!entry) console.log('BaseMediator:getSubView', this.name, id, 'no init');
    return entry?.obj as T | undefined;
  }

  /** Nothing before its parts exist. */
  protected createdView<T extends BaseView>(id: Id): T | undefined {
    const view = this.getSubView<T>(id);
    return view?.isCreateComplete ? view : undefined;
  }

  showSubView(id: Id, params?: any): void {
    const entry = this.#all().get(id);
    if (!entry) return;
    const jump = history.take();
    if (entry.View.prototype instanceof BaseFull) history.move();
    const isStillHere = history.watch();
    // Tapped again while it loads, it opens once, as it was asked for last.
    entry.show = () => {
      entry.show = undefined;
      if (!isStillHere()) return;
      if (entry.obj) this.#refresh(id, entry, params, jump);
      else this.#open(id, entry, params, jump);
    };
    if (entry.resPack && !entry.obj) this.preloadRes(entry.resPack, () => entry.show?.());
    else entry.show();
  }

  /** Reaches the view only while it is shown and created; 0 is the root view. */
  updateView(id?: Id, ...args: [params?: any, ...rest: any[]]): void {
    const entry = id ? this.#all().get(id) : undefined;
    if (id && !entry) return console.log('BaseMediator:updateView', this.name, id, 'no init');
    const view = id ? entry!.obj : this.viewComponent;
    if (view?.stage && view.isCreateComplete) view.updateView(...args);
    else console.log('BaseMediator:updateView', this.name, id, 'no show');
  }

  hideSubView(idOrView: Id | BaseView, _action?: unknown, keepHistory = false, force = false): void {
    const entry = this.#entryOf(idOrView);
    if (!entry) return;
    entry.show = undefined;
    const view = entry.obj;
    if (!view?.stage) return;
    view.perClose();
    if (entry.keepAlive && !force) return;
    viewStack.setDirty();
    entry.obj = undefined;
    if (view === this.viewComponent) this.viewComponent = undefined;
    if (view.viewType() === 'BasePanel') PopUpManager.removePopUp(view);
    else {
      view.removeSelf();
      if (view.checkForGuide) notify(CN.GUIDE_VIEW_STACK_CHANGE);
      viewStack.arrange();
    }
    if (!keepHistory && entry.jumpCode) history.confirmSpliceIfTop(entry.jumpCode);
  }

  /** Steps back if the player is there, else the view only goes, and the way back leads there no more. */
  leaveSubView(idOrView: Id | BaseView): boolean {
    const { obj: view, jumpCode } = this.#entryOf(idOrView) ?? {};
    if (!view?.stage) return false;
    // What was opened above the main view goes with it.
    if (view === this.viewComponent) for (const id of this.#passingViews) if (id !== 1) this.hideSubView(id);
    if (jumpCode && jumpCode === history.current() && view.visible) {
      dropQuestions();
      return MainJumpConfig.jumpTo();
    }
    if (jumpCode) history.forget(jumpCode);
    this.hideSubView(view, undefined, true);
    return false;
  }

  hideAllSubView(keepHistory = true, force = false): void {
    for (const id of this.subViewIds) this.hideSubView(id, undefined, keepHistory, force);
  }

  addRootView(View: new () => BaseView<any>, action = 0, container?: Group, z?: number): void {
    const held = this.viewComponent;
    if (held?.stage) {
      this.hideAllSubView(false);
      held.visible = true;
    } else {
      viewStack.setDirty();
      const view = (this.viewComponent = new View());
      view.mediator = this;
      GameRootLayer.gameLayer.bindView(view, action, container ?? view.getParentView(), z);
      if (view.checkForGuide) notify(CN.GUIDE_VIEW_STACK_CHANGE);
      history.confirmPush();
    }
    this.onViewCreate();
  }

  removeFromParent(): void {
    if (!this.viewComponent?.stage) return;
    viewStack.setDirty();
    this.viewComponent.removeSelf();
    this.viewComponent = undefined;
    viewStack.arrange();
  }

  /** Loads what is missing behind the loading screen. */
  preloadRes(groups: string | readonly string[], done: () => void): void {
    const missing = [groups].flat().filter(name => !resources.isGroupLoaded(name));
    if (!missing.length) return done();
    this.log('加载资源', missing);
    notify(CN.SHOW_LOADING, { groupNames: missing, resDoneCB: done });
  }

  /** The same behind the closed door. */
  switchMenLoading(groups: string | readonly string[], done: () => void): void {
    const root = GameRootLayer.gameLayer;
    if (root.isMenShow()) return this.preloadRes(groups, done);
    const owner = 'BM_SWITCH_MEN_LOADING';
    root.switchMenLoading(
      true,
      () =>
        this.preloadRes(groups, () => {
          root.switchMenLoading(false, undefined, owner);
          done();
        }),
      owner,
    );
  }

  /** At once if the view is shown, else the next time it comes to the front. */
  setCBAfterSubViewShow(id: Id, run: () => void): void {
    if (this.#all().get(id)?.obj?.visible) run();
    else this.#afterShow.set(id, run);
  }

  #entryOf(idOrView: Id | BaseView): SubView | undefined {
    return typeof idOrView === 'object'
      ? [...this.#all().values()].find(({ obj }) => obj === idOrView)
      : this.#all().get(idOrView);
  }

  /** Its step of the way is left by closing it. */
  #pushStep(id: Id, entry: SubView, jump: string | undefined): string | undefined {
    return history.push(jump, {
      close: () => entry.jumpCode === jump && this.hideSubView(id, undefined, true),
      isClosed: () => !entry.obj,
      isCovered: () => Boolean(entry.obj?.isCreateComplete && !entry.obj.visible),
    });
  }

  #all(): Map<Id, SubView> {
    if (!this.#ready) {
      this.#ready = true;
      this.initSubView();
    }
    return this.#views;
  }

  #open(id: Id, entry: SubView, params: any, jump: string | undefined): void {
    const view = new entry.View();
    if (!view.perShow(params)) return;
    view.viewID = String(id);
    view.mediator = this;
    entry.obj = view;
    entry.jumpCode = this.#pushStep(id, entry, jump);
    viewStack.setDirty();
    view.setUpdateParamsAfterCreated(params, () => {
      this.#shown(id, entry);
      this.onViewCreate(id);
    });
    if (view.viewType() === 'BasePanel') {
      const { clickDarkClose, closeCB } = (params ?? {}) as PanelParams;
      PopUpManager.addPopUp({
        obj: view,
        effectType: view.popActionType(),
        clickDarkClose,
        closeCB,
        onDarkClick: () => {
          if (id === 1) this.hideAllSubView(false);
          else this.hideSubView(id);
          return true;
        },
      });
      return;
    }
    GameRootLayer.gameLayer.bindView(view, 0, view.getParentView(), entry.z);
    if (view.checkForGuide) notify(CN.GUIDE_VIEW_STACK_CHANGE);
  }

  #refresh(id: Id, entry: SubView, params: any, jump: string | undefined): void {
    const view = entry.obj!;
    const { closeCB } = (params ?? {}) as PanelParams;
    if (closeCB) PopUpManager.addCloseCB(view, closeCB);
    viewStack.setDirty();
    if (!view.stage) GameRootLayer.gameLayer.bindView(view, 0, view.getParentView(), entry.z);
    if (view.isCreateComplete) view.updateView(params, false);
    else view.setUpdateParamsAfterCreated(params);
    view.parent?.setIndex(view, -1);
    this.#shown(id, entry);
    if (view.checkForGuide) notify(CN.GUIDE_VIEW_STACK_CHANGE);
    entry.jumpCode = this.#pushStep(id, entry, jump) ?? entry.jumpCode;
  }

  #shown(id: Id, { obj: view }: SubView): void {
    if (!view?.stage || !view.parent) return;
    view.visible = true;
    // Another screen may have stood in for it, or have covered it before it was complete.
    if (view.parent === layers.tabLayer || view.parent === layers.mainLayer) viewStack.arrange();
    if (id === 1) this.viewComponent ??= view;
    const run = this.#afterShow.get(id);
    this.#afterShow.delete(id);
    run?.();
    this.onViewResume(id);
  }
}
