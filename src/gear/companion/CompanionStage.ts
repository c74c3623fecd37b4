import { Utils } from '../../app/Utils.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';

/** Where a pet or a weapon is shown; its owner puts the figure on it. */
export class CompanionStage extends skinned('CompanionStageSkin', Component) {
  constructor() {
    super();
    this.createParts();
  }

  /** Number of the landscape, as heroes have them. */
  set scenery(number: number) {
    this.img_scenery.source = `yingxiong_bg_${number}_png`;
    this.img_base.source = `yingxiong_dizuo_${number}_png`;
  }

  /** Without a fight power it is not owned. */
  describe(name: string, fightCap: number | undefined): void {
    this.lb_name.text = name;
    this.gp_fightCap.visible = fightCap !== undefined;
    this.cu_fightCap.update(fightCap ?? 0);
  }

  play(effectName: string): Promise<void> {
    return Utils.DragonBoneTools.playUniqueEffect({ effectName, parent: this.gp_effect });
  }
}
registerClass('CompanionStage', CompanionStage);
