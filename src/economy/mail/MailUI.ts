import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { constant } from '../../data/Config.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import type { MailVO } from './MailVO.ts';

const SHOWN = 30;

class MailItem extends skinned('CommonItemRenderMailSkin', ItemRenderer)<MailVO> {
  protected override childrenCreated(): void {
    super.childrenCreated();
    this.gp_bg.onTap(() => facade().showSubView('MailMediator', 'INFO', { uuid: this.data.uuid }));
    this.btn_get.onTap(() => void GameMVC.mailPy.readMail({ uuid: this.data.uuid }));
  }

  protected override dataChanged(): void {
    const { sent, title, daysLeft, attachments, isRead } = this.data;
    const text = this.data
      .getContentTextFlow()
      .map(run => run.text)
      .join('')
      .trim()
      .replaceAll('\n', ' ');
    const hasThings = attachments.length > 0;
    this.lb_info.text = title;
    this.lb_date.text = `${sent.month}月${sent.day}日`;
    this.lb_content.text = text.length > SHOWN ? `${text.slice(0, SHOWN)}...` : text;
    this.lb_left.text = `剩余${daysLeft}天`;
    this.img_head.source = `common_icon_youjian_00${isRead ? 2 : 1}_png`;
    this.img_flag.visible = hasThings && !isRead;
    this.btn_get.visible = hasThings && !isRead;
    this.lb_got.visible = hasThings && isRead;
    this.gp_bg.alpha = isRead ? 0.62 : 1;
  }
}

/** Unread ones first, then the latest, then those that hold something. */
const byUse = (a: MailVO, b: MailVO): number =>
  a.status - b.status ||
  b.sendTime - a.sendTime ||
  Number(b.attachments.length > 0) - Number(a.attachments.length > 0);

export class MailUI extends skinned('MailUISkin', BasePanel) {
  protected override childrenCreated(): void {
    this.btn_getAll.onTap(() => void GameMVC.mailPy.readMail());
    this.btn_delAll.onTap(() => void GameMVC.mailPy.delMail());
  }

  override updateView(): void {
    super.updateView();
    const mails = [...GameMVC.mailPy.mailList.values()].sort(byUse);
    const capacity = constant('maxMailNum') ?? 0;
    this.list_root.show(MailItem, mails);
    this.lb_empty.visible = !mails.length;
    this.btn_getAll.enabled = mails.some(({ isRead }) => !isRead);
    this.lb_capacity.text = `${mails.length}/${capacity}   邮箱可容纳${capacity}封邮件，请注意查收`;
  }
}
