/*
 * Draws players' costumes and mounts as jointed skeletons, and the portraits, cards and glowing
 * rims that go with them. Garbs and coats are mostly colour records; small functions turn them
 * into pieces, SVG pictures that may hang on a named parent, and `skeleton` takes those pieces
 * together with animations that refer to them by name. The exported `drawWardrobe` walks both
 * lists and pairs each entry by position with its row in `costumes` or `mounts`, which supplies
 * the rarity colour. Nothing is returned on that path: the results leave through `skeleton` and
 * `world.image`.
 */
import { C, circle, glow, gradient, icon, mix, path, rarities, rect, rhombus } from '../../tools/art/svg.ts';
import { costumes, mounts } from '../tables/wardrobe.ts';
import { faces } from './cast.ts';
import { draw, mirror, pieces, portrait, type Figure } from './figures.ts';
import { movements } from './heroes.ts';
import { resized, skeleton, subdued, type Animation, type Piece } from './skeletons.ts';
import { fromBehind, traveller, type Garb } from './travellers.ts';
import { axe, crystalStaff, spear, sword } from './weapons.ts';
import { world } from './world.ts';

// What players wear on the map: costumes and mounts, each from the front and from behind, and what is in their hands.

/** Of the heroes' size. */
const SCALE = 0.545;
/** So much a rider sinks into the saddle: a quarter of the figure. */
const SINK = 117;

/**
 * Comes first in both lower files of a mount, so that legs and body are painted over it.
 */
const shadow: Piece = {
  name: 'shadow',
  bounds: [-120, -20, 120, 20],
  svg: '<ellipse cx="0" cy="0" rx="112" ry="18" fill="#12262F" opacity="0.38"/>',
};

/** On a mount the legs hang and nobody casts a shadow of their own. */
const ridden = (animation: Animation): Animation => {
  // The empty default serves an animation without a `body` track: the rider has to sink in that
  // one too.
  const { body: motion = {}, leftLeg: _left, rightLeg: _right, ...pieces } = animation.pieces;
  // A single key, so the leg keeps one angle instead of swinging.
  const hang = (degrees: number) => ({ turn: [[0, degrees] as const] });
  const moves = motion.move ?? [[0, 0, 0] as const];
  // The spread stands first so that the entries after it win. SINK is added to each key instead of
  // replacing it, which keeps the body's own motion: a key [0.5, 0, -6] becomes [0.5, 0, 111].
  // These are still units of the unscaled figure, because `costume` calls `subdued` with SCALE
  // afterwards.
  return {
    seconds: animation.seconds,
    pieces: {
      ...pieces,
      body: { ...motion, move: moves.map(([at, x, y]) => [at, x, y + SINK] as const) },
      leftLeg: hang(-34),
      rightLeg: hang(34),
      shadow: { alpha: [[0, 0]] },
    },
  };
};

/** A costume named `model`, from the front and from behind. Everybody looks to the left, as the mounts do. */
function costume(model: string, garb: Garb, weapon = sword): void {
  for (const [side, drawn] of Object.entries({ z: traveller, b: fromBehind })) {
    // Mirrored before it is cut into pieces and before `movements` reads it, so that pictures and
    // tracks start from the same figure.
    const figure = mirror(drawn(garb, weapon));
    // Players put weapons of their own into this slot.
    const parts = pieces(figure).map(piece =>
      piece.name === 'weapon' ? { ...piece, name: 'wuqi_01' } : piece,
    );
    const { daiji, paobu, gongji, shouji } = movements(figure);
    // The `_h` versions are for riders. `paobu` has none here; a mount brings a `paobu` of its own
    // in `trot`.
    const all = { daiji, paobu, gongji, shouji, daiji_h: ridden(daiji), gongji_h: ridden(gongji), shouji_h: ridden(shouji) }; // prettier-ignore
    skeleton(`${model}_${side}`, resized(parts, SCALE), subdued(all, SCALE));
  }
}

/**
 * The colours of one mount. `crest` must be a key of `crests`; without `crest` or `wings` the
 * mount simply goes without them.
 */
interface Coat {
  coat: string;
  mane: string;
  saddle: string;
  crest?: keyof typeof crests;
  wings?: string;
}

/**
 * Drawn in the coordinates of `neck`, which paints them first so that mane and head cover their
 * roots. Moving the head there means moving these as well.
 */
