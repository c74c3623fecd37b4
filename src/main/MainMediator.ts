import { notify } from '../app/AppFacade.ts';
import { BaseMediator } from '../app/BaseMediator.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { history } from '../app/history.ts';
import { MainJumpConfig, ModuleStyle } from '../app/MainJumpConfig.ts';
import { NoticeManager } from '../app/NoticeManager.ts';
import { Utils } from '../app/Utils.ts';
import { viewStack } from '../app/viewStack.ts';
import { MovieClipTools } from '../app/effects.ts';
import { SWITCH } from '../data/enums/SWITCH.ts';
import { clock, guard } from '../engine/clock.ts';
import { stage } from '../engine/display/Stage.ts';
import { resources } from '../engine/resources.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { Tween } from '../engine/tween.ts';
import type { Button } from '../engine/ui/Button.ts';
import { Component } from '../engine/ui/Component.ts';
import { GameMgr } from '../net/GameMgr.ts';
import type { ButtonEntry } from './buttons/entry.ts';
import { MainBtnConfig } from './MainBtnConfig.ts';
import { MainUI } from './MainUI.ts';

const REFRESH = 5000;
const HEARTBEAT = 15_000;
const RESTART_AFTER = 11_000;
const PULSE = 600;
const BANNER_EVERY = 7000;
const BANNER_RUNS = 6500;
const SOUNDS_AFTER = 20_000;

type ButtonGroup = (typeof MainBtnConfig.groups)[number];

const banners = MainBtnConfig.groups.find(({ part }) => part === 'gp_bottom_banner')!;

/** Halls and offers stand in one row above the castle. */
const ROOM = 5;

/** A button of the tables, with room for a countdown. */
class MainBtn extends skinned('MainBtnSkin', Component) {
  constructor(
    readonly entry: ButtonEntry,
    size: { readonly width: number; readonly height: number },
  ) {
    super();
    this.createParts();
    Object.assign(this, size);
    Object.assign(this.btn, size);
    const skin = entry.skin ?? (entry.name && 'IconTextButtonSkin');
    if (skin) this.btn.skinName = skin;
    if (entry.name) this.btn.label = entry.name;
    this.btn.icon = resources.has(entry.img) ? entry.img : '';
    this.btn.onTap(entry.clickFunc);
    this.gp_bottom.visible = Boolean(entry.updateFunc);
    if (entry.effect) this.#shine(entry.effect);
  }

  refresh(): void {
    guard(() => this.entry.updateFunc?.(this));
  }

  #shine(effectName: string): void {
    const { width, height } = this.btn;
    const place = { x: width / 2, y: height / 2, scaleX: 0.95, scaleY: 0.95 };
    MovieClipTools.play({ effectName, parent: this.btn, loop: true, ...place }).catch(() => {});
  }
}

function isShown({ isOpenCheck, unlockModule }: ButtonEntry): boolean {
  if (!isOpenCheck) return true;
  if (!isOpenCheck()) return false;
  return !unlockModule || Utils.UnlockMgr.isUnlocked(unlockModule);
}

/** Keeps the main screen right: which buttons show, which tab is lit, what the banner tells. */
export class MainMediator extends BaseMediator {
  static readonly N = 'MainMediator';
  static readonly SV = { MAIN: 1 } as const;
  static readonly VIEWS = {
    MAIN: { View: MainUI, keepAlive: true },
  };

  curModuleName = 'GUAJI';
  readonly #buttons = new Map<string, MainBtn>();
  /** Offers come in pages: where this one and the next begin, and what isn't shown. */
  #firstOffer = 0;
  #nextOffer = 0;
  #otherOffers: ButtonEntry[] = [];
  /** Counts the refreshes; what is open just now takes turns. */
  #turn = 0;
  /** The city shows all groups, the map few; other screens keep what the last of these had. */
  #inCity = false;
  #style = 0;
  #tab = '';
  #refresher: number | undefined;
  #banner: number | undefined;
  #update: number | undefined;

