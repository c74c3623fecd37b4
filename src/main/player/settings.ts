import { performanceSettings } from '../../app/performanceSettings.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { ArmatureFactory } from '../../app/effects.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { SWITCH } from '../../data/enums/SWITCH.ts';
import { Ev } from '../../engine/events.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { pageParams } from '../../net/pageParams.ts';

const LONGEST = 100;

/** Sounds, and the ways to support, accounts and performance. */
export class SystemSettingPanel extends skinned('SysytemSettingSkin', BasePanel) {
  /** The channel records the screen. */
  static isRecording = false;

  protected override childrenCreated(): void {
    const { SoundManager, SDKMgr } = Utils;
    this.cb_effect.selected = SoundManager.enableEff;
    this.cb_music.selected = SoundManager.enableBG;
    this.cb_effect.on(Ev.CHANGE, () => (SoundManager.enableEff = this.cb_effect.selected));
    this.cb_music.on(Ev.CHANGE, () => (SoundManager.enableBG = this.cb_music.selected));
    this.btn_contact.onTap(() => PopUpManager.addPopUp({ obj: new ContactServices() }));
    this.btn_performance.onTap(() => PopUpManager.addPopUp({ obj: new SysytemPerformanceSettingPanel() }));
    this.btn_account.onTap(() => SDKMgr.goSwitchAccount());
    if (SDKMgr.getPerformConfig(SWITCH.HideKefuBtn)) this.btn_contact.removeSelf();
    if (SDKMgr.getPerformConfig(SWITCH.HideSwitchLoginBtn)) this.btn_account.removeSelf();
    if (SDKMgr.getPerformConfig(SWITCH.HideSwitchPerformanceBtn)) this.btn_performance.removeSelf();
  }
}

/** For slow and for fast devices. What is chosen holds from the panel's closing on. */
export class SysytemPerformanceSettingPanel extends skinned('SysytemPerformanceSettingSkin', BasePanel) {
  protected override childrenCreated(): void {
    (performanceSettings.isSmooth ? this.rb_high : this.rb_normal).selected = true;
    (ArmatureFactory.skipFrame ? this.rb_simple : this.rb_standard).selected = true;
  }

  override onDestroy(): void {
    if (!this.isCreateComplete) return;
    const [high, simple] = [this.rb_high.selected, this.rb_simple.selected];
    performanceSettings.choose(high, simple);
    this.log(high ? '高帧率' : '默认帧率', simple ? '简洁模型' : '标准模型');
  }
}

/** How to reach the people behind the game. */
export class ContactServices extends skinned('ContactServicesSkin', BasePanel) {
  protected override childrenCreated(): void {
    const other: Record<string, any> = Utils.agentConfig.other ?? {};
    // Anybody can make a link to the page: it adds only what the channel does not say.
    const given = (key: string, fallback = ''): string => String(other[key] || pageParams()[key] || fallback);
    this.lb_qqTitle.text = given('qqTitle', '官方QQ群:');
    this.lb_emailTitle.text = given('emailTitle', '客服邮箱:');
    this.lb_qq.text = given('qq');
    this.lb_email.text = given('email');
    this.gp_contact.visible = !other.dismissContact;
    this.btn_cancel.onTap(() => this.hide());
    this.btn_confirm.onTap(oneAtATime(() => this.#send()));
  }

  async #send(): Promise<void> {
    const content = this.edt_input.text;
    if (content.length > LONGEST) return tell('长度过长！');
    if (!content) return tell('内容不得为空！');
    const { playerPy, loginPy } = GameMVC;
    const reply: any = await Utils.Http.toGet({
      action: 'player_feedback',
      content,
      player_id: playerPy.playerInfoVO.playerId,
      username: loginPy.userVO.username,
      name: playerPy.playerInfoVO.name,
      server_id: loginPy.serverSelect?.s_id,
    });
    if (reply?.msg !== 'success') return tell('发送失败，请重试！');
    tell('发送成功');
    this.hide();
  }
}