const crests = {
  horn:
    path('M-38 -94L-66 -160L-20 -106Z', '#FFE7A3') +
    path('M-29 -100L-66 -160L-20 -106Z', '#F2BE57') +
    path('M-52 -128L-38 -126M-45 -112L-30 -112', 'none', 'stroke="#C9791B" stroke-width="3"'),
  antlers: path(
    'M-22 -108C-30 -132 -22 -148 -34 -170M-27 -136L-52 -150M-28 -152L-12 -168M-14 -110C0 -128 12 -138 10 -162M5 -136L28 -142',
    'none',
    'stroke="#E3CFA4" stroke-width="8" stroke-linecap="round" stroke-linejoin="round"',
  ),
};

/**
 * Drawn around 0,0, the joint at which it hangs on the trunk. The feathers are lines in the wing's
 * own colour, darkened by 0.22, so one colour is enough for the whole.
 */
const wing = (color: string): Piece => ({
  name: 'wing',
  parent: 'trunk',
  x: 34,
  y: -24,
  bounds: [-20, -130, 130, 30],
  svg:
    path(
      'M-14 14C-20 -40 20 -104 96 -126C92 -112 96 -104 118 -104C106 -92 104 -84 122 -78C104 -70 100 -60 112 -50C92 -46 84 -34 88 -22C60 -20 20 8 -14 14Z',
      color,
    ) +
    path(
      'M4 4C14 -40 50 -84 96 -112M14 4C36 -30 70 -60 108 -76M26 0C50 -18 74 -32 100 -46',
      'none',
      `stroke="${mix(color, '#000000', 0.22)}" stroke-width="4" stroke-linecap="round"`,
    ),
});

/**
 * The position doubles as the name: `hoof(-74, …)` makes `leg-74`, and `trot` looks for exactly
 * that, so a leg that is moved must be moved in both places. The sole ends at -116 + 26 + 94 = 4,
 * just below the ground line and well inside the shadow.
 */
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

/**
 * Paints from back to front: crest, hanging mane, neck, ear, head, eye, and last the forelock over
 * the brow. From behind the eye and nostril are left out and the head keeps the plain coat colour
 * instead of a lighter one.
 */
