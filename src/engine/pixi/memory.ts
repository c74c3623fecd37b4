import type { Renderer, TextureSource } from 'pixi.js';
import { clock } from '../clock.ts';

/** How large pictures reach the card. */
export const IN_STRIPS = 'strips';

/** Phones have little memory. Beyond so many bytes, large pictures that were seen longest ago leave the card. */
const PLENTY = 150 * 2 ** 20;
/** What is on the screen was used within this time: stills are painted anew twice a second. */
const SEEN = 1000;

const bytesOf = ({ pixelWidth, pixelHeight }: TextureSource): number => pixelWidth * pixelHeight * 4;

/** For another picture. Small ones stay: they would come back in the midst of a frame. */
export function makeRoom({ texture, gc }: Renderer, next?: TextureSource): void {
  if (!('managedTextures' in texture)) return;
  // Those that have gone leave an empty place.
  const held = texture.managedTextures.filter(source => source && source !== next);
  held.sort((one, other) => one._gcLastUsed - other._gcLastUsed);
  let bytes = held.reduce((sum, source) => sum + bytesOf(source), next ? bytesOf(next) : 0);
  for (const source of held) {
    if (bytes <= PLENTY || gc.now - source._gcLastUsed < SEEN) return;
    if (source.uploadMethodId !== IN_STRIPS) continue;
    source.unload();
    bytes -= bytesOf(source);
  }
}

/** Whoever opens one screen after the other would fill it within seconds. */
export const sparesMemory = (renderer: Renderer): unknown =>
  clock.setInterval(() => makeRoom(renderer), SEEN);
