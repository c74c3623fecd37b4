import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { EMailType } from '../../data/enums/mail.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import type { MailVO } from './MailVO.ts';

const two = (value: number): string => String(value).padStart(2, '0');

/** One mail to read. A mail that holds nothing is read once it is closed; others when their things are taken. */
export class MailInfo extends skinned('MailInfoSkin', BasePanel)<{ uuid?: string }> {
  #mail: MailVO | undefined;

  protected override childrenCreated(): void {
    this.btn_confirm.onTap(() => this.hide());
    this.btn_get.onTap(async () => {
      await GameMVC.mailPy.readMail({ uuid: this.#mail!.uuid });
      if (this.stage) this.#showState();
    });
  }

  override updateView({ uuid }: { uuid?: string } = {}): void {
    super.updateView();
    const mail = uuid === undefined ? undefined : GameMVC.mailPy.mailList.get(uuid);
    if (!mail) return;
    this.#mail = mail;
    const { sent, daysLeft, title, key } = mail;
    const runs = mail.getContentTextFlow();
    if (Number(key) === EMailType.EMailTypeVipLevel)
      runs.push({ text: `\n        vip客服QQ: ${Utils.agentConfig.other?.vipQQ ?? ''}` });
    this.frame.title = title;
    this.lb_header.text = `系统管理员  ${two(sent.month)}月${two(sent.day)}日  剩余${daysLeft}天`;
    this.lb_content.textFlow = runs;
    showRewards(this.gp_things, mail.attachments);
    this.#showState();
  }

  override perClose(): void {
    const mail = this.#mail;
    if (mail && !mail.isRead && !mail.attachments.length) void GameMVC.mailPy.readMail({ uuid: mail.uuid });
  }

  #showState(): void {
    const { attachments, isRead } = this.#mail!;
    const hasThings = attachments.length > 0;
    this.scl_things.isPresent = hasThings;
    this.btn_get.visible = hasThings && !isRead;
    this.lb_got.visible = hasThings && isRead;
    this.btn_confirm.visible = !hasThings && !isRead;
  }
}
