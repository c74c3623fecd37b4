/*
 * Lists total-level thresholds with the attribute that each one gives, and marks those already
 * reached. The panel pairs the rows with one and the same total, and the list items do the
 * comparing.
 */
import { BasePanel } from '../../app/BaseFull.ts';
import { getAttrName, getAttrValue } from '../../data/attributes.ts';
import { readCell } from '../../data/cells.ts';
import type { Threshold } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';

interface Params {
  title?: string;
  config?: readonly Threshold[] | Record<string, Threshold>;
  totalLevel?: number;
}

class LevelItem extends skinned('CommonLevelMasterListItemRenderSkin', ItemRenderer)<{
  row: Threshold;
  totalLevel: number;
}> {
  protected override dataChanged(): void {
    const { row, totalLevel } = this.data;
    // Just the first pair is shown; an empty list reads as id 0 and value 0.
    const [[id = 0, value = 0] = []] = readCell(row.attr);
    this.lb_level.text = `总等级${row.level}级`;
    this.lb_attr.text = `上阵英雄${getAttrName(id)}+${getAttrValue(value)}`;
    // The exact sum is enough: a total of 50 marks row 50 but not row 60.
    this.state = totalLevel >= row.level ? 'reached' : 'up';
  }
}

/** Levels that several features add up, and what each sum brings to the team. */
export class CommonLevelMasterPanel extends skinned('CommonLevelMasterPanelSkin', BasePanel)<Params> {
  override updateView({ title = '', config, totalLevel = 0 }: Params = {}): void {
    super.updateView();
    this.frame.title = title;
    // Without a config the list stays as it was.
    if (config)
      this.list_levels.show(
        LevelItem,
        Object.values(config).map(row => ({ row, totalLevel })),
      );
  }
}
