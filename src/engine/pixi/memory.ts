import type { Renderer } from 'pixi.js';
import { clock } from '../clock.ts';

/** Milliseconds for which the card keeps what no screen shows any more: who comes back soon needs it again. */
const KEPT = 20_000;
/** And when it holds more bytes than this. What is on the screen is used in each frame, stills twice a second. */
const PLENTY = 130 * 2 ** 20;
const KEPT_THEN = 1200;

export const gcOptions = { gcMaxUnusedTime: KEPT, gcFrequency: KEPT / 2 };

function bytesOn({ texture }: Renderer): number {
  if (!('managedTextures' in texture)) return 0;
  // Those that have gone leave an empty place.
  const held = texture.managedTextures.filter(Boolean);
  return held.reduce((sum, { pixelWidth, pixelHeight }) => sum + pixelWidth * pixelHeight * 4, 0);
}

/** Phones have little memory: whoever opens one screen after the other would fill it within seconds. */
export function sparesMemory(renderer: Renderer): void {
  clock.setInterval(() => {
    if (bytesOn(renderer) < PLENTY) return;
    renderer.gc.maxUnusedTime = KEPT_THEN;
    renderer.gc.run();
    renderer.gc.maxUnusedTime = KEPT;
  }, 1000);
}
