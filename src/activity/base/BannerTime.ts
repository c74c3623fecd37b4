import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';

/** How long an activity runs, in the lower left corner of its banner. */
export class BannerTime extends skinned('BannerTimeSkin', Component) {
  constructor() {
    super();
    this.createParts();
    this.text = '';
  }

  get text(): string {
    return this.lb_text.text;
  }
  set text(text: string) {
    this.lb_text.text = text;
    this.visible = text !== '';
  }
}
registerClass('BannerTime', BannerTime);
