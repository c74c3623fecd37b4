import { BasePanel } from '../app/BaseFull.ts';
import type { SWchessPlayerVO } from '../data/vo/chess.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { showLineUp } from './icons.ts';

/** Another player of the game. */
export class ZzqPlayerInfo extends skinned('ZzqPlayerInfoSkin', BasePanel)<{ vo: SWchessPlayerVO }> {
  override updateView({ vo }: { vo?: SWchessPlayerVO } = {}): void {
    super.updateView();
    if (!vo) return;
    this.lb_name.text = vo.name;
    this.lb_id.text = `ID：${vo.uuid}`;
    this.blb_money.text = `x${vo.gold}`;
    this.cu_ph.updateData({ vo });
    showLineUp(this.gp_team, vo, 0.68);
  }
}
