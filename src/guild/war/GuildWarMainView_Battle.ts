import { Utils } from '../../app/Utils.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import { Component } from '../../engine/ui/Component.ts';
import './GuildWarDuel.ts';
import type { Route } from './routes.ts';

/** Half the way that a front can move, in points. */
const ROUTE_LENGTH: Record<Route, number> = { 1: 230, 2: 310, 3: 230 };
/** Points a second. */
const [MOVE_SPEED, SWAY_SPEED] = [150, 60];
const SWAY = 20;

/** Where two guilds meet on a route: the more of one are left, the farther it is in the other's land. */
export class GuildWarMainView_Battle extends skinned('GuildWarFrontSkin', Component) {
  #home = 0;
  #length = 0;

  constructor() {
    super();
    this.createParts();
  }

  initItem(route: Route): void {
    this.#home = this.y;
    this.#length = ROUTE_LENGTH[route];
    const effectName = 'common_gonghuizhanzdz';
    void Utils.DragonBoneTools.playOnce({ effectName, parent: this.gp_effect, loop: true });
  }

  updateHP(self: number, opp: number): void {
    this.blb_self.text = String(self);
    this.blb_opp.text = String(opp);
  }

  /** Stands there at once, or goes there and then tells so. */
  moveTo(self: number, opp: number, onMoveEnd?: () => void): void {
    const y = this.#home + this.#length * ((opp - self) / (self + opp || 1));
    Tween.removeTweens(this);
    if (!onMoveEnd) {
      this.y = y;
      return this.#sway();
    }
    const way = Math.abs(y - this.y);
    Tween.get<GuildWarMainView_Battle>(this)
      .to({ y }, (way / MOVE_SPEED) * 1000, 'sineInOut')
      .call(() => {
        this.#sway();
        onMoveEnd();
      });
  }

  #sway(): void {
    const { y } = this;
    const ms = (SWAY / SWAY_SPEED) * 1000;
    Tween.get<GuildWarMainView_Battle>(this, { loop: true })
      .to({ y: y + SWAY }, ms)
      .to({ y: y - SWAY }, 2 * ms)
      .to({ y }, ms);
  }
}
registerClass('GuildWarMainView_Battle', GuildWarMainView_Battle);
