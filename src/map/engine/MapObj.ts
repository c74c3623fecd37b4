import { Group } from '../../engine/display/Group.ts';
import { TILE, type Terrain, type Tile } from './terrain.ts';

/** What the things on a map need of it. */
export interface MapHost {
  /** Nothing while a layer loads. */
  readonly terrain: Terrain | undefined;
  /** Milliseconds from tile to tile. */
  readonly npcMovingDura: number;
  /** The object stands on another tile now. */
  arrange(object: MapObj): void;
}

/** Who stands in front on the same tile. */
export const RANK = { HINDER: 0, POINT: 0.2, AVATAR: 0.5, POINTER: 1e6 } as const;

/** Something that stands on a tile. Its box is the tile, its own place the tile's middle. */
export class MapObj extends Group {
  #tile: Tile = { x: 0, y: 0 };

  constructor(
    protected readonly map: MapHost,
    private readonly rank: number = RANK.HINDER,
  ) {
    super();
    const { width, height } = TILE;
    Object.assign(this, { width, height, anchorX: width / 2, anchorY: height / 2 });
  }

  get tile(): Tile {
    return this.#tile;
  }

  /** The larger, the further in front. */
  get order(): number {
    return this.#tile.x + this.#tile.y + this.rank;
  }

  /** Stands there at once. */
  setTilePos(tile: Tile): void {
    this.moveTo(tile);
    Object.assign(this, this.map.terrain?.placeOf(tile));
  }

  /** Belongs to the tile from now on, wherever it is seen. */
  protected moveTo({ x, y }: Tile): void {
    this.#tile = { x, y };
    this.map.arrange(this);
  }
}
