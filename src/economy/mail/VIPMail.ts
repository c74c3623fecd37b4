import { tell } from '../../app/tell.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import type { MailVO } from './MailVO.ts';

/** Milliseconds for each line to appear. */
const LINE = 800;

/** A letter with the address of the service for guests of honour: it slides in and writes itself. */
export class VIPMail extends skinned('VIPMailSkin', BasePanel) {
  constructor(private readonly mail?: MailVO) {
    super();
  }

  protected override childrenCreated(): void {
    if (!this.mail) return this.hide();
    this.lb_content.textFlow = this.mail.getContentTextFlow();
    this.btn_confirm.onTap(() => this.hide());
    this.btn_copy.onTap(() => this.#copy());
    this.gp_buttons.visible = false;
    const { height } = this.gp_letter;
    Tween.get(this.gp_letter)
      .set({ verticalCenter: 640 + height })
      .wait(500)
      .to({ verticalCenter: 0 }, 500, 'cubicOut')
      .call(() => this.#write());
  }

  override onDestroy(): void {
    if (this.mail) void GameMVC.mailPy.readMail({ uuid: this.mail.uuid });
  }

  #write(): void {
    const { gp_text, lb_content, gp_buttons } = this;
    const lines = Math.max(1, Math.round(lb_content.height / (lb_content.size * 1.2)));
    Tween.get(gp_text)
      .to({ height: lb_content.height }, LINE * lines)
      .call(() => void (gp_buttons.visible = true));
  }

  #copy(): void {
    const [number] = /\d{8,}/.exec(this.mail!.content) ?? [];
    if (!number) return tell('获取QQ号失败');
    Utils.SDKMgr.copyToClipBoard(number, code => tell(code === 0 ? '复制成功' : '复制失败'));
  }
}
registerClass('VIPMail', VIPMail);
