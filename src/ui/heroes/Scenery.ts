import { HeroRaceConfig } from '../../data/display/heroes.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';

/** A window in a panel: the homeland of a race, with the stand that its heroes have there, or "plain". */
export class Scenery extends skinned('ScenerySkin', Component) {
  constructor() {
    super();
    this.createParts();
  }

  set race(race: number) {
    this.img_bg.source = HeroRaceConfig[race]?.bgSrc;
    this.img_base.source = HeroRaceConfig[race]?.baseSrc;
  }
}
registerClass('Scenery', Scenery);
