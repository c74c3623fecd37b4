import { BasePanel } from '../../app/BaseFull.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { wayItems } from '../../ui/items/detail.ts';

/** Where a currency or a thing comes from. */
export class CommonGetWaysView extends skinned('CommonGetWaysSkin', BasePanel) {
  /** As its callers know it: `type` is the thing's code, and `code` its kind. */
  constructor(private readonly params: { type: number; code: number }) {
    super();
  }

  protected override childrenCreated(): void {
    super.childrenCreated();
    this.frame.title = '获取途径';
    this.frame.onCloseCB = () => this.hide();
    const { type: code, code: entityType } = this.params;
    for (const item of wayItems(code, entityType, () => this.hide())) this.gp_ways.add(item);
  }
}
registerClass('CommonGetWaysView', CommonGetWaysView);
