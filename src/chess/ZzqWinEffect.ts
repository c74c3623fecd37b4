import { Utils } from '../app/Utils.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { Tween } from '../engine/tween.ts';
import { Component } from '../engine/ui/Component.ts';

interface Streak {
  name: string;
  winNum: number;
  /** Place in the stack of banners. */
  number: number;
}

const LOOKS: Record<number, { effect: string; title: string; hold: number }> = {
  5: { effect: 'common_zzqwljs', title: 'zzq_txt_wulianjuesheng_png', hold: 1580 },
  8: { effect: 'common_zzqbljs', title: 'zzq_txt_balianjueshi_png', hold: 1540 },
  10: { effect: 'common_zzqslcf', title: 'zzq_txt_shilianchaofan_png', hold: 1540 },
};

/** Slides in over the board and tells of somebody's winning streak. */
export class ZzqWinEffect extends skinned('ZzqWinEffectSkin', Component) {
  constructor() {
    super();
    this.createParts();
    this.touchChildren = false;
    this.gp_root.visible = false;
  }

  updateEffectInfo({ name, winNum, number }: Streak): void {
    const { effect, title, hold } = LOOKS[winNum] ?? LOOKS[5]!;
    const { gp_root, img_type } = this;
    this.lb_name.text = name;
    img_type.source = title;
    Tween.removeTweens(gp_root);
    Object.assign(gp_root, { visible: true, x: 720, y: 70 * number });
    Tween.get(gp_root)
      .to({ x: 60 }, 500, 'cubicOut')
      .call(() => void this.#unveil(effect, hold));
  }

  /** The effect brings the title. */
  async #unveil(effectName: string, hold: number): Promise<void> {
    const { gp_root, img_type, gp_effect: parent } = this;
    img_type.visible = false;
    await Utils.DragonBoneTools.playOnce({ effectName, parent, x: 0, y: 0 });
    img_type.visible = true;
    Tween.get(gp_root)
      .wait(hold)
      .to({ x: -700 }, 800, 'cubicIn')
      .call(() => (gp_root.visible = false));
  }
}
