import type { Matrix } from '../display/Peer.ts';
import type { Picture } from '../display/Picture.ts';
import { identity, multiply } from './matrix.ts';
import { readMesh, type Mesh } from './mesh.ts';
import { bezier, eased, type Curve, type Track } from './tracks.ts';

// README.md beside this file tells what a skeleton file holds.

/** Six numbers a bone: x, y, skew, rotation, scaleX, scaleY; angles in radians. */
export const POSE_WIDTH = 6;

export interface Bone {
  name: string;
  /** Parents come before their children; -1: none. */
  parent: number;
  inheritsRotation: boolean;
  inheritsScale: boolean;
}

/** A bone whose end follows another bone, as a foot stays on the ground while the body moves. */
export interface Reach {
  bone: number;
  /** The bone above that bends with it; -1: it turns alone. */
  root: number;
  target: number;
  length: number;
  /** To which side the lower bone bends: 1 is clockwise. */
  side: 1 | -1;
  /** From 0 to 1: how much of the way it goes. */
  weight: number;
}

export interface Display {
  picture: string;
  /** From the picture's place to its bone. */
  matrix: Matrix;
  /** The point of the picture that lies there, in parts of its size. */
  pivot: readonly [x: number, y: number];
  /** It bends: then neither of the two counts. */
  mesh?: Mesh;
}

interface Slot {
  name: string;
  bone: number;
  /** -1 shows nothing. */
  displayIndex: number;
  blend: 'normal' | 'add';
  color: readonly number[];
}

export interface FrameEvent {
  at: number;
  name: string;
  ints: number[];
}

export interface AnimationData {
  name: string;
  /** Seconds. */
  duration: number;
  /** 0: without end. */
  playTimes: number;
  bones: { bone: number; move?: Track; turn?: Track; scale?: Track }[];
  /** By slot; `bends` moves the corners of the slot's meshes, by their names. */
  slots: ({ display?: Track; color?: Track; bends: ReadonlyMap<string, Track> } | undefined)[];
  /** The slots from back to front, as numbers. */
  order?: Track;
  events: FrameEvent[];
}

export interface Armature {
  name: string;
  frameRate: number;
  bones: Bone[];
  /** All bones at rest. */
  rest: Float64Array;
  reaches: Reach[];
  slots: Slot[];
  /** What each slot can show, by the skin's name; the first skin is the usual one. */
  skins: ReadonlyMap<string, (Display | undefined)[][]>;
  animations: ReadonlyMap<string, AnimationData>;
  defaultAnimation: string | undefined;
}

export type Atlas = ReadonlyMap<string, Picture>;

const RADIANS = Math.PI / 180;

const poseOf = ({ x = 0, y = 0, skX = 0, skY = 0, scX = 1, scY = 1 }: any = {}) => [
  x,
  y,
  skX * RADIANS,
  skY * RADIANS,
  scX,
  scY,
];

/** One bone of a pose as a matrix. */
function matrixAt(pose: ArrayLike<number>, bone: number, into: Matrix): Matrix {
  const at = bone * POSE_WIDTH;
  const skew = pose[at + 2]!;
  const rotation = pose[at + 3]!;
  const scaleX = pose[at + 4]!;
  const scaleY = pose[at + 5]!;
  const cos = Math.cos(rotation);
  const sin = Math.sin(rotation);
  into.a = cos * scaleX;
  into.b = sin * scaleX;
  into.c = -(skew === rotation ? sin : Math.sin(skew)) * scaleY;
  into.d = (skew === rotation ? cos : Math.cos(skew)) * scaleY;
  into.x = pose[at]!;
  into.y = pose[at + 1]!;
  return into;
}

/** Where all bones of a pose are in the skeleton. */
export function place(bones: readonly Bone[], pose: ArrayLike<number>, worlds: readonly Matrix[]): void {
  for (let i = 0; i < bones.length; i++) {
    const { parent, inheritsRotation, inheritsScale } = bones[i]!;
    const world = matrixAt(pose, i, worlds[i]!);
    if (parent < 0) continue;
    const above = worlds[parent]!;
    if (inheritsRotation && inheritsScale) multiply(above, world, world);
    else {
      const { x, y } = world;
      const turn = inheritsRotation ? Math.atan2(above.b, above.a) : 0;
      const scaleX = inheritsScale ? Math.hypot(above.a, above.b) : 1;
      const scaleY = inheritsScale ? Math.hypot(above.c, above.d) : 1;
      const [cos, sin] = [Math.cos(turn), Math.sin(turn)];
      const kept = { a: cos * scaleX, b: sin * scaleX, c: -sin * scaleY, d: cos * scaleY, x: 0, y: 0 };
      multiply(kept, world, world);
      world.x = above.a * x + above.c * y + above.x;
      world.y = above.b * x + above.d * y + above.y;
    }
  }
}

