import { findPath } from '../engine/findPath.ts';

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
    tiles: { id: number; properties: { name: string; value: number }[] }[];
  }[];
}

const TILE = { width: 139, height: 70 };
const LEVEL = 8;
/** Whoever meets something on the way stops there: it is entered only if there is no other way. */
const THING = 100_000;

const same = (a: Partial<Tile>, b: Tile): boolean => a.x === b.x && a.y === b.y;

/** The ground of a layer, from a file of the map editor, and the ways over it. */
export class Terrain {
  readonly #cells: (Cell | undefined)[];

  constructor(
    readonly columns: number,
    readonly rows: number,
    { layers, tilesets }: TiledMap,
  ) {
    const properties = new Map<number, Record<string, number>>();
    for (const { firstgid, tiles } of tilesets)
      for (const tile of tiles)
        properties.set(
          firstgid + tile.id,
          Object.fromEntries(tile.properties.map(({ name, value }) => [name, Number(value)])),
        );
    const dataOf = (layer: string) => layers.find(({ name }) => name === layer)?.data ?? [];
    const hinders = dataOf('hinder');
    this.#cells = dataOf('tiled').map((id, index) => {
      if (!id) return undefined;
      const { deep = 0, theme = 0 } = properties.get(id) ?? {};
      return { deep, theme, hinder: properties.get(hinders[index]!)?.hinderIndex };
    });
  }

  at(x: number, y: number): Cell | undefined {
    return x >= 0 && x < this.columns ? this.#cells[x + y * this.columns] : undefined;
  }

  /** The middle of a cell: x runs to the lower right, y to the lower left. */
  placeOf({ x, y }: Tile): Tile {
    const deep = this.at(x, y)?.deep ?? 0;
    return {
      x: ((x - y + this.rows) * TILE.width) / 2,
      y: ((x + y + 1) * TILE.height) / 2 - deep * LEVEL,
    };
  }

  tileAt(place: Tile): Tile {
    const [across, along] = [(2 * place.x) / TILE.width - this.rows, (2 * place.y) / TILE.height - 1];
    return { x: Math.round((along + across) / 2), y: Math.round((along - across) / 2) };
  }

  /**
   * Where to walk to reach a cell: in front of the first thing on the way, else to the cell, or as near to it as
   * one can come.
   */
  route<Thing extends { position: Partial<Tile> }>(
    from: Tile,
    to: Tile,
    things: readonly Thing[],
  ): { path: Tile[]; meets: Thing | undefined } {
    const thingAt = (tile: Tile) => things.find(({ position }) => same(position, tile));
    const grid = Array.from({ length: this.rows }, (_row, y) =>
      Array.from({ length: this.columns }, (_cell, x) => {
        const cell = this.at(x, y);
        return !cell || cell.hinder !== undefined ? 0 : thingAt({ x, y }) ? THING : 1;
      }),
    );
    const path = findPath(grid, { x: from.y, y: from.x }, { x: to.y, y: to.x }, { closest: true }).map(
      ({ x, y }) => ({ x: y, y: x }),
    );
    const first = path.findIndex(thingAt);
    if (first < 0) return { path, meets: undefined };
    return { path: path.slice(0, first), meets: thingAt(path[first]!) };
  }
}
