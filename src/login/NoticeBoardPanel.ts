import { BasePanel } from '../app/BaseFull.ts';
import { Utils } from '../app/Utils.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { parseMarkup } from '../engine/text/markup.ts';

/** A long text: the game's notice, unless another one is given. */
export class NoticeBoardPanel extends skinned('NoticeBoardPanelSkin', BasePanel) {
  constructor(private readonly given: { title?: string; content?: string; fixedcontent?: string } = {}) {
    super();
  }

  /** Markup; the two characters "\n" break a line. */
  update(text: string): void {
    this.lb_content.textFlow = parseMarkup(text.replaceAll('\\n', '\n') || '暂无公告');
  }

  protected override childrenCreated(): void {
    this.btn_ok.onTap(() => this.hide());
    const { title, content, fixedcontent } = this.given;
    if (title) this.lb_title.text = title;
    if (content !== undefined) this.update(content);
    else if (fixedcontent !== undefined) this.lb_content.text = fixedcontent;
    else void this.#fetch();
  }

  async #fetch(): Promise<void> {
    const reply = await Utils.Http.toGet({ action: 'game_notice', game_notice: 0 });
    if (this.stage) this.update((reply?.status && reply.notice) || '');
  }
}
