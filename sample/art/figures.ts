import { createHash } from 'node:crypto';
import { Resvg } from '@resvg/resvg-js';
import { gradient, mix, path, rarities, rect, stroke } from '../../tools/art/svg.ts';
import type { Piece } from './skeletons.ts';

// What people are made of. Everything is drawn where it stands in the figure: feet at 0,0, up is negative,
// everybody looks to the right. Light falls from the upper left; shapes have two tones.

export type Point = readonly [x: number, y: number];
type Joint = readonly [x: number, y: number, radius: number];

export const GOLD = '#F2BE57';
export const STEEL = '#C3D3D8';
export const LEATHER = '#8A5A36';
export const WOOD = '#9A6332';
export const BONE = '#EADFC6';
export const CREAM = '#F5E9D2';

/** Skin in light and in shadow. */
export type Skin = readonly [light: string, shadow: string];
export const FAIR: Skin = ['#F6CFAE', '#DFA583'];
export const TAN: Skin = ['#D9A077', '#B0754F'];
/** An arm on the far side. */
export const FAR_FAIR = '#E6BB99';

/** The second tone: warm colours stay warm in shadow, cold ones cold. Black would make them dirty. */
export function dark(color: string): string {
  const [red, green, blue] = [1, 3, 5].map(at => parseInt(color.slice(at, at + 2), 16)) as [
    number,
    number,
    number,
  ];
  const shares = red > blue ? [0.79, 0.71, 0.6] : [0.64, 0.7, 0.78];
  const toned = [red, green, blue].map((value, i) =>
    Math.round(value * shares[i]!)
      .toString(16)
      .padStart(2, '0'),
  );
  return `#${toned.join('')}`;
}
/** For whatever is on the far side of the body. */
export const far = (color: string): string => mix(color, dark(color), 0.5);

export const oval = (x: number, y: number, rx: number, ry: number, fill: string, opacity = 1): string =>
  `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="${fill}" opacity="${opacity}"/>`;
export const put = (x: number, y: number, art: string, turn = 0, scale = 1, across = scale): string =>
  `<g transform="translate(${x} ${y}) rotate(${turn}) scale(${across} ${scale})">${art}</g>`;
export const mirrored = (art: string): string => put(0, 0, art, 0, 1, -1);
export const disc = (x: number, y: number, r: number): string =>
  `M${x - r} ${y}a${r} ${r} 0 1 1 ${2 * r} 0a${r} ${r} 0 1 1 ${-2 * r} 0Z`;

/** A shape in two tones: in shadow is what its own outline leaves free when it moves towards the light. */
export function lit(d: string, color: string, depth = 9, shadow = dark(color)): string {
  // Named by what it is, so that a new figure doesn't rename, and redraw, all that come after it.
  const id = `lit${createHash('sha1').update(`${d} ${depth}`).digest('hex').slice(0, 10)}`;
  const moved = path(d, '#000', `transform="translate(${-depth} ${-depth * 0.4})"`);
  return (
    `<mask id="${id}" maskUnits="userSpaceOnUse" x="-900" y="-900" width="1800" height="1800">` +
    `<rect x="-900" y="-900" width="1800" height="1800" fill="#fff"/>${moved}</mask>` +
    path(d, color) +
    path(d, shadow, `mask="url(#${id})"`)
  );
}
/** Light on metal. */
export const shine = (d: string, color: string, width = 5): string =>
  stroke(d, mix(color, '#ffffff', 0.5), width);
/** Cloth with a border along its lower edge. */
export const hemmed = (d: string, color: string, border: string, depth?: number): string =>
  put(0, 7, lit(d, border, depth)) + lit(d, color, depth);

// ---- Limbs

