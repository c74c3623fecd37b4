import type { Group } from '../../engine/display/Group.ts';
import { Tween } from '../../engine/tween.ts';
import { Image } from '../../engine/ui/Image.ts';

/** Where the player has tapped: a light on the ground, and a pin above everything. */
export class TapMark {
  readonly #flash = Object.assign(new Image('maoxian_img_zhishi_png'), { anchorX: 70, anchorY: 35 });
  readonly #pin = Object.assign(new Image('_guaji_m_json.maoxian_img_biaoji'), { anchorX: 18, anchorY: 38 });

  constructor() {
    for (const part of [this.#flash, this.#pin]) Object.assign(part, { alpha: 0, touchEnabled: false });
  }

  show({ x, y }: { x: number; y: number }, ground: Group, above: Group): void {
    ground.add(this.#flash);
    above.add(this.#pin);
    Tween.removeTweens(this.#pin);
    Object.assign(this.#pin, { x, y: y - 80, alpha: 0 });
    Tween.get(this.#pin).to({ alpha: 1, y }, 1000, 'elasticOut').set({ alpha: 0 });
    Tween.removeTweens(this.#flash);
    Object.assign(this.#flash, { x, y, scaleX: 0.1, scaleY: 0.1, alpha: 0 });
    Tween.get(this.#flash).to({ alpha: 1, scaleX: 1, scaleY: 1 }, 880, 'elasticOut').set({ alpha: 0 });
  }
}
