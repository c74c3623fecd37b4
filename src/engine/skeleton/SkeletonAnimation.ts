import { Emitter, Ev } from '../events.ts';
import type { AnimationData, Armature } from './data.ts';

interface Play {
  animation: AnimationData;
  time: number;
  loops: number;
  /** 0: without end. */
  times: number;
}

/**
 * What a skeleton plays. Events: `Ev.LOOP` at the end of each loop, the last one too; then `Ev.COMPLETE`; and
 * `Ev.FRAME_LABEL` with what the frame says. An unknown name does no harm.
 */
export class SkeletonAnimation extends Emitter {
  timeScale = 1;
  #play: Play | undefined;
  #isPlaying = false;

  constructor(
    private readonly armature: Armature,
    private readonly draw: (animation: AnimationData, time: number) => void,
  ) {
    super();
  }

  get animationNames(): string[] {
    return [...this.armature.animations.keys()];
  }

  get lastAnimationName(): string {
    return this.#play?.animation.name ?? '';
  }

  get isPlaying(): boolean {
    return this.#isPlaying;
  }

  hasAnimation(name: string): boolean {
    return this.armature.animations.has(name);
  }

  /** 0 times is for ever, none the animation's own number. A new play starts over; the old one never completes. */
  play(name?: string, times?: number): void {
    this.gotoAndPlayByFrame(name, 0, times);
  }

  stop(): void {
    this.#isPlaying = false;
  }

  /** Goes on where it stopped; what has completed stays at its end. */
  resume(): void {
    const play = this.#play;
    this.#isPlaying = Boolean(play && (!play.times || play.loops < play.times));
  }

  gotoAndPlayByFrame(name = this.armature.defaultAnimation, frame = 0, times = -1): void {
    const animation = this.armature.animations.get(name ?? '');
    if (!animation) return;
    const play = { animation, time: 0, loops: 0, times: times < 0 ? animation.playTimes : times };
    this.#play = play;
    this.#isPlaying = true;
    play.time = frame / this.armature.frameRate;
    this.draw(animation, play.time);
    if (!frame) this.#tell(play, -1);
  }

  gotoAndStopByFrame(name?: string, frame = 0): void {
    if (name !== undefined && !this.hasAnimation(name)) return;
    this.gotoAndPlayByFrame(name, frame);
    this.stop();
  }

  advance(seconds: number): void {
    const play = this.#play;
    if (!this.#isPlaying || !play) return;
    const { animation } = play;
    const { duration } = animation;
    let from = play.time;
    let time = play.time + seconds * this.timeScale;
    while (time >= duration - 1e-6) {
      const isLast = play.times > 0 && ++play.loops >= play.times;
      play.time = duration;
      if (isLast) {
        this.#isPlaying = false;
        this.draw(animation, duration);
      }
      this.#tell(play, from);
      if (this.#play !== play) return;
      if (!isLast) play.time = 0;
      this.emit(Ev.LOOP, animation.name);
      // A listener may have started something else, or stopped or resumed this one.
      if (isLast && this.#play === play && !this.#isPlaying) this.emit(Ev.COMPLETE, animation.name);
      if (isLast || this.#play !== play || !this.#isPlaying) return;
      // After a long pause an endless animation tells of one loop, not of thousands.
      time = Math.max(0, time - duration);
      if (!play.times) time %= duration;
      from = -1;
    }
    play.time = time;
    this.draw(animation, play.time);
    this.#tell(play, from);
  }

  #tell(play: Play, from: number): void {
    const { time } = play;
    for (const event of play.animation.events) {
      if (this.#play !== play) return;
      if (event.at > from && event.at <= time) this.emit(Ev.FRAME_LABEL, event);
    }
  }
}
