import type { EffectDisplay } from '../../app/effects.ts';
import { Utils } from '../../app/Utils.ts';
import { registerClass } from '../../engine/classes.ts';
import { Group } from '../../engine/display/Group.ts';
import { Ev } from '../../engine/events.ts';

/** Holds one animation by name. What is asked of it while it loads is done when it is there. */
export class SteadyArmature extends Group {
  static LOG_ENABLE = false;

  #name = '';
  #armature: EffectDisplay | undefined;
  #creating = false;
  readonly #waiting: (() => void)[] = [];
  /** The last wish of each kind counts. */
  readonly #unique = new Map<string, () => void>();

  constructor(name?: string) {
    super();
    this.width = this.height = 0;
    if (name) this.armatureName = name;
  }

  get armatureName(): string {
    return this.#name;
  }
  set armatureName(name: string) {
    if (this.#creating) this.setOnArmatureCreated(() => this.#load(name), 'setName');
    else this.#load(name);
  }

  /** 0 times repeats for ever. An animation that plays already goes on, unless forced. */
  play(name: string, force = false, times = 0, done?: () => void): void {
    if (this.#creating)
      return this.setOnArmatureCreated(() => this.play(name, force, times, done), 'playAnimation');
    const animation = this.#armature?.animation;
    if (!animation) return warn('play error: 没有已创建或正在创建的骨骼');
    if (!animation.hasAnimation(name))
      return warn('play error:不存在指定动画', this.#name, animation.animationNames, name);
    if (!force && animation.isPlaying && animation.lastAnimationName === name) return;
    if (done) animation.once(Ev.COMPLETE, done);
    animation.play(name, times);
  }

  stop(): void {
    if (this.#creating) this.setOnArmatureCreated(() => this.stop(), 'stopAnimation');
    else this.#armature?.animation.stop();
  }

  resume(): void {
    if (this.#creating) this.setOnArmatureCreated(() => this.resume(), 'resumeAnimation');
    else this.#armature?.animation.resume();
  }

  hasAnimation(name: string): boolean {
    return this.#armature?.animation.hasAnimation(name) ?? false;
  }

  /** At once if nothing is loading. */
  setOnArmatureCreated(run: () => void, key?: string): void {
    if (!this.#creating) run();
    else if (key) this.#unique.set(key, run);
    else this.#waiting.push(run);
  }

  #load(name: string): void {
    if (!name) warn('未提供有效骨骼名');
    if (name === this.#name) return log('已存在指定骨骼，放弃创建', name);
    this.#name = name;
    this.#armature?.removeSelf();
    this.#armature = undefined;
    if (!name) return;
    this.#creating = true;
    const failed = () => {
      // Whoever was away may ask for it again.
      if (!this.stage) this.#name = '';
      this.#created(undefined);
    };
    Utils.DragonBoneTools.create(name, this.#created, this, { parent: this }, failed);
  }

  #created(armature: EffectDisplay | undefined): void {
    this.#creating = false;
    this.#armature = armature;
    if (armature) {
      this.add(armature);
      armature.animation.play(this.#name, 0);
    }
    const runs = [...this.#waiting.splice(0), ...this.#unique.values()];
    this.#unique.clear();
    for (const run of runs) run();
  }
}
registerClass('SteadyArmature', SteadyArmature);

const log = (...values: unknown[]) => {
  if (SteadyArmature.LOG_ENABLE) console.log('【SteadyArmature】:', ...values);
};
const warn = (...values: unknown[]) => {
  if (SteadyArmature.LOG_ENABLE) console.warn('【SteadyArmature】:', ...values);
};