const neck = ({ coat, mane, crest }: Coat, isFront: boolean): Piece => ({
  name: 'neck',
  parent: 'trunk',
  x: -78,
  y: -16,
  bounds: [-104, -180, 50, 40],
  svg:
    (crest ? crests[crest] : '') +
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

/**
 * The darker shape repeats the belly line of the coat, and the saddle and its gold hem share the
 * curve through y 14; change one of these outlines and its neighbour has to follow.
 */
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

/**
 * Keys are [time, degrees], and the last one repeats the first so that the loop closes without a
 * jump. In `paobu` the parity of the index sets the phase: -74 and 48, the near legs, start at -32
 * while -44 and 78, the far ones, start at 32, and half way they have changed over.
 */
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
      wing: {
        turn: [
          [0, 0],
          [0.5, 12],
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
  // Far legs first and darker, near legs last, so that the near ones cover them.
  const stand = [hoof(-44, far), hoof(78, far), hoof(-74, coat.coat), hoof(48, coat.coat)];
  // Has no picture and only marks the rider's seat, at -116 - 36 = -152 from the mount's origin.
  // It comes after the wings.
  const saddle: Piece = { name: 'an', parent: 'trunk', y: -36, bounds: [-1, -1, 1, 1], svg: '' };
  // Stands in for the trunk in the upper files, where neck or tail still need a parent. Its y must
  // equal that of `trunkOf`, or the upper half would drift away from the lower.
  const root: Piece = { name: 'trunk', y: -116, bounds: [-1, -1, 1, 1], svg: '' };
  const wings = coat.wings ? [wing(coat.wings)] : [];
  // The keys are file endings: `_s` lies below the rider, `_t` above. Seen from the front the neck
  // is the nearer part, from behind the tail, so the two change places between the files.
  const parts = {
    _z_s: [shadow, ...under(trunkOf(coat), [tail(coat), ...stand]), ...wings, saddle],
    _z_t: [root, neck(coat, true)],
    _b_s: [shadow, ...under(trunkOf(coat), [neck(coat, false), ...stand]), ...wings, saddle],
    _b_t: [root, tail(coat)],
  };
  // Each file gets the whole of `trot`, although `_z_t`, for one, has neither tail nor legs:
  // tracks for absent pieces are normal here.
  for (const [file, pieces] of Object.entries(parts)) skeleton(model + file, pieces, trot);
}

/** Bones need their parent before them; the parent's own picture lies above theirs all the same. */
const under = (trunk: Piece, pieces: Piece[]): Piece[] => [
  { ...trunk, svg: '', bounds: [-1, -1, 1, 1] },
  ...pieces,
  { ...trunk, name: 'coat', parent: 'trunk', x: 0, y: 0 },
];

const bare = { ...faces.hero, front: 'bangs' } as const;

/** By the numbers in the names of their pictures. */
const outfits: readonly (readonly [Garb, weapon: string])[] = [
  [{ coat: '#347D88', cape: '#D9912F', head: { ...bare, wears: { hood: '#2A5C68' } } }, crystalStaff],
  [{ coat: '#B5432F', cape: '#7A1F24', head: { ...bare, wears: { helm: '#A9BCC6' } } }, sword],
  [{ coat: '#6B8F4E', cape: '#2F5A3C', head: { ...bare, wears: { hood: '#4B7A4E' } } }, spear],
  [{ coat: '#5B4AA3', cape: '#2B2158', head: { ...bare, wears: { hood: '#4A3A86' } } }, crystalStaff],
  [{ coat: '#7A5535', cape: '#4A3626', head: { ...bare, wears: { horns: '#EADFC6' } } }, axe],
  [{ coat: '#E3D3A8', cape: '#B5432F', head: { ...bare, wears: { crown: '#FFC94F' } } }, sword],
];

/**
 * The order counts: the position gives the number in the file names and the row in `mounts`, so
 * insert or swap entries only together with that table.
 */
const coats: readonly Coat[] = [
  { coat: '#B07A48', mane: '#4A3020', saddle: '#A8402A' },
  { coat: '#EEF1F0', mane: '#A9BFC8', saddle: '#3679BD' },
  { coat: '#C08A55', mane: '#F0DFC0', saddle: '#3F8F57', crest: 'antlers' },
  { coat: '#F4EEFA', mane: '#B79BE0', saddle: '#7E55BE', crest: 'horn' },
  { coat: '#5A6E9A', mane: '#2E3A5E', saddle: '#CF6A20', wings: '#DDE6F5' },
  { coat: '#4A2A2A', mane: '#F5803D', saddle: '#2B3340', crest: 'horn', wings: '#F7B068' },
];

/** A figure at rest, as one drawing. */
function still(pieces: readonly Piece[]): string {
  // Where the joint of each piece drawn so far lies, measured from the figure's origin.
  const joints = new Map<string, readonly [x: number, y: number]>();
  return pieces
    .map(({ name, parent, x = 0, y = 0, svg }) => {
      // A parent has to come earlier in the list; otherwise the child is measured from 0,0. With
      // the trunk at 0,-116 a neck at -78,-16 lands at -78,-132.
      const [left, top] = joints.get(parent ?? '') ?? [0, 0];
      joints.set(name, [left + x, top + y]);
      return `<g transform="translate(${left + x} ${top + y})">${svg}</g>`;
    })
    .join('');
}

/** A card of the collection book, 156 × 200. */
const card = (color: number, art: string) => {
  // Colours count from 1 and `rarities` from 0. The art is laid over the plate without a clip, so
  // it has to fit by its own scale.
  const { plate, light, dark } = rarities[color - 1]!;
  return (
    rect(0, 0, 156, 200, 16, dark) +
    gradient(
      [
        [0, mix(plate, light, 0.5)],
        [1, mix(plate, dark, 0.5)],
      ],
      paint => rect(3, 3, 150, 194, 13, paint),
    ) +
    art
  );
};

/**
 * The feet stand at 186, in the middle of the width. By SINK a figure is about 468 units tall,
 * which makes 154 here and leaves some 30 above the head.
 */
export const figureCard = (color: number, figure: Figure): string =>
  card(color, `<g transform="translate(78 186) scale(0.33)">${draw(figure)}</g>`);

/**
 * The whole animal in one list, with all legs in the full coat colour and no shadow. It holds no
 * `trunk`, so the caller has to put one before it.
 */
const steed = (coat: Coat) =>
  [hoof(-44, coat.coat), hoof(78, coat.coat), tail(coat), hoof(-74, coat.coat), hoof(48, coat.coat)]
    .concat(
      { ...trunkOf(coat), name: 'coat', parent: 'trunk', x: 0, y: 0 },
      coat.wings ? wing(coat.wings) : [],
    )
    .concat(neck(coat, true));

/** The ring on which the costumes' portraits hang: only its lowest part is ever seen. */
function drawRing(): void {
  // One mark every 5 degrees, rhombus and dot in turn, each drawn at the bottom and then turned
  // about the centre. 1628 - 820 = 808 puts them in the middle of the ink band.
  const marks = Array.from({ length: 72 }, (_, index) =>
    index % 2
      ? circle(820, 1628, 4, C.amberLight, `transform="rotate(${index * 5} 820 820)"`)
      : `<g transform="rotate(${index * 5} 820 820)">${rhombus(820, 1628, 30)}</g>`,
  );
  const band = (radius: number, width: number, color: string, opacity: number) =>
    circle(820, 820, radius, 'none', `stroke="${color}" stroke-width="${width}" stroke-opacity="${opacity}"`);
  world.image(
    'zhujue_img_huan_png',
    1640,
    1640,
    band(808, 22, C.ink950, 0.75) + band(796, 3, C.amber, 0.9) + marks.join(''),
    0.75,
  );
}

/**
 * Moves only a piece called `light`, and ends as it began so that it can repeat.
 */
const swell = (seconds: number): Animation => ({
  seconds,
  pieces: {
    light: {
      scale: [
        [0, 1],
        [0.5, 1.08],
        [1, 1],
      ],
      alpha: [
        [0, 0.55],
        [0.5, 1],
        [1, 0.55],
      ],
    },
  },
});

/** Around the portrait in the middle, around those that are at hand, and behind the leader. */
function drawLights(): void {
  const rim = (size: number, color: string, width: number) =>
    rect(-size / 2, -size / 2, size, size, 22, 'none', `stroke="${color}" stroke-width="${width}"`);
  // `reach` is half the side of the bounds and has to hold half the rim and half its stroke: 116 /
  // 2 + 7 / 2 = 61.5, within 66.
  for (const [name, svg, reach, glows] of [
    ['common_shizhuangtxk', rim(116, C.amber, 7) + rim(106, '#FFF3CF', 2.5), 66, false],
    ['common_shizhuangkjh', rim(108, C.amberLight, 5), 62, true],
    ['common_shizhuangdq', glow(0, 0, 210, 210, C.amberLight, 0.6), 220, true],
  ] as const)
    skeleton(name, [{ name: 'light', bounds: [-reach, -reach, reach, reach], svg, glow: glows }], {
      [name]: swell(name === 'common_shizhuangdq' ? 4 : 1.6),
    });
}

export function drawWardrobe(): void {
  costume('zhujiao_01', { coat: '#2F8592', cape: '#C24A30' });
  outfits.forEach(([garb, weapon], index) => {
    const { color } = costumes[index]!;
    // Not mirrored, unlike the figure that `costume` makes. `portrait` is given the colour counted
    // from 0, while `figureCard` takes it from 1 and leaves the subtraction to `card`.
    const figure = traveller(garb, weapon);
    costume(`shizhuang_0${index + 1}`, garb, weapon);
    world.image(`shizhuang_touxiang_0${index + 1}_png`, 86, 86, portrait(figure, 86, color - 1));
    world.image(`shizhuang_tujian_0${index + 1}_png`, 156, 200, figureCard(color, figure));
  });
  coats.forEach((coat, index) => {
    const { color } = mounts[index]!;
    const { plate, light } = rarities[color - 1]!;
    mount(`zuoqi_0${index + 1}`, coat);
    // A crest reaches higher than the ears, so such a head is drawn smaller: antlers up to -170
    // end at 80 - 170 × 0.46, about 2 from the top edge. Bare ears at -130 allow 0.58.
    world.image(
      `zuoqi_touxiang_0${index + 1}_png`,
      86,
      86,
      rect(0, 0, 86, 86, 14, mix(plate, light, 0.3)) +
        `<g transform="translate(${coat.crest ? 66 : 68} ${coat.crest ? 80 : 78}) scale(${coat.crest ? 0.46 : 0.58})">${neck(coat, true).svg}</g>`,
    );
    // The empty trunk gives the pieces of `steed` their joint. `still` does not read bounds, so
    // zeros will do.
    const figure = still([{ name: 'trunk', y: -116, bounds: [0, 0, 0, 0], svg: '' }, ...steed(coat)]);
    world.image(
      `zuoqi_tujian_0${index + 1}_png`,
      156,
      200,
      card(color, `<g transform="translate(84 176) scale(0.55)">${figure}</g>`),
    );
  });
  // Nobody has drawn this one yet.
  world.image(
    'pf_img_hspz03_png',
    156,
    200,
    card(1, circle(78, 100, 44, '#000', 'opacity="0.2"') + icon('hood', 48, 70, 60, '#FFEFCF')),
  );
  for (const [name, picture] of Object.entries({
    tujian: 'book-cover',
    shengxing: 'star-swirl',
    shuxing: 'progression',
    chenghao: 'ribbon-medal',
    dashi: 'sewing-needle',
  }))
    world.image(`zhujue_btn_${name}_png`, 48, 48, icon(picture, 4, 4, 40, '#FFEFCF'));
  drawRing();
  drawLights();
}
