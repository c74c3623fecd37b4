import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';

/** A value before and after a rise. */
export class RiseLine extends skinned('HeroUpsectionPanel_AttrItem', Component) {
  constructor(name: string, before: number | string, after: number | string) {
    super();
    this.createParts();
    this.lb_name.text = name;
    this.lb_before.text = String(before);
    this.lb_after.text = String(after);
  }
}
