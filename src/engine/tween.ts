import { clock, guard } from './clock.ts';
import { DisplayObject } from './display/DisplayObject.ts';
import { Ease, type EaseName, type Easing } from './easing.ts';
import { Ev } from './events.ts';

type Numbers<T> = { [K in keyof T as T[K] extends number | undefined ? K : never]?: number };

type Step =
  | { kind: 'to'; to: [name: string, end: number][]; ms: number; ease: Easing; from?: number[] }
  | { kind: 'call'; run: () => void; ms: 0 };

interface Options {
  loop?: boolean;
  /** After every step of every frame. */
  onChange?: () => void;
}

const running = new Set<Tween>();
/** Loops whose target is off the stage, until it comes back. Only the target keeps them: it may be gone for good. */
const resting = new WeakMap<object, Set<Tween>>();

function* tweensOf(target: object): Iterable<Tween> {
  for (const tween of running) if (tween.target === target) yield tween;
  yield* resting.get(target) ?? [];
}

/** A chain of changes on one target. It goes on while the target is off the stage; a loop rests there. */
export class Tween<T extends object = any> {
  readonly #steps: Step[] = [];
  #index = 0;
  #time = 0;
  #paused = false;
  #begun = false;

  private constructor(
    readonly target: T,
    private readonly options: Options,
  ) {
    running.add(this);
  }

  static get<T extends object>(target: T, options: Options = {}): Tween<T> {
    return new Tween(target, options);
  }

  static removeTweens(target: object): void {
    for (const tween of tweensOf(target)) tween.stop();
  }

  static pauseTweens(target: object): void {
    for (const tween of tweensOf(target)) tween.#paused = true;
  }

  static resumeTweens(target: object): void {
    for (const tween of tweensOf(target)) tween.#paused = false;
  }

  /** A loop has no end of its own. */
  static stopLoops(concerns: (target: object) => boolean): void {
    for (const tween of running) if (tween.options.loop && concerns(tween.target)) tween.stop();
  }

  static isRunning(target: object): boolean {
    return [...running].some(tween => tween.target === target);
  }

  /** Everything that moves right now. */
  static targets(): object[] {
    return [...new Set([...running].map(tween => tween.target))];
  }

  /** Any numeric property, accessors included. It starts from the value at that moment. */
  to(values: Numbers<T>, ms = 0, ease: EaseName | Easing = 'linear'): this {
    const to = Object.entries(values) as [string, number][];
    return this.#add({ kind: 'to', to, ms, ease: typeof ease === 'string' ? Ease[ease] : ease });
  }

  wait(ms: number): this {
    return this.#add({ kind: 'to', to: [], ms, ease: Ease.linear });
  }

  call(run: () => void, context?: unknown): this {
    return this.#add({ kind: 'call', run: context === undefined ? run : run.bind(context), ms: 0 });
  }

  set(values: Partial<T>): this {
    return this.call(() => Object.assign(this.target, values));
  }

  stop(): void {
    running.delete(this);
    resting.get(this.target)?.delete(this);
  }

  #rest(target: DisplayObject): void {
    running.delete(this);
    const others = resting.get(target);
    if (others) return void others.add(this);
    const loops = new Set<Tween>([this]);
    resting.set(target, loops);
    target.once(Ev.ADDED, () => {
      resting.delete(target);
      for (const tween of loops) running.add(tween);
    });
  }

  #add(step: Step): this {
    this.#steps.push(step);
    return this;
  }

  #advance(elapsed: number): void {
    if (this.#paused) return;
    // Building a screen makes one long frame; what it started begins after that, not in the middle.
    this.#time += this.#begun ? elapsed : Math.min(elapsed, 1000 / clock.frameRate);
    this.#begun = true;
    while (running.has(this)) {
      const step = this.#steps[this.#index];
      if (!step) {
        // A loop without length would never let go of the frame.
        const hasLength = this.#steps.some(({ kind, ms }) => kind === 'to' && ms > 0);
        if (!this.options.loop || !hasLength) return this.stop();
        this.#index = 0;
        if (this.target instanceof DisplayObject && !this.target.stage) return this.#rest(this.target);
        continue;
      }
      if (step.kind === 'call') {
        this.#index++;
        guard(step.run);
        continue;
      }
      const target = this.target as Record<string, number | undefined>;
      step.from ??= step.to.map(([name]) => target[name] ?? 0);
      // Frames add up to a little less than they are.
      const done = this.#time >= step.ms - 1e-6;
      const progress = done ? 1 : step.ease(this.#time / step.ms);
      step.to.forEach(([name, end], i) => {
        const start = step.from![i]!;
        target[name] = done ? end : start + (end - start) * progress;
      });
      if (this.options.onChange) guard(this.options.onChange);
      if (!done) return;
      this.#time = Math.max(0, this.#time - Math.max(0, step.ms));
      step.from = undefined;
      this.#index++;
    }
  }

  /** One frame of everything that moves. */
  static advance(elapsed: number): void {
    // Those that start meanwhile wait for the next frame.
    const present = [...running];
    for (const tween of present) {
      // A target that throws would do so in every frame.
      if (running.has(tween) && !guard(() => tween.#advance(elapsed))) tween.stop();
    }
  }
}

clock.phases.tweens = Tween.advance;
