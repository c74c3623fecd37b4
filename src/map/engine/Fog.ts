import { awayOf, type Terrain, type Tile } from './terrain.ts';

/** How much the player knows of a tile. */
export const FOG = {
  HIDDEN: 0,
  REVEALED: 2,
  /** Known since the last look at it. */
  NEW: 3,
} as const;

const around = [-1, 0, 1].flatMap(x => [-1, 0, 1].map(y => ({ x, y })));

/** What of a layer lies in the mist. */
export class Fog {
  /** By tile; what has no ground has no state. */
  readonly mwArr: (number | undefined)[] = [];

  constructor(
    private readonly terrain: Terrain,
    isOpen: boolean,
    private readonly radius: number,
  ) {
    for (const tile of terrain.tiles) this.mwArr[terrain.indexOf(tile)] = isOpen ? FOG.REVEALED : FOG.HIDDEN;
  }

  isHidden(tile: Tile): boolean {
    return this.terrain.at(tile) !== undefined && this.mwArr[this.terrain.indexOf(tile)] === FOG.HIDDEN;
  }

  /** A tile at the edge of what is known: the mist is seen there. */
  isEdge(tile: Tile): boolean {
    if (!this.isHidden(tile)) return false;
    return around.some(({ x, y }) => {
      const near = { x: tile.x + x, y: tile.y + y };
      return this.terrain.at(near) !== undefined && !this.isHidden(near);
    });
  }

  /** The player stands there, and sees what is around. */
  enter(tile: Tile): void {
    for (const near of this.#square(tile, this.radius))
      if (this.isHidden(near) && awayOf(near, tile) <= this.radius ** 2)
        this.mwArr[this.terrain.indexOf(near)] = FOG.NEW;
  }

  /** The server remembers where the player was, not what was seen from there. */
  open(tile: Tile): void {
    if (!this.terrain.at(tile)) console.warn('该点不在当前地图的可行地形', tile);
    for (const near of this.#square(tile, this.radius, -1))
      if (this.isHidden(near)) this.mwArr[this.terrain.indexOf(near)] = FOG.REVEALED;
  }

  #square({ x, y }: Tile, reach: number, more = 0): Tile[] {
    const tiles: Tile[] = [];
    for (let column = x - reach; column <= x + reach + more; column++)
      for (let row = y - reach; row <= y + reach + more; row++) tiles.push({ x: column, y: row });
    return tiles;
  }
}
