/*
 * Draws six decorations, each in three levels of splendour plus a pale locked state, and registers
 * every result with world.image. The drawing functions take a level and return SVG around an
 * origin of their own; the table of kinds adds canvas size and origin, and drawOrnaments loops
 * over both. Higher levels add parts to the same base drawing through tests such as level > 1, so
 * a change to the base shows at every level. Parts joined later lie on top.
 */
import { C, circle, glow, path, rect, star } from '../../tools/art/svg.ts';
import { words } from './lettering.ts';
import { world } from './world.ts';

// What dresses the cottage of the spring festival, from plain to splendid.

const RED = '#C23A3A';
const DARK_RED = '#861F26';
const GOLD = '#F0C461';
const DARK_GOLD = '#C9791B';
const SNOW = '#F4FAFB';
const SHADE = '#C9DEE4';

/**
 * The art is scaled first and moved afterwards, so x and y are in the units of the surrounding
 * drawing whatever the scale.
 */
export const at = (x: number, y: number, art: string, scale = 1): string =>
  `<g transform="translate(${x} ${y}) scale(${scale})">${art}</g>`;

/** Hangs from its top; 84 wide and about 130 high at the third level. */
export function lantern(level = 3): string {
  const ribs = [-22, 0, 22]
    .map(x =>
      path(
        `M${x * 0.5} 24Q${x * 1.35} 56 ${x * 0.5} 88`,
        'none',
        `stroke="${DARK_RED}" stroke-width="2.5" opacity="0.7"`,
      ),
    ) // prettier-ignore
    .join('');
  // The tassel widens and lengthens with the level: half width 6 and lower end 120 at level 1, 10
  // and 132 at level 3. The minus signs are plain text in the path, so the expression behind each
  // must stay positive.
  const tassel =
    path('M0 94V104', 'none', `stroke="${DARK_GOLD}" stroke-width="4"`) +
    path(
      `M-${4 + level * 2} 104H${4 + level * 2}L${3 + level * 2} ${114 + level * 6}H-${3 + level * 2}Z`,
      GOLD,
    ) +
    path(`M2 104H${4 + level * 2}L${3 + level * 2} ${114 + level * 6}H2Z`, DARK_GOLD, 'opacity="0.6"');
  // The glow comes first to lie behind the body. Its top is at 56 - 62 = -6, which the lantern's
  // origin of y 6 in the table below brings to the canvas edge. The gold medallion covers the
  // middle rib, so it has to follow the ribs.
  return (
    (level > 2 ? glow(0, 56, 62, 62, '#FFD27A', 0.75) : '') +
    path('M0 0V16', 'none', `stroke="${DARK_GOLD}" stroke-width="4"`) +
    `<ellipse cx="0" cy="56" rx="38" ry="34" fill="${RED}"/>` +
    path('M8 22.6A38 34 0 0 1 8 89.4Q30 56 8 22.6Z', DARK_RED, 'opacity="0.75"') +
    `<ellipse cx="-14" cy="48" rx="12" ry="20" fill="#F5978D" opacity="0.55"/>` +
    ribs +
    rect(-18, 16, 36, 10, 4, GOLD) +
    rect(-18, 86, 36, 10, 4, DARK_GOLD) +
    (level > 1
      ? circle(0, 56, 19, GOLD) +
        circle(0, 56, 15.5, RED) +
        words('春', 0, 56, { size: 20, fill: GOLD, width: 0 })
      : '') + // prettier-ignore
    tassel
  );
}

/**
 * Five copies of one petal are turned by 72 degrees around the blossom's centre. Petals begin 0.12
 * of the size away from it, and the gold heart of radius 0.3 covers that gap.
 */
const blossom = (x: number, y: number, size: number): string =>
  [0, 72, 144, 216, 288]
    .map(turn =>
      at(
        x,
        y,
        `<g transform="rotate(${turn})"><ellipse cx="0" cy="${-size * 0.62}" rx="${size * 0.42}" ry="${size * 0.5}" fill="#E9657A"/></g>`,
      ),
    ) // prettier-ignore
    .join('') + circle(x, y, size * 0.3, GOLD);

