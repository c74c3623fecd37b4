import type { DisplayObject } from '../display/DisplayObject.ts';
import { Group } from '../display/Group.ts';

/** Shows one of its children; the others stay in the tree, hidden. */
export class ViewStack extends Group {
  #selectedIndex = 0;

  get selectedIndex(): number {
    return this.#selectedIndex;
  }
  set selectedIndex(index: number) {
    this.#selectedIndex = index;
    this.#show();
  }

  get selectedChild(): DisplayObject | undefined {
    return this.childAt(this.#selectedIndex);
  }
  set selectedChild(child: DisplayObject) {
    this.selectedIndex = this.indexOf(child);
  }

  override add<T extends DisplayObject>(child: T, index?: number): T {
    super.add(child, index);
    this.#show();
    return child;
  }

  #show(): void {
    this.children.forEach((child, index) => (child.visible = index === this.#selectedIndex));
  }
}
