import { Emitter, Ev } from './events.ts';
import { guard } from './guard.ts';

export { guard, onError } from './guard.ts';

type Callback = () => void;

interface Job {
  at: number;
  order: number;
  every: number;
  run: Callback;
}

interface FrameListener {
  run: (stamp: number) => void;
  context: unknown;
}

/** What follows in a frame after its timers, in this order. */
interface Phases {
  tweens: (elapsed: number) => void;
  layout: Callback;
  /** Creation events; next-frame calls follow, then layout runs again. */
  created: Callback;
  draw: Callback;
}

/** A hidden page gets no frames; after it comes back, animations go on instead of jumping ahead. */
export const LONGEST_FRAME = 250;

/**
 * The one clock behind frames, tweens, timers and skeletons. It follows the device until a test holds it;
 * then time passes only by `advance`.
 */
class Clock {
  frameRate = 60;
  readonly phases: Phases = { tweens: () => {}, layout: () => {}, created: () => {}, draw: () => {} };

  #frames: readonly FrameListener[] = [];
  readonly #jobs = new Map<number, Job>();
  #nextFrame: Callback[] = [];
  #ids = 0;
  #time = 0;
  #lastFrame = 0;
  /** What the device's own clock shows when ours shows 0; none before the start. */
  #origin: number | undefined;
  #isPassing = false;
  #held: { epoch: number } | undefined;
  #wake: ReturnType<typeof globalThis.setTimeout> | undefined;

  /** Milliseconds since the start; it stands still while a frame runs. */
  get time(): number {
    if (this.#origin === undefined || this.#held || this.#isPassing) return this.#time;
    return performance.now() - this.#origin;
  }

  /** Device time: milliseconds since 1970. */
  now(): number {
    return this.#held ? this.#held.epoch + this.time : Date.now();
  }

  /** 0 means the next turn. */
  setTimeout(run: Callback, ms = 0): number {
    return this.#schedule(run, ms, 0);
  }

  setInterval(run: Callback, ms: number): number {
    return this.#schedule(run, ms, Math.max(1, ms));
  }

  clearTimeout(id: number | undefined): void {
    if (id !== undefined) this.#jobs.delete(id);
  }

  clearInterval(id: number | undefined): void {
    this.clearTimeout(id);
  }

  /** Once, in the first frame that starts after this call. */
  nextFrame(run: Callback, context?: unknown): void {
    this.#nextFrame.push(context === undefined ? run : run.bind(context));
  }

  /** Calls back once a frame with the time in ms, in order of registration. */
  onFrame(run: (stamp: number) => void, context?: unknown): void {
    this.offFrame(run, context);
    this.#frames = [...this.#frames, { run, context }];
  }

  offFrame(run: (stamp: number) => void, context?: unknown): void {
    this.#frames = this.#frames.filter(listener => listener.run !== run || listener.context !== context);
  }

  /** Follows the device: `request` calls back before each of its frames. */
  start(request: (frame: () => void) => void): void {
    this.#origin = performance.now() - this.#time;
    const tick = (): void => {
      request(tick);
      // Half a device frame early is on time: 30 of 60 frames a second must not become 20.
      if (this.#held || this.time - this.#lastFrame < 1000 / this.frameRate - 4) return;
      this.#pass(true);
    };
    request(tick);
    // Timers must go on while the page is hidden and gets no frames.
    globalThis.setInterval(() => {
      if (!this.#held && this.time - this.#lastFrame >= 500) this.#pass(false);
    }, 500);
  }

  /** For tests: stops the clock at a device time. */
  hold(epoch = Date.UTC(2020, 0, 6, 2)): void {
    this.#held = { epoch };
    this.#time = 0;
    this.#lastFrame = 0;
    this.#jobs.clear();
    this.#nextFrame = [];
  }

  /** For tests: lets time pass, timers and frames in their order. */
  advance(ms: number): void {
    const end = this.#time + ms;
    const period = 1000 / this.frameRate;
    for (;;) {
      const frameAt = this.#lastFrame + period;
      const jobAt = Math.min(...[...this.#jobs.values()].map(job => job.at), Infinity);
      const next = Math.min(frameAt, jobAt);
      if (next > end + 1e-6) break;
      this.#time = Math.max(this.#time, next);
      this.#runJobs();
      if (this.#time >= frameAt - 1e-6) this.#runFrame();
    }
    this.#time = end;
  }

  /** For tests: the device slept for so long. What was due meanwhile comes late, and once. */
  sleep(ms: number): void {
    this.#time += ms;
    this.#lastFrame = this.#time - LONGEST_FRAME;
    this.#runJobs();
    this.#runFrame();
  }

  /** Catches up with the device. */
  #pass(withFrame: boolean): void {
    this.#time = this.time;
    this.#isPassing = true;
    this.#runJobs();
    if (withFrame) this.#runFrame();
    this.#isPassing = false;
  }

  #schedule(run: Callback, ms: number, every: number): number {
    const id = ++this.#ids;
    this.#jobs.set(id, { at: this.time + Math.max(0, ms || 0), order: id, every, run });
    if (!ms && !this.#held && !this.#wake) {
      this.#wake = globalThis.setTimeout(() => {
        this.#wake = undefined;
        if (!this.#held) this.#pass(false);
      });
    }
    return id;
  }

  #runJobs(): void {
    const due = [...this.#jobs].filter(([, job]) => job.at <= this.#time + 1e-6);
    due.sort(([, a], [, b]) => a.at - b.at || a.order - b.order);
    for (const [id, job] of due) {
      if (this.#jobs.get(id) !== job) continue;
      // After a long pause an interval ticks once, not once for every period it missed.
      if (job.every) job.at = (job.at + job.every <= this.#time ? this.#time : job.at) + job.every;
      else this.#jobs.delete(id);
      guard(job.run);
    }
  }

  #runFrame(): void {
    const elapsed = Math.min(this.#time - this.#lastFrame, this.#held ? Infinity : LONGEST_FRAME);
    this.#lastFrame = this.#time;
    const { tweens, layout, created, draw } = this.phases;
    // Calls asked for from here on belong to the frame after this one.
    const calls = this.#nextFrame;
    this.#nextFrame = [];
    guard(() => tweens(elapsed));
    for (const listener of this.#frames) {
      if (this.#frames.includes(listener)) guard(() => listener.run.call(listener.context, this.#time));
    }
    guard(layout);
    guard(created);
    for (const call of calls) guard(call);
    guard(layout);
    guard(draw);
  }
}

export const clock = new Clock();

/** Ticks `repeatCount` times (0: for ever), then completes. */
export class Timer extends Emitter {
  currentCount = 0;
  #id: number | undefined;

  constructor(
    readonly delay: number,
    readonly repeatCount = 0,
  ) {
    super();
  }

  get running(): boolean {
    return this.#id !== undefined;
  }

  start(): void {
    if (!this.running) this.#id = clock.setInterval(() => this.#tick(), this.delay);
  }

  stop(): void {
    clock.clearInterval(this.#id);
    this.#id = undefined;
  }

  reset(): void {
    this.stop();
    this.currentCount = 0;
  }

  #tick(): void {
    this.currentCount++;
    const done = this.repeatCount > 0 && this.currentCount >= this.repeatCount;
    if (done) this.stop();
    this.emit('tick');
    if (done) this.emit(Ev.COMPLETE);
  }
}

export const pause = (ms: number): Promise<void> => new Promise(done => void clock.setTimeout(done, ms));
