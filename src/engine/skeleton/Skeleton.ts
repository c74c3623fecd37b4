import { Group } from '../display/Group.ts';
import { DIRTY } from '../display/layout.ts';
import { peerFactory, type Matrix, type Net } from '../display/Peer.ts';
import type { Picture } from '../display/Picture.ts';
import { Ev } from '../events.ts';
import { Image } from '../ui/Image.ts';
import { place, POSE_WIDTH, type AnimationData, type Armature, type Atlas, type Display } from './data.ts';
import { identity, multiply } from './matrix.ts';
import { bend, type Mesh } from './mesh.ts';
import { reachOut } from './reach.ts';
import { SkeletonAnimation } from './SkeletonAnimation.ts';
import { valuesAt } from './tracks.ts';

/** A picture that follows a bone. It lies in the skeleton, but only the skeleton can be touched. */
class Part extends Image {
  readonly matrix = identity();

  constructor(name: string) {
    super();
    this.name = name;
    this.includeInLayout = false;
  }

  place(): void {
    if (this.peer) peerFactory()!.setMatrix(this.peer, this.matrix);
  }

  override attachPeer(index: number): void {
    super.attachPeer(index);
    this.place();
  }

  override hitTest(): undefined {
    return undefined;
  }

  // Nothing lies where it does because of a part.
  override invalidateLayout(): void {
    this.dirty = DIRTY.all;
  }

  protected override writePivot(): void {}
  protected override collectBounds(): void {}
}

/** A picture and its place at a bone, or the mesh that it lies on. */
interface Piece {
  picture: Picture;
  matrix: Matrix;
  net?: (Mesh & Net) | undefined;
}

export interface Placement {
  scale?: number;
  /** The picture's point that lies on the bone, in its own points. */
  anchorX?: number;
  anchorY?: number;
}

const WHITE = [1, 1, 1, 1];
const STILL = identity();

/**
 * An armature on the stage: its pictures lie flat in drawing order, and bones move them. Its place is the place
 * of the armature's origin, for figures between the feet; its size is that of its first pose.
 */
export class Skeleton extends Group {
  readonly animation: SkeletonAnimation;
  /** Frozen: the world passes it over. */
  lockUpdate = false;

  readonly #pose: Float64Array;
  readonly #worlds: readonly Matrix[];
  /** Added to the animation, in radians. */
  readonly #offsets = new Map<number, number>();
  readonly #parts: readonly Part[];
  readonly #pieces: readonly (readonly (Piece | undefined)[])[];
  readonly #replaced: (Piece | undefined)[] = [];
  readonly #left: number;
  readonly #top: number;
  #shown: AnimationData | undefined;
  #time = 0;
  /** The animation's own order of the slots, as it is on the screen. */
  #order = '';

