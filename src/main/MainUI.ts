import { facade, showing } from '../app/AppFacade.ts';
import { BaseFull } from '../app/BaseFull.ts';
import { serverTime, wallClock } from '../data/calendar.ts';
import { MovieClipTools } from '../app/effects.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { GameRootLayer } from '../app/GameRootLayer.ts';
import { history } from '../app/history.ts';
import { layers } from '../app/layers.ts';
import { MainJumpConfig } from '../app/MainJumpConfig.ts';
import { NoticeManager } from '../app/NoticeManager.ts';
import { NT } from '../app/NT.ts';
import { tell } from '../app/tell.ts';
import { POP_ACTION_SPEED, UIActionManager } from '../app/UIActionManager.ts';
import { Utils } from '../app/Utils.ts';
import { Config, constant } from '../data/Config.ts';
import { BTN_ICON_NOTICE_POS } from '../data/display/screens.ts';
import { EActivityType } from '../data/enums/EActivityType.ts';
import { EPropertyType } from '../data/enums/economy.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import { SWITCH } from '../data/enums/SWITCH.ts';
import type { DisplayObject } from '../engine/display/DisplayObject.ts';
import type { Group } from '../engine/display/Group.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { Tween } from '../engine/tween.ts';
import type { Button } from '../engine/ui/Button.ts';
import { Image } from '../engine/ui/Image.ts';
import { pageParams } from '../net/pageParams.ts';
import { fillDebugPanel } from './debug/DebugPanel.ts';
import { vipBadge } from './player/badge.ts';
import { SystemSettingPanel } from './player/settings.ts';

const ALL = 65535;
const SIDES = 16;
const SAME_SERVER = 5;
const FROM = { left: 3, right: 4, above: 5 } as const;
const tabs = { CITY: 1, HERO: 2, GUAJI: 3, BACKPACK: 4, GUILD: 5 } as const;

/** The frame of the game: who the player is, what they have, and the ways to everything. */
export class MainUI extends skinned('MainUISkin', BaseFull) {
  override guideEffectWait = true;
  /** The scenes lie below: the frame takes only touches on its own parts. */
  override touchEnabled = false;
  curUIStyle = ALL;
  readonly resFullImg = new Image('_main_m_json.maoxian_icon_man');
  #vip = '';
  #lastRecordTime = 0;

  override getParentView(): Group {
    return layers.mainLayer;
  }