/** The outline of a limb through its joints. */
export const limb = (...joints: readonly Joint[]): string =>
  joints
    .slice(1)
    .map(([x2, y2, r2], i) => {
      const [x1, y1, r1] = joints[i]!;
      const way = Math.atan2(y2 - y1, x2 - x1);
      const side = Math.acos((r1 - r2) / Math.hypot(x2 - x1, y2 - y1));
      const at = (x: number, y: number, r: number, angle: number) =>
        `${(x + r * Math.cos(angle)).toFixed(1)} ${(y + r * Math.sin(angle)).toFixed(1)}`;
      return (
        `M${at(x1, y1, r1, way + side)}A${r1} ${r1} 0 ${+(side < Math.PI / 2)} 1 ${at(x1, y1, r1, way - side)}` +
        `L${at(x2, y2, r2, way - side)}A${r2} ${r2} 0 ${+(side > Math.PI / 2)} 1 ${at(x2, y2, r2, way + side)}Z`
      );
    })
    .join('');

const between = ([x1, y1]: Point, [x2, y2]: Point, share: number): Point => [
  x1 + (x2 - x1) * share,
  y1 + (y2 - y1) * share,
];

/** A band around the limb from a to b. */
export function cuff(a: Point, b: Point, share: number, reach: number, color: string, width = 10): string {
  const turn = (Math.atan2(b[1] - a[1], b[0] - a[0]) * 180) / Math.PI;
  const [x, y] = between(a, b, share);
  const half = (from: number) => `M${-width / 2} ${from}H${width / 2}V${reach}H${-width / 2}Z`;
  // The shadow is on the right, whichever way the limb goes.
  return put(x, y, path(half(-reach), color) + path(half(0), dark(color)), turn, turn > 0 ? -1 : 1, 1);
}

interface Leg {
  cloth: string;
  boot?: string;
  trim?: string;
  wide?: number;
  /** The side to which the toes point. */
  toe?: 1 | -1;
}

/** A leg stands on its sole, 20 below the ankle. */
export function leg(hip: Point, knee: Point, ankle: Point, look: Leg): string {
  const { cloth, boot = LEATHER, trim = GOLD, wide = 21, toe = 1 } = look;
  const [x, y] = ankle;
  const foot =
    `M${x - 15 * toe} ${y - 6}C${x - 20 * toe} ${y + 12} ${x - 20 * toe} ${y + 20} ${x - 15 * toe} ${y + 20}` +
    `H${x + 34 * toe}C${x + 40 * toe} ${y + 8} ${x + 24 * toe} ${y - 2} ${x + 14 * toe} ${y - 8}Z`;
  return (
    lit(limb([...hip, wide], [...knee, wide * 0.82], [...ankle, wide * 0.66]), cloth) +
    lit(foot, boot, 7) +
    lit(limb([...between(knee, ankle, 0.15), wide * 0.9], [...ankle, wide * 0.74]), boot, 8) +
    (trim && cuff(knee, ankle, 0.1, wide * 0.98, trim))
  );
}

interface Arm {
  sleeve: string;
  glove?: string;
  trim?: string;
  wide?: number;
}

/** An arm up to the wrist. */
export function arm(shoulder: Point, elbow: Point, wrist: Point, look: Arm): string {
  const { sleeve: cloth, glove = LEATHER, trim = GOLD, wide = 18 } = look;
  return (
    lit(limb([...shoulder, wide], [...elbow, wide * 0.8]), cloth, 7) +
    lit(limb([...elbow, wide * 0.82], [...wrist, wide * 0.66]), glove, 6) +
    (trim && cuff(elbow, wrist, 0.12, wide * 0.86, trim, 8))
  );
}

/** A wide sleeve that hangs from the wrist. */
export function sleeve([x, y]: Point, [hx, hy]: Point, color: string, trim: string): string {
  const side = Math.sign(hx - x);
  const opening = `${hx - 8 * side} ${hy - 13}C${hx + 4 * side} ${hy + 16} ${hx - 2 * side} ${hy + 44} ${hx - 20 * side} ${hy + 64}`;
  return (
    lit(
      `M${x - 8 * side} ${y - 20}C${x + 24 * side} ${y - 20} ${hx - 30 * side} ${hy - 16} ${opening}` +
        `C${x + 30 * side} ${hy + 44} ${x + 8 * side} ${y + 40} ${x - 6 * side} ${y + 26}Z`,
      color,
      6,
    ) + stroke(`M${opening}`, trim, 8)
  );
}