  constructor(
    readonly armature: Armature,
    atlas: Atlas,
    skin?: string,
  ) {
    super();
    this.touchChildren = false;
    this.#pose = armature.rest.slice();
    this.#worlds = armature.bones.map(identity);
    const { skins, slots } = armature;
    const displays = skins.get(skin ?? '') ?? skins.values().next().value ?? [];
    this.#pieces = slots.map((_, slot) => (displays[slot] ?? []).map(display => pieceOf(display, atlas)));
    this.#parts = slots.map(({ name, blend }) => {
      const part = this.add(new Part(name));
      part.blend = blend;
      return part;
    });
    this.animation = new SkeletonAnimation(armature, (animation, time) => {
      this.#shown = animation;
      this.#time = time;
      this.#draw();
    });
    this.#draw();
    const { left, top, right, bottom } = this.#edges();
    this.#left = left;
    this.#top = top;
    this.width = right - left;
    this.height = bottom - top;
  }

  /** Another picture for a slot; none brings back the skin's own. False if there is no such slot. */
  setSlotPicture(slot: string, picture: Picture | undefined, placement?: Placement): boolean {
    const index = this.armature.slots.findIndex(({ name }) => name === slot);
    if (index < 0) return false;
    const own = placement ? undefined : this.#pieces[index]!.find(piece => piece);
    this.#replaced[index] = picture && { matrix: anchored(placement), ...own, picture };
    this.#draw();
    return true;
  }

  setBoneOffset(bone: string, radians: number): boolean {
    const index = this.armature.bones.findIndex(({ name }) => name === bone);
    if (index < 0) return false;
    this.#offsets.set(index, radians);
    this.#draw();
    return true;
  }

  /** Where a bone is, in the skeleton's own space. */
  bonePosition(bone: string): { x: number; y: number } | undefined {
    const world = this.#worlds[this.armature.bones.findIndex(({ name }) => name === bone)];
    return world && { x: world.x, y: world.y };
  }

  /** For good. Who frees its data at its removal hears of it even if it was never shown. */
  dispose(): void {
    this.animation.stop();
    if (this.stage) this.removeSelf();
    else this.emit(Ev.REMOVED);
  }

  override containsLocal(x: number, y: number): boolean {
    return super.containsLocal(x - this.#left, y - this.#top);
  }

  #draw(): void {
    const { bones, slots, rest, reaches } = this.armature;
    const pose = this.#pose;
    const time = this.#time;
    pose.set(rest);
    for (const { bone, move, turn, scale } of this.#shown?.bones ?? []) {
      const at = bone * POSE_WIDTH;
      if (move) {
        const [x, y] = valuesAt(move, time);
        pose[at]! += x!;
        pose[at + 1]! += y!;
      }
      if (turn) {
        const [skew, rotation] = valuesAt(turn, time);
        pose[at + 2]! += skew!;
        pose[at + 3]! += rotation!;
      }
      if (scale) {
        const [x, y] = valuesAt(scale, time);
        pose[at + 4]! *= x!;
        pose[at + 5]! *= y!;
      }
    }
    for (const [bone, radians] of this.#offsets) {
      pose[bone * POSE_WIDTH + 2]! += radians;
      pose[bone * POSE_WIDTH + 3]! += radians;
    }
    place(bones, pose, this.#worlds);
    for (const reach of reaches) {
      reachOut(reach, bones, pose, this.#worlds);
      place(bones, pose, this.#worlds);
    }
    for (let i = 0; i < slots.length; i++) this.#drawSlot(i, time);
    this.#arrange(time);
  }

  #drawSlot(index: number, time: number): void {
    const slot = this.armature.slots[index]!;
    const part = this.#parts[index]!;
    const look = this.#shown?.slots[index];
    const shown = look?.display ? valuesAt(look.display, time)[0]! : slot.displayIndex;
    const piece = shown < 0 ? undefined : (this.#replaced[index] ?? this.#pieces[index]![shown]);
    part.source = piece?.picture;
    if (!piece) return;
    const color = look?.color ? valuesAt(look.color, time) : slot.color;
    const [alpha, red, green, blue] = color as typeof WHITE;
    if (part.alpha !== alpha) part.alpha = alpha!;
    const tint = (Math.round(red! * 255) << 16) | (Math.round(green! * 255) << 8) | Math.round(blue! * 255);
    if (part.tint !== tint) part.tint = tint;
    const { matrix, net } = piece;
    if (net) {
      const track = look?.bends.get(net.name);
      bend(net, this.#worlds, track && valuesAt(track, time).slice(0, track.width));
      // Its corners lie in the skeleton's own space.
      Object.assign(part.matrix, STILL);
    } else multiply(this.#worlds[slot.bone]!, matrix, part.matrix);
    part.net = net;
    part.place();
  }

  /** Brings the parts into the animation's own order, where it has one. */
  #arrange(time: number): void {
    const track = this.#shown?.order;
    if (!track && !this.#order) return;
    const order = track ? valuesAt(track, time).slice(0, this.#parts.length) : this.#parts.map((_, i) => i);
    const key = track ? order.join() : '';
    if (key === this.#order) return;
    this.#order = key;
    // What others have put into the skeleton keeps its place above.
    order.forEach((slot, index) => this.setIndex(this.#parts[slot]!, index));
  }

  #edges(): { left: number; top: number; right: number; bottom: number } {
    const xs: number[] = [];
    const ys: number[] = [];
    for (const { matrix, picture, net } of this.#parts) {
      if (!picture) continue;
      const { width, height } = picture;
      const corners = net?.corners ?? [0, 0, width, 0, 0, height, width, height];
      for (let i = 0; i < corners.length; i += 2) {
        const [x, y] = [corners[i]!, corners[i + 1]!];
        xs.push(matrix.a * x + matrix.c * y + matrix.x);
        ys.push(matrix.b * x + matrix.d * y + matrix.y);
      }
    }
    if (!xs.length) return { left: 0, top: 0, right: 0, bottom: 0 };
    return {
      left: Math.min(...xs),
      top: Math.min(...ys),
      right: Math.max(...xs),
      bottom: Math.max(...ys),
    };
  }
}

function anchored({ scale = 1, anchorX = 0, anchorY = 0 }: Placement = {}): Matrix {
  return { a: scale, b: 0, c: 0, d: scale, x: -anchorX * scale, y: -anchorY * scale };
}

function pieceOf(display: Display | undefined, atlas: Atlas): Piece | undefined {
  const picture = display && atlas.get(display.picture);
  if (!picture) return undefined;
  const { pivot, matrix, mesh } = display;
  const shift = anchored({ anchorX: pivot[0] * picture.width, anchorY: pivot[1] * picture.height });
  return {
    picture,
    matrix: multiply(matrix, shift, shift),
    net: mesh && { ...mesh, corners: new Float32Array(mesh.rest.length) },
  };
}
