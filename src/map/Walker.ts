/*
 * Walks the player along a path, tile by tile. walk stores the path and #next takes one tile from
 * it, announces it and starts a tween, whose end calls #next again until the path is empty; then
 * done is called and the finish announced. The terrain must be set before stand or walk, as both
 * turn tiles into places with it.
 */
import { notify } from '../app/AppFacade.ts';
import { CN } from '../app/CN.ts';
import type { EffectDisplay } from '../app/effects.ts';
import { Utils } from '../app/Utils.ts';
import { Group } from '../engine/display/Group.ts';
import { Tween } from '../engine/tween.ts';
import { Image } from '../engine/ui/Image.ts';
import type { Terrain, Tile } from './terrain.ts';

/** Milliseconds from tile to tile. */
const STEP = 250;
const SCALE = 0.3;

interface Walk {
  /**
   * Used up by shift as the walk goes on, so the caller's array ends up empty.
   */
  path: Tile[];
  done: () => void;
}

/** The player on the map. */
export class Walker extends Group {
  tile: Tile = { x: 0, y: 0 };
  terrain!: Terrain;
  onStep: ((tile: Tile) => void) | undefined;
  #figure: EffectDisplay | undefined;
  #walk: Walk | undefined;
  #isMoving = false;

  constructor(model: string) {
    super();
    this.touchEnabled = this.touchChildren = false;
    this.add(Object.assign(new Image('maoxian_biaojiquan_png'), { x: -34, y: -17 }));
    Utils.DragonBoneTools.create(model, (figure: EffectDisplay) => {
      this.#figure = this.add(Object.assign(figure, { scaleX: SCALE, scaleY: SCALE }));
      this.#act('daiji');
    });
  }

  /** At once, without walking. */
  stand(tile: Tile): void {
    // A walk under way is dropped here, and its done is not called.
    Tween.removeTweens(this);
    this.#walk = undefined;
    this.#isMoving = false;
    this.tile = tile;
    Object.assign(this, this.terrain.placeOf(tile));
  }

  /** Replaces a walk that is under way; the step itself is finished. */
  walk(path: Tile[], done: () => void): void {
    this.#walk = { path, done };
    // During a step the end of its tween picks up the new path; calling #next now would start a
    // second tween beside it.
    if (!this.#isMoving) this.#next();
  }

  face({ x, y }: Tile): void {
    const { tile } = this;
    // To the right: along x, or against y.
    const isRight = x !== tile.x ? x > tile.x : y < tile.y;
    if (this.#figure) this.#figure.scaleX = isRight ? SCALE : -SCALE;
  }

  #act(action: string): void {
    this.#figure?.animation.play(action, 0);
  }

  #next(): void {
    const tile = this.#walk?.path.shift();
    if (!tile) {
      const walk = this.#walk;
      // Cleared before done is called, because done may start a new walk, which must not be wiped
      // out.
      this.#walk = undefined;
      this.#act('daiji');
      walk?.done();
      return notify(CN.ME_MOVE_FINISH);
    }
    notify(CN.ME_MOVE_ONE_TILE, tile);
    // Only at the start of a walk, so that the running animation doesn't begin anew on every tile.
    if (!this.#isMoving) this.#act('paobu');
    this.#isMoving = true;
    this.face(tile);
    // Set as the step begins: onStep already finds the new tile while the picture is still on its
    // way.
    this.tile = tile;
    this.onStep?.(tile);
    Tween.get<Walker>(this)
      .to(this.terrain.placeOf(tile), STEP)
      .call(() => {
        this.#isMoving = Boolean(this.#walk?.path.length);
        this.#next();
      });
  }
}
