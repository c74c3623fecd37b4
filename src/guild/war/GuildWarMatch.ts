import { Utils } from '../../app/Utils.ts';
import { registerClass } from '../../engine/classes.ts';
import type { Group } from '../../engine/display/Group.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import { Component } from '../../engine/ui/Component.ts';

const [MOVE, STAY] = [300, 1000];
const [ASIDE, AWAY] = [606, 600];

/** The banners of both guilds come in from the sides, and go up and down. */
export class GuildWarMatch extends skinned('GuildWarMatchSkin', Component) {
  constructor() {
    super();
    this.createParts();
  }

  show(self: string, opp: string): void {
    this.lb_msg_ms_self.text = self;
    this.lb_msg_ms_oppo.text = opp;
    Object.assign(this, { visible: true, alpha: 0 });
    Tween.get<GuildWarMatch>(this)
      .to({ alpha: 1 }, MOVE)
      .wait(MOVE + STAY)
      .to({ alpha: 0 }, MOVE)
      .set({ visible: false });
    void Utils.DragonBoneTools.playOnce({
      effectName: 'common_gonghuizhanVS',
      parent: this.gp_versus,
      loop: true,
    });
    this.#pass(this.gp_oppo, -1);
    this.#pass(this.gp_own, 1);
  }

  #pass(banner: Group, way: number): void {
    const { horizontalCenter = 0, verticalCenter = 0 } = banner;
    Object.assign(banner, { horizontalCenter: horizontalCenter + way * ASIDE, alpha: 0 });
    Tween.get(banner)
      .wait(MOVE)
      .to({ horizontalCenter, alpha: 1 }, MOVE, 'backOut')
      .wait(STAY)
      .to({ verticalCenter: verticalCenter + way * AWAY, alpha: 0 }, MOVE, 'backIn')
      .set({ verticalCenter });
  }
}
registerClass('GuildWarMatch', GuildWarMatch);