/** A plum in its pot; stands on its middle. */
function bonsai(level: number): string {
  // The order matters, because a level shows a leading part of this list: three flowers at level
  // 1, six at level 2, eight at level 3. Every position is chosen to sit on or near a branch, so
  // moving the branches means moving these too.
  const flowers = [
    [-44, -96], [30, -112], [52, -72], [-14, -128], [-62, -66], [6, -88], [40, -132], [-36, -132],
  ] as const; // prettier-ignore
  const ingot = (x: number, y: number) => path(`M${x - 15} ${y - 7}Q${x - 7} ${y - 1} ${x - 6} ${y - 3}Q${x} ${y - 14} ${x + 6} ${y - 3}Q${x + 7} ${y - 1} ${x + 15} ${y - 7}Q${x + 12} ${y + 8} ${x} ${y + 8}Q${x - 12} ${y + 8} ${x - 15} ${y - 7}Z`, GOLD); // prettier-ignore
  return (
    `<ellipse cx="0" cy="0" rx="62" ry="12" fill="${C.ink900}" opacity="0.25"/>` +
    path(
      'M-6 -38C-2 -62 -30 -70 -26 -92C-22 -110 -40 -116 -44 -122M-16 -72C6 -78 16 -92 24 -118M2 -84C20 -76 36 -78 52 -72M-26 -88C-42 -84 -52 -74 -62 -66',
      'none',
      'stroke="#5E3517" stroke-width="9" stroke-linecap="round"',
    ) + // prettier-ignore
    flowers
      .slice(0, [0, 3, 6, 8][level])
      .map(([x, y], index) => blossom(x, y, 13 + (index % 3) * 2))
      .join('') + // prettier-ignore
    path('M-52 -40H52L40 -6Q0 2 -40 -6Z', '#3D8793') +
    path('M8 -40H52L40 -6Q24 -2 8 -1Z', '#286370') +
    rect(-58, -46, 116, 12, 5, '#5FA6AF') +
    (level > 1
      ? path('M-24 -24H24', 'none', `stroke="${GOLD}" stroke-width="4" stroke-dasharray="8 6"`)
      : '') +
    (level > 2 ? ingot(-46, 4) + ingot(50, 6) + ingot(28, 10) : '')
  );
}

/**
 * The shade is a crescent between two arcs that share their ends. Both ends lie on the rim, as
 * 0.25² + 0.97² and 0.5² + 0.866² are each about 1; the way back uses a radius a tenth larger and
 * is therefore flatter.
 */
const ball = (y: number, radius: number) =>
  circle(0, y, radius, SNOW) +
  path(`M${radius * 0.25} ${y - radius * 0.97}A${radius} ${radius} 0 0 1 ${-radius * 0.5} ${y + radius * 0.866}A${radius * 1.1} ${radius * 1.1} 0 0 0 ${radius * 0.25} ${y - radius * 0.97}Z`, SHADE); // prettier-ignore

function snowman(level: number): string {
  const arms = path('M-44 -66L-74 -92M-64 -84L-76 -78M44 -66L72 -88M62 -80L64 -94', 'none', 'stroke="#6B4A30" stroke-width="6" stroke-linecap="round"'); // prettier-ignore
  const face =
    circle(-11, -128, 4.5, C.outline) + circle(13, -128, 4.5, C.outline) + path('M2 -122L26 -115L2 -112Z', '#E9803F') + path('M-9 -108Q2 -100 14 -107', 'none', `stroke="${C.outline}" stroke-width="3" stroke-linecap="round"`); // prettier-ignore
  const scarf =
    path('M-30 -98Q0 -82 32 -98L30 -84Q0 -68 -30 -84Z', RED) +
    path('M14 -82L34 -86L40 -48L22 -46Z', DARK_RED);
  const hat =
    path('M-36 -142Q0 -158 38 -142L36 -134Q0 -148 -34 -134Z', DARK_RED) +
    path('M-26 -146Q-22 -182 2 -184Q26 -182 30 -146Q0 -158 -26 -146Z', RED) +
    circle(2, -186, 9, GOLD);
  // The two balls overlap by 9 units, from -94 to -85, so head and body join. At level 3 a
  // half-size lantern hangs near the tip of the left arm; it is asked for at level 1 to come
  // without medallion and glow.
  return (
    `<ellipse cx="0" cy="0" rx="60" ry="13" fill="${C.ink900}" opacity="0.25"/>` +
    arms +
    ball(-46, 48) +
    ball(-118, 33) +
    face +
    [-66, -46, -26].map(y => circle(2, y, 4.5, level > 1 ? RED : C.outline)).join('') +
    (level > 1 ? scarf : '') +
    (level > 2 ? hat + at(-72, -92, lantern(1), 0.5) : '')
  );
}

/** Two scrolls beside the door and one above it, 260 × 240 around the middle of the top. */
function couplets(level: number): string {
  // Characters stand 35 apart from y 24, so five end at 164 on a strip of 188; a sixth at 199
  // would fall off it. Spreading the text splits it by code point, not by UTF-16 unit.
  const column = (x: number, text: string) =>
    at(
      x,
      44,
      (level > 1 ? rect(-25, -4, 50, 196, 6, GOLD) : '') +
        rect(-21, 0, 42, 188, 4, RED) +
        rect(4, 0, 17, 188, 4, DARK_RED, 'opacity="0.35"') +
        [...text]
          .map((word, index) =>
            words(word, 0, 24 + index * 35, { size: 29, fill: level > 1 ? GOLD : C.outline, width: 0 }),
          )
          .join('') + // prettier-ignore
        (level > 2 ? rect(-28, -10, 56, 10, 5, DARK_GOLD) + rect(-28, 190, 56, 10, 5, DARK_GOLD) : ''),
    );
  return (
    (level > 1 ? rect(-84, -4, 168, 44, 6, GOLD) : '') +
    rect(-80, 0, 160, 36, 4, RED) +
    [...'迎春接福']
      .map((word, index) =>
        words(word, -57 + index * 38, 18, { size: 26, fill: level > 1 ? GOLD : C.outline, width: 0 }),
      )
      .join('') + // prettier-ignore
    column(-102, '瑞雪兆丰年') +
    column(102, '东风迎新岁') +
    (level > 2 ? star(-92, 18, 10, GOLD) + star(92, 18, 10, GOLD) : '')
  );
}

