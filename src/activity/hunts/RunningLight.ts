import type { DisplayObject } from '../../engine/display/DisplayObject.ts';
import { Ev } from '../../engine/events.ts';
import { Tween } from '../../engine/tween.ts';

interface Place {
  x: number;
  y: number;
}

const STEP = 60;
/** Each step of the last lap takes so much longer than the one before. */
const SLOWER = 2;

/** A light with a tail that races along a ring of places, slows down and stops. */
export class RunningLight {
  #at = 0;
  #isRunning = false;

  /** `lights`: the head, and what follows it one place behind the other. */
  constructor(
    private readonly lights: readonly DisplayObject[],
    private readonly places: readonly Place[],
  ) {
    for (const light of lights) Object.assign(light, { ...places[0]!, alpha: 0 });
  }

  get isRunning(): boolean {
    return this.#isRunning;
  }

  /** Some laps, and on to the place. Resolves when the light rests there, or is taken away. */
  async run(laps: number, place: number): Promise<void> {
    const [head, ...tail] = this.lights as [DisplayObject, ...DisplayObject[]];
    const { length } = this.places;
    const even = laps * length;
    const steps = even + length + place + 1 - this.#at;
    this.#isRunning = true;
    await new Promise<void>(resolve => {
      head.once(Ev.REMOVED, resolve);
      this.#race(head, 0, steps, even)
        .wait(50)
        .to({ alpha: 0 }, 50)
        .to({ alpha: 1 }, 100, 'circOut')
        .to({ alpha: 0 }, 50)
        .to({ alpha: 1 }, 100, 'circOut')
        .wait(20)
        .call(resolve);
      for (const [index, light] of tail.entries())
        this.#race(light, index + 1, steps, even).to({ alpha: 0 }, 50 * (index + 1));
    });
    this.#at = place;
    this.#isRunning = false;
  }

  fade(): void {
    Tween.get(this.lights[0]!).to({ alpha: 0 }, 20);
  }

  #race(light: DisplayObject, behind: number, steps: number, even: number): Tween<DisplayObject> {
    const { length } = this.places;
    const tween = Tween.get(light).set({ alpha: 1 });
    for (let step = 0; step < steps; step++) {
      const { x, y } = this.places[(this.#at + step - behind + length) % length]!;
      tween.to({ x, y }, STEP + SLOWER * Math.max(0, step - even + 1), 'circOut');
    }
    return tween;
  }
}
