import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { HOSTESS } from './figures.ts';

/** Somebody at the lower edge of a page, with a word to say. */
export class PageHost extends skinned('PageHostSkin', Component) {
  constructor() {
    super();
    this.createParts();
    this.touchChildren = false;
  }

  set text(words: string) {
    this.lb_words.text = words;
  }

  protected override childrenCreated(): void {
    this.heroModel.update({ model: HOSTESS });
  }
}
registerClass('PageHost', PageHost);
