import { facade } from '../app/AppFacade.ts';
import { BaseFull } from '../app/BaseFull.ts';
import { MovieClipTools } from '../app/effects.ts';
import { Utils } from '../app/Utils.ts';
import { random } from '../engine/random.ts';
import { resources } from '../engine/resources.ts';
import { skinned } from '../engine/skin/skinned.ts';

const SKELETON = '_ske_json';
const TOP = 300;

/** Plays the client's effects for those who make them. */
export class EffectTestView extends skinned('EffectTestViewSkin', BaseFull) {
  /** The run that plays; a stopped one ends at its next step. */
  #run = 0;
  #isPlaying = false;

  protected override childrenCreated(): void {
    this.btn_begin.onTap(() => !this.#isPlaying && void this.#begin());
    this.btn_reset.onTap(() => this.#reset());
    this.btn_return.onTap(() => {
      this.#reset();
      this.hide();
      facade().showSubView('LoginMediator', 'BEFORE_LOGIN');
    });
  }

  async #begin(): Promise<void> {
    const run = ++this.#run;
    const goesOn = () => run === this.#run && Boolean(this.stage);
    const count = Math.max(1, Number.parseInt(this.et_num.text, 10) || 1);
    const effects = resources.names
      .filter(name => name.startsWith('common_') && name.endsWith(SKELETON))
      .map(name => name.slice(0, -SKELETON.length));
    const named = this.et_name.text;
    const play = (name: string, slot: number) => this.#play(name, slot, count);
    const pass = async () => {
      if (named) return play(named, 1);
      for (let first = 0; first + count <= effects.length && goesOn(); first += count)
        await Promise.all(effects.slice(first, first + count).map((name, slot) => play(name, slot)));
    };
    const wander = async (slot: number) => {
      while (goesOn()) await play(random.pick(effects), slot);
    };
    this.#isPlaying = true;
    if (this.checkBox0.selected && !named)
      await Promise.all(Array.from({ length: count }, (_, slot) => wander(slot)));
    else
      do await pass();
      while (this.checkBox.selected && goesOn());
    if (goesOn()) this.#isPlaying = false;
  }

  async #play(effectName: string, slot: number, count: number): Promise<void> {
    const { width, height } = this.gp_effect;
    const place = {
      effectName,
      parent: this.gp_effect,
      x: width / 2,
      y: (height / (count + 1)) * slot + TOP,
    };
    if (resources.has(effectName + SKELETON)) await Utils.DragonBoneTools.playOnce(place);
    else await MovieClipTools.play(place).catch(() => {});
  }

  #reset(): void {
    this.#run++;
    this.#isPlaying = false;
    this.checkBox.selected = false;
    this.gp_effect.removeAll();
  }
}
