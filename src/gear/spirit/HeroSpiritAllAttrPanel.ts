import { BasePanel } from '../../app/BaseFull.ts';
import { getAttrName, getAttrValue } from '../../data/attributes.ts';
import type { AttrPair } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';

/** What the pages add to one attribute. */
export class HeroSpiritAllAttrItem extends skinned('HeroSpiritAllAttrItemSkin', ItemRenderer)<AttrPair> {
  protected override dataChanged(): void {
    const [id, value] = this.data;
    this.lb_name.text = `${getAttrName(id)}加成：`;
    this.lb_value.text = getAttrValue(value);
  }
}

/** What all activated pages add. */
export class HeroSpiritAllAttrPanel extends skinned('HeroSpiritAllAttrPanelSkin', BasePanel)<{
  list?: readonly AttrPair[];
}> {
  override updateView({ list }: { list?: readonly AttrPair[] } = {}): void {
    super.updateView();
    if (list) this.list_attr.show(HeroSpiritAllAttrItem, list);
  }
}
