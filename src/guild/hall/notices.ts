/*
 * Two panels for changing the guild's notice, one with a text field and one with a fixed list.
 * Both hand the text to post, which checks the length and sends it, and both close only if it was
 * accepted for sending.
 */
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { GUILD_POST_INFO } from '../../data/display/tips.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { LONGEST_NOTICE } from '../texts.ts';

/** True if it is on its way. */
function post(notice: string): boolean {
  if (notice.length > LONGEST_NOTICE) tell(`公告最多${LONGEST_NOTICE}字`);
  else void GameMVC.guildPy.SetNotice(notice);
  // The same limit as above: a notice of exactly LONGEST_NOTICE characters still goes out. True
  // says nothing about the server's answer, which isn't awaited.
  return notice.length <= LONGEST_NOTICE;
}

/** The guild's notice, in the managers' own words. */
export class GuildModifyView extends skinned('GuildModifyViewSkin', BasePanel) {
  protected override childrenCreated(): void {
    this.ed_notice.text = GameMVC.guildPy.guildDetail?.notice ?? '';
    this.btn_cancel.onTap(() => this.hide());
    // A notice that is too long leaves the panel open, so the text can be shortened.
    this.btn_save.onTap(() => post(this.ed_notice.text) && this.hide());
  }
}

class GuildModifyChooseOne extends skinned('GuildModifyChooseOneSkin', ItemRenderer)<string> {
  protected override dataChanged(): void {
    this.lb_notice.text = this.data;
  }
}

/** The guild's notice, where channels don't want free texts. */
export class GuildModifyChooseView extends skinned('GuildModifyChooseViewSkin', BasePanel) {
  protected override childrenCreated(): void {
    this.list_notices.show(GuildModifyChooseOne, GUILD_POST_INFO);
    // One tap chooses and sends; there is no separate button to save.
    this.list_notices.onItemTap((notice: string) => post(notice) && this.hide());
  }
}
