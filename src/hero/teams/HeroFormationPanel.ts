/*
 * Lets the player rearrange heroes on six positions by dragging their models. `updateView`
 * rebuilds `#standing`, the map from position to model and hero that the other methods rely on. A
 * touch then runs through `#lift`, `#move` and `#drop`, which share `#drag`; `#drop` alone changes
 * who stands where. Nothing is sent while the panel is open: `perClose` hands over the line-up,
 * and does so only after a change.
 */
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import type { HeroVO } from '../../data/vo/gear.ts';
import { registerClass } from '../../engine/classes.ts';
import type { TouchInfo } from '../../engine/display/Stage.ts';
import { Ev } from '../../engine/events.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { fillStars } from '../../ui/heroes/stars.ts';
import { HeroDynamicModel } from '../../ui/models/HeroDynamicModel.ts';

interface HeroFormationItem {
  model: HeroDynamicModel;
  info: HeroVO;
}

/** Who stands on each of the six battle positions. */
export type Formation = Record<number, HeroFormationItem | undefined>;

interface Params {
  /** A line-up that somebody else keeps; without it the main team is arranged. */
  battlePosInfo?: readonly { uuid: string; battlePos: number }[];
  /** Gets the new positions when the panel closes after a change. */
  cb?: (formation: Formation) => void;
}

/**
 * `from` is a position from 1 to 6; `x` and `y` hold the last touch point in stage coordinates,
 * not the place of the model.
 */
interface Drag {
  from: number;
  item: HeroFormationItem;
  x: number;
  y: number;
}

const MODEL_SCALE = 0.54;
/** From the feet to the lower edge of the place: name and stars stand there. */
const FIXED_BOTTOM = 88;

/**
 * Without a `dermaCode` this is undefined: the place then takes the name from the hero's own
 * config, and `updateView` makes the model static.
 */
const skinOf = ({ dermaCode }: HeroVO) => (dermaCode ? Config.getHeroDermaConfig(dermaCode) : undefined);

/** One of the battle positions, with the name of who stands on it. */
export class FormationPlace extends skinned('FormationPlaceSkin', Component) {
  constructor() {
    super();
    this.createParts();
  }

  show(hero: HeroVO | undefined): void {
    this.gp_info.visible = Boolean(hero);
    if (!hero) return;
    this.lb_name.text = (skinOf(hero) ?? hero.config)?.name;
    this.lb_level.text = `${hero.level}级`;
    fillStars(this.gp_stars, hero.starLevel, 0.67);
  }
}
registerClass('FormationPlace', FormationPlace);

/** Heroes are dragged from one battle position to another. */
export class HeroFormationPanel extends skinned('HeroFormationPanelSkin', BasePanel)<Params> {
  readonly #standing = new Map<number, HeroFormationItem>();
  #callback: Params['cb'];
  #changed = false;
  #drag: Drag | undefined;

