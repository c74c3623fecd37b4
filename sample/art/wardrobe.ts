import { mix, path } from '../../tools/art/svg.ts';
import { actions, looks, raised } from './heroes.ts';
import { arms, cape, face, hairBehind, leg, torso, weaponArt, type Look, type Weapon } from './people.ts';
import { resized, skeleton, subdued, type Animation, type Piece } from './skeletons.ts';
import { world } from './world.ts';

// What players wear on the map: costumes and mounts, each from the front and from behind, and what is in their hands.

/** Of the heroes' size. */
const SCALE = 0.545;
/** So much a rider sinks into the saddle: a quarter of the figure. */
const SINK = 117;

const around = (x: number, y: number, art: string) => `<g transform="translate(${-x} ${-y})">${art}</g>`;

const shadow: Piece = {
  name: 'shadow',
  bounds: [-120, -20, 120, 20],
  svg: '<ellipse cx="0" cy="0" rx="112" ry="18" fill="#12262F" opacity="0.38"/>',
};
const body: Piece = { name: 'body', bounds: [-1, -1, 1, 1], svg: '', y: -190 };

const legs = (look: Look): Piece[] =>
  [-1, 1].map(side => ({
    name: side < 0 ? 'leftLeg' : 'rightLeg',
    parent: 'body',
    x: 30 * side,
    y: 40,
    bounds: side < 0 ? [-40, -6, 26, 160] : [-26, -6, 40, 160],
    svg: `<g transform="translate(${-30 * side} 150) scale(${side} 1)">${leg(look, side > 0)}</g>`,
  }));

const cloak = (look: Look): Piece => ({
  name: 'cape',
  parent: 'body',
  y: -70,
  bounds: [-160, -10, 160, 270],
  svg: around(0, -260, cape(look)),
});
const trunk = (look: Look): Piece => ({
  name: 'torso',
  parent: 'body',
  bounds: [-86, -92, 86, 110],
  svg: around(0, -190, torso(look)),
});
const hands = (look: Look): Piece => ({
  name: 'arms',
  parent: 'body',
  y: -54,
  bounds: [-108, -60, 108, 80],
  svg: around(0, -244, arms(look)),
});
const held = (weapon: Weapon, place: Partial<Piece>): Piece => ({
  name: 'wuqi_01',
  parent: 'arms',
  y: 44,
  bounds: [-62, -156, 62, 216],
  svg: around(0, -200, weaponArt(weapon)),
  ...place,
});

const fromFront = (look: Look, weapon: Weapon): Piece[] => [
  shadow,
  body,
  { name: 'hair', parent: 'body', y: -154, bounds: [-100, -120, 100, 130], svg: raised(hairBehind(look)) },
  cloak(look),
  ...legs(look),
  trunk(look),
  // Drawn below the hands that hold it.
  { name: 'grip', parent: 'body', y: -54, bounds: [-1, -1, 1, 1], svg: '' },
  held(weapon, { parent: 'grip' }),
  hands(look),
  { name: 'head', parent: 'body', y: -154, bounds: [-96, -136, 96, 124], svg: raised(face(look)) },
];

/** Nothing but hair, and the weapon across the cape. */
const fromBehind = (look: Look, weapon: Weapon): Piece[] => [
  shadow,
  body,
  ...legs(look),
  hands(look),
  trunk(look),
  cloak(look),
  held(weapon, { parent: 'cape', x: 10, y: 60 }),
  {
    name: 'head',
    parent: 'body',
    y: -154,
    bounds: [-110, -136, 110, 130],
    svg: raised(
      path('M-54 20C-66 -52 -36 -82 0 -82C36 -82 66 -52 54 20C40 44 -40 44 -54 20Z', look.hair) +
        hairBehind({ ...look, hairDark: look.hair, hood: look.hood ?? look.hair }) +
        path(
          'M0 -74C-6 -30 -4 20 0 60M-24 -66C-36 -30 -34 10 -28 48M24 -66C36 -30 34 10 28 48',
          'none',
          `stroke="${look.hairDark}" stroke-width="3" stroke-linecap="round" opacity="0.7"`,
        ),
    ),
  },
];

/** On a mount the legs hang and nobody casts a shadow of their own. */
const ridden = (animation: Animation): Animation => {
  const { body: motion = {}, leftLeg: _left, rightLeg: _right, ...pieces } = animation.pieces;
  const hang = (degrees: number) => ({ turn: [[0, degrees] as const] });
  const moves = motion.move ?? [[0, 0, 0] as const];
  return {
    seconds: animation.seconds,
    pieces: {
      ...pieces,
      body: { ...motion, move: moves.map(([at, x, y]) => [at, x, y + SINK] as const) },
      leftLeg: hang(34),
      rightLeg: hang(-34),
      shadow: { alpha: [[0, 0]] },
    },
  };
};

const motions = subdued(
  {
    ...actions,
    daiji_h: ridden(actions.daiji!),
    gongji_h: ridden(actions.gongji!),
    shouji_h: ridden(actions.shouji!),
  },
  SCALE,
);

/** A costume named `model`. */
export function costume(model: string, look: Look, weapon: Weapon = 'sword'): void {
  skeleton(`${model}_z`, resized(fromFront(look, weapon), SCALE), motions);
  skeleton(`${model}_b`, resized(fromBehind(look, weapon), SCALE), motions);
}

/** A weapon that figures hold instead of their own. */
export const weaponInHand = (model: string, weapon: Weapon): void =>
  world.image(
    `${model}_z_png`,
    124 * SCALE,
    372 * SCALE,
    `<g transform="scale(${SCALE}) translate(62 356)">${weaponArt(weapon)}</g>`,
  );

interface Coat {
  coat: string;
  mane: string;
  saddle: string;
}

