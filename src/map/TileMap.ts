/*
 * Draws a layer from its Terrain, keeps every tile invisible until it is revealed, puts events on
 * it and scrolls so that the player is in the middle. load comes first: it gives the player the
 * terrain that setEvents and follow read, and fills #hidden, which reveal empties. #hidden and
 * #things use the same keys, so an event on a covered tile appears together with its ground.
 * Obstacles, events and the player share one group, which is sorted by depth whenever events are
 * set or the player is followed.
 */
import { clock } from '../engine/clock.ts';
import { Group } from '../engine/display/Group.ts';
import { Tween } from '../engine/tween.ts';
import { Label } from '../engine/text/Label.ts';
import { Image } from '../engine/ui/Image.ts';
import { readCell } from '../data/cells.ts';
import { Config } from '../data/Config.ts';
import { RiskEventType } from '../data/enums/map.ts';
import { GeneralConfig } from '../data/GeneralConfig.ts';
import type { EventVO } from '../data/vo/maps.ts';
import { colors } from '../ui/colors.ts';
import { HeroDynamicModel } from '../ui/models/HeroDynamicModel.ts';
import type { Terrain, Tile } from './terrain.ts';
import type { Walker } from './Walker.ts';

/** Tiles that the player sees around. */
const SIGHT = 4;
/**
 * Milliseconds, as many as a Walker takes for a step, so a scroll begun with the step ends with
 * it.
 */
const CAMERA = 250;
/** Where the middle of a tile lies in the ground's pictures. */
const GROUND = { anchorX: 70, anchorY: 62 };
/**
 * Placed at the same point as the ground, but with an anchor 88 lower in the picture, so an
 * obstacle reaches 88 higher.
 */
const HINDER = { anchorX: 70, anchorY: 150 };

/**
 * A Map compares objects by identity, so equal tiles need an equal string: x 3 and y 4 give "3,4".
 */
const keyOf = ({ x, y }: Tile): string => `${x},${y}`;

/** Something on a tile; the further down, the further in front. */
const orderOf = ({ x, y }: Tile): number => x + y;

/** A layer of the world: its ground rises from the mist where the player goes. */
export class TileMap extends Group {
  readonly #ground = this.add(new Group());
  readonly #objects = this.add(new Group());
  /**
   * Tiles still in the mist with their ground and, if there is one, their obstacle. An entry goes
   * as soon as its tile is revealed.
   */
  readonly #hidden = new Map<string, { tile: Tile; parts: (Group | Image)[] }>();
  readonly #things = new Map<string, Group>();
  /**
   * Functions instead of numbers, because the player's order changes with each step. The weak keys
   * let removed objects go.
   */
  readonly #orders = new WeakMap<object, () => number>();
  events: readonly EventVO[] = [];

  constructor(readonly me: Walker) {
    super();
    this.#ground.touchEnabled = this.#ground.touchChildren = false;
    this.#objects.touchEnabled = this.#objects.touchChildren = false;
    // The halves and fifths settle the order within a tile: on 3,4 an obstacle has 7, an event 7.2
    // and the player 7.5, all behind the 8 of the next diagonal.
    this.#put(me, () => orderOf(me.tile) + 0.5);
  }

