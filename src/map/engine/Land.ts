import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import { Group } from '../../engine/display/Group.ts';
import { Tween } from '../../engine/tween.ts';
import { Image } from '../../engine/ui/Image.ts';
import { FOG, type Fog } from './Fog.ts';
import { MapObj, type MapHost } from './MapObj.ts';
import { awayOf, TILE, type Terrain, type Tile } from './terrain.ts';

const DIP = 14;
const RISE = { depth: 60, ms: 500, delay: 45 };
/** Where a ground picture's tile has its middle. */
const GROUND = { anchorX: TILE.width / 2, anchorY: 62, touchEnabled: false };
const MIST = { anchorX: 110, anchorY: 70 };

/** Themes name pictures with or without the sheet that they lie in. */
const pictureOf = (name: string | undefined): string => {
  const [kind, picture] = GeneralConfig.getGuajiImg(name ?? '');
  return kind === 1 ? picture : `${name}_png`;
};

export const still = <T extends Group>(group: T): T => Object.assign(group, { width: 0, height: 0 });

/** How a layer looks: its ground, what stands in the way, and the mist over what the player doesn't know. */
export class Land {
  readonly ground = still(new Group());
  readonly mists = Object.assign(still(new Group()), { touchChildren: false });
  /** By tile. */
  readonly #tiles = new Map<number, Image>();
  readonly #hinders = new Map<number, MapObj>();
  readonly #mist = new Map<number, Image>();
  #terrain!: Terrain;

  /** `objects`: where things stand in front of each other. */
  constructor(
    private readonly map: MapHost,
    private readonly objects: Group,
  ) {}

  build(terrain: Terrain, theme: number | string): void {
    this.#terrain = terrain;
    const { deep, hinder } = Config.riskLayerTheme()[theme]!;
    const [grounds, hinders] = [readCell<string[][]>(deep), readCell<string[]>(hinder)];
    for (const group of [this.ground, this.mists]) group.removeAll();
    for (const registry of [this.#tiles, this.#hinders, this.#mist]) registry.clear();
    for (const tile of terrain.tiles) {
      const cell = terrain.at(tile)!;
      const index = terrain.indexOf(tile);
      const names = grounds[cell.deep + 4]?.length ? grounds[cell.deep + 4]! : grounds[4]!;
      const ground = Object.assign(
        new Image(pictureOf(names[cell.theme])),
        GROUND,
        terrain.placeOf(tile, true),
      );
      this.#tiles.set(index, this.ground.add(Object.assign(ground, { visible: false })));
      if (cell.hinder !== undefined)
        this.#hinders.set(index, this.#obstacle(pictureOf(hinders[cell.hinder]), tile));
    }
  }

  #obstacle(source: string, tile: Tile): MapObj {
    const obstacle = this.objects.add(new MapObj(this.map));
    obstacle.touchChildren = obstacle.visible = false;
    obstacle.add(Object.assign(new Image(source), { horizontalCenter: 0, bottom: 15 }));
    obstacle.setTilePos(tile);
    return obstacle;
  }

  /** Something else stands there now; when it has gone, the way is free. */
  clearTile(tile: Tile): void {
    const index = this.#terrain.indexOf(tile);
    this.#hinders.get(index)?.removeSelf();
    this.#hinders.delete(index);
    const cell = this.#terrain.at(tile);
    if (cell) cell.hinder = undefined;
  }

  /** Shows what is known; what is new rises out of the mist around the player, if they are there already. */
  show(fog: Fog, here: Tile, isEntered: boolean): void {
    const terrain = this.#terrain;
    for (const tile of terrain.tiles) {
      const index = terrain.indexOf(tile);
      const isKnown = fog.mwArr[index] !== FOG.HIDDEN;
      const isNew = fog.mwArr[index] === FOG.NEW;
      if (isNew) fog.mwArr[index] = FOG.REVEALED;
      for (const part of [this.#tiles.get(index), this.#hinders.get(index)]) {
        if (!part || part.visible === isKnown) continue;
        part.visible = isKnown;
        if (isNew && isEntered) rise(part, Math.sqrt(awayOf(tile, here)) * RISE.delay);
      }
      this.#drawMist(tile, index, fog.isEdge(tile));
    }
  }

  #drawMist(tile: Tile, index: number, isEdge: boolean): void {
    const held = this.#mist.get(index);
    if (isEdge === Boolean(held)) return;
    if (held) {
      this.#mist.delete(index);
      Tween.get(held)
        .to({ alpha: 0 }, RISE.ms)
        .call(() => held.removeSelf());
      return;
    }
    const mist = new Image(`maoxian_yunwu_${1 + (index % 3)}_png`);
    Object.assign(mist, MIST, { alpha: 0 }, this.#terrain.placeOf(tile, true));
    this.#mist.set(index, this.mists.add(mist));
    Tween.get(mist).to({ alpha: 0.9 }, RISE.ms);
  }

  /** The ground gives way under a step. */
  dip(tile: Tile, ms: number): void {
    const ground = this.#tiles.get(this.#terrain.indexOf(tile));
    if (!ground) return;
    const { y } = this.#terrain.placeOf(tile, true);
    Tween.removeTweens(ground);
    Tween.get(ground)
      .to({ y: y + DIP }, ms / 2)
      .to({ y, alpha: 1 }, ms, 'backOut');
  }
}

/** Comes up out of the depth. */
function rise(part: MapObj | Image, wait: number): void {
  const { y } = part;
  Tween.removeTweens(part);
  Object.assign(part, { y: y + RISE.depth, alpha: 0 });
  Tween.get<MapObj | Image>(part).wait(wait).to({ y, alpha: 1 }, RISE.ms, 'backOut');
}
