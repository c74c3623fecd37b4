import { readCell } from '../../data/cells.ts';
import type { Json } from '../../data/tables.ts';
import { findPath } from '../../engine/findPath.ts';
import { random } from '../../engine/random.ts';

export interface Tile {
  x: number;
  y: number;
}

/** A cell that can be stood on, or that something blocks. */
interface Cell {
  /** Levels above the base. */
  deep: number;
  /** Which of the level's pictures. */
  theme: number;
  /** Index of the obstacle's picture. */
  hinder: number | undefined;
}

interface TiledMap {
  layers: { name: string; data: number[] }[];
  tilesets: {
    firstgid: number;
    /** Plain ones have no properties. */
    tiles: { id: number; properties?: { name: string; value: number }[] }[];
  }[];
}

export const TILE = { width: 139, height: 70 };
const LEVEL = 8;
const MOST_DRAWS = 11;

/** The tile that a message means: servers leave zeros out. */
export const tileOf = ({ x = 0, y = 0 }: Partial<Tile> = {}): Tile => ({ x, y });

/** The tile that a table names. */
export const tileIn = (cell: Json<[x: number, y: number]>): Tile => {
  const [x = 0, y = 0] = readCell(cell);
  return { x, y };
};

export const isSame = (a: Partial<Tile>, b: Partial<Tile>): boolean =>
  (a.x ?? 0) === (b.x ?? 0) && (a.y ?? 0) === (b.y ?? 0);

/** Steps from one to the other. */
export const stepsBetween = (a: Tile, b: Tile): number => Math.abs(a.x - b.x) + Math.abs(a.y - b.y);

/** Direct distance, squared. */
export const awayOf = (a: Tile, b: Tile): number => (a.x - b.x) ** 2 + (a.y - b.y) ** 2;

/** The ground of a layer, from a file of the map editor, and the ways over it. */
export class Terrain {
  readonly #cells: (Cell | undefined)[];
  /** All tiles with ground, those further back first. */
  readonly tiles: readonly Tile[];
  /** The highest first. */
  readonly #levels: readonly number[];

  constructor(
    readonly columns: number,
    readonly rows: number,
    { layers, tilesets }: TiledMap,
  ) {
    const properties = new Map<number, Record<string, number>>();
    for (const { firstgid, tiles } of tilesets)
      for (const { id, properties: own = [] } of tiles)
        properties.set(
          firstgid + id,
          Object.fromEntries(own.map(({ name, value }) => [name, Number(value)])),
        );
    const dataOf = (layer: string) => layers.find(({ name }) => name === layer)?.data ?? [];
    const hinders = dataOf('hinder');
    this.#cells = dataOf('tiled')
      .slice(0, columns * rows)
      .map((id, index) => {
        if (!id) return undefined;
        const { deep = 0, theme = 0 } = properties.get(id) ?? {};
        const hinder = hinders[index];
        return { deep, theme, hinder: hinder ? (properties.get(hinder)?.hinderIndex ?? 0) : undefined };
      });
    if (this.#cells.length < columns * rows)
      console.warn(`地图尺寸${columns}x${rows}超过地形尺寸，请检查配置`);
    this.tiles = this.#cells
      .flatMap((cell, index) => (cell ? [{ x: index % columns, y: Math.floor(index / columns) }] : []))
      .sort((a, b) => a.x + a.y - b.x - b.y);
    this.#levels = [...new Set(this.#cells.map(cell => cell?.deep ?? 0))].sort((a, b) => b - a);
  }

  at({ x, y }: Tile): Cell | undefined {
    return x >= 0 && x < this.columns ? this.#cells[x + y * this.columns] : undefined;
  }

  indexOf({ x, y }: Tile): number {
    return x + y * this.columns;
  }

  /** The middle of a tile: x runs to the lower right, y to the lower left. Each level lifts what stands on it. */
  placeOf({ x, y }: Tile, isFlat = false): { x: number; y: number } {
    const deep = isFlat ? 0 : (this.at({ x, y })?.deep ?? 0);
    return {
      x: ((x - y + this.rows) * TILE.width) / 2,
      y: ((x + y + 1) * TILE.height) / 2 - deep * LEVEL,
    };
  }

  /** What is raised covers what lies behind it. */
  tileAt({ x, y }: { x: number; y: number }): Tile {
    for (const deep of this.#levels) {
      const tile = this.#flatTileAt(x, y + deep * LEVEL);
      if (this.at(tile)?.deep === deep) return tile;
    }
    return this.#flatTileAt(x, y);
  }

  #flatTileAt(x: number, y: number): Tile {
    const [across, along] = [(2 * x) / TILE.width - this.rows, (2 * y) / TILE.height - 1];
    return { x: Math.round((along + across) / 2), y: Math.round((along - across) / 2) };
  }

  /** A tile that nothing blocks; nothing if chance finds none. */
  getRandomValidPoint(): Tile | undefined {
    const { tiles } = this;
    for (let draw = 0; draw < MOST_DRAWS && tiles.length; draw++) {
      const tile = random.pick(tiles);
      if (this.at(tile)!.hinder === undefined) return tile;
    }
    console.warn('当前地形找不到有效的随机点');
    return undefined;
  }

  /**
   * The cheapest way to a tile, or as near to it as one can come. What stands somewhere has a price: 0 can't be
   * entered.
   */
  findPath(from: Tile, to: Tile, priceOf: (tile: Tile) => number | undefined): Tile[] {
    const grid = Array.from({ length: this.rows }, (_row, y) =>
      Array.from({ length: this.columns }, (_cell, x) => (this.at({ x, y }) ? (priceOf({ x, y }) ?? 1) : 0)),
    );
    return findPath(grid, { x: from.y, y: from.x }, { x: to.y, y: to.x }, { closest: true }).map(
      ({ x, y }) => ({ x: y, y: x }),
    );
  }
}