  load(terrain: Terrain, theme: number): void {
    const { deep, hinder } = Config.riskLayerTheme()[theme]!;
    const [grounds, hinders] = [readCell<string[][]>(deep), readCell<string[]>(hinder)];
    this.#ground.removeAll();
    // Looping over a copy, since removeSelf changes the list of children. The player is kept from
    // layer to layer.
    for (const child of this.#objects.children.slice()) if (child !== this.me) child.removeSelf();
    this.#hidden.clear();
    this.#things.clear();
    this.me.terrain = terrain;
    // Row by row: with 10 columns, index 23 is x 3, y 2.
    const tiles = Array.from({ length: terrain.rows * terrain.columns }, (_, index) => ({
      x: index % terrain.columns,
      y: Math.floor(index / terrain.columns),
    }));
    // From back to front, because the ground is not sorted later and the order of adding decides
    // what covers what.
    for (const tile of tiles.sort((a, b) => orderOf(a) - orderOf(b))) {
      const cell = terrain.at(tile.x, tile.y);
      if (!cell) continue;
      const place = terrain.placeOf(tile);
      // Depths start at -4, which reads entry 0. A depth whose list is missing or empty falls back
      // to entry 4, that of depth 0.
      const names = grounds[cell.deep + 4]?.length ? grounds[cell.deep + 4]! : grounds[4]!;
      const ground = Object.assign(new Image(`${names[cell.theme]}_png`), GROUND, place, { visible: false });
      const parts: Image[] = [this.#ground.add(ground)];
      // Compared with undefined because 0 is a valid index of an obstacle.
      if (cell.hinder !== undefined) {
        const obstacle = Object.assign(new Image(`${hinders[cell.hinder]}_png`), HINDER, place, {
          visible: false,
        });
        parts.push(this.#put(obstacle, () => orderOf(tile)));
      }
      this.#hidden.set(keyOf(tile), { tile, parts });
    }
  }

  /** What stands on the layer now. */
  setEvents(events: readonly EventVO[]): void {
    this.events = events;
    const present = new Set(events.map(({ position }) => keyOf(position as Tile)));
    for (const [key, thing] of this.#things)
      if (!present.has(key)) {
        // Forgotten before it has faded, so a later event on this tile gets a thing of its own.
        this.#things.delete(key);
        Tween.get<Group>(thing)
          .to({ alpha: 0 }, 300)
          .call(() => thing.removeSelf());
      }
    for (const event of events) {
      const tile = event.position as Tile;
      if (!this.#things.has(keyOf(tile))) this.#things.set(keyOf(tile), this.#place(event, tile));
    }
    this.#sort();
  }

  /** Lifts the mist around these tiles; at once, or so that the player sees it. */
  reveal(tiles: readonly Tile[], animated = false): void {
    // A circle, compared in squares: 2 and 3 tiles away gives 13 and is within 16, 3 and 3 gives
    // 18 and is not.
    const isNear = (a: Tile, b: Tile) => (a.x - b.x) ** 2 + (a.y - b.y) ** 2 <= SIGHT ** 2;
    for (const [key, { tile, parts }] of this.#hidden) {
      if (!tiles.some(near => isNear(near, tile))) continue;
      this.#hidden.delete(key);
      for (const part of parts) {
        part.visible = true;
        if (!animated) continue;
        // The final height has to be read before the part is moved 50 down, as the tween brings it
        // back there.
        const { y } = part;
        Object.assign(part, { y: y + 50, alpha: 0 });
        Tween.get<Group | Image>(part).to({ y, alpha: 1 }, 500, 'backOut');
      }
      const thing = this.#things.get(key);
      if (thing) thing.visible = true;
    }
  }

  /** Brings the player to the middle of the screen. */
  follow(animated = true): void {
    const { x, y } = this.me.terrain.placeOf(this.me.tile);
    // Moves the map against the player: at x 200 on a stage 640 wide, the map goes to 120. The map
    // must be on the stage by now.
    const centre = { x: this.stage!.width / 2 - x, y: this.stage!.height / 2 - y };
    Tween.removeTweens(this);
    if (animated) Tween.get<TileMap>(this).to(centre, CAMERA);
    else Object.assign(this, centre);
    this.#sort();
  }

  #put<T extends Group | Image>(object: T, order: () => number): T {
    this.#orders.set(object, order);
    this.#objects.add(object);
    return object;
  }

  #sort(): void {
    // The orders are computed in the next frame, from the tile the player has by then. An object
    // without an order counts as 0.
    clock.nextFrame(() =>
      this.#objects.sort((a, b) => (this.#orders.get(a)?.() ?? 0) - (this.#orders.get(b)?.() ?? 0)),
    );
  }

  #place({ type, description: row }: EventVO, tile: Tile): Group {
    const thing = Object.assign(new Group(), this.me.terrain.placeOf(tile), {
      visible: !this.#hidden.has(keyOf(tile)),
    });
    // An event without a description still gets its empty group, so its tile counts as taken in
    // #things.
    if (row) {
      const [kind, picture] = GeneralConfig.getGuajiImg(row.icon);
      if (kind === 1) thing.add(Object.assign(new Image(picture), { anchorX: 50, anchorY: 68 }));
      else {
        const model = new HeroDynamicModel({ model: picture, isStatic: true });
        thing.add(Object.assign(model, { anchorX: 150, anchorY: 380, scaleX: 0.36, scaleY: 0.36 }));
      }
      const style = { size: 20, bold: true, textColor: colors.white, stroke: 3, strokeColor: colors.ink950 };
      const name = Object.assign(new Label(), { text: row.title, ...style, y: 8 });
      // Centred by hand, once the text and its style are set, since the width depends on both.
      name.x = -name.textWidth / 2;
      if (type !== RiskEventType.Collect) thing.add(name);
    }
    return this.#put(thing, () => orderOf(tile) + 0.2);
  }
}
