import type { Matrix } from '../display/Peer.ts';
import type { Picture } from '../display/Picture.ts';

// Skeletons come as JSON: bones in a tree, slots that hang on them in drawing order, pictures for the slots, and
// animations as lists of key frames whose lengths are counted in frames.

export interface Transform {
  x: number;
  y: number;
  /** Degrees. */
  skX: number;
  skY: number;
  scX: number;
  scY: number;
}

export interface Bone {
  name: string;
  parent: number;
  rest: Transform;
}

interface DisplayData {
  picture: string;
  /** From the picture's own corner to its bone. */
  matrix: Matrix;
  /** In parts of the picture's size. */
  pivot: readonly [x: number, y: number];
}

export interface Slot {
  name: string;
  bone: number;
  displayIndex: number;
  blend: 'normal' | 'add';
  displays: readonly DisplayData[];
}

export type Ease = 'none' | readonly number[] | undefined;

/** Values that hold from a time on; seconds. */
export interface Key<Value> {
  at: number;
  length: number;
  value: Value;
  ease: Ease;
}

export interface FrameEvent {
  at: number;
  name: string;
  ints: number[];
}

export interface AnimationData {
  name: string;
  duration: number;
  playTimes: number;
  bones: {
    bone: number;
    translate: Key<[number, number]>[];
    rotate: Key<[number, number]>[];
    scale: Key<[number, number]>[];
  }[];
  slots: { slot: number; display: Key<number>[]; alpha: Key<[number]>[] }[];
  events: FrameEvent[];
}

export interface Armature {
  name: string;
  bones: Bone[];
  slots: Slot[];
  animations: ReadonlyMap<string, AnimationData>;
  defaultAnimation: string | undefined;
  frameRate: number;
}

export type Atlas = ReadonlyMap<string, Picture>;

const transformOf = ({
  x = 0,
  y = 0,
  skX = 0,
  skY = 0,
  scX = 1,
  scY = 1,
}: Partial<Transform> = {}): Transform => ({
  x,
  y,
  skX,
  skY,
  scX,
  scY,
});

export function toMatrix({ x, y, skX, skY, scX, scY }: Transform, into: Matrix): Matrix {
  const [rx, ry] = [(skX * Math.PI) / 180, (skY * Math.PI) / 180];
  into.a = Math.cos(ry) * scX;
  into.b = Math.sin(ry) * scX;
  into.c = -Math.sin(rx) * scY;
  into.d = Math.cos(rx) * scY;
  into.x = x;
  into.y = y;
  return into;
}

export const identity = (): Matrix => ({ a: 1, b: 0, c: 0, d: 1, x: 0, y: 0 });

export function multiply(outer: Matrix, inner: Matrix, into: Matrix): Matrix {
  const { a, b, c, d, x, y } = inner;
  into.a = outer.a * a + outer.c * b;
  into.b = outer.b * a + outer.d * b;
  into.c = outer.a * c + outer.c * d;
  into.d = outer.b * c + outer.d * d;
  into.x = outer.a * x + outer.c * y + outer.x;
  into.y = outer.b * x + outer.d * y + outer.y;
  return into;
}

/** Reads all armatures of a file. */
export function readSkeleton(data: any): Map<string, Armature> {
  if (!Array.isArray(data?.armature)) throw new Error('This is no skeleton in JSON form');
  return new Map(
    data.armature.map((armature: any) => [armature.name, readArmature(armature, data.frameRate ?? 24)]),
  );
}

function readArmature(data: any, fileRate: number): Armature {
  const frameRate = data.frameRate || fileRate;
  const boneNames: string[] = (data.bone ?? []).map((bone: any) => bone.name);
  const slotNames: string[] = (data.slot ?? []).map((slot: any) => slot.name);
  const skins = new Map<string, any[]>(
    (data.skin?.[0]?.slot ?? []).map((slot: any) => [slot.name, slot.display ?? []]),
  );
  const bones = (data.bone ?? []).map((bone: any) => ({
    name: bone.name,
    parent: bone.parent ? boneNames.indexOf(bone.parent) : -1,
    rest: transformOf(bone.transform),
  }));
  const slots = (data.slot ?? []).map((slot: any) => ({
    name: slot.name,
    bone: Math.max(0, boneNames.indexOf(slot.parent)),
    displayIndex: slot.displayIndex ?? 0,
    blend: slot.blendMode === 'add' ? 'add' : 'normal',
    displays: (skins.get(slot.name) ?? []).filter(({ type }) => !type || type === 'image').map(readDisplay),
  }));
  const animations: AnimationData[] = (data.animation ?? []).map((animation: any) =>
    readAnimation(animation, frameRate, boneNames, slotNames),
  );
  return {
    name: data.name,
    bones,
    slots,
    frameRate,
    animations: new Map(animations.map(animation => [animation.name, animation])),
    defaultAnimation: data.defaultActions?.[0]?.gotoAndPlay ?? animations[0]?.name,
  };
}

function readDisplay(display: any): DisplayData {
  const { x = 0.5, y = 0.5 } = display.pivot ?? {};
  return {
    picture: display.path ?? display.name,
    matrix: toMatrix(transformOf(display.transform), identity()),
    pivot: [x, y],
  };
}

function readKeys<Value>(
  frames: any[] | undefined,
  rate: number,
  value: (frame: any) => Value,
): Key<Value>[] {
  let at = 0;
  return (frames ?? []).map(frame => {
    const length = (frame.duration ?? 1) / rate;
    const ease: Ease =
      frame.curve ?? (frame.tweenEasing === undefined || frame.tweenEasing === null ? 'none' : undefined);
    const key = { at, length, value: value(frame), ease };
    at += length;
    return key;
  });
}

function readAnimation(data: any, rate: number, boneNames: string[], slotNames: string[]): AnimationData {
  let at = 0;
  const events: FrameEvent[] = [];
  for (const frame of data.frame ?? []) {
    for (const event of frame.events ?? []) events.push({ at, name: event.name, ints: event.ints ?? [] });
    at += (frame.duration ?? 0) / rate;
  }
  return {
    name: data.name,
    duration: (data.duration ?? 1) / rate,
    playTimes: data.playTimes ?? 1,
    events,
    bones: (data.bone ?? []).map((bone: any) => ({
      bone: boneNames.indexOf(bone.name),
      translate: readKeys(bone.translateFrame, rate, ({ x = 0, y = 0 }) => [x, y] as [number, number]),
      rotate: readKeys(
        bone.rotateFrame,
        rate,
        ({ rotate = 0, skew = 0 }) => [rotate, skew] as [number, number],
      ),
      scale: readKeys(bone.scaleFrame, rate, ({ x = 1, y = 1 }) => [x, y] as [number, number]),
    })),
    slots: (data.slot ?? []).map((slot: any) => ({
      slot: slotNames.indexOf(slot.name),
      display: readKeys(slot.displayFrame, rate, ({ value = 0 }) => value as number),
      alpha: readKeys(slot.colorFrame, rate, ({ value }) => [(value?.aM ?? 100) / 100] as [number]),
    })),
  };
}
