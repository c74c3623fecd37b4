import { layers } from '../app/layers.ts';
import { Utils } from '../app/Utils.ts';
import { Ev } from '../engine/events.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { Component } from '../engine/ui/Component.ts';

interface Finger {
  stageX: number;
  stageY: number;
}

/** A finger that moves less has tapped; squared points. */
const TAP = 50;

/** The way to the channel's customer service: it floats above every screen, and a finger moves it aside. */
class FloatingWindow extends skinned('FloatingWindowSkin', Component) {
  #drag: { x: number; y: number; fromX: number; fromY: number } | undefined;

  constructor() {
    super();
    this.createParts();
    this.on(Ev.TOUCH_BEGIN, ({ stageX, stageY }: Finger) => {
      this.#drag = { x: stageX, y: stageY, fromX: stageX, fromY: stageY };
      this.stage!.on(Ev.TOUCH_MOVE, this.#move, this);
    });
    for (const type of [Ev.TOUCH_END, Ev.TOUCH_RELEASE_OUTSIDE, Ev.TOUCH_CANCEL])
      this.on(type, () => this.#release(type === Ev.TOUCH_END));
  }

  #move({ stageX, stageY }: Finger): void {
    const drag = this.#drag!;
    this.x += stageX - drag.x;
    this.y += stageY - drag.y;
    Object.assign(drag, { x: stageX, y: stageY });
  }

  #release(isInside: boolean): void {
    const drag = this.#drag;
    if (!drag) return;
    this.#drag = undefined;
    this.stage!.off(Ev.TOUCH_MOVE, this.#move, this);
    if (isInside && (drag.x - drag.fromX) ** 2 + (drag.y - drag.fromY) ** 2 < TAP)
      Utils.SDKMgr.cmd({ type: 'PopKeFu' });
    this.x = this.x < this.stage!.width / 2 ? 0 : this.stage!.width - this.width;
  }
}

let shown: FloatingWindow | undefined;

export function showFloatingWindow(): void {
  shown ??= layers.loadLayer.add(Object.assign(new FloatingWindow(), { y: 200 }));
}
