import { registerClass } from '../../engine/classes.ts';
import { Group } from '../../engine/display/Group.ts';
import { Ev } from '../../engine/events.ts';
import { Image } from '../../engine/ui/Image.ts';

/** What a map is seen through: it lies before a backdrop that stands still. */
export class MultiLayerScroller extends Group {
  readonly #backdrop = new Image();

  constructor() {
    super();
    this.clip = true;
    Object.assign(this.#backdrop, { horizontalCenter: 0, verticalCenter: 0, touchEnabled: false });
    this.add(this.#backdrop);
    this.#backdrop.on(Ev.LOADED, () => this.#fill());
    this.on(Ev.RESIZE, () => this.#fill());
  }

  updateBg(name: string): void {
    this.#backdrop.source = `${name}_png`;
  }

  #fill(): void {
    const { picture } = this.#backdrop;
    if (!picture) return;
    const scale = Math.max(this.width / picture.width, this.height / picture.height);
    this.#backdrop.scaleX = this.#backdrop.scaleY = scale;
  }
}
registerClass('MultiLayerScroller', MultiLayerScroller);
