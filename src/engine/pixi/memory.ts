import type { Renderer, TextureSource } from 'pixi.js';
import { clock } from '../clock.ts';

/** Phones have little memory. Beyond so many bytes, what was seen longest ago leaves the graphics card. */
const PLENTY = 130 * 2 ** 20;
/** What is on the screen was used within this time: stills are painted anew twice a second. */
const SEEN = 1000;

const bytesOf = ({ pixelWidth, pixelHeight }: TextureSource): number => pixelWidth * pixelHeight * 4;

/** For another picture. */
export function makeRoom({ texture, gc }: Renderer, next?: TextureSource): void {
  if (!('managedTextures' in texture)) return;
  // Those that have gone leave an empty place.
  const held = texture.managedTextures.filter(source => source && source !== next);
  held.sort((one, other) => other._gcLastUsed - one._gcLastUsed);
  let bytes = next ? bytesOf(next) : 0;
  for (const source of held) {
    bytes += bytesOf(source);
    if (bytes > PLENTY && source.autoGarbageCollect && gc.now - source._gcLastUsed > SEEN) source.unload();
  }
}

/** Whoever opens one screen after the other would fill it within seconds. */
export const sparesMemory = (renderer: Renderer): unknown =>
  clock.setInterval(() => makeRoom(renderer), SEEN);
