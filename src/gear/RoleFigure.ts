import { Utils } from '../app/Utils.ts';
import { GeneralConfig } from '../app/GeneralConfig.ts';
import type { Collectible } from '../data/tables.ts';
import { registerClass } from '../engine/classes.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { Component } from '../engine/ui/Component.ts';
import { fillStars } from '../ui/heroes/stars.ts';
import type { RoleData } from '../ui/models/RoleDynamicModel.ts';

const TO_THE_LEFT = 1;

/** The player's figure on a stage, and the costume or mount that it is about. */
export class RoleFigure extends skinned('RoleFigureSkin', Component) {
  constructor() {
    super();
    this.createParts();
  }

  set modelScale(scale: number) {
    this.roleModel.scaleX = this.roleModel.scaleY = scale;
  }

  describe({ name, color }: Collectible, fightCap: number, stars = 0): void {
    this.lb_name.text = name;
    this.img_tag.source = GeneralConfig.getTagByColor(color);
    fillStars(this.gp_star, stars);
    this.cu_fightCap.update(fightCap);
  }

  /** Another figure comes at once and complete; changes of the same one may be seen. */
  dress(data: RoleData, isAnother: boolean): void {
    const { roleModel } = this;
    roleModel.visible = !isAnother;
    void roleModel.update(data);
    roleModel.onArmatureLoadCB = () => {
      roleModel.onChangingDir(TO_THE_LEFT);
      roleModel.visible = true;
    };
  }

  playEffect(effectName: string): void {
    this.gp_effect.removeAll();
    void Utils.DragonBoneTools.playOnce({ effectName, parent: this.gp_effect });
  }
}
registerClass('RoleFigure', RoleFigure);
