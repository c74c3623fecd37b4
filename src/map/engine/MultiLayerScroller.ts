import { registerClass } from '../../engine/classes.ts';
import { Group } from '../../engine/display/Group.ts';
import { Image } from '../../engine/ui/Image.ts';

/** What a map is seen through: it lies before a backdrop that stands still. */
export class MultiLayerScroller extends Group {
  readonly #backdrop = new Image();

  constructor() {
    super();
    this.clip = this.bleeds = true;
    const middle = { horizontalCenter: 0, verticalCenter: 0 };
    this.add(Object.assign(this.#backdrop, middle, { bleeds: true }));
  }

  updateBg(name: string): void {
    this.#backdrop.source = `${name}_png`;
  }
}
registerClass('MultiLayerScroller', MultiLayerScroller);
