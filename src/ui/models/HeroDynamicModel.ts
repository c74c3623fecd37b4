import type { EffectDisplay } from '../../app/effects.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { MODEL_ACTION_NAME } from '../../data/display/animations.ts';
import { registerClass } from '../../engine/classes.ts';
import { clock } from '../../engine/clock.ts';
import { Ev } from '../../engine/events.ts';
import { random } from '../../engine/random.ts';
import { resources } from '../../engine/resources.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { SoundChannel } from '../../engine/sound.ts';
import { Component } from '../../engine/ui/Component.ts';

export interface ModelData {
  /** A hero or a creep. */
  code?: number | undefined;
  /** Name of the animation itself. */
  model?: string | undefined;
  derma?: { model?: string; config?: { model?: string } } | undefined;
  /** Stands still and says nothing. */
  isStatic?: boolean | undefined;
}

const FALLBACK = 'hero_018_02';

const modelOf = ({ model, derma, code }: ModelData): string =>
  model ||
  derma?.model ||
  derma?.config?.model ||
  Config.allHeroConfig()[code ?? 0]?.model ||
  Config.creepConfig(code ?? 0)?.model ||
  FALLBACK;

/** A hero on a stand, who moves now and then and speaks when tapped. */
export class HeroDynamicModel extends skinned('HeroDynamicModelSkin', Component) {
  static readonly RANDOM_ACTION_LIST = [MODEL_ACTION_NAME.GJ, MODEL_ACTION_NAME.SJ];
  static readonly TOUCH_ACTION_LIST = [MODEL_ACTION_NAME.GJ];
  readonly ACTION_CHANGE_INTERVAL = 7000;

  data: ModelData | undefined;
  isStatic = false;
  #figure: EffectDisplay | undefined;
  #building = false;
  /** The last update that came while a figure was being built. */
  #next: { data: ModelData; done?: (() => void) | undefined } | undefined;
  #timer: number | undefined;
  #voice: SoundChannel | undefined;
  #onLoaded: ((figure: EffectDisplay | undefined) => void) | undefined;

  constructor(data?: ModelData) {
    super();
    this.createParts();
    this.touchChildren = false;
    this.onTap(() => this.playVoice());
    // A figure that was loaded before stands there earlier than the layout.
    this.gp_root.on(Ev.RESIZE, () => this.#place());
    // The figure ends with its time on the stage; whoever comes back gets another.
    let left: ModelData | undefined;
    this.on(Ev.ADDED, () => {
      if (left && !this.data) this.update(left);
      left = undefined;
    });
    this.on(Ev.REMOVED, () => {
      clock.clearTimeout(this.#timer);
      this.#voice?.stop();
      left = this.data;
      this.data = this.#figure = this.#next = undefined;
    });
    if (data) this.update(data);
  }

  /** Runs with the next finished figure, or at once if one stands there. */
  set onArmatureLoadCB(callback: (figure: EffectDisplay | undefined) => void) {
    if (this.#building) this.#onLoaded = callback;
    else callback(this.#figure);
  }

  update(data: ModelData, done?: () => void): void {
    const same =
      data === this.data ||
      (Boolean(data.code) && data.code === this.data?.code && data.derma === this.data?.derma);
    // Asked for again, the figure on its way is the right one after all.
    if (this.#building) this.#next = same ? undefined : { data, done };
    if (this.#building || same) return;
    this.#building = true;
    this.#voice?.stop();
    this.data = data;
    this.isStatic = data.isStatic ?? false;
    this.#figure?.removeSelf();
    this.#figure = undefined;
    clock.clearTimeout(this.#timer);
    const name = modelOf(data);
    const finished = (figure?: EffectDisplay) => this.#built(name, figure, done);
    Utils.DragonBoneTools.create(name, finished, undefined, { parent: this }, finished);
  }

  /** One action once, then back to rest. */
  changeAction(names: readonly string[] = HeroDynamicModel.RANDOM_ACTION_LIST, speed = 1): void {
    if (!this.#figure) return;
    clock.clearTimeout(this.#timer);
    const { animation } = this.#figure;
    if (!animation.has(Ev.COMPLETE)) animation.once(Ev.COMPLETE, () => this.onActionComplete());
    animation.timeScale = speed;
    animation.play(random.pick(names), 1);
  }

  onActionComplete(): void {
    this.#figure?.animation.play(MODEL_ACTION_NAME.DJ, 0);
    this.#waitForAction();
  }

  playVoice(): void {
    const { data } = this;
    const voice = this.isStatic ? undefined : Config.allHeroConfig()[data?.code ?? 0]?.voice;
    if (!voice || !resources.has(voice)) return;
    resources.load(voice, () => {
      // Meanwhile another hero may stand there.
      if (this.data !== data) return;
      this.#voice?.stop();
      this.#voice = Utils.SoundManager.playSound(voice);
    });
  }

  #built(name: string, figure: EffectDisplay | undefined, done?: () => void): void {
    this.#building = false;
    const next = this.#next;
    this.#next = undefined;
    if (next) {
      figure?.dispose();
      return this.update(next.data, next.done);
    }
    if (figure) this.#stand(name, figure);
    else void this.#standLate();
    done?.();
    const loaded = this.#onLoaded;
    this.#onLoaded = undefined;
    if (loaded) clock.nextFrame(() => loaded(figure));
  }

  /** What was lost on the way comes when the line is back. */
  async #standLate(): Promise<void> {
    const { data } = this;
    if (!data || !(await resources.whenBack()) || this.data !== data) return;
    // Whoever has left the stage and come back meanwhile has asked again.
    if (this.#building || this.#figure) return;
    this.data = undefined;
    this.update(data);
  }

  #stand(name: string, figure: EffectDisplay): void {
    this.#figure = figure;
    this.#place(name);
    figure.animation.play(MODEL_ACTION_NAME.DJ, 0);
    this.gp_root.add(figure);
    this.#waitForAction();
  }

  /** Its feet stand at the middle of the lower edge. */
  #place(name = modelOf(this.data ?? {})): void {
    const { gp_root } = this;
    const { scale = 1, x = 0, y = 0 } = Config.heroModelOffsetConfig(name) ?? {};
    const place = { x: gp_root.width / 2 + x, y: gp_root.height + y, scaleX: scale, scaleY: scale };
    if (this.#figure) Object.assign(this.#figure, place);
  }

  #waitForAction(): void {
    clock.clearTimeout(this.#timer);
    if (!this.isStatic && this.stage)
      this.#timer = clock.setTimeout(() => this.changeAction(), this.ACTION_CHANGE_INTERVAL);
  }
}
registerClass('HeroDynamicModel', HeroDynamicModel);
