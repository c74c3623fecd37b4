import { Rectangle, type Container } from 'pixi.js';
import type { Peer } from '../display/Peer.ts';

/** Milliseconds after which such a picture is painted anew: numbers behind a panel change. */
const RENEWAL = 500;

/** What is drawn as one picture, and when it was painted. */
const stills = new Map<Container, number>();

export function setStill(peer: Peer, area: { width: number; height: number } | undefined): void {
  const container = peer as Container;
  if (area) {
    container.boundsArea = new Rectangle(0, 0, area.width, area.height);
    stills.set(container, -Infinity);
  } else if (stills.delete(container)) {
    container.boundsArea = undefined as never;
    container.cacheAsTexture(false);
  }
}

/** Before each frame; `density` is how many pixels the screen has for each point of the stage. */
export function renewStills(now: number, density: number): void {
  for (const [container, paintedAt] of stills) {
    if (now - paintedAt < RENEWAL) continue;
    container.cacheAsTexture({ antialias: false, resolution: density });
    stills.set(container, now);
  }
}
