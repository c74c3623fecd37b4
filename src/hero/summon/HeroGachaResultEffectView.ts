import { BasePanel } from '../../app/BaseFull.ts';
import { Utils } from '../../app/Utils.ts';
import { clock } from '../../engine/clock.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';

const LONGEST = 7000;
const DUSK = 500;
const FALL = 270;

/** Thunder before the result of an advanced summon; shorter if it comes from the last result. */
export class HeroGachaResultEffectView extends skinned('HeroGachaResultEffectView', BasePanel) {
  readonly #isShort: boolean;

  constructor({ fromResult = false }: { fromResult?: boolean | undefined }) {
    super();
    this.#isShort = fromResult;
  }

  protected override childrenCreated(): void {
    this.img_effectBg.visible = false;
    this.delay(LONGEST, () => this.hide());
    if (this.#isShort) return void this.#strike();
    this.img_bg.alpha = 0;
    Tween.get(this.img_bg).to({ alpha: 1 }, DUSK);
    this.#throwLight();
    this.delay(DUSK + 300, () => void this.#strike());
  }

  /** It rises from below, hangs for a moment and drops out of sight. */
  #throwLight(): void {
    void Utils.DragonBoneTools.playOnce({
      effectName: 'common_chouka_03',
      parent: this.gp_root,
      x: -190,
      y: 140,
      scaleX: 1.7,
      scaleY: 1.7,
      loop: true,
      loadFinishCB: light =>
        Tween.get(light)
          .to({ x: -60, y: 610, scaleX: 2, scaleY: 2 }, DUSK)
          .wait(350)
          .to({ y: 1160 }, FALL)
          .call(() => light.removeSelf()),
    });
  }

  async #strike(): Promise<void> {
    const play = (effectName: string) =>
      Utils.DragonBoneTools.playOnce({ effectName, parent: this.gp_root, scaleX: 2, scaleY: 2 });
    await play('common_chouka_01');
    this.img_effectBg.visible = true;
    await play('common_chouka_02');
    // A missing effect ends while the panel is still being opened.
    clock.setTimeout(() => this.stage && this.hide(), 0);
  }
}
