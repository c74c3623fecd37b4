/*
 * Draws a mine's title, summary, bonus and output from the record passed in, with no buttons or
 * requests of its own.
 */
import { BasePanel } from '../../app/BaseFull.ts';
import { Config } from '../../data/Config.ts';
import type { ManorEntityInfo } from '../../data/vo/maps.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { bonusesOf, outputOf } from './MineSummary.ts';

/** A mine from afar. */
export class ManorDetailSimplePanel extends skinned('ManorDetailSimplePanelSkin', BasePanel)<{
  mine: ManorEntityInfo;
}> {
  override updateView({ mine }: Partial<{ mine: ManorEntityInfo }> = {}): void {
    super.updateView();
    // A call without a mine leaves the contents as they were.
    if (!mine) return;
    const [, , rich = 0] = bonusesOf(mine);
    // A mine without a configuration row gets an empty title instead of an error.
    this.cu_frame.title = Config.manor()[mine.id]?.name ?? '';
    this.summary.show(mine);
    this.lb_rich.text = mine.isSpecial ? `超级矿产量额外增加${rich}%` : '';
    showRewards(this.gp_rewards, outputOf(mine), 0.84);
  }
}
