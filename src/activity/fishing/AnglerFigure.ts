import type { EffectDisplay } from '../../app/effects.ts';
import { Utils } from '../../app/Utils.ts';
import { clock } from '../../engine/clock.ts';
import type { Group } from '../../engine/display/Group.ts';
import { Ev } from '../../engine/events.ts';
import { random } from '../../engine/random.ts';

type Action = 'daiji' | 'daiji2' | 'shougan' | 'shuaigan';

const [SHORTEST, LONGEST] = [15, 35];

/** Somebody at the water, at the bottom of a group. */
export class AnglerFigure {
  #display: EffectDisplay | undefined;
  #isBusy = false;
  #isGone = false;
  #timer: number | undefined;

  constructor(parent: Group, model: string, first: Action, isMirrored = false) {
    Utils.DragonBoneTools.create(model, display => {
      if (this.#isGone || !parent.stage) return display.dispose();
      this.#display = display;
      display.includeInLayout = false;
      Object.assign(display, { x: parent.width / 2, y: parent.height, scaleX: isMirrored ? -1 : 1 });
      parent.add(display);
      display.animation.play(first, 0);
    });
  }

  /** One action after the other; the last one goes on. Asked for while another series runs, it is left out. */
  play(...actions: Action[]): void {
    const animation = this.#display?.animation;
    if (!animation || this.#isBusy) return;
    const next = () => {
      const action = actions.shift();
      this.#isBusy = action !== undefined;
      if (!action) return;
      animation.once(Ev.LOOP, next);
      animation.play(action, 0);
    };
    next();
  }

  /** Casts anew now and then. */
  fishOn(): void {
    const seconds = random.int(SHORTEST, LONGEST);
    this.#timer = clock.setTimeout(() => {
      this.play('shougan', 'shuaigan', 'daiji');
      this.fishOn();
    }, seconds * 1000);
  }

  leave(): void {
    this.#isGone = true;
    clock.clearTimeout(this.#timer);
    this.#display?.dispose();
  }
}
