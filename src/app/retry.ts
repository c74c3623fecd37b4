import { pause } from '../engine/clock.ts';

const TRIES = 3;

/** For scripts, which the browser loads: what was lost on the way is asked for again. */
export async function retry<T>(load: () => Promise<T>): Promise<T> {
  for (let tries = 1; ; tries++) {
    try {
      return await load();
    } catch (error) {
      if (tries >= TRIES) throw error;
      await pause(1000 * tries);
    }
  }
}