/** Reads all armatures of a file. */
export function readSkeleton(data: any): Map<string, Armature> {
  if (!Array.isArray(data?.armature)) throw new Error('This is no skeleton in JSON form');
  // Older files place their bones in the armature, not in their parents.
  if (Number.parseFloat(data.version ?? '5') < 4) throw new Error(`Version ${data.version} is too old`);
  return new Map(
    data.armature.map((armature: any) => [armature.name, readArmature(armature, data.frameRate ?? 24)]),
  );
}

function readArmature(data: any, fileRate: number): Armature {
  const frameRate = data.frameRate || fileRate;
  const rawBones = parentsFirst(data.bone ?? []);
  const boneNames = rawBones.map(({ name }) => name);
  const bones: Bone[] = rawBones.map(({ name, parent, inheritRotation = true, inheritScale = true }) => ({
    name,
    parent: boneNames.indexOf(parent),
    inheritsRotation: Boolean(inheritRotation),
    inheritsScale: Boolean(inheritScale),
  }));
  const rest = Float64Array.from(rawBones.flatMap(({ transform }) => poseOf(transform)));
  const boneAt = (index: number) => boneNames.indexOf(data.bone[index].name);

  const reaches: Reach[] = (data.ik ?? []).map((reach: any) => {
    const { chain = 0, bendPositive = true, weight = 1 } = reach;
    const [bone, target] = [boneNames.indexOf(reach.bone), boneNames.indexOf(reach.target)];
    const root = chain ? (bones[bone]?.parent ?? -1) : -1;
    return { bone, root, target, length: rawBones[bone]?.length ?? 0, side: bendPositive ? 1 : -1, weight };
  });

  const slots: Slot[] = (data.slot ?? []).map((slot: any) => ({
    name: slot.name,
    bone: Math.max(0, boneNames.indexOf(slot.parent)),
    displayIndex: slot.displayIndex ?? 0,
    blend: slot.blendMode === 'add' ? 'add' : 'normal',
    color: colorOf(slot.color),
  }));
  const skins = (data.skin ?? []).map(({ name = '', slot = [] }: any) => {
    const displays = new Map<string, any[]>(slot.map((one: any) => [one.name, one.display ?? []]));
    return [
      name,
      slots.map(one => (displays.get(one.name) ?? []).map(shown => readDisplay(shown, one.bone, boneAt))),
    ];
  });
  const slotNames = slots.map(({ name }) => name);
  const animations: AnimationData[] = (data.animation ?? []).map((animation: any) =>
    readAnimation(animation, frameRate, boneNames, slotNames),
  );
  return {
    name: data.name,
    frameRate,
    bones,
    rest,
    reaches: reaches.filter(({ bone, target }) => bone >= 0 && target >= 0),
    slots,
    skins: new Map(skins),
    animations: new Map(animations.map(animation => [animation.name, animation])),
    defaultAnimation: data.defaultActions?.[0]?.gotoAndPlay ?? animations[0]?.name,
  };
}

function parentsFirst(bones: readonly any[]): any[] {
  const byName = new Map(bones.map(bone => [bone.name, bone]));
  const depth = (bone: any): number => (bone?.parent ? 1 + depth(byName.get(bone.parent)) : 0);
  return [...bones].sort((a, b) => depth(a) - depth(b));
}

function readDisplay(display: any, bone: number, boneAt: (index: number) => number): Display | undefined {
  const { type = 'image', name, path = name } = display;
  const { x = 0.5, y = 0.5 } = display.pivot ?? {};
  const flat = {
    picture: path,
    matrix: matrixAt(poseOf(display.transform), 0, identity()),
    pivot: [x, y] as const,
  };
  if (type === 'image') return flat;
  if (type === 'mesh' && display.uvs) return { ...flat, mesh: readMesh(display, flat.matrix, bone, boneAt) };
  return undefined;
}

/** Alpha, red, green and blue, from 0 to 1. */
const colorOf = ({ aM = 100, rM = 100, gM = 100, bM = 100 }: any = {}) => [aM, rM, gM, bM].map(v => v / 100);

function curveOf({ curve, tweenEasing }: any): Curve | undefined {
  if (Array.isArray(curve)) return bezier(curve);
  return typeof tweenEasing === 'number' ? eased(tweenEasing) : undefined;
}

function readTrack(
  frames: any[] | undefined,
  rate: number,
  values: (frame: any) => number[],
): Track | undefined {
  if (!frames?.length) return undefined;
  let at = 0;
  const times = frames.map(({ duration = 1 }) => {
    at += duration / rate;
    return at - duration / rate;
  });
  const keys = frames.map(values);
  return { times, values: keys.flat(), width: keys[0]!.length, curves: frames.map(curveOf) };
}

/** Bones turn the shorter way, unless a key asks for turns in one direction. */
function unwind(angles: readonly { rotate: number; clockwise: number }[]): number[] {
  const unwound: number[] = [];
  angles.forEach(({ rotate }, index) => {
    const before = unwound[index - 1];
    if (before === undefined) return unwound.push(rotate);
    const turns = angles[index - 1]!.clockwise;
    const ahead = (((rotate - before) % 360) + 360) % 360;
    if (turns > 0) return unwound.push(before + (ahead || 360) + 360 * (turns - 1));
    if (turns < 0) return unwound.push(before + ahead - 360 + 360 * (turns + 1));
    return unwound.push(before + (ahead > 180 ? ahead - 360 : ahead));
  });
  return unwound;
}