  /**
   * Position 1 is at index 0, hence the `pos - 1` at each lookup.
   */
  get #places(): FormationPlace[] {
    return [this.place_1, this.place_2, this.place_3, this.place_4, this.place_5, this.place_6];
  }

  protected override childrenCreated(): void {
    this.gp_formation.on(Ev.TOUCH_BEGIN, this.#lift, this);
  }

  override updateView({ battlePosInfo, cb }: Params = {}): void {
    super.updateView();
    this.#callback = cb;
    // The view can be updated while it is open, so the old models must leave before the map that
    // knows them is cleared.
    for (const { model } of this.#standing.values()) model.removeSelf();
    this.#standing.clear();
    for (const place of this.#places) place.show(undefined);
    const { allHeroByUuid } = GameMVC.heroPy;
    for (const { uuid, battlePos } of battlePosInfo ?? allHeroByUuid.values()) {
      const info = allHeroByUuid.get(uuid);
      // Skips heroes the player does not hold and those without a position: `battlePos` 0 looks up
      // index -1, which is undefined.
      if (!info || !this.#places[battlePos - 1]) continue;
      const derma = skinOf(info);
      const model = new HeroDynamicModel({ code: info.code, derma, isStatic: !derma });
      Object.assign(model, {
        scaleX: MODEL_SCALE,
        scaleY: MODEL_SCALE,
        touchEnabled: false,
      });
      this.gp_formation.add(model);
      this.#stand({ model, info }, battlePos);
    }
  }

  override perClose(): void {
    this.stage?.off(Ev.TOUCH_MOVE, this.#move, this);
    for (const type of [Ev.TOUCH_END, Ev.TOUCH_CANCEL]) this.stage?.off(type, this.#drop, this);
    if (!this.#changed) return;
    const standing = [...this.#standing].sort(([a], [b]) => a - b);
    // The callback gets whole items by position; the request for the main team gets uuids by
    // position.
    if (this.#callback) this.#callback(Object.fromEntries(standing));
    else
      void GameMVC.heroPy.HeroChangeFormation(
        Object.fromEntries(standing.map(([pos, { info }]) => [pos, info.uuid])),
      );
  }

  #stand(item: HeroFormationItem, pos: number): void {
    const place = this.#places[pos - 1]!;
    const { model, info } = item;
    this.#standing.set(pos, item);
    // The model's width counts after scaling. With a place at x 100 that is 120 wide and a model
    // 100 wide, x is 100 + (120 - 54) / 2 = 133, which centres it.
    model.x = place.x + (place.width - model.width * MODEL_SCALE) / 2;
    model.y = place.y + place.height - model.height * MODEL_SCALE - FIXED_BOTTOM;
    place.show(info);
  }

  /** The position under a point; 0: none. */
  #posAt(x: number, y: number): number {
    // `findIndex` gives -1 for no hit, which becomes 0; where places overlap, the first one wins.
    return this.#places.findIndex(place => place.coversStagePoint(x, y)) + 1;
  }

  #lift({ stageX: x, stageY: y }: TouchInfo): void {
    const from = this.#posAt(x, y);
    const item = this.#standing.get(from);
    // Position 0 has no entry in the map, so a touch beside the places stops here, as does a
    // second touch during a drag.
    if (!item || this.#drag || !this.stage) return;
    this.#drag = { from, item, x, y };
    this.gp_formation.setIndex(item.model, -1);
    // Just the label goes: `#standing` keeps the hero at `from`, so closing in the middle of a
    // drag still hands over a full line-up.
    this.#places[from - 1]!.show(undefined);
    // `#drop` and `perClose` must take off the same three listeners with the same `this`.
    this.stage.on(Ev.TOUCH_MOVE, this.#move, this);
    for (const type of [Ev.TOUCH_END, Ev.TOUCH_CANCEL]) this.stage.on(type, this.#drop, this);
  }

  #move({ stageX, stageY }: TouchInfo): void {
    const drag = this.#drag!;
    const { model } = drag.item;
    const scale = Utils.DeviceUtils.additionScale;
    // Stage distances are divided by the scale: at a scale of 1.5 a move of 30 shifts the model by
    // 20.
    model.x += (stageX - drag.x) / scale;
    model.y += (stageY - drag.y) / scale;
    // The point moves along, so that the next event adds just the step since this one.
    Object.assign(drag, { x: stageX, y: stageY });
  }

  /** On another position the two heroes swap; beside all of them the hero goes back. */
  #drop({ stageX, stageY }: TouchInfo): void {
    const { from, item } = this.#drag!;
    this.#drag = undefined;
    this.stage?.off(Ev.TOUCH_MOVE, this.#move, this);
    for (const type of [Ev.TOUCH_END, Ev.TOUCH_CANCEL]) this.stage?.off(type, this.#drop, this);
    const to = this.#posAt(stageX, stageY) || from;
    if (to !== from) {
      this.#changed = true;
      const other = this.#standing.get(to);
      // Order matters. Dragging A from 2 to 5, where B stands, frees 2, puts B there and lets A
      // overwrite 5 below. If 5 was empty, 2 stays free and keeps the blank label from `#lift`.
      this.#standing.delete(from);
      if (other) this.#stand(other, from);
    }
    // Also runs when the hero goes back, to restore its label and its exact place.
    this.#stand(item, to);
  }
}
