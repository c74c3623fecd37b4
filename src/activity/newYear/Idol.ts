import { GameMVC } from '../../app/GameMVC.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { registerClass } from '../../engine/classes.ts';
import { clock } from '../../engine/clock.ts';
import { Ev } from '../../engine/events.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import type { RankRow } from '../../ui/ranks/definitions.ts';

/** Until then the costume is there. */
const DRESSING = 1000;
const LIGHTS = [
  'common_activity_yuandanjie_06',
  'common_activity_yuandanjie_07',
  'common_activity_yuandanjie_08',
];

/** One of the most popular players, in person. The figure stays as long as the same player holds the place. */
export class Idol extends skinned('IdolSkin', Component) {
  /** What the player wears, once that is known. */
  fashionCode: number | undefined;
  #playerId = 0;
  #timer: number | undefined;

  constructor() {
    super();
    this.createParts();
    this.on(Ev.REMOVED, () => clock.clearTimeout(this.#timer));
  }

  /** The place on the podium, from 1; each has its own light. */
  light(place: number): void {
    UIActionManager.addEffect(this.gp_light, LIGHTS[place - 1]!);
  }

  /** The direction is one of the map's. */
  show(row: RankRow | undefined, direction: number): void {
    const { playerId = 0 } = row?.playerBaseInfo ?? {};
    this.img_nobody.visible = !playerId;
    if (playerId === this.#playerId) return;
    this.#playerId = playerId;
    this.role.visible = false;
    this.fashionCode = undefined;
    clock.clearTimeout(this.#timer);
    if (playerId) void this.#dress(playerId, direction);
  }

  async #dress(playerId: number, direction: number): Promise<void> {
    const found = await GameMVC.playerPy.publicBaseInfos.get(playerId);
    if (playerId !== this.#playerId) return;
    // Without an answer the next drawing asks again.
    if (!found) this.#playerId = 0;
    if (!found || !this.stage) return;
    this.fashionCode = found.baseInfo?.fashionCode;
    void this.role.update({ vo: { fashionCode: this.fashionCode } });
    this.#timer = clock.setTimeout(() => {
      this.role.onChangingDir(direction);
      this.role.visible = true;
    }, DRESSING);
  }
}
registerClass('Idol', Idol);
