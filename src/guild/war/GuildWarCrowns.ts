import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import type { Image } from '../../engine/ui/Image.ts';
import { Component } from '../../engine/ui/Component.ts';
import { routeNames, type Route } from './routes.ts';

const [FADE, STAY] = [300, 1500];

/** Tells who has taken a route, and how many crowns they have now. */
export class GuildWarCrowns extends skinned('GuildWarCrownsSkin', Component) {
  constructor() {
    super();
    this.createParts();
  }

  show(route: Route, isSelf: boolean, crowns: number): void {
    this.state = isSelf ? 'self' : '';
    this.lb_route.text = `${isSelf ? '我方' : '敌方'}占领${routeNames[route]}`;
    const name = isSelf ? 'gonghui_img_wofanghuangguan' : 'gonghui_img_difanghuangguan';
    this.gp_stars.children.forEach((star, index) => {
      (star as Image).source = `${name}${index < crowns ? '02' : '01'}_png`;
    });
    Tween.removeTweens(this);
    Object.assign(this, { visible: true, alpha: 0 });
    Tween.get<GuildWarCrowns>(this)
      .to({ alpha: 1 }, FADE)
      .wait(STAY)
      .to({ alpha: 0 }, FADE)
      .set({ visible: false });
  }
}
registerClass('GuildWarCrowns', GuildWarCrowns);
