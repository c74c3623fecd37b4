import { Utils } from '../app/Utils.ts';
import type { EffectDisplay } from '../app/effects.ts';
import { Group } from '../engine/display/Group.ts';
import { Shape } from '../engine/display/Shape.ts';
import { stage } from '../engine/display/Stage.ts';

/** The spinner over the game while a request takes long. */
export class LoadingEffect extends Group {
  #spinner: EffectDisplay | undefined;

  constructor() {
    super();
    this.percentWidth = this.percentHeight = 100;
    this.bleeds = true;
    this.add(new Shape().rect(0, 0, stage.width, stage.height, 0, 0.3));
    Utils.DragonBoneTools.create(
      'common_jiazai',
      spinner => {
        this.#spinner = spinner;
        Object.assign(spinner, { x: stage.width / 2, y: stage.height / 2 });
        this.add(spinner);
        spinner.animation.play(undefined, 0);
      },
      undefined,
      { noCleanAfterRemove: true },
    );
  }

  switch(on: boolean): void {
    if (on === this.visible) return;
    this.visible = on;
    if (on) this.#spinner?.animation.resume();
    else this.#spinner?.animation.stop();
  }
}
