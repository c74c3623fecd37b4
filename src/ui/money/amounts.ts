import type { DisplayObject } from '../../engine/display/DisplayObject.ts';
import { clock, guard } from '../../engine/clock.ts';
import { Ev } from '../../engine/events.ts';

/** What is on the stage and tells how much the player has, or what the player's level allows. */
const shown = new Map<DisplayObject, () => void>();

/** What can be paid for changes while the part is shown: others bring things, and panels above it sell them. */
export function followAmounts(part: DisplayObject, refresh: () => void): void {
  if (part.stage) shown.set(part, refresh);
  part.on(Ev.ADDED, () => shown.set(part, refresh));
  part.on(Ev.REMOVED, () => shown.delete(part));
}

function refreshShown(): void {
  clock.offFrame(refreshShown);
  for (const refresh of shown.values()) guard(refresh);
}

/** The player has more or less of something now, or another level: all that is shown follows with the next frame. */
export function refreshAmounts(): void {
  clock.onFrame(refreshShown);
}
