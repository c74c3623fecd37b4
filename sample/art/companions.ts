/*
 * Draws round pets and magical weapons as SVG text and hands them to skeleton for moving figures
 * and to world.image for still pictures. A pet starts as a row of colours plus the keys of an ear
 * and a tail shape; head, torso and paw turn that row into art, and pieces hangs the art on joints
 * that the moods turn and lift. Weapons are ready-made strings, matched to the weapons table by
 * position. All art is joined text, so whatever is added later lies on top.
 */
import { C, circle, glow, icon, mix, path, rect, stroke } from '../../tools/art/svg.ts';
import { weapons } from '../tables/companions.ts';
import { skeleton, type Animation, type Piece } from './skeletons.ts';
import { world } from './world.ts';

// ---- Pets: small round fellows, each with ears and a tail of its own

interface Fellow {
  fur: string;
  belly: string;
  /** Ears' insides, horns, flames. */
  accent: string;
  /**
   * The key is checked against the ears object itself, so a new shape can be chosen here as soon
   * as it is added there.
   */
  ears: keyof typeof ears;
  tail: keyof typeof tails;
}

/**
 * Ear and tail shapes are typed to see these two colours only, so none can come to depend on the
 * belly or on the row's other choice.
 */
type Paint = Pick<Fellow, 'fur' | 'accent'>;

/**
 * Puts the art down once as given and once mirrored about x = 0, so a circle at 58 also appears at
 * -58. Draw only the right half, measured from the middle line; shading is mirrored too, which is
 * why one-sided shadows are drawn outside this helper.
 */
const both = (art: string) => art + `<g transform="scale(-1 1)">${art}</g>`;
/**
 * Shadows are derived from the base colour, so a new fellow needs no shadow colour of its own.
 */
const dark = (color: string) => mix(color, '#1B1030', 0.22);

/** Behind the head, whose middle is at 0,-66. */
const ears = {
  round: ({ fur, accent }: Paint) => both(circle(58, -128, 32, fur) + circle(58, -124, 18, accent)),
  pointed: ({ fur, accent }: Paint) =>
    both(
      path('M24 -124C40 -170 66 -196 82 -194C94 -170 92 -130 82 -96Z', fur) +
        path('M46 -128C54 -154 66 -170 76 -172C82 -152 80 -130 74 -112Z', accent),
    ),
  // Horn, its shaded edge, then a fur ear that sticks out sideways to 130. That is the widest of
  // the ears, and the head's bounds must leave room for it.
  horned: ({ fur, accent }: Paint) =>
    both(
      path('M34 -132C36 -160 56 -180 84 -184C78 -166 78 -146 70 -122Z', accent) +
        path('M58 -160C66 -166 74 -168 80 -168L74 -140C70 -148 64 -156 58 -160Z', dark(accent)) +
        path('M70 -96C100 -116 124 -112 130 -98C118 -82 96 -74 76 -78Z', fur),
    ),
  // Not mirrored, unlike the other ears: two leaves of different height grow from one point at
  // 0,-134, the right one darker.
  leafy: ({ accent }: Paint) =>
    path('M0 -134C-34 -150 -50 -182 -40 -204C-10 -202 6 -172 0 -134Z', accent) +
    path('M0 -134C34 -150 56 -172 54 -196C22 -200 2 -172 0 -134Z', dark(accent)) +
    stroke('M0 -130C-8 -156 -20 -176 -30 -190M0 -130C10 -156 28 -174 42 -184', '#FFFDF6', 3),
  tufted: ({ fur, accent }: Paint) =>
    both(
      path('M30 -128C44 -150 72 -176 96 -178C92 -150 90 -124 78 -100Z', fur) +
        path('M60 -146L96 -178L84 -132Z', accent),
    ),
  // The tallest ears, up to -226. They set the upper bound of the head and the smaller scale of
  // this fellow's portrait.
  long: ({ fur, accent }: Paint) =>
    both(
      path('M22 -126C16 -180 34 -226 56 -226C78 -224 80 -168 62 -118Z', fur) +
        path('M36 -134C32 -176 42 -206 54 -206C66 -204 66 -166 54 -128Z', accent),
    ),
};

