import { Tween } from '../../engine/tween.ts';
import { Image } from '../../engine/ui/Image.ts';
import { MapObj, RANK, type MapHost } from './MapObj.ts';
import { TILE } from './terrain.ts';

const BOB = { depth: 20, ms: 500 };

/** A hand that points at a tile, in front of everything. */
export class Pointer extends MapObj {
  readonly #hand = new Image('xinshou_img_shouzhi_png');

  constructor(map: MapHost) {
    super(map, RANK.POINTER);
    this.visible = this.touchChildren = false;
    Object.assign(this.#hand, { anchorX: 20, anchorY: 39, x: TILE.width / 2 });
    this.add(this.#hand);
  }

  switchVisible(isShown: boolean): void {
    this.visible = isShown;
    Tween.removeTweens(this.#hand);
    this.#hand.y = 0;
    if (!isShown) return;
    Tween.get(this.#hand, { loop: true }).to({ y: BOB.depth }, BOB.ms).to({ y: 0 }, BOB.ms);
  }
}
