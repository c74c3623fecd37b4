import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { HeroAttrDetailsPanel } from '../../ui/heroes/HeroAttrDetailsPanel.ts';

class PetAttrNote extends skinned('PetAttrNoteSkin', Component) {}

/** What a pet has in battle, and why so much. */
export class PetAttrDetailsPanel extends HeroAttrDetailsPanel {
  protected override childrenCreated(): void {
    super.childrenCreated();
    this.add(new PetAttrNote());
  }
}
