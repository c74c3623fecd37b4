/*
 * Draws a layer as a small diamond grid, with one picture per tile of the terrain. The constructor
 * creates the cells hidden, and `update` then switches them by fog state and rebuilds the icons
 * from the events. Cells, icons, border and player marker all take their position from `placeOf`,
 * so they stay aligned.
 */
import { MAP_EP_TYPE_IMG_MNM } from '../../data/display/map.ts';
import type { EventVO } from '../../data/vo/maps.ts';
import { Group } from '../../engine/display/Group.ts';
import { Shape } from '../../engine/display/Shape.ts';
import { Image } from '../../engine/ui/Image.ts';
import { colors } from '../../data/display/colors.ts';
import type { Terrain, Tile } from './terrain.ts';

const CELL = { width: 67, height: 37 };
/**
 * Two less than a cell each way, which leaves a thin gap between neighbours.
 */
const PICTURE = { width: 65, height: 35 };

/** Each side of a cell: the tile beyond it, and its corners. */
const sides = [
  [0, -1, [32.5, 0, 65, 17.5]],
  [1, 0, [65, 17.5, 32.5, 35]],
  [0, 1, [32.5, 35, 0, 17.5]],
  [-1, 0, [0, 17.5, 32.5, 0]],
] as const;

/** A layer in small: the known tiles, what stands on them, and the player. */
export class MiniMap extends Group {
  readonly #cells = new Map<number, Image>();
  readonly #icons = this.add(new Group());
  readonly #me = Object.assign(new Image('_guaji_m_json.maoxian_icon_ziji'), { anchorX: 18, anchorY: 40 });

  constructor(
    private readonly terrain: Terrain,
    hasOutline = false,
  ) {
    super();
    this.touchChildren = false;
    for (const tile of terrain.tiles) {
      const kind = terrain.at(tile)!.hinder === undefined ? 2 : 1;
      const cell = new Image(`_guaji_m_json.mx_img_sekuai${kind}`);
      const { x, y } = this.placeOf(tile);
      Object.assign(cell, { x: x - PICTURE.width / 2, y: y - PICTURE.height / 2, visible: false });
      // The icon group is already the last child, so inserting just before it keeps the ground
      // below the icons.
      this.#cells.set(terrain.indexOf(tile), this.add(cell, this.numChildren - 1));
    }
    if (hasOutline) this.add(this.#outline(), this.numChildren - 1);
    this.add(this.#me);
  }

  /** The middle of a tile. */
  placeOf({ x, y }: Tile): { x: number; y: number } {
    // Adding `rows` keeps x positive while y is below `rows`: with 10 rows, tile (2, 3) lands at
    // (301.5, 111).
    return {
      x: ((x - y + this.terrain.rows) * CELL.width) / 2,
      y: ((x + y + 1) * CELL.height) / 2,
    };
  }

  /** Shows the tiles that have a state other than 0. */
  update(mwArr: readonly (number | undefined)[], events: readonly EventVO[]): void {
    // Must come before the icons, which read this visibility; a missing state hides like 0.
    for (const [index, cell] of this.#cells) cell.visible = Boolean(mwArr[index]);
    this.#icons.removeAll();
    for (const { type, fadeType, position } of events) {
      const tile = position as Tile;
      // Skips events on unknown tiles and on tiles without ground, which have no cell.
      if (!this.#cells.get(this.terrain.indexOf(tile))?.visible) continue;
      const icon = new Image(MAP_EP_TYPE_IMG_MNM[type || fadeType || 0]);
      this.#icons.add(Object.assign(icon, this.placeOf(tile), { anchorX: 22, anchorY: 30 }));
    }
  }

  setMe(tile: Tile): void {
    Object.assign(this.#me, this.placeOf(tile));
  }

  /** The border of the whole land, known or not. */
  #outline(): Shape {
    const shape = new Shape();
    for (const tile of this.terrain.tiles) {
      const { x, y } = this.placeOf(tile);
      const [left, top] = [x - PICTURE.width / 2, y - PICTURE.height / 2];
      // A side is drawn only where no tile lies beyond it, so inner borders stay blank.
      for (const [dx, dy, [x1, y1, x2, y2]] of sides)
        if (!this.terrain.at({ x: tile.x + dx, y: tile.y + dy }))
          shape.line([left + x1, top + y1, left + x2, top + y2], 3, colors.ink600);
    }
    return shape;
  }
}