/** A fist around something that runs up and down through 0,0. */
export const fist = (color: string): string =>
  lit('M-15 -10C-15 -17 -8 -18 0 -17C10 -17 16 -14 16 -8V9C16 15 10 17 2 17C-8 18 -15 15 -15 8Z', color, 5) +
  stroke('M1 -8H12M1 0H13M1 8H12', dark(color), 2.4) +
  path('M-15 -8C-10 -14 -2 -10 1 -5C2 0 -4 2 -12 2Z', mix(color, '#ffffff', 0.16));

// ---- Faces: the mood is in brows, lids and mouth. All features move a little to where somebody looks

const lid = (d: string, width = 4.5) => stroke(d, '#2A1A18', width);
/** Right eyes around 0,0; left ones are their mirror image. */
const lids = {
  open: (eye: string) =>
    oval(0, 9, 8.5, 11.5, '#2A1A18') + oval(0, 12, 6.5, 7.5, eye) + lid('M-11 2C-6 -5 6 -6 13 1'),
  keen: (eye: string) =>
    path('M-10 3L11 0C12 12 8 20 0 20C-8 20 -11 12 -10 3Z', '#2A1A18') +
    oval(0.5, 11.5, 6, 6.5, eye) +
    lid('M-12 4L13 -1'),
  closed: (_eye: string) => lid('M-11 8C-6 15 6 15 11 8'),
  laughing: (_eye: string) => lid('M-11 11C-6 3 6 3 11 11'),
  ember: (eye: string) =>
    path('M-15 14L16 -8C19 16 -2 26 -15 14Z', '#2A1226') + path('M-10 13L13 -2C14 14 -1 20 -10 13Z', eye),
};
const mouths = {
  smile: stroke('M-8 33Q1 42 10 33', '#8A4633', 3.8),
  smirk: stroke('M-7 37Q4 39 11 31', '#8A4633', 3.8),
  grin:
    path('M-13 30Q0 34 15 30Q12 46 1 46Q-10 46 -13 30Z', '#6E2B23') +
    path('M-11 31Q0 35 13 31L11 36Q0 39 -9 36Z', '#fff'),
  hidden: '',
};
const jaws = {
  fine: 'M-48 -22C-50 14 -38 36 0 52C38 36 50 14 48 -22C46 -62 -46 -62 -48 -22Z',
  square: 'M-49 -22C-51 10 -46 34 -26 48Q0 56 26 48C46 34 51 10 49 -22C46 -62 -46 -62 -49 -22Z',
  round: 'M-50 -18C-54 22 -34 48 0 49C34 48 54 22 50 -18C46 -60 -46 -60 -50 -18Z',
};

export interface Face {
  skin?: Skin;
  jaw?: keyof typeof jaws;
  eye?: string;
  /** One kind, or the left and the right eye. */
  eyes?: keyof typeof lids | readonly [keyof typeof lids, keyof typeof lids];
  mouth?: keyof typeof mouths;
  /** From -1, kind, to 1, fierce. */
  brow?: number;
  brows?: string;
  /** From -1, left, to 1, right. */
  look?: number;
  blush?: number;
}

/** About 100 wide around 0,0. */
export function face(features: Face): string {
  const { skin = FAIR, jaw = 'fine', eye = '#2E8B92', eyes = 'open', mouth = 'smile' } = features;
  const { brow = 0, brows = '#5A3B2B', look = 0.6, blush = 0.32 } = features;
  const shift = 8 * look;
  const half = (side: 1 | -1, kind: keyof typeof lids) => {
    const glint = kind === 'open' || kind === 'keen' ? oval(-3 * side, 6, 3.3, 3.3, '#fff') : '';
    const arch = stroke(`M-9 ${7 * brow - 12}Q2 ${-17 - brow} 12 ${-12 - 5 * brow}`, brows, 5);
    const narrower = side * look > 0 ? 0.9 : 1;
    return (
      oval(shift + 29 * side, 26, 9, 5, '#E9795E', blush) +
      put(shift + 21 * side, 0, lids[kind](eye) + glint + arch, 0, 1, side * narrower)
    );
  };
  const [left, right] = typeof eyes === 'string' ? [eyes, eyes] : eyes;
  return (
    lit(jaws[jaw], skin[0], 9, skin[1]) +
    half(-1, left) +
    half(1, right) +
    stroke(`M${shift * 1.5 + 1} 18l3 5l-5 1`, skin[1], 3) +
    put(shift, 0, mouths[mouth])
  );
}
export const neck = ([, shade]: Skin = FAIR): string => path('M-13 34H13V60L0 72L-13 60Z', shade);
export const ears = ([, shade]: Skin = FAIR): string =>
  oval(-47, 8, 9, 12, shade) + oval(47, 8, 9, 12, shade);

