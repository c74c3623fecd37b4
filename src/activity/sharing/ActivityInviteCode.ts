/*
 * Shows the player's own invitation code for copying or sending to the chat, and redeems a code
 * typed in. The own code arrives after the panel is built and is kept in #myCode, which copying
 * and sending both need. Sending is held back by a pause, counted from a time in local storage.
 */
import { serverTime } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { EChatChannelType, EChatSendCheckType } from '../../data/enums/social.ts';
import { SWITCH } from '../../data/enums/SWITCH.ts';
import { Ev } from '../../engine/events.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { ActivityCommonPanel } from '../base/screens.ts';

const HERALD = 'hero_038_03';
/** Server seconds of the last time that the code went to the chat. */
const SENT = 'LAST_SEND_YAOQINGMA_DT';
/** Minutes between two of them, if the channel does not say. */
const PAUSE = 10;

type InvitationActivity = ActivityVO<[unused: unknown, unused: unknown, times: [number], level: number]>;

/** The player's own invitation code, and the place to enter somebody else's. */
export class ActivityInviteCode extends skinned(
  'ActivityInviteCodeSkin',
  ActivityCommonPanel<InvitationActivity>,
) {
  /**
   * Empty until the request answers, or when it brings no code; #copy and #send then do nothing.
   */
  #myCode = '';

  protected override childrenCreated(): void {
    this.heroModel.update({ model: HERALD, isStatic: true });
    this.btn_copy.onTap(() => this.#copy());
    this.btn_send.onTap(() => this.#send());
    this.btn_exchange.onTap(() => this.#useCode());
    // Shells can't write to the clipboard: the player marks the text in a field, which always holds the code.
    const { edt_myCode_mic: field, lb_myCode, btn_copy } = this;
    field.visible = Utils.DeviceUtils.IsNative;
    // Either the field or the label with its copy button is shown, not both.
    lb_myCode.visible = btn_copy.isPresent = !field.visible;
    field.on(Ev.FOCUS_OUT, () => (field.text = this.#myCode));
    void this.#showCode();
  }

  async #showCode(): Promise<void> {
    const info = await GameMVC.activityPy.events.GetInvitationCodeInfo(EActivityType.InvitationCode);
    this.#myCode = info?.invitationCode ?? '';
    this.lb_myCode.text = this.edt_myCode_mic.text = this.#myCode;
  }

  override draw({ content }: InvitationActivity): void {
    const [, , [times], level] = content;
    this.lb_text1.text = `*角色等级≤${level}级可使用该邀请码。`;
    this.lb_text2.text = `*该邀请码可使用${times}次，可分享给其他角色使用。`;
    this.lb_text3.text = '*邀请码每次被1名玩家使用后，可获得神秘奖励，以';
    this.lb_text4.text = ' 及增加福利回馈转盘次数（邮件发放）。';
  }

  #copy(): void {
    if (!this.#myCode) return;
    Utils.SDKMgr.copyToClipBoard(this.#myCode, result =>
      tell(result === 0 ? '复制成功' : '复制失败，请手动输入'),
    );
  }

  async #send(): Promise<void> {
    if (!this.#myCode) return;
    // A missing, unreadable or 0 setting falls back to 10 minutes.
    const pause = Number(Utils.SDKMgr.getPerformConfig(SWITCH.TimeEachSendYQM)) || PAUSE;
    // With no stored time this is 0, so the first send passes the check.
    const last = Number(Utils.LocalStorageUtil.getItem(SENT)) || 0;
    // Whole minutes count: after 599 seconds that is 9 and a pause of 10 still holds, after 600 it
    // is 10 and the code goes out.
    if (Math.floor((serverTime() - last) / 60) < pause)
      return tell(`邀请码${pause}分钟可发送一次，暂时无法发送`);
    const { SameServer } = EChatChannelType;
    // A failed send leaves before the time is stored, so the player may try again at once.
    if (!(await GameMVC.mainPy.SendMessage(SameServer, this.#myCode, 0, EChatSendCheckType.None))) return;
    tell('发送成功');
    Utils.LocalStorageUtil.setItem(SENT, String(serverTime()));
  }

  async #useCode(): Promise<void> {
    const invitationCode = this.edt_input.text;
    if (!invitationCode) return tell('请正确输入兑换码');
    // code is that of the activity, invitationCode the typed one. On failure the text stays in the
    // field and the panel stays open.
    if (!(await GameMVC.activityPy.events.UseInvitationCode({ code: this.code, invitationCode }))) return;
    this.edt_input.text = '';
    tell('兑换成功');
    this.hide();
  }
}
