import { Group } from '../display/Group.ts';
import { peerFactory, type Matrix } from '../display/Peer.ts';
import type { Picture } from '../display/Picture.ts';
import { Emitter, Ev } from '../events.ts';
import { Image } from '../ui/Image.ts';
import {
  identity,
  multiply,
  toMatrix,
  type AnimationData,
  type Armature,
  type Atlas,
  type Key,
  type Transform,
} from './data.ts';

/** A picture that follows a bone. */
class Part extends Image {
  readonly matrix = identity();

  place(): void {
    if (this.peer) peerFactory()!.setMatrix(this.peer, this.matrix);
  }

  override attachPeer(index: number): void {
    super.attachPeer(index);
    this.place();
  }

  protected override writePivot(): void {}
}

interface Pose {
  transform: Transform;
  world: Matrix;
  /** Added to the animation, in radians. */
  offset: number;
}

/** Plays the animations of one skeleton. An unknown name does no harm. */
export class SkeletonAnimation extends Emitter {
  timeScale = 1;
  #playing: AnimationData | undefined;
  #time = 0;
  #loops = 0;
  #times = 0;
  #isPlaying = false;

  constructor(
    private readonly armature: Armature,
    private readonly draw: (animation: AnimationData, time: number) => void,
  ) {
    super();
  }

  get animationNames(): string[] {
    return [...this.armature.animations.keys()];
  }

  get lastAnimationName(): string {
    return this.#playing?.name ?? '';
  }

  get isPlaying(): boolean {
    return this.#isPlaying;
  }

  hasAnimation(name: string): boolean {
    return this.armature.animations.has(name);
  }

  /** 0 times is for ever, none the animation's own number. A new play starts over; the old one never completes. */
  play(name = this.armature.defaultAnimation, times?: number): void {
    const animation = name === undefined ? undefined : this.armature.animations.get(name);
    if (!animation) return;
    this.#playing = animation;
    this.#times = times === undefined || times < 0 ? animation.playTimes : times;
    this.#time = this.#loops = 0;
    this.#isPlaying = true;
    this.draw(animation, 0);
    this.#tell(-1, 0);
  }

  stop(): void {
    this.#isPlaying = false;
  }

  /** Goes on where it stopped. */
  resume(): void {
    this.#isPlaying = Boolean(this.#playing);
  }

  gotoAndPlayByFrame(name: string, frame: number, times?: number): void {
    this.play(name, times);
    this.#time = frame / this.armature.frameRate;
  }