  protected override readonly closesOnJumps = false;
  override readonly interests = {
    [CN.LOGIN_FINAL_DONE]: () =>
      void clock.setTimeout(() => Utils.SoundManager.preloadEffect(), SOUNDS_AFTER),
    [CN.CHANGE_STYLE]: (mask: number) => {
      this.#style = mask;
      this.#switchViewGroup(history.lastEvent);
    },
    [CN.PLAYER_INFO_UPDATE]: () => this.mainUI?.updatePlayerInfo(),
    [CN.MONEY_UPDATE]: () => this.mainUI?.updatePlayerInfo(),
    [CN.PLAYER_LEVEL_UP]: () => this.#levelUp(),
    [CN.PLAYER_VIP_LEVEL_UP]: () => {
      this.mainUI?.updatePlayerInfo();
      this.updateBtn();
    },
    [CN.ACTIVITY_LIST_UPDATED]: () => this.#updateSoon(),
    [CN.MAIN_UPDATE_BTN]: () => this.#updateSoon(),
    [CN.GUIDE_VIEW_STACK_CHANGE]: () => this.#placeBanner(),
    [CN.GAME_HEARTBEAT]: () => {
      this.updateBtn();
      if (GameMVC.loginPy.userVO.checkAddictive(HEARTBEAT)) clock.setTimeout(GameMgr.restart, RESTART_AFTER);
    },
    [CN.GENERAL_PASS_DAY]: () => this.#passDay(),
    [CN.FIGHT_ON_FIGHT_VISIBLE_SWITCH]: () => {
      clock.clearTimeout(this.#banner);
      this.#banner = undefined;
      clock.setTimeout(() => this.handleBanner(), 500);
    },
    [CN.MAIN_FORCE_UPDATE_BANNER]: () => this.handleBanner(),
    [CN.MAIN_DEBUG_INFO_UPDATE]: ({ serverTime }: { serverTime?: boolean }) => {
      if (serverTime !== undefined) this.mainUI?.switchServerTime(serverTime);
    },
    [CN.GUAJI_UPDATE_RES_NOTICE]: (full: boolean) => this.mainUI?.updateGuajiNotice(full),
    [CN.MAIN_CHANGE_BTN]: (key: string) => this.#light(key),
  };

  constructor() {
    super(MainMediator.N);
    MainJumpConfig.register({
      MAIN: { moduleStyle: ModuleStyle.MAIN, clickFunc: () => this.showSubView(MainMediator.SV.MAIN) },
    });
  }

  get mainUI(): MainUI | undefined {
    return this.createdView(MainMediator.SV.MAIN);
  }

  protected override onViewCreate(): void {
    const mainUI = this.mainUI!;
    const isRenamed = Utils.SDKMgr.getPerformConfig(SWITCH.HideAllFenXiangWord);
    for (const { entries } of MainBtnConfig.groups)
      for (const entry of entries as ButtonEntry[])
        if (isRenamed && entry.name === '分享') entry.name = '邀请';
    // The first screen was opened before the main screen was complete.
    this.#switchViewGroup(this.curModuleName);
    this.#light(this.#tab);
    clock.clearInterval(this.#refresher);
    this.#refresher = clock.setInterval(() => {
      // Never under a finger: it would tap the next one, or none.
      if (!stage.isTouched) this.#turn++;
      this.#fill(banners, this.#dueIn(banners));
      this.#refreshButtons();
    }, REFRESH);
    mainUI.btn_more.onTap(() => {
      this.#firstOffer = this.#nextOffer;
      this.updateBtn();
    });
    mainUI.getBtnByModule('ALL').forEach((button, index) => {
      button.onTap(() => MainJumpConfig.jumpTo(MainBtnConfig.tabs[index]));
    });
    if (!Utils.agentConfig.OffLineTest) return void GameMVC.playerPy.GetPlayerInfo();
    GameMVC.playerPy.makeFadePlayerInfo();
    notify(CN.PLAYER_INFO_UPDATE);
  }

