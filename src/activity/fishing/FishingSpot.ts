import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { AnglerFigure } from './AnglerFigure.ts';
import type { Angler } from './pond.ts';

/** A jetty on which a rival may stand. Its state tells the side of the lake. */
export class FishingSpot extends skinned('FishingSpotSkin', Component) {
  #figure: AnglerFigure | undefined;

  constructor() {
    super();
    this.createParts();
  }

  show(rival: Angler['snatchList'][number] | undefined): void {
    this.gp_name.visible = this.btn_snatch.visible = Boolean(rival);
    if (!rival) return this.leave();
    const [, name, serverId] = rival;
    this.lb_name.text = `S${serverId}.${name}`;
    if (this.#figure) return;
    this.#figure = new AnglerFigure(this.gp_figure, 'zhujiao_nan_dy_01', 'daiji', this.state !== 'right');
    this.#figure.fishOn();
  }

  leave(): void {
    this.#figure?.leave();
    this.#figure = undefined;
  }
}
registerClass('FishingSpot', FishingSpot);
