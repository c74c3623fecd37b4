import { clock } from '../engine/clock.ts';
import type { DisplayObject } from '../engine/display/DisplayObject.ts';
import { Ev } from '../engine/events.ts';

const REPEAT = 500;

/**
 * Acts when a finger comes down on the button and, as long as `mayRepeat` says so at that moment, again and again
 * until it leaves. The result ends the repetition.
 */
export function whileHeld(button: DisplayObject, act: () => unknown, mayRepeat: () => boolean): () => void {
  let timer: number | undefined;
  const release = () => (timer = void clock.clearInterval(timer));
  button.on(Ev.TOUCH_BEGIN, () => {
    release();
    if (mayRepeat()) timer = clock.setInterval(act, REPEAT);
    act();
  });
  for (const type of [Ev.TOUCH_END, Ev.TOUCH_CANCEL, Ev.TOUCH_RELEASE_OUTSIDE, Ev.REMOVED])
    button.on(type, release);
  return release;
}
