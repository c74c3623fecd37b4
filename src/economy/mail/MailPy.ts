import { notify } from '../../app/AppFacade.ts';
import { BaseProxy } from '../../app/BaseProxy.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { EMailType } from '../../data/enums/mail.ts';
import { Held } from '../../data/vo/held.ts';
import type { mail } from '../../gen/messages.ts';
import { MailVO } from './MailVO.ts';

/** The player's mails. Reading one hands out what it holds; the server alone removes them. */
export class MailPy extends BaseProxy {
  static readonly N = 'MailProxy';
  readonly mailList = new Held(MailVO);

  constructor() {
    super(MailPy.N);
    NoticeManager.registerCB(NT.MAIL, () => this.checkMailNotice());
  }

  checkMailNotice(): boolean {
    return [...this.mailList.values()].some(({ isRead }) => !isRead);
  }

  /** The oldest unread letter of the service for guests of honour. */
  get96Mail(): MailVO | undefined {
    return [...this.mailList.values()]
      .filter(({ key, isRead }) => Number(key) === EMailType.EMailTypeVipMail && !isRead)
      .sort((a, b) => a.sendTime - b.sendTime)[0];
  }

  updateMailList(mails: readonly mail.MailInfo[] = [], isFull = false): void {
    this.mailList.merge(mails, isFull);
    this.#changed();
  }

  deleteMail(uuids: readonly string[] | undefined): void {
    for (const uuid of uuids ?? []) this.mailList.delete(uuid);
    this.#changed();
  }

  #changed(): void {
    NoticeManager.updateNotice(NT.MAIL);
    notify(CN.MAIL_UPDATE);
  }

  async getMailList(): Promise<void> {
    const reply = await ask('mail', 'GetMailList');
    if (reply) this.updateMailList(reply.mailList, true);
  }

  /** Without a mail: all of them. */
  async readMail({ uuid } = { uuid: '' }): Promise<void> {
    const reply = await ask('mail', 'ReadMail', { uuid });
    if (!reply) return;
    GameMVC.backpackPy.handleClientReward(reply.clientReward);
    this.updateMailList(reply.mailList);
  }

  /** Without a mail: whatever the server finds dispensable. */
  async delMail({ uuid } = { uuid: '' }): Promise<void> {
    const reply = await ask('mail', 'DelMail', { uuid });
    if (reply) this.deleteMail(reply.delList);
  }
}
