import { writeSheet } from '../../tools/art/atlas.ts';
import { update } from '../../tools/files.ts';
import { world } from './world.ts';

/** A piece of a paper doll: its drawing lies around its own joint. */
export interface Piece {
  name: string;
  /** What the drawing covers, from the joint: left, top, right, bottom. */
  bounds: readonly [number, number, number, number];
  svg: string;
  /** The joint's place in the parent; the figure's feet if there is no parent. */
  x?: number;
  y?: number;
  parent?: string;
  glow?: boolean;
  hidden?: boolean;
  /** Hangs from its upper edge: animations can let it flutter. */
  isCloth?: boolean;
}

/** Times from 0 to 1 with the value that holds then; between them it moves evenly. */
export interface Motion {
  move?: readonly (readonly [time: number, x: number, y: number])[];
  turn?: readonly (readonly [time: number, degrees: number])[];
  scale?: readonly (readonly [time: number, scale: number])[];
  alpha?: readonly (readonly [time: number, alpha: number])[];
  /** How far the lower edge of cloth swings to either side. */
  flutter?: number;
}

export interface Animation {
  seconds: number;
  /** Else it plays once, unless the game says otherwise. */
  isEndless?: boolean;
  pieces: Record<string, Motion>;
}

const RATE = 30;

function frames<Key extends readonly number[]>(
  keys: readonly Key[] | undefined,
  seconds: number,
  value: (key: Key, next: Key | undefined) => object,
) {
  return keys?.map((key, index) => ({
    duration: Math.round(((keys[index + 1]?.[0] ?? 1) - key[0]!) * seconds * RATE),
    tweenEasing: 0,
    ...value(key, keys[index + 1]),
  }));
}

/** Bones turn the shorter way unless the key says how many turns it is. */
function turnsTo(from: number, to = from): { clockwise?: number } {
  const way = to - from;
  return Math.abs(way) > 180 ? { clockwise: Math.sign(way) * Math.ceil(Math.abs(way) / 360) } : {};
}

/** Parts of the height at which cloth bends, and of the time for one wave. */
const FOLDS = [0, 1, 2, 3, 4, 5, 6].map(fold => fold / 6);

/** A strip of triangles from the upper to the lower edge of a drawing. */
const cloth = ([left, top, right, bottom]: Piece['bounds']) => ({
  type: 'mesh',
  uvs: FOLDS.flatMap(y => [0, y, 1, y]),
  vertices: FOLDS.map(y => top + y * (bottom - top)).flatMap(y => [left, y, right, y]),
  triangles: FOLDS.slice(1).flatMap((_, fold) => [0, 1, 2, 1, 2, 3].map(corner => 2 * fold + corner)),
});

/** The wave runs down the cloth and grows on its way. */
const waveAt = (time: number, far: number) =>
  FOLDS.map(y => Math.round(far * y * Math.sin(2 * Math.PI * (time - y / 2)) * 10) / 10).flatMap(x => [
    x,
    0,
    x,
    0,
  ]);

/** The same figure in another size. */
export const resized = (pieces: readonly Piece[], scale: number): Piece[] =>
  pieces.map(({ bounds, svg, x = 0, y = 0, ...piece }) => ({
    ...piece,
    x: x * scale,
    y: y * scale,
    bounds: bounds.map(edge => edge * scale) as unknown as Piece['bounds'],
    svg: `<g transform="scale(${scale})">${svg}</g>`,
  }));

/** Its animations go as much less far. */
export const subdued = (animations: Record<string, Animation>, scale: number): Record<string, Animation> =>
  Object.fromEntries(
    Object.entries(animations).map(([name, { seconds, pieces }]) => [
      name,
      {
        seconds,
        pieces: Object.fromEntries(
          Object.entries(pieces).map(([piece, motion]) => [
            piece,
            {
              ...motion,
              ...(motion.move && {
                move: motion.move.map(([at, x, y]) => [at, x * scale, y * scale] as const),
              }),
              ...(motion.flutter && { flutter: motion.flutter * scale }),
            },
          ]),
        ),
      },
    ]),
  );

/** Writes the three files of a skeletal animation. */
export function skeleton(
  name: string,
  pieces: readonly Piece[],
  animations: Record<string, Animation>,
  density = 1,
): void {
  const drawings = pieces.map(({ name: part, svg, bounds: [left, top, right, bottom] }) => ({
    name: part,
    width: right - left,
    height: bottom - top,
    svg: `<g transform="translate(${-left} ${-top})">${svg}</g>`,
  }));
  const base = `skeleton/${name}_tex`;
  writeSheet(`${world.folder}/${base}`, drawings, density, (all, _file, scale) => ({
    density: scale,
    SubTexture: Object.entries(all).map(([part, { x, y, w, h }]) => ({
      name: part,
      x,
      y,
      width: w,
      height: h,
    })),
  }));
  const armature = {
    name,
    bone: pieces.map(({ name: bone, x = 0, y = 0, parent }) => ({
      name: bone,
      transform: { x, y },
      ...(parent && { parent }),
    })),
    slot: pieces.map(({ name: slot, glow, hidden }) => ({
      name: slot,
      parent: slot,
      ...(glow && { blendMode: 'add' }),
      ...(hidden && { displayIndex: -1 }),
    })),
    skin: [
      {
        slot: pieces.map(({ name: slot, isCloth, bounds }) => {
          const [left, top, right, bottom] = bounds;
          const pivot = { x: -left / (right - left), y: -top / (bottom - top) };
          return { name: slot, display: [{ name: slot, ...(isCloth ? cloth(bounds) : { pivot }) }] };
        }),
      },
    ],
    animation: Object.entries(animations).map(([title, { seconds, isEndless, pieces: motions }]) => ({
      name: title,
      ...(isEndless && { playTimes: 0 }),
      duration: Math.round(seconds * RATE),
      bone: Object.entries(motions).map(([bone, { move, turn, scale }]) => ({
        name: bone,
        translateFrame: frames(move, seconds, ([, x, y]) => ({ x, y })),
        rotateFrame: frames(turn, seconds, ([, rotate], next) => ({
          rotate,
          ...turnsTo(rotate, next?.[1]),
        })),
        scaleFrame: frames(scale, seconds, ([, x]) => ({ x, y: x })),
      })),
      slot: Object.entries(motions)
        .filter(([, { alpha }]) => alpha)
        .map(([slot, { alpha }]) => ({
          name: slot,
          colorFrame: frames(alpha, seconds, ([, opacity]) => ({ value: { aM: opacity * 100 } })),
        })),
      ffd: Object.entries(motions)
        .filter(([, { flutter }]) => flutter)
        .map(([slot, { flutter }]) => ({
          name: slot,
          slot,
          frame: frames(
            FOLDS.map(time => [time] as const),
            seconds,
            ([time]) => ({ vertices: waveAt(time, flutter!) }),
          ),
        })),
    })),
  };
  update(
    `${world.folder}/skeleton/${name}_ske.json`,
    JSON.stringify({ frameRate: RATE, armature: [armature] }),
  );
  // Clips have their pictures in "_tex": the same name may mean both.
  world.resources.push(
    { name: `${name}_ske_json`, type: 'json', url: `skeleton/${name}_ske.json` },
    { name: `${name}_texture_json`, type: 'json', url: `${base}.json` },
    { name: `${name}_texture_png`, type: 'image', url: `${base}.webp`, density },
  );
}