// ---- Parts

/** Turns around its joint at x,y, and hangs from its parent. */
export interface Part {
  name: string;
  x: number;
  y: number;
  art: string;
  parent: string;
  isCloth?: boolean;
}

export interface Figure {
  parts: readonly Part[];
  /** The middle of the face, and how far a portrait reaches from it. */
  portrait: readonly [x: number, y: number, reach: number];
  /** How many degrees the parts turn at the moment of the blow. */
  strike: Readonly<Record<string, number>>;
}

export const part = (
  name: string,
  x: number,
  y: number,
  art: string | readonly string[],
  more?: Partial<Part>,
): Part => ({ name, x, y, art: [art].flat().join(''), parent: 'body', ...more });

export const head = (x: number, y: number, art: string | readonly string[], turn = 0, scale = 1.16): Part =>
  part('head', x, y + 56, put(x, y, [art].flat().join(''), turn, scale));

export const shadow = (reach: number, x = 0): Part =>
  part('shadow', x, 0, oval(x, 2, reach, reach * 0.15, '#12262F', 0.35), { parent: '' });

/** A thing in a hand, its grip at 0,0 and its point up: it lies over the arm, the fingers lie over it. */
export const held = (
  by: 'arms' | 'offArm',
  x: number,
  y: number,
  turn: number,
  thing: string,
  glove: string,
  size = 1,
): Part[] => [
  part(by === 'arms' ? 'weapon' : 'offWeapon', x, y, put(x, y, thing, turn), { parent: by }),
  part(by === 'arms' ? 'hand' : 'offHand', x, y, put(x, y, fist(glove), turn, size), { parent: by }),
];

/** The body leans into a blow, legs and head stay as they were. */
export const lunge = (lean: number) => ({
  body: lean,
  leftLeg: -lean,
  rightLeg: -lean,
  head: -lean * 0.6,
});

// ---- Putting the parts together

const BODY: Part = { name: 'body', x: 0, y: -190, art: '', parent: '' };
const jointOf = (parts: readonly Part[], name: string) =>
  name === 'body' ? BODY : parts.find(one => one.name === name);

/** The figure as one drawing. */
export const draw = ({ parts }: Pick<Figure, 'parts'>): string => parts.map(({ art }) => art).join('');

/** Looks to the left. */
export const mirror = (figure: Figure): Figure => ({
  ...figure,
  parts: figure.parts.map(one => ({ ...one, x: -one.x, art: mirrored(one.art) })),
  strike: Object.fromEntries(Object.entries(figure.strike).map(([name, degrees]) => [name, -degrees])),
});

/** The same in another size. */
export const grown = ({ portrait: [x, y, reach], ...figure }: Figure, scale: number): Figure => ({
  ...figure,
  portrait: [x * scale, y * scale, reach * scale],
  parts: figure.parts.map(one => ({
    ...one,
    x: one.x * scale,
    y: one.y * scale,
    art: put(0, 0, one.art, 0, scale),
  })),
});