  protected override childrenCreated(): void {
    const { SDKMgr } = Utils;
    this.#placeTools();
    this.#wire();
    this.#offerChannelButtons();
    this.#animateJourney();
    this.validateNow();
    this.#addNotice();
    this.repeat(1000, () => this.#writeTime());
    this.delay(POP_ACTION_SPEED, () => GameRootLayer.gameLayer.onEnterMain());
    SDKMgr.cmd({ type: 'CheckRecharge', level: GameMVC.playerPy.playerInfoVO.level }, () =>
      this.updatePlayerInfo(),
    );
  }

  override onDestroy(): void {
    for (const part of [this.gp_plug, this.btn_plug, this.lb_serTime, this.btn_record]) part.removeSelf();
  }

  /** Shows and hides the parts whose bits changed; what appears slides in. */
  changeStyle(mask: number, onMap: boolean): void {
    this.curUIStyle = mask;
    const has = (bit: number) => (mask & bit) !== 0;
    this.#show(this.gp_head, has(1), FROM.above);
    this.gp_bottom.visible = has(2);
    this.#show(this.gp_offers, has(8), FROM.right);
    for (const part of [this.vs_top_left, this.gp_companions]) this.#show(part, has(SIDES), FROM.left);
    this.#show(this.gp_bottom_right, has(SIDES) && has(32), FROM.right);
    this.#placeBanner(onMap);
    this.#show(this.gp_bottom_banner, has(64), FROM.right);
    if (has(8)) this.updateNotice();
    this.delay(POP_ACTION_SPEED, () => this.setGuideAvailable());
  }

  /** Only the buttons at the sides: what the tutorial points at stays. */
  hideSideButtons(hidden: boolean): void {
    this.vs_top_left.visible = !hidden && (this.curUIStyle & SIDES) !== 0;
  }

  updatePlayerInfo(): void {
    const player = GameMVC.playerPy.playerInfoVO;
    if (!player.playerId && !Utils.agentConfig.OffLineTest) return;
    const { vipLevel } = player.playerVip;
    this.btn_vip.label = String(vipLevel);
    this.#wearBadge(vipLevel);
    this.lb_name.text = player.name;
    this.blb_level.text = String(player.level);
    this.blb_fightCap.text = String(player.fightCap);
    this.cu_ph.updateData({ vo: player, ignoreLevel: true, effect: true });
    const needed = Config.playerLevelUpgrade()[player.level]?.exp ?? 0;
    if (player.exp < needed) Object.assign(this.pb_exp, { maximum: needed, value: player.exp });
    else if (player.level >= (constant('maxLevel') ?? Infinity))
      Object.assign(this.pb_exp, { maximum: 100, value: 100 });
    const { EPropertyTypeGold, EPropertyTypeDiamond } = EPropertyType;
    this.cu_resBar.updateBar({
      costs: [EPropertyTypeGold, EPropertyTypeDiamond],
      width: 158,
      gap: 10,
      needAdd: true,
    });
  }

  /** The exploration has filled its stores; on the map itself that can be seen. */
  updateGuajiNotice(full: boolean): void {
    this.resFullImg.visible = full && history.current() !== 'GUAJI';
  }

  getBtnByModule(key: 'ALL'): Button[];
  getBtnByModule(key: string): Button | undefined;
  getBtnByModule(key: string): Button | Button[] | undefined {
    const buttons = this.gp_bottom.children.slice(1, 6) as Button[];
    return key === 'ALL' ? buttons : buttons[(tabs[key as keyof typeof tabs] ?? 0) - 1];
  }

  /** The server's clock on the screen, for developers. */
  switchServerTime(show: boolean): void {
    this.lb_serTime.visible = show;
    this.#writeTime();
  }

  changePlugFloatView(show: boolean): void {
    this.gp_plug.visible = show;
    if (show) fillDebugPanel(this.gp_inputs, { close: () => this.changePlugFloatView(false) });
    else this.gp_inputs.removeAll();
  }

  /** The channel records the screen on its side, and tells how it ended. */
  record(): void {
    const now = serverTime();
    if (now - this.#lastRecordTime < 1) return;
    this.#lastRecordTime = now;
    const begins = !SystemSettingPanel.isRecording;
    SystemSettingPanel.isRecording = begins;
    this.btn_record.label = begins ? '录制中' : '录制';
    Utils.SDKMgr.cmd({ type: 'VideoRecord', recordType: begins ? 'begin' : 'end' }, answer => {
      SystemSettingPanel.isRecording = false;
      this.btn_record.label = '录制';
      tell(String(answer || '录屏失败'));
    });
  }

  #writeTime(): void {
    if (!this.lb_serTime.visible) return;
    const time = new Date(wallClock() * 1000);
    const two = (value: number) => String(value).padStart(2, '0');
    const clock = [time.getUTCHours(), time.getUTCMinutes(), time.getUTCSeconds()].map(two).join(':');
    const day = [time.getUTCFullYear(), time.getUTCMonth() + 1, time.getUTCDate()].join('/');
    this.lb_serTime.text = `${day} ${clock}\n星期${time.getUTCDay() || 7}`;
  }

  #show(part: DisplayObject, on: boolean, from: number): void {
    const was = part.visible;
    part.visible = on;
    if (on && !was) UIActionManager.playUIAction(part, from);
    else if (!on) Tween.removeTweens(part);
  }