  gotoAndStopByFrame(name: string, frame = 0): void {
    this.play(name);
    this.stop();
    if (this.#playing) this.draw(this.#playing, (this.#time = frame / this.armature.frameRate));
  }

  advance(seconds: number): void {
    const animation = this.#playing;
    if (!this.#isPlaying || !animation) return;
    const from = this.#time;
    this.#time += seconds * this.timeScale;
    const { duration } = animation;
    if (this.#time < duration) {
      this.draw(animation, this.#time);
      this.#tell(from, this.#time);
      return;
    }
    this.#tell(from, duration);
    const loops = duration > 0 ? Math.floor(this.#time / duration) : 1;
    for (let i = 0; i < loops && this.#playing === animation && this.#isPlaying; i++) {
      this.#loops++;
      const last = this.#times > 0 && this.#loops >= this.#times;
      if (last) {
        this.#isPlaying = false;
        this.#time = duration;
        this.draw(animation, duration);
      }
      this.emit(Ev.LOOP, animation.name);
      if (last && !this.#isPlaying) return this.emit(Ev.COMPLETE, animation.name);
    }
    if (this.#playing !== animation || !this.#isPlaying) return;
    this.#time %= duration || 1;
    this.draw(animation, this.#time);
    this.#tell(-1, this.#time);
  }

  #tell(from: number, to: number): void {
    for (const event of this.#playing!.events)
      if (event.at > from && event.at <= to) this.emit(Ev.FRAME_LABEL, event);
  }
}

/** An armature on the stage: its pictures lie flat in drawing order, and bones move them. */
export class Skeleton extends Group {
  readonly animation: SkeletonAnimation;
  /** Frozen: the world passes it over. */
  lockUpdate = false;
  readonly #poses: Pose[];
  readonly #parts: Part[];
  readonly #replaced = new Map<Part, Picture | undefined>();

  constructor(
    readonly armature: Armature,
    private readonly atlas: Atlas,
  ) {
    super();
    this.touchChildren = false;
    this.#poses = armature.bones.map(({ rest }) => ({
      transform: { ...rest },
      world: identity(),
      offset: 0,
    }));
    this.#parts = armature.slots.map(slot => {
      const part = this.add(new Part());
      part.name = slot.name;
      part.blend = slot.blend;
      part.includeInLayout = false;
      return part;
    });
    this.animation = new SkeletonAnimation(armature, (animation, time) => this.#pose(animation, time));
    this.#pose(undefined, 0);
    const { width, height } = this.#naturalSize();
    this.width = width;
    this.height = height;
  }

  /** Another picture for a slot; none: the skin's own. */
  setSlotPicture(slot: string, picture: Picture | undefined): void {
    const part = this.#parts.find(({ name }) => name === slot);
    if (part) this.#replaced.set(part, picture);
    this.#pose(undefined, 0);
  }

  setBoneOffset(bone: string, radians: number): void {
    const pose = this.#poses[this.armature.bones.findIndex(({ name }) => name === bone)];
    if (pose) pose.offset = radians;
  }

  /** Where a bone is, in the skeleton's own space. */
  bonePosition(bone: string): { x: number; y: number } | undefined {
    const world = this.#poses[this.armature.bones.findIndex(({ name }) => name === bone)]?.world;
    return world && { x: world.x, y: world.y };
  }

  dispose(): void {
    this.animation.stop();
    this.removeSelf();
  }

  #pose(animation: AnimationData | undefined, time: number): void {
    const { bones, slots } = this.armature;
    bones.forEach((bone, index) => Object.assign(this.#poses[index]!.transform, bone.rest));
    for (const { bone, translate, rotate, scale } of animation?.bones ?? []) {
      const transform = this.#poses[bone]?.transform;
      if (!transform) continue;
      const [x, y] = at(translate, time) ?? [0, 0];
      const [turn, skew] = at(rotate, time) ?? [0, 0];
      const [scX, scY] = at(scale, time) ?? [1, 1];
      transform.x += x!;
      transform.y += y!;
      transform.skX += turn! + skew!;
      transform.skY += turn!;
      transform.scX *= scX!;
      transform.scY *= scY!;
    }
    bones.forEach(({ parent }, index) => {
      const { transform, world, offset } = this.#poses[index]!;
      if (offset) {
        transform.skX += (offset * 180) / Math.PI;
        transform.skY += (offset * 180) / Math.PI;
      }
      toMatrix(transform, world);
      if (parent >= 0) multiply(this.#poses[parent]!.world, world, world);
    });
    const changes = new Map(animation?.slots.map(change => [change.slot, change]));
    slots.forEach((slot, index) => {
      const part = this.#parts[index]!;
      const change = changes.get(index);
      const shown = slot.displays[step(change?.display, time) ?? slot.displayIndex];
      const picture = this.#replaced.get(part) ?? (shown && this.atlas.get(shown.picture));
      part.source = picture;
      part.alpha = at(change?.alpha, time)?.[0] ?? 1;
      if (!picture || !shown) return;
      multiply(this.#poses[slot.bone]!.world, shown.matrix, part.matrix);
      const [px, py] = shown.pivot;
      const { a, b, c, d } = part.matrix;
      part.matrix.x -= a * px * picture.width + c * py * picture.height;
      part.matrix.y -= b * px * picture.width + d * py * picture.height;
      part.place();
    });
  }

  #naturalSize(): { width: number; height: number } {
    let [left, right, top, bottom] = [0, 0, 0, 0];
    for (const { matrix, picture } of this.#parts) {
      if (!picture) continue;
      for (const [x, y] of [
        [0, 0],
        [1, 0],
        [0, 1],
        [1, 1],
      ] as const) {
        const [w, h] = [x * picture.width, y * picture.height];
        const [px, py] = [matrix.a * w + matrix.c * h + matrix.x, matrix.b * w + matrix.d * h + matrix.y];
        [left, right] = [Math.min(left, px), Math.max(right, px)];
        [top, bottom] = [Math.min(top, py), Math.max(bottom, py)];
      }
    }
    return { width: right - left, height: bottom - top };
  }
}

/** The key that holds at a time. */
function find<Value>(keys: readonly Key<Value>[] | undefined, time: number): number {
  if (!keys?.length) return -1;
  let index = keys.length - 1;
  while (index > 0 && keys[index]!.at > time) index--;
  return index;
}

function step(keys: readonly Key<number>[] | undefined, time: number): number | undefined {
  return keys?.[find(keys, time)]?.value;
}

function at<Value extends number[]>(
  keys: readonly Key<Value>[] | undefined,
  time: number,
): number[] | undefined {
  const index = find(keys, time);
  if (index < 0) return undefined;
  const key = keys![index]!;
  const next = keys![index + 1];
  if (!next || key.ease === 'none' || !key.length) return key.value;
  let share = (time - key.at) / key.length;
  if (key.ease) share = curve(key.ease, share);
  return key.value.map((value, i) => value + (next.value[i]! - value) * share);
}

/** A Bézier curve from 0,0 to 1,1: its height where it has come so far to the right. */
function curve([x1 = 0, y1 = 0, x2 = 1, y2 = 1]: readonly number[], share: number): number {
  let [from, to] = [0, 1];
  const value = (t: number, p1: number, p2: number) =>
    3 * (1 - t) ** 2 * t * p1 + 3 * (1 - t) * t * t * p2 + t ** 3;
  for (let i = 0; i < 12; i++) {
    const middle = (from + to) / 2;
    if (value(middle, x1, x2) < share) from = middle;
    else to = middle;
  }
  return value((from + to) / 2, y1, y2);
}