/** Around its middle, 100 wide. */
const fortune = (level: number): string =>
  (level > 2 ? glow(0, 0, 58, 58, '#FFD27A', 0.8) : '') +
  (level > 1 ? path('M0 -50L50 0L0 50L-50 0Z', GOLD) : '') +
  path('M0 -44L44 0L0 44L-44 0Z', RED) +
  path('M0 -44L44 0L0 44Z', DARK_RED, 'opacity="0.3"') +
  words('福', 0, 0, { size: 44, fill: level > 1 ? GOLD : C.outline, width: 0 });

function tree(level: number): string {
  // Each entry holds lower edge, half width and height. The lowest tier comes first so that the
  // next one covers its tip: the first reaches up to -92 while the second starts at -74.
  const tiers = [
    [-22, 60, 70],
    [-74, 48, 62],
    [-120, 34, 52],
  ] as const;
  // Here too a level takes the front of the list: none at level 1, five at level 2, eight at level
  // 3.
  const baubles = [
    [-30, -46], [16, -40], [38, -56], [-6, -76], [-26, -98], [24, -100], [0, -132], [10, -62],
  ] as const; // prettier-ignore
  return (
    `<ellipse cx="0" cy="0" rx="46" ry="10" fill="${C.ink900}" opacity="0.25"/>` +
    rect(-9, -28, 18, 28, 3, '#6B4A30') +
    tiers
      .map(
        ([y, width, height]) =>
          path(`M0 ${y - height}L${width} ${y}Q0 ${y + 14} ${-width} ${y}Z`, '#2F6350') +
          path(`M0 ${y - height}L${-width} ${y}Q${-width * 0.4} ${y + 9} 0 ${y + 7}Z`, '#4B8566') +
          path(`M0 ${y - height}L${width * 0.42} ${y - height * 0.55}Q${width * 0.2} ${y - height * 0.42} 0 ${y - height * 0.55}Q${-width * 0.2} ${y - height * 0.42} ${-width * 0.42} ${y - height * 0.55}Z`, SNOW), // prettier-ignore
      )
      .join('') +
    baubles
      .slice(0, [0, 0, 5, 8][level])
      .map(([x, y], index) => circle(x, y, 7, index % 2 ? GOLD : RED))
      .join('') + // prettier-ignore
    (level > 1 ? star(0, -176, 15, GOLD) : '') +
    (level > 2 ? glow(0, -176, 26, 26, '#FFE7A3', 0.9) + glow(0, -70, 70, 90, '#FFD27A', 0.35) : '')
  );
}

interface Kind {
  art: (level: number) => string;
  size: readonly [width: number, height: number];
  /** Where the drawing's origin lies. */
  origin: readonly [x: number, y: number];
}

/** By the ornament's id. */
const kinds: readonly Kind[] = [
  { art: lantern, size: [120, 150], origin: [60, 6] },
  { art: bonsai, size: [160, 172], origin: [80, 154] },
  { art: snowman, size: [200, 212], origin: [100, 198] },
  { art: couplets, size: [270, 256], origin: [135, 6] },
  { art: fortune, size: [120, 120], origin: [60, 60] },
  { art: tree, size: [150, 216], origin: [75, 204] },
];

/**
 * The lists of counts in bonsai and tree end at this level. Beyond them the lookup gives undefined
 * and slice returns the whole list, so a higher top level needs new entries there.
 */
export const TOP_LEVEL = 3;

/** What has not been unlocked stands there as a pale idea of it. */
const idea = (art: string): string =>
  `<filter id="pale"><feColorMatrix type="matrix" values="0.2 0.25 0.1 0 0.5 0.2 0.25 0.1 0 0.56 0.2 0.25 0.1 0 0.6 0 0 0 0.72 0"/></filter><g filter="url(#pale)">${art}</g>`;

/**
 * The position in kinds plus one becomes part of the picture's name, so reordering the table would
 * swap pictures between ornaments. Six kinds with levels 0 to 3 give 24 pictures, from sf1_0_png
 * to sf6_3_png.
 */
export function drawOrnaments(): void {
  for (const [index, { art, size, origin }] of kinds.entries())
    for (let level = 0; level <= TOP_LEVEL; level++) {
      // Level 0 has no drawing of its own: it borrows level 1, which then goes through the pale
      // filter.
      const drawn = at(...origin, art(level || 1));
      world.image(`sf${index + 1}_${level}_png`, ...size, level ? drawn : idea(drawn));
    }
}
