import type { Renderer } from 'pixi.js';
import { clock } from '../clock.ts';

/** Milliseconds for which the card keeps what no screen shows any more: who comes back soon needs it again. */
const KEPT = 20_000;
/** Beyond so many bytes, pictures that were seen longest ago leave at once. */
const PLENTY = 140 * 2 ** 20;
/** What is on the screen was used within this time: stills are painted anew twice a second. */
const SEEN = 1000;

export const gcOptions = { gcMaxUnusedTime: KEPT, gcFrequency: KEPT / 2 };

/** Phones have little memory: whoever opens one screen after the other would fill it within seconds. */
export function sparesMemory({ texture, gc }: Renderer): void {
  if (!('managedTextures' in texture)) return;
  clock.setInterval(() => {
    // Those that have gone leave an empty place.
    const held = texture.managedTextures.filter(Boolean);
    held.sort((one, other) => other._gcLastUsed - one._gcLastUsed);
    let bytes = 0;
    for (const source of held) {
      bytes += source.pixelWidth * source.pixelHeight * 4;
      if (bytes > PLENTY && source.autoGarbageCollect && gc.now - source._gcLastUsed > SEEN) source.unload();
    }
  }, SEEN);
}
