/*
 * A button for a building that can carry a notice mark on the corner of its name plate.
 */
import type { BaseView } from '../../app/BaseView.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Button } from '../../engine/ui/Button.ts';

const CORNER = { percentX: 0.9, percentY: -0.2 };

/** A building with its name on a plate. */
export class GuildEntry extends skinned('GuildEntrySkin', Button) {
  /**
   * The old listener for this notice goes first, so a repeated call replaces it and doesn't add
   * another.
   */
  showNotice(notice: number, view: BaseView): void {
    NoticeManager.removeNoticeListener(notice);
    NoticeManager.addNoticeListenerAtParent(notice, this.gp_plate, view, CORNER);
  }
}
registerClass('GuildEntry', GuildEntry);