/** From the joint at 0,0 to the right. */
const tails = {
  // The smaller, lighter circle sits up and to the left of the dark one, which leaves a shaded rim
  // at the lower right.
  ball: ({ fur }: Paint) => circle(22, -6, 26, dark(fur)) + circle(18, -12, 20, fur),
  flame: ({ fur, accent }: Paint) =>
    stroke('M0 0C40 10 62 -10 62 -44', fur, 20) +
    path('M62 -126C92 -96 96 -52 66 -36C34 -44 32 -76 50 -92C52 -78 60 -76 62 -126Z', accent) +
    path('M64 -88C78 -72 78 -52 66 -44C52 -50 52 -66 64 -88Z', '#FFF1CF'),
  spiky: ({ fur, accent }: Paint) =>
    stroke('M0 0C34 12 66 2 84 -26', fur, 24) + path('M72 -20L110 -62L96 -10Z', accent),
  drop: ({ accent }: Paint) => path('M8 0C40 6 74 -10 78 -70C40 -62 8 -40 8 0Z', accent),
  feathered: ({ fur, accent }: Paint) =>
    path('M0 6C34 14 74 4 92 -22C62 -30 30 -28 0 -16Z', dark(fur)) +
    path('M40 -6C60 -4 80 -10 92 -22C76 -28 58 -28 44 -24Z', accent),
  starry: ({ fur, accent }: Paint) => circle(24, -8, 28, fur) + icon('star-swirl', 6, -30, 40, accent),
};

/**
 * The place in this list becomes the number in the picture names: the first row is pet_1. Add new
 * fellows at the end, or those after them change names.
 */
const fellows: readonly Fellow[] = [
  { fur: '#E9C79A', belly: '#FFF6E4', accent: '#F0A58E', ears: 'round', tail: 'ball' },
  { fur: '#E9803F', belly: '#FFEBCB', accent: '#FFD27A', ears: 'pointed', tail: 'flame' },
  { fur: '#8C73C4', belly: '#E2D2F2', accent: '#F2E4C6', ears: 'horned', tail: 'spiky' },
  { fur: '#6FC3D0', belly: '#EAFBFA', accent: '#57C08A', ears: 'leafy', tail: 'drop' },
  { fur: '#A9805A', belly: '#F6E3C4', accent: '#F5B13D', ears: 'tufted', tail: 'feathered' },
  { fur: '#4C5C96', belly: '#C9D3F5', accent: '#FFE7A3', ears: 'long', tail: 'starry' },
];

/**
 * The ears come first so that the face covers their roots. The eyes are mirrored at 40 and -40,
 * but the white glints are placed by hand at 44 and -36, four to the right of each eye's middle,
 * because mirrored ones would point in opposite directions.
 */
const head = ({ fur, belly, ears: kind, accent }: Fellow) =>
  ears[kind]({ fur, accent }) +
  path(
    'M-88 -58C-94 -122 -50 -146 0 -146C50 -146 94 -122 88 -58C86 -12 42 8 0 8C-42 8 -86 -12 -88 -58Z',
    fur,
  ) +
  path('M34 -142C74 -132 92 -104 88 -58C86 -12 42 8 0 8C48 -6 74 -62 34 -142Z', dark(fur), 'opacity="0.55"') +
  `<ellipse cx="0" cy="-32" rx="40" ry="27" fill="${belly}"/>` +
  both(
    `<ellipse cx="40" cy="-66" rx="13" ry="17" fill="${C.outline}"/><ellipse cx="64" cy="-38" rx="13" ry="8" fill="#F5978D" opacity="0.7"/>`,
  ) +
  [-36, 44].map(x => circle(x, -73, 5.5, '#FFFFFF')).join('') +
  path('M-9 -46Q0 -52 9 -46Q6 -36 0 -35Q-6 -36 -9 -46Z', C.outline) +
  stroke('M-14 -26Q-6 -17 0 -27Q6 -17 14 -26', C.outline, 4);

/**
 * Stands on y = 0 and reaches up to -116. The feet come last, over the belly, each a dark ellipse
 * with a lighter one three units higher, so that a sole shows below.
 */