function readTurns(frames: any[] = [], rate: number): Track | undefined {
  const angles = unwind(frames.map(({ rotate = 0, clockwise = 0 }) => ({ rotate, clockwise })));
  const keys = frames.map((frame, index) => ({ ...frame, rotate: angles[index]! }));
  return readTrack(keys, rate, ({ rotate, skew = 0 }) => [(rotate + skew) * RADIANS, rotate * RADIANS]);
}

/** Older files keep all of a bone's movement in one list. */
function splitBoneFrames({ frame, ...bone }: any): any {
  const each = (values: (transform: any, frame: any) => object) =>
    frame.map((one: any) => ({ ...one, ...values(one.transform ?? {}, one) }));
  return {
    translateFrame: each(({ x, y }) => ({ x, y })),
    rotateFrame: each(({ skX = 0, skY = 0 }, { tweenRotate }) => ({
      rotate: skY,
      skew: skX - skY,
      clockwise: tweenRotate,
    })),
    scaleFrame: each(({ scX, scY }) => ({ x: scX, y: scY })),
    ...bone,
  };
}

/** And all of a slot's looks: its colour passes over to the next key, its picture changes there. */
const splitSlotFrames = ({ frame, ...slot }: any): any => ({
  displayFrame: frame.map(({ duration, displayIndex }: any) => ({ duration, value: displayIndex })),
  colorFrame: frame.map((one: any) => ({ ...one, value: one.color })),
  ...slot,
});

function readAnimation(data: any, rate: number, boneNames: string[], slotNames: string[]): AnimationData {
  let at = 0;
  const events: FrameEvent[] = [];
  for (const frame of data.frame ?? []) {
    const named = frame.events ?? (frame.event ? [{ name: frame.event }] : []);
    for (const { name, ints = [] } of named) events.push({ at, name, ints });
    at += (frame.duration ?? 1) / rate;
  }
  // Tracks that never leave the pose at rest are left out.
  const moving = (track: Track | undefined, rest: number) =>
    track?.values.some(value => value !== rest) ? track : undefined;
  const bones = (data.bone ?? []).map((bone: any) => {
    const { name, translateFrame, rotateFrame, scaleFrame } = bone.frame ? splitBoneFrames(bone) : bone;
    return {
      bone: boneNames.indexOf(name),
      move: moving(
        readTrack(translateFrame, rate, ({ x = 0, y = 0 }) => [x, y]),
        0,
      ),
      turn: moving(readTurns(rotateFrame, rate), 0),
      scale: moving(
        readTrack(scaleFrame, rate, ({ x = 1, y = 1 }) => [x, y]),
        1,
      ),
    };
  });
  const looks = new Map<string, any>(
    (data.slot ?? []).map((slot: any) => [slot.name, slot.frame ? splitSlotFrames(slot) : slot]),
  );
  const bends = readBends(data.ffd ?? [], rate);
  const slots = slotNames.map(name => {
    const look = looks.get(name);
    if (!look && !bends.has(name)) return undefined;
    return {
      display: readTrack(look?.displayFrame, rate, ({ value = 0 }) => [value]),
      color: readTrack(look?.colorFrame, rate, ({ value }) => colorOf(value)),
      bends: bends.get(name) ?? new Map(),
    };
  });
  return {
    name: data.name,
    // A single pose lasts one frame.
    duration: Math.max(1, data.duration ?? 1) / rate,
    playTimes: data.playTimes ?? 1,
    bones: bones.filter(({ bone }: { bone: number }) => bone >= 0),
    slots,
    order: readTrack(data.zOrder?.frame, rate, ({ zOrder }) => orderOf(slotNames.length, zOrder ?? [])),
    events,
  };
}

/** By slot and mesh. A key lists only the part of the corners that moves. */
function readBends(bends: readonly any[], rate: number): Map<string, Map<string, Track>> {
  const bySlot = new Map<string, Map<string, Track>>();
  for (const { slot, name, frame } of bends) {
    const width = Math.max(0, ...frame.map(({ offset = 0, vertices = [] }) => offset + vertices.length));
    const track = readTrack(frame, rate, ({ offset = 0, vertices = [] }) =>
      Array.from({ length: width }, (_, i) => vertices[i - offset] ?? 0),
    );
    if (track) bySlot.set(slot, (bySlot.get(slot) ?? new Map()).set(name, track));
  }
  return bySlot;
}

/** Pairs of slot and how far it moves to the front; the others keep their order in what is left. */
function orderOf(count: number, moves: readonly number[]): number[] {
  const order = Array.from({ length: count }, () => -1);
  const moved = new Set<number>();
  for (let i = 0; i < moves.length; i += 2) {
    order[moves[i]! + moves[i + 1]!] = moves[i]!;
    moved.add(moves[i]!);
  }
  let next = 0;
  return order.map(slot => {
    if (slot >= 0) return slot;
    while (moved.has(next)) next++;
    return next++;
  });
}
