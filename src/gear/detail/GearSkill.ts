import { UIActionManager } from '../../app/UIActionManager.ts';
import { Config } from '../../data/Config.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { styled } from '../texts.ts';

/** A skill that gear brings, with what it does. */
export class GearSkill extends skinned('GearSkillSkin', Component) {
  constructor() {
    super();
    this.createParts();
  }

  show(code: number | undefined, { isActive = true, condition = '' } = {}): void {
    const row = Config.skillBaseConfig()[code ?? 0];
    this.isPresent = Boolean(row);
    if (!row) return;
    this.item.updateItem({ code });
    UIActionManager.setAbsGrey(this.item, !isActive);
    this.lb_name.text = row.name || '未配置名字';
    this.lb_desc.textFlow = [styled(row.desc + condition, isActive ? 'plain' : 'inactive')];
  }
}
registerClass('GearSkill', GearSkill);
