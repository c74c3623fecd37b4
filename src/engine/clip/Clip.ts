import { clock, LONGEST_FRAME } from '../clock.ts';
import type { Picture } from '../display/Picture.ts';
import { Emitter, Ev } from '../events.ts';
import { Image } from '../ui/Image.ts';

/** Pictures that follow each other; a label marks where a piece begins. */
export interface ClipData {
  frameRate: number;
  frames: { res: string; duration?: number }[];
  labels?: { name: string; frame: number; end?: number }[];
}

/** Plays a clip from its labels. */
export class ClipPlayer extends Emitter {
  frameRate: number;
  currentFrame = 0;
  #from = 0;
  #to: number;
  #times = 0;
  #last = 0;
  #isPlaying = false;

  constructor(
    private readonly data: ClipData,
    private readonly show: (frame: number) => void,
  ) {
    super();
    this.frameRate = data.frameRate;
    this.#to = data.frames.length - 1;
    show(0);
  }

  hasAnimation(label: string): boolean {
    return this.data.labels?.some(({ name }) => name === label) ?? false;
  }

  /** From the label, or from the start; 0 or -1 times is for ever. */
  play(label?: string, times = 1): void {
    const found = this.data.labels?.find(({ name }) => name === label);
    const next =
      this.data.labels?.filter(({ frame }) => found && frame > found.frame).map(({ frame }) => frame) ?? [];
    this.#from = found?.frame ?? 0;
    this.#to = found?.end ?? Math.min(this.data.frames.length, ...next) - 1;
    this.#times = times;
    this.#isPlaying = true;
    this.goOn();
    this.#goTo(this.#from);
  }

  stop(): void {
    this.#isPlaying = false;
    this.rest();
  }

  /** Nobody sees it for a while. */
  rest(): void {
    clock.offFrame(this.#tick, this);
  }

  goOn(): void {
    if (!this.#isPlaying) return;
    this.#last = clock.time;
    clock.onFrame(this.#tick, this);
  }

  gotoAndStop(frame: number | string): void {
    this.stop();
    const index =
      typeof frame === 'number' ? frame : (this.data.labels?.find(({ name }) => name === frame)?.frame ?? 0);
    this.#goTo(index);
  }

  #goTo(frame: number): void {
    this.currentFrame = Math.max(0, Math.min(this.data.frames.length - 1, frame));
    this.show(this.currentFrame);
    for (const { name, frame: at } of this.data.labels ?? [])
      if (at === this.currentFrame) this.emit(Ev.FRAME_LABEL, name);
  }

  #tick(now: number): void {
    const period = () =>
      Math.max(1, (1000 / this.frameRate) * (this.data.frames[this.currentFrame]?.duration ?? 1));
    // After a long sleep of the device it goes on instead of playing all that was missed.
    this.#last = Math.max(this.#last, now - period() - LONGEST_FRAME);
    // Whoever hears of a label may stop the clip or play something else.
    while (this.#isPlaying && now - this.#last >= period() - 1e-6) {
      this.#last += period();
      if (this.currentFrame < this.#to) {
        this.#goTo(this.currentFrame + 1);
        continue;
      }
      if (this.#times > 0 && --this.#times === 0) {
        this.stop();
        this.emit(Ev.COMPLETE);
        return;
      }
      this.#goTo(this.#from);
    }
  }
}

export class Clip extends Image {
  readonly animation: ClipPlayer;

  constructor(data: ClipData, pictures: ReadonlyMap<string, Picture>) {
    super();
    this.animation = new ClipPlayer(data, frame => (this.source = pictures.get(data.frames[frame]!.res)));
    this.on(Ev.REMOVED, () => this.animation.rest());
    this.on(Ev.ADDED, () => this.animation.goOn());
  }
}
