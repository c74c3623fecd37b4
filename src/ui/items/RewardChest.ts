import { Utils } from '../../app/Utils.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';

/** A chest on the way to a goal. */
export class RewardChest extends skinned('RewardChestSkin', Component) {
  #kind = 0;
  #isWaiting = false;

  constructor() {
    super();
    this.createParts();
  }

  /** `kind`: 1 to 5, the last one is of gold. */
  show(kind: number, { isReached, isTaken }: { isReached: boolean; isTaken: boolean }): void {
    const wasWaiting = this.#isWaiting;
    this.#isWaiting = isReached && !isTaken;
    this.img_chest.source = `jiangli_icon_baoxiang0${kind}_0${isTaken ? 2 : 1}_png`;
    this.img_chest.visible = !this.#isWaiting;
    this.gp_effect.visible = this.#isWaiting;
    if (this.#isWaiting && kind !== this.#kind) {
      this.#kind = kind;
      this.gp_effect.removeAll();
      this.#play(`common_baoxiang_${kind}`, true);
    }
    if (isTaken && wasWaiting) this.#play('common_baoxiangkai', false);
  }

  #play(effectName: string, loop: boolean): void {
    const parent = loop ? this.gp_effect : this.gp_open;
    void Utils.DragonBoneTools.playOnce({ effectName, parent, loop });
  }
}
registerClass('RewardChest', RewardChest);