/** Another hero: the one's body and weapon, the other's head. */
export function crossed(figure: Figure, other: Pick<Figure, 'parts'>): Figure {
  const [to, from] = [figure, other].map(({ parts }) => jointOf(parts, 'head')) as [Part, Part];
  const [dx, dy] = [to.x - from.x, to.y - from.y];
  const moved = (one: Part): Part => ({ ...one, x: one.x + dx, y: one.y + dy, art: put(dx, dy, one.art) });
  const hair = other.parts.filter(({ name }) => name === 'hair').map(moved);
  const parts = figure.parts
    .filter(({ name }) => name !== 'hair')
    .map(one => (one.name === 'head' ? moved(from) : one));
  // The shadow stays below everything.
  return { ...figure, parts: [parts[0]!, ...hair, ...parts.slice(1)] };
}

/** The box of a drawing, rounded outwards. */
function measure(svg: string): Piece['bounds'] {
  const sheet = `<svg xmlns="http://www.w3.org/2000/svg" width="2000" height="2000" viewBox="-1000 -1000 2000 2000">${svg}</svg>`;
  const { x, y, width, height } = new Resvg(sheet, { font: { loadSystemFonts: false } }).getBBox()!;
  return [Math.floor(x) - 1, Math.floor(y) - 1, Math.ceil(x + width) + 1, Math.ceil(y + height) + 1];
}

/** From the feet to the top of hat or horns. */
export const heightOf = ({ parts }: Figure): number => -measure(jointOf(parts, 'head')!.art)[1];

/** The same parts as skeletons want them: around their own joint, placed in their parent. */
export const pieces = ({ parts }: Pick<Figure, 'parts'>): Piece[] =>
  [BODY, ...parts].map(({ name, x, y, art, parent, isCloth }) => {
    const from = jointOf(parts, parent) ?? { x: 0, y: 0 };
    const svg = art && put(-x, -y, art);
    return {
      name,
      x: x - from.x,
      y: y - from.y,
      svg,
      bounds: art ? measure(svg) : [-1, -1, 1, 1],
      ...(parent && { parent }),
      ...(isCloth && { isCloth }),
    };
  });

let clips = 0;

/** Head and shoulders on the plate of a quality; weapons stay outside. */
export function portrait(figure: Figure, size: number, rarity = 4): string {
  const { plate, light } = rarities[rarity]!;
  const id = `portrait${++clips}`;
  return (
    gradient(
      [
        [0, mix(plate, light, 0.55)],
        [1, plate],
      ],
      paint => rect(0, 0, size, size, size * 0.17, paint),
    ) +
    `<clipPath id="${id}">${rect(0, 0, size, size, size * 0.17, '#000')}</clipPath>` +
    `<g clip-path="url(#${id})">${put(size / 2, size / 2, bust(figure), 0, size / 158)}</g>`
  );
}

/** Head and shoulders around the middle of the face, which reach about 79 from it. */
export function bust(figure: Figure): string {
  const [x, y, reach] = figure.portrait;
  // The renderer stumbles over shapes in two tones that lie far outside of the picture: legs have to go.
  const parts = figure.parts.filter(({ name }) => !/weapon|hand|string|shield|shadow|leg/i.test(name));
  return put(0, 0, put(-x, -y, draw({ parts })), 0, 79 / reach);
}

/** Worn by swordsmen: skirts with a golden hem below a coat. */
export const tunic = (coat: string): string[] => [
  hemmed(
    'M-44 -190H46C52 -160 62 -132 70 -114L40 -106L20 -118L0 -98L-22 -116L-44 -104L-70 -116C-60 -136 -50 -160 -44 -190Z',
    CREAM,
    GOLD,
    14,
  ),
  lit('M-56 -262C-30 -276 30 -276 56 -262C60 -230 48 -206 44 -184H-44C-48 -206 -60 -230 -56 -262Z', coat, 14),
];

/** The plate on the near shoulder. */
export const shoulder = (coat: string): string[] => [
  lit('M-36 -276C-66 -288 -96 -270 -96 -236C-82 -228 -56 -228 -42 -238Z', coat, 8),
  shine('M-86 -250C-84 -262 -74 -270 -62 -272', coat),
  stroke('M-93 -238C-80 -230 -58 -230 -44 -238', GOLD, 7),
];