  #placeBanner(onMap: boolean): void {
    const banner = this.gp_bottom_banner;
    banner.bottom = onMap ? undefined : 270;
    banner.top = onMap ? (Utils.SDKMgr.getPerformConfig(SWITCH.EffectYange) ? 280 : 400) : undefined;
  }

  /** Tools for developers and recorders lie above every screen. */
  #placeTools(): void {
    layers.popMsgLayer.add(this.gp_plug);
    for (const part of [this.btn_plug, this.lb_serTime, this.btn_record]) layers.loadLayer.add(part);
    const debug = Utils.DebugUtils.isDebug && !pageParams().banshu;
    this.btn_plug.visible = debug;
    this.btn_plug.onTap(() => this.changePlugFloatView(!this.gp_plug.visible));
    this.btn_record.visible = Boolean(Utils.agentConfig.isChecking?.needRecord);
    this.btn_record.onTap(() => this.record());
  }

  #wire(): void {
    const chat = () => {
      if (!Utils.UnlockMgr.checkPass(MODULE.Chat).allow) return;
      facade().showSubView('ChatMediator', 'CHAT', { NextChannelType: SAME_SERVER });
    };
    const taps: [DisplayObject, () => void][] = [
      [this.btn_vip, () => MainJumpConfig.jumpTo(MODULE.VIP)],
      [this.gp_avatar, showing('PlayerMediator', 'MAIN')],
      [this.bnt_mail, showing('MailMediator', 'MAIN')],
      [this.btn_achieve, showing('TaskMediator', 'SECOND_ACHIEVEMENT')],
      [this.btn_chat, chat],
      [this.btn_chat2, chat],
      [this.btn_haoyou, showing('FriendMediator', 'MAIN')],
      [this.btn_paihangbang, () => MainJumpConfig.jumpTo(MODULE.Ranking)],
      [this.btn_strong, showing('StrongMediator', 'MAIN')],
      [this.btn_task, showing('TaskMediator', 'MAIN')],
    ];
    for (const [part, act] of taps) part.onTap(act);
  }

  #offerChannelButtons(): void {
    const { SDKMgr, UnlockMgr } = Utils;
    const offer = (button: Button, on: unknown, act: () => void) => {
      button.isPresent = Boolean(on);
      button.onTap(act);
    };
    const follow = () => GameMVC.activityMed.showViewByCode(EActivityType.GuanZhuGongZhongHao);
    const name = SDKMgr.getPerformConfig(SWITCH.GZGZH_ENTRANCE_NAME);
    for (const button of [this.btn_gzgzh, this.btn_gzgzh2]) {
      offer(button, SDKMgr.getPerformConfig(SWITCH.GZGZH_FULL_PIC), follow);
      if (name) button.label = String(name);
    }
    offer(this.btn_multi_guaji, SDKMgr.getPerformConfig(SWITCH.SWITCH_MULTI_GUAJI), () => {
      if (UnlockMgr.checkPass(MODULE.RiskMulti).allow) facade().showSubView('GuajiMediator', 'MULTI');
    });
    const silent = SDKMgr.getPerformConfig(SWITCH.PHP);
    for (const button of [this.btn_chat, this.btn_chat2]) button.isPresent = !silent;
  }

  #animateJourney(): void {
    if (Utils.SDKMgr.getPerformConfig(SWITCH.EffectYange)) {
      this.getBtnByModule('GUAJI')!.icon = '_main_m_json.common_icon_zhutubiao_maoxian2';
      return;
    }
    Utils.DragonBoneTools.create('common_patachuansongmen', portal => {
      Object.assign(portal, {
        x: this.gp_bottom.width / 2,
        y: 66,
      });
      this.gp_bottom.add(portal);
      portal.animation.play(undefined, 0);
    });
  }

  #addNotice(): void {
    const journey = this.getBtnByModule('GUAJI')!;
    Object.assign(this.resFullImg, {
      x: journey.x + journey.width - 34,
      y: 8,
      visible: false,
      touchEnabled: false,
    });
    this.gp_bottom.add(this.resFullImg);
    const dots: [number, Button][] = [
      [NT.FRIEND, this.btn_haoyou],
      [NT.TASK_ENTRANCE, this.btn_task],
      [NT.MAIL, this.bnt_mail],
      [NT.SECOND_ACHIEVEMENT, this.btn_achieve],
      [NT.CHAT_MAIN, this.btn_chat],
      [NT.CHAT_MAIN2, this.btn_chat2],
      [NT.GUAJI_MULTI, this.btn_multi_guaji],
      [NT.GUAJI_GZGZH, this.btn_gzgzh],
      [NT.GUAJI_GZGZH2, this.btn_gzgzh2],
    ];
    for (const [id, button] of dots)
      NoticeManager.addNoticeListenerAtParent(id, button, this, BTN_ICON_NOTICE_POS);
    NoticeManager.addNoticeListener(NT.GOLDHAND, this.cu_resBar.gp_root, this, {
      percentX: 0.43,
      percentY: -0.06,
    });
    NoticeManager.addNoticeListener(NT.VIP_ENTRANCE, this.btn_vip, this, { percentX: 0.86, percentY: -0.2 });
  }

  #wearBadge(level: number): void {
    const name = vipBadge(level);
    if (name === this.#vip) return;
    this.#vip = name;
    this.gp_effect.removeAll();
    if (!name) return;
    MovieClipTools.play({ effectName: name, parent: this.gp_effect, loop: true }).catch(() => {});
  }
}
