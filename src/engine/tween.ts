import { clock, guard } from './clock.ts';
import { Ease, type EaseName, type Easing } from './easing.ts';

type Numbers<T> = { [K in keyof T as T[K] extends number | undefined ? K : never]?: number };

type Step =
  | { kind: 'to'; to: [name: string, end: number][]; ms: number; ease: Easing; from?: number[] }
  | { kind: 'call'; run: () => void };

interface Options {
  loop?: boolean;
  /** After every step of every frame. */
  onChange?: () => void;
}

const running = new Set<Tween>();

/** A chain of changes on one target. It goes on while the target is off the stage. */
export class Tween<T extends object = any> {
  readonly #steps: Step[] = [];
  #index = 0;
  #time = 0;
  #paused = false;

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
    for (const tween of running) if (tween.target === target) tween.stop();
  }

  static pauseTweens(target: object): void {
    for (const tween of running) if (tween.target === target) tween.#paused = true;
  }

  static resumeTweens(target: object): void {
    for (const tween of running) if (tween.target === target) tween.#paused = false;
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
    return this.#add({ kind: 'call', run: context === undefined ? run : run.bind(context) });
  }

  set(values: Partial<T>): this {
    return this.call(() => Object.assign(this.target, values));
  }

  stop(): void {
    running.delete(this);
  }

  #add(step: Step): this {
    this.#steps.push(step);
    return this;
  }

  #advance(elapsed: number): void {
    if (this.#paused) return;
    this.#time += elapsed;
    // A loop without length would never end.
    for (let turns = 0; running.has(this);) {
      const step = this.#steps[this.#index];
      if (!step) {
        if (!this.options.loop || !this.#steps.length || ++turns > 1000) return this.stop();
        if (this.#steps.every(({ kind, ...rest }) => kind === 'call' || !((rest as { ms: number }).ms > 0)))
          return this.stop();
        this.#index = 0;
        continue;
      }
      if (step.kind === 'call') {
        this.#index++;
        guard(step.run);
        continue;
      }
      const target = this.target as Record<string, number | undefined>;
      step.from ??= step.to.map(([name]) => target[name] ?? 0);
      const done = this.#time >= step.ms;
      const progress = done ? 1 : step.ease(this.#time / step.ms);
      step.to.forEach(([name, end], i) => {
        const start = step.from![i]!;
        target[name] = done ? end : start + (end - start) * progress;
      });
      if (this.options.onChange) guard(this.options.onChange);
      if (!done) return;
      this.#time -= Math.max(0, step.ms);
      step.from = undefined;
      this.#index++;
    }
  }

  static {
    clock.phases.tweens = elapsed => {
      // Those that start meanwhile wait for the next frame.
      [...running].forEach(tween => running.has(tween) && tween.#advance(elapsed));
    };
  }
}