const hoof = (x: number, coat: string): Piece => ({
  name: `leg${x}`,
  parent: 'trunk',
  x,
  y: 26,
  bounds: [-22, -10, 22, 96],
  svg:
    path('M-16 -8H16L11 44L12 78H-12L-11 44Z', coat) +
    path('M-13 76H13L16 94H-16Z', '#3B2B20') +
    path('M4 -8H16L11 44L12 78H4Z', '#000', 'opacity="0.14"'),
});

const neck = ({ coat, mane }: Coat, isFront: boolean): Piece => ({
  name: 'neck',
  parent: 'trunk',
  x: -78,
  y: -16,
  bounds: [-104, -130, 50, 40],
  svg:
    path('M-10 -108C22 -96 40 -40 44 30C24 34 6 22 2 6C0 -30 -10 -60 -28 -84Z', mane) +
    path(
      'M-26 -98C-4 -110 12 -92 16 -64C20 -30 34 0 36 30C10 38 -22 30 -26 10C-28 -16 -30 -34 -36 -44Z',
      coat,
    ) +
    path('M-28 -104L-24 -130L-8 -106Z', coat) +
    path(
      'M-14 -104C-40 -110 -60 -92 -74 -70C-88 -52 -98 -44 -94 -32C-88 -20 -70 -22 -56 -32C-40 -40 -22 -44 -14 -58Z',
      mix(coat, '#ffffff', isFront ? 0.12 : 0),
    ) +
    (isFront
      ? '<circle cx="-44" cy="-78" r="6" fill="#1D1510"/><circle cx="-42" cy="-80" r="2" fill="#fff"/><circle cx="-86" cy="-36" r="3" fill="#5B3A28"/>'
      : '') +
    path('M-16 -112C2 -108 12 -84 12 -60C6 -72 -6 -84 -20 -88Z', mane),
});

const tail = ({ mane }: Coat): Piece => ({
  name: 'tail',
  parent: 'trunk',
  x: 92,
  y: -26,
  bounds: [-12, -12, 64, 110],
  svg: path('M-6 -8C34 -20 56 10 52 52C50 76 40 92 26 104C30 70 18 40 -6 14Z', mane),
});

const trunkOf = ({ coat, saddle }: Coat): Piece => ({
  name: 'trunk',
  y: -116,
  bounds: [-112, -58, 110, 52],
  svg:
    path(
      'M-104 -16C-96 -52 -40 -40 0 -38C44 -36 92 -50 102 -10C108 22 88 44 56 42C20 40 -20 46 -60 42C-92 40 -110 14 -104 -16Z',
      coat,
    ) +
    path('M102 -10C108 22 88 44 56 42C20 40 -20 46 -60 42C-20 24 70 30 102 -10Z', '#000', 'opacity="0.14"') +
    path('M-44 -44C-20 -32 20 -32 44 -44L50 14C20 26 -20 26 -50 14Z', saddle) +
    path('M-50 14C-20 26 20 26 50 14L51 22C20 34 -20 34 -51 22Z', '#F2BE57'),
});

const trot: Record<string, Animation> = {
  daiji: {
    seconds: 2,
    pieces: {
      neck: {
        turn: [
          [0, 0],
          [0.5, 4],
          [1, 0],
        ],
      },
      tail: {
        turn: [
          [0, 0],
          [0.5, -10],
          [1, 0],
        ],
      },
    },
  },
  paobu: {
    seconds: 0.6,
    pieces: {
      neck: {
        turn: [
          [0, 0],
          [0.5, 8],
          [1, 0],
        ],
      },
      tail: {
        turn: [
          [0, -40],
          [0.5, -52],
          [1, -40],
        ],
      },
      ...Object.fromEntries(
        [-74, -44, 48, 78].map((x, index) => [
          `leg${x}`,
          {
            turn: [
              [0, index % 2 ? 32 : -32],
              [0.5, index % 2 ? -32 : 32],
              [1, index % 2 ? 32 : -32],
            ],
          },
        ]),
      ),
    },
  },
};

/** A mount named `model`: riders sit between its body and what is nearer to the viewer. */
export function mount(model: string, coat: Coat): void {
  const far = mix(coat.coat, '#000000', 0.2);
  const stand = [hoof(-44, far), hoof(78, far), hoof(-74, coat.coat), hoof(48, coat.coat)];
  const saddle: Piece = { name: 'an', parent: 'trunk', y: -36, bounds: [-1, -1, 1, 1], svg: '' };
  const root: Piece = { name: 'trunk', y: -116, bounds: [-1, -1, 1, 1], svg: '' };
  const parts = {
    _z_s: [shadow, ...under(trunkOf(coat), [tail(coat), ...stand]), saddle],
    _z_t: [root, neck(coat, true)],
    _b_s: [shadow, ...under(trunkOf(coat), [neck(coat, false), ...stand]), saddle],
    _b_t: [root, tail(coat)],
  };
  for (const [file, pieces] of Object.entries(parts)) skeleton(model + file, pieces, trot);
}

/** Bones need their parent before them; the parent's own picture lies above theirs all the same. */
const under = (trunk: Piece, pieces: Piece[]): Piece[] => [
  { ...trunk, svg: '', bounds: [-1, -1, 1, 1] },
  ...pieces,
  { ...trunk, name: 'coat', parent: 'trunk', x: 0, y: 0 },
];

export function drawWardrobe(): void {
  costume('zhujiao_01', looks.silver);
  mount('zuoqi_01', { coat: '#B07A48', mane: '#4A3020', saddle: '#A8402A' });
  weaponInHand('wuqi_01', 'sword');
  weaponInHand('shenqi_1', 'spear');
  weaponInHand('shenqi_2', 'staff');
  weaponInHand('shenqi_3', 'axe');
}
