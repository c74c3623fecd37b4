/*
 * Keeps parsed skeleton files and atlases under names the caller chooses, builds `Skeleton`
 * displays from a pair of them and drives their animations. Both must be parsed before `build`,
 * which otherwise gives nothing. A built skeleton stays in one set, from which `advance` moves it
 * until `release` takes it out.
 */
import { Picture } from '../display/Picture.ts';
import { readSkeleton, type Armature, type Atlas } from './data.ts';
import { Skeleton } from './Skeleton.ts';

/** Holds parsed skeletons and atlases by name, builds displays of them, and moves all that it built. */
export class SkeletonFactory {
  readonly #skeletons = new Map<string, Map<string, Armature>>();
  readonly #atlases = new Map<string, Atlas>();
  readonly #world = new Set<Skeleton>();

  get armatures(): readonly Skeleton[] {
    return [...this.#world];
  }

  parseSkeleton(data: unknown, name: string): void {
    if (data instanceof Uint8Array) throw new Error(`${name}: binary skeletons can't be read, only JSON`);
    // Stored only once it is read, so a file that throws leaves the former data in place.
    this.#skeletons.set(name, readSkeleton(data));
  }

  parseAtlas(data: any, texture: Picture, name: string): void {
    if (!Array.isArray(data?.SubTexture)) throw new Error(`${name} is no atlas`);
    const density = data.density ?? 1;
    // Another density goes into a copy, so the texture's own bitmap record stays as it was.
    const bitmap = density === texture.bitmap.density ? texture.bitmap : { ...texture.bitmap, density };
    const pictures = data.SubTexture.map((part: any) => {
      const { x, y, width: w, height: h, frameX = 0, frameY = 0, frameWidth, frameHeight } = part;
      // The offsets change sign: a frameX of -3 becomes an offX of 3.
      const frame = { x, y, w, h, offX: -frameX, offY: -frameY, sourceW: frameWidth, sourceH: frameHeight };
      return [part.name, new Picture(bitmap, frame)];
    });
    this.#atlases.set(name, new Map(pictures));
  }

  /** Both the skeleton and its atlas. */
  has(name: string): boolean {
    return this.#skeletons.has(name) && this.#atlases.has(name);
  }

  forget(name: string): void {
    // Skeletons already built hold their armature and pictures themselves and go on moving.
    this.#skeletons.delete(name);
    this.#atlases.delete(name);
  }

  /** Nothing if the data does not hold it. */
  build(armature: string, dataName = armature, atlasName = dataName, skin?: string): Skeleton | undefined {
    const found = this.#skeletons.get(dataName)?.get(armature);
    const atlas = this.#atlases.get(atlasName);
    if (!found || !atlas) return undefined;
    const skeleton = new Skeleton(found, atlas, skin);
    this.#world.add(skeleton);
    return skeleton;
  }

  /** Takes a skeleton out of the world: it moves no more. */
  release(skeleton: Skeleton): void {
    // A skeleton's own `dispose` stops its animation but does not take it out of this set.
    this.#world.delete(skeleton);
  }

  advance(seconds: number): void {
    // A frozen skeleton gets no time and does not catch up later. One that a listener builds
    // during the loop is still visited in the same pass.
    for (const skeleton of this.#world) if (!skeleton.lockUpdate) skeleton.animation.advance(seconds);
  }
}
