import { BasePanel } from '../../app/BaseFull.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { wayItems } from '../../ui/items/detail.ts';

/** Where a currency or a thing comes from. */
export class CommonGetWaysView extends skinned('CommonGetWaysSkin', BasePanel) {
  /** As its callers know it: `type` is the thing's code, and `code` its kind. */
  override updateView({ type: code, code: entityType }: { type: number; code: number }): void {
    super.updateView();
    this.gp_ways.removeAll();
    for (const item of wayItems(code, entityType, () => this.hide())) this.gp_ways.add(item);
  }
}
registerClass('CommonGetWaysView', CommonGetWaysView);
