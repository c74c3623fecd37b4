import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import { Component } from '../../engine/ui/Component.ts';

const RESULT_DURATION = 3000;

/** Tells for some seconds who has just fought, and who has won. */
export class GuildWarDuel extends skinned('GuildWarDuelSkin', Component) {
  constructor() {
    super();
    this.createParts();
  }

  show(self: string, opp: string, hasWon: boolean): void {
    this.img_bg.source = hasWon ? 'gonghui_img_shengfudi_png' : 'gonghui_img_shengfudi2_png';
    this.lb_self.text = self;
    this.lb_opp.text = opp;
    Tween.removeTweens(this);
    Object.assign(this, { visible: true, alpha: 0 });
    Tween.get<GuildWarDuel>(this)
      .to({ alpha: 1 }, RESULT_DURATION / 4)
      .wait(RESULT_DURATION)
      .to({ alpha: 0 }, RESULT_DURATION / 4)
      .set({ visible: false });
  }
}
registerClass('GuildWarDuel', GuildWarDuel);