const torso = ({ fur, belly }: Fellow) =>
  path('M-60 0C-84 -62 -52 -116 0 -116C52 -116 84 -62 60 0C38 14 -38 14 -60 0Z', fur) +
  path('M20 -114C60 -106 80 -56 60 0C44 10 26 12 8 12C40 -16 48 -66 20 -114Z', dark(fur), 'opacity="0.55"') +
  `<ellipse cx="-2" cy="-44" rx="36" ry="42" fill="${belly}"/>` +
  both(
    `<ellipse cx="32" cy="0" rx="25" ry="14" fill="${dark(fur)}"/><ellipse cx="31" cy="-3" rx="21" ry="10" fill="${fur}"/>`,
  );

/**
 * Hangs from its joint, from -6 down to 42, so turning the piece swings the paw as if from a
 * shoulder.
 */
const paw = ({ fur }: Fellow) => `<ellipse cx="0" cy="18" rx="14" ry="24" fill="${dark(fur)}"/>`;

/**
 * Listed from back to front. Each x and y is a joint, and art and bounds are measured from it. The
 * head's joint at -104 puts the chin at -96, below the torso's top at -116, so the two overlap and
 * no gap opens while the head nods. Names must match the keys in nod; shadow and body have none
 * there and stay still.
 */
const pieces = (fellow: Fellow): Piece[] => [
  {
    name: 'shadow',
    bounds: [-110, -18, 110, 18],
    svg: `<ellipse cx="0" cy="0" rx="100" ry="16" fill="${C.ink950}" opacity="0.35"/>`,
  },
  { name: 'tail', x: 44, y: -26, bounds: [-16, -130, 116, 30], svg: tails[fellow.tail](fellow) },
  { name: 'body', bounds: [-90, -120, 90, 18], svg: torso(fellow) },
  { name: 'leftPaw', x: -58, y: -82, bounds: [-16, -8, 16, 44], svg: paw(fellow) },
  { name: 'rightPaw', x: 58, y: -82, bounds: [-16, -8, 16, 44], svg: paw(fellow) },
  { name: 'head', y: -104, bounds: [-136, -230, 136, 14], svg: head(fellow) },
];

/**
 * Each key starts with its moment, as a share of the cycle from 0 to 1. The head sways once per
 * cycle but lifts twice, and the tail wags twice; lift is negated because y grows downwards. First
 * and last keys are equal, so a repeat shows no jump. The paws take opposite signs to move as
 * mirror images.
 */
const nod = (turn: number, lift: number): Animation['pieces'] => ({
  head: {
    turn: [
      [0, -turn],
      [0.5, turn],
      [1, -turn],
    ],
    move: [
      [0, 0, 0],
      [0.25, 0, -lift],
      [0.5, 0, 0],
      [0.75, 0, -lift],
      [1, 0, 0],
    ],
  },
  tail: {
    turn: [
      [0, -8],
      [0.25, 8],
      [0.5, -8],
      [0.75, 8],
      [1, -8],
    ],
  },
  leftPaw: {
    turn: [
      [0, 16],
      [0.5, 26],
      [1, 16],
    ],
  },
  rightPaw: {
    turn: [
      [0, -16],
      [0.5, -26],
      [1, -16],
    ],
  },
});

/**
 * One movement at three tempers. Only the head's sway and lift differ in size; tail and paws keep
 * their angles and just go faster, so a tail wag lasts 1.2 seconds in the first and 0.3 in the
 * last.
 */
const moods = {
  daiji: { seconds: 2.4, pieces: nod(2, 3) },
  gongji: { seconds: 0.9, pieces: nod(8, 22) },
  shouji: { seconds: 0.6, pieces: nod(12, 4) },
};

// ---- Magical weapons, upright around 0,0

const blade = (light: string, shade: string) =>
  path('M0 -122L17 -92V34H-17V-92Z', light) + path('M0 -122L17 -92V34H0Z', shade);