  /** Puts every button that is due into its group, in the order of its table. */
  updateBtn(): void {
    const { mainUI } = this;
    if (!mainUI) return;
    const due = new Map(MainBtnConfig.groups.map(group => [group, this.#dueIn(group)]));
    const inRow = this.#pageOf([...due].flatMap(([group, entries]) => (group.inRow ? entries : [])));
    for (const [group, entries] of due)
      this.#fill(group, group.inRow ? entries.filter(entry => inRow.includes(entry)) : entries);
    mainUI.btn_more.isPresent = this.#otherOffers.length > 0;
    this.#refreshButtons();
  }

  /** At the login the states of all activities come at once. */
  #updateSoon(): void {
    clock.clearTimeout(this.#update);
    this.#update = clock.setTimeout(() => this.updateBtn());
  }

  #dueIn({ entries, city }: ButtonGroup): ButtonEntry[] {
    return (entries as ButtonEntry[]).filter(entry => (!city || this.#inCity) && isShown(entry));
  }

  #fill({ part, entries, size }: ButtonGroup, due: ButtonEntry[]): void {
    const mainUI = this.mainUI!;
    const group = mainUI[part];
    // Over the city one after the other: together they would cover the signs of its buildings.
    const takesTurns = part === banners.part && this.#inCity;
    const shown = takesTurns ? due.slice(this.#turn % due.length).slice(0, 1) : due;
    for (const { img } of entries as ButtonEntry[]) {
      const built = this.#buttons.get(img);
      if (built?.parent === group && !shown.some(entry => entry.img === img))
        Utils.CacheMgr.setCacheComponent(img, built);
    }
    for (const [index, entry] of shown.entries()) {
      const built = this.#buttons.get(entry.img);
      if (!built) {
        this.#build(entry, size, index);
        continue;
      }
      if (built.parent !== group) Utils.CacheMgr.getCacheComponent(entry.img, group);
      group.setIndex(built, index);
    }
    // Whether it is seen is up to the screen's style.
    group.includeInLayout = shown.length > 0;
    if (part === 'gp_bottom_left') mainUI.img_companions.visible = shown.length > 0;
  }

  /** As many as there is room for, and then a button for the next ones. */
  #pageOf(due: ButtonEntry[]): ButtonEntry[] {
    const count = due.length > ROOM ? ROOM - 1 : due.length;
    const first = Math.min(this.#firstOffer, due.length - count);
    const end = first + count;
    this.#nextOffer = end < due.length ? end : 0;
    this.#otherOffers = [...due.slice(0, first), ...due.slice(end)];
    return due.slice(first, end);
  }

  /** One broadcast after the other runs across the screen, except over a battle. */
  handleBanner(): void {
    if (this.#banner) return;
    const { MsgUtils } = Utils;
    const messages = GameMVC.mainPy.broadcastChatList;
    const isLed = Utils.isNeedGuide && GameMVC.guidePy.curTodoStep.some(({ isForce }) => isForce);
    const isBusy = isLed || ['FIGHT', 'ZZQ'].includes(history.current() ?? '');
    if (!messages.length || isBusy) return void MsgUtils.switchBannerBg(false);
    void MsgUtils.switchBannerBg(true).then(() => {
      const message = this.#banner ? undefined : messages.shift();
      if (!message) return;
      this.#banner = clock.setTimeout(() => {
        this.#banner = undefined;
        this.handleBanner();
      }, BANNER_EVERY);
      MsgUtils.addBannerMsg(message, BANNER_RUNS);
    });
  }

  /** Broadcasts run on while the player goes from screen to screen. */
  #placeBanner(): void {
    const isCovered = viewStack.current().mainLayer.length > 1;
    Utils.MsgUtils.placeBanner(!isCovered && this.mainUI?.gp_head.visible === true);
  }

  #build(entry: ButtonEntry, size: { readonly width: number; readonly height: number }, index: number): void {
    const mainUI = this.mainUI!;
    const { part } = MainBtnConfig.groups.find(({ entries }) => (entries as ButtonEntry[]).includes(entry))!;
    const button = new MainBtn(entry, size);
    this.#buttons.set(entry.img, button);
    mainUI[part].add(button, index);
    const notice = entry.noticeType?.();
    // It stays while the button is parked.
    const place = { percentX: 1 - 26 / size.width, percentY: 0, noCleanAfterRemove: true };
    if (notice) NoticeManager.addNoticeListener(notice, button.btn, mainUI, place);
  }

  #refreshButtons(): void {
    for (const button of this.#buttons.values()) button.refresh();
    const { btn_more } = this.mainUI!;
    const isCalling = this.#otherOffers.some(({ noticeType }) =>
      NoticeManager.isNoticeShow(noticeType?.() ?? 0),
    );
    NoticeManager.redp(btn_more.childAt(0), isCalling, { x: 50, y: 0 });
  }

  #switchViewGroup(key: string): void {
    this.curModuleName = key || 'GUAJI';
    this.#firstOffer = 0;
    if (this.curModuleName === 'CITY') this.#inCity = true;
    else if (this.curModuleName === 'GUAJI') this.#inCity = false;
    const { mainUI } = this;
    if (!mainUI) return;
    mainUI.curGuideAvailable = false;
    mainUI.changeStyle(this.#style, !this.#inCity);
    this.#placeBanner();
    this.updateBtn();
    mainUI.vs_top_left.selectedIndex = this.#inCity ? 0 : 1;
    if (key === 'CITY') notify(CN.SWITCH_TO_CITY);
  }

  #light(key: string): void {
    this.#tab = key;
    const { mainUI } = this;
    if (key === 'CITY') Utils.SoundManager.playDelayBg('bgm_zhucheng_mp3');
    if (key === 'GUAJI') Utils.SoundManager.playDelayBg(GameMVC.guajiPy.curLayerTheme?.bgm);
    if (!mainUI) return;
    // Full mines call from everywhere but the map.
    GameMVC.guajiPy.mines.updateNotice();
    for (const button of mainUI.getBtnByModule('ALL')) {
      Tween.removeTweens(button);
      Object.assign(button, { scaleX: 1, scaleY: 1, touchEnabled: true, state: '' });
    }
    const button = mainUI.getBtnByModule(key);
    if (button) this.#pulse(button);
  }

  #pulse(button: Button): void {
    Object.assign(button, { touchEnabled: false, state: 'current' });
    if (Utils.SDKMgr.getPerformConfig(SWITCH.EffectYange)) return;
    Tween.get(button, { loop: true }).to({ alpha: 0.85 }, PULSE).to({ alpha: 1 }, PULSE);
  }

  #levelUp(): void {
    const refresh = () => this.mainUI?.updatePlayerInfo();
    const { level } = GameMVC.playerPy.playerInfoVO;
    if (Utils.SDKMgr.isCloseIAPByAgent) Utils.SDKMgr.cmd({ type: 'CheckRecharge', level }, refresh);
    else refresh();
    Utils.SDKMgr.enterFlow('PlayerLevelUp');
    this.updateBtn();
  }

  #passDay(): void {
    void GameMVC.loginPy.getIsTodayHoliday(true);
    void GameMgr.GetServerInfo();
    if (!GameMVC.activityPy.platform.hasGifts) return;
    for (const key of ['msgTime', 'huangzuan', 'QQVip']) Utils.LocalStorageUtil.setItem(key, '0');
  }
}
