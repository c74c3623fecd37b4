import { HorizontalLayout } from '../display/layout.ts';
import type { Label } from '../text/Label.ts';
import type { Image } from './Image.ts';
import { ItemRenderer } from './ItemRenderer.ts';
import { List } from './List.ts';

/** A text, or pictures for the chosen and the other tabs. */
export type Tab = string | { label?: string; up?: string; down?: string };

export class TabItem extends ItemRenderer<Tab> {
  declare labelDisplay?: Label;
  declare iconDisplay?: Image;

  protected override dataChanged(): void {
    const { label = '', up, down } = typeof this.data === 'string' ? { label: this.data } : this.data;
    if (this.labelDisplay) this.labelDisplay.text = label;
    if (this.iconDisplay) this.iconDisplay.source = this.selected ? (down ?? up) : up;
  }

  protected override selectionChanged(): void {
    super.selectionChanged();
    if (this.created && this.data !== undefined) this.dataChanged();
  }
}

/** Tabs; new items keep the chosen index. The handler of a tap may put the index back. */
export class TabBar extends List<Tab> {
  constructor() {
    super();
    this.itemRenderer = TabItem;
    this.virtual = false;
    this.layout = new HorizontalLayout({ gap: 8, verticalAlign: 'bottom' });
    this.selectedIndex = 0;
  }
}