const grip = (color: string, gem: string) =>
  path('M-6 40H6V86H-6Z', '#6B4A30') +
  path('M1 40H6V86H1Z', '#4A3020') +
  circle(0, 92, 11, color) +
  circle(0, 92, 5, gem);

/**
 * The golden lower edge repeats the outline of the pale wing from 92,18 onwards, point for point.
 * Change both paths together, or the edge will no longer meet the feathers.
 */
const wing = both(
  path(
    'M10 26C40 14 84 -2 116 -44C118 -14 108 6 92 18C98 20 100 22 100 26C90 38 74 44 62 46C64 50 64 52 62 56C44 62 22 56 10 44Z',
    '#FFF6DC',
  ) +
    path(
      'M10 44C34 42 66 32 92 18C98 20 100 22 100 26C90 38 74 44 62 46C64 50 64 52 62 56C44 62 22 56 10 44Z',
      '#F2BE57',
    ),
);

/**
 * The order matters: drawCompanions picks from this list by the weapon's index, and again by the
 * index of the pose. Each weapon in the table needs its art at the same place here.
 */
const art = [
  // A sword with wings
  blade('#FFFDF6', '#F6D89A') + stroke('M0 -96V20', '#F5B13D', 4) + wing + grip('#F2BE57', '#C4503F'),
  // A staff that holds a wave
  path('M-5 -40H5V118H-5Z', '#2C6F7C') +
    path('M1 -40H5V118H1Z', '#1A4C57') +
    path(
      'M-54 -62C-60 -110 -10 -134 26 -114C54 -98 52 -60 24 -54C34 -72 24 -88 6 -86C-18 -84 -22 -52 2 -36C-30 -32 -50 -42 -54 -62Z',
      '#5FBDF2',
    ) +
    path('M26 -114C54 -98 52 -60 24 -54C34 -72 30 -96 8 -104C14 -110 20 -114 26 -114Z', '#2D8FD0') +
    circle(4, -64, 17, '#E2F7FF') +
    circle(-1, -69, 6, '#FFFFFF') +
    path('M-20 -34H20L12 -18H-12Z', '#F2BE57') +
    circle(0, 118, 8, '#F2BE57'),
  // A trident
  path('M-6 -30H6V116H-6Z', '#8A5A1A') +
    path('M1 -30H6V116H1Z', '#5F3A10') +
    path('M0 -124L16 -88L8 -80V-24H-8V-80L-16 -88Z', '#F0C461') +
    both(path('M8 -24C40 -26 52 -48 50 -80L40 -76L56 -112L72 -78L62 -80C66 -34 42 -8 8 -6Z', '#D99A2B')) +
    path('M0 -124L16 -88L8 -80V-24H0Z', '#B5741A') +
    path('M0 -34L14 -16L0 4L-14 -16Z', '#3F9BD8') +
    path('M0 -34L14 -16L0 4Z', '#1F5F9A') +
    circle(0, 116, 9, '#F0C461'),
];

/** Fires beside an awakened weapon, and the light behind it. */
function drawFires(): void {
  // The phase is added to the size, not to the time: with 0.1 the cycle starts and ends at 1.02
  // instead of 0.92, while the middle keys stay the same. That is enough to keep flame and heart
  // from swelling in step, and equal ends keep the repeat smooth.
  const flicker = (phase: number): Animation['pieces'][string] => ({
    scale: [
      [0, 0.92 + phase],
      [0.3, 1.06],
      [0.6, 0.94],
      [1, 0.92 + phase],
    ],
  });
  // Flame and heart have their joints near the bowl's rim, so scaling stretches them upwards while
  // their feet stay in the bowl. The bowl has no keys and stands still.
  skeleton(
    'common_shenqihuoyan',
    [
      {
        name: 'bowl',
        bounds: [-40, -30, 40, 26],
        svg:
          path('M-34 -22H34C32 4 16 14 10 16V24H-10V16C-16 14 -32 4 -34 -22Z', '#8A5A34') +
          path('M6 -22H34C32 4 16 14 10 16V24H2C10 4 10 -8 6 -22Z', '#6E4526') +
          path('M-38 -28H38V-18H-38Z', '#F2BE57'),
      },
      {
        name: 'flame',
        y: -24,
        bounds: [-40, -110, 40, 6],
        svg: path(
          'M-26 2C-48 -36 -14 -48 -18 -78C2 -70 0 -52 8 -46C14 -62 8 -80 14 -104C34 -74 44 -34 26 2Z',
          '#E9803F',
        ),
      },
      {
        name: 'heart',
        y: -22,
        bounds: [-24, -70, 24, 4],
        svg: path('M-16 2C-28 -20 -10 -30 -8 -48C6 -42 20 -22 16 2Z', '#FFD27A'),
      },
    ],
    { common_shenqihuoyan: { seconds: 1, pieces: { flame: flicker(0), heart: flicker(0.1) } } },
    2,
  );
  // The rays make a full turn in 14 seconds and there are 14 of them, so one ray moves into the
  // next one's place each second. The light is left unturned, since a round glow would look the
  // same at any angle.
  skeleton(
    'common_shenqizs',
    [
      {
        name: 'light',
        y: -170,
        bounds: [-220, -220, 220, 220],
        svg: glow(0, 0, 220, 220, '#F5B13D', 0.4),
        glow: true,
      },
      {
        name: 'rays',
        y: -170,
        bounds: [-210, -210, 210, 210],
        svg: Array.from(
          { length: 14 },
          (_, ray) =>
            `<g transform="rotate(${(ray * 360) / 14})">${path('M-9 -60L-2 -206H2L9 -60Z', '#FFF1CF', 'opacity="0.14"')}</g>`,
        ).join(''),
        glow: true,
      },
    ],
    {
      common_shenqizs: {
        seconds: 14,
        pieces: {
          rays: {
            turn: [
              [0, 0],
              [1, 360],
            ],
          },
        },
      },
    },
  );
}

export function drawCompanions(): void {
  fellows.forEach((fellow, index) => {
    const name = `pet_${index + 1}`;
    skeleton(name, pieces(fellow), moods, 2);
    // Long ears reach 226 above the head's base. At 0.41 that is about 93, far past the 80
    // available above the anchor; at 0.36 it is about 81, roughly the top edge.
    const reach = fellow.ears === 'long' ? 0.36 : 0.41;
    world.image(`${name}_png`, 86, 86, `<g transform="translate(43 80) scale(${reach})">${head(fellow)}</g>`);
  });
  weapons.forEach((_weapon, index) =>
    world.image(
      `shenqi_${index + 1}_png`,
      256,
      256,
      `<g transform="translate(128 128) rotate(24)">${art[index]}</g>`,
    ),
  );
  // As figures hold them: upright in one hand, and leaning away from the head.
  for (const [index, pose] of [
    'translate(113 128) rotate(20) scale(0.78)',
    'translate(95 125) rotate(26) scale(0.95)',
    'translate(95 125) rotate(26) scale(0.95)',
  ].entries())
    world.image(`shenqi_${index + 1}_z_png`, 230, 244, `<g transform="${pose}">${art[index]}</g>`);
  drawFires();
  // Three nested squares, inset by 0, 2 and 5, leave a rim three units wide. The radii shrink by
  // the same amounts, 20, 18 and 15, so the corners stay parallel.
  for (const [name, rim, fill] of [
    ['diyipeidai', C.amber, C.ink700],
    ['dikejihuo', '#86DD9B', C.ink800],
    ['diweijihuo', C.ink600, C.ink700],
  ] as const)
    world.image(
      `shenbing_img_${name}_png`,
      116,
      116,
      rect(0, 0, 116, 116, 20, C.ink950) + rect(2, 2, 112, 112, 18, rim) + rect(5, 5, 106, 106, 15, fill),
    );
  world.group('group_magical_artifact', ['shenbing_img_diyipeidai_png']);
  for (const [name, picture] of Object.entries({
    chongwu_btn_dashi: 'whistle',
    chongwu_btn_jineng: 'paw-print',
    chongwu_btn_shuxing: 'scroll-unfurled',
    shenbing_btn_gongming: 'resonance',
  }))
    world.image(`${name}_png`, 48, 48, icon(picture, 4, 4, 40, '#FFEFCF'));
}
