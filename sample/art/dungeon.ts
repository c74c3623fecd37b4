/*
 * Draws the pictures of the ruins: round signs, wide scenes, an old map, the gatehouse, and a
 * table with a book that opens. The drawing functions return SVG strings, and drawDungeon
 * registers them with world.image, or with skeleton where something has animations. The keys of
 * signs and scenes become part of the registered names, so renaming a key renames its picture.
 * What is strewn about comes from a dice with a fixed number; draws are taken in the order in
 * which the drawing is put together, so adding or moving one shifts those that follow.
 */
import { C, circle, glow, gradient, icon, path, rect, reliefIcon, stroke } from '../../tools/art/svg.ts';
import { dice, pine } from './iso.ts';
import { skeleton, type Animation } from './skeletons.ts';
import { world } from './world.ts';

/** Signs on the map of the ruins, and their colours. */
const signs = {
  buming: ['uncertainty', '#6A5A8C'],
  shangren: ['shop', '#B07A2A'],
  baoxiang: ['open-treasure-chest', '#A8622A'],
  yingdi: ['campfire', '#3E7A4C'],
  diren: ['crossed-swords', '#4C6A78'],
  jingying: ['visored-helm', '#7A3E8C'],
  toumu: ['crowned-skull', '#A33226'],
} as const;

/** Pictures of what happens by the way. */
export const scenes = {
  shzyj_img_yingdi: ['campfire', '#22384A', '#F2A65A'],
  shzyj_img_quanshui: ['well', '#204A55', '#8FD8DC'],
  shzyj_img_shixiang: ['stone-bust', '#33384C', '#B8C0E4'],
  shzyj_img_qiaoduan: ['stone-bridge', '#3C3F2E', '#D9CE8E'],
  shzyj_img_lvren: ['bandaged', '#3B2E33', '#E0A98C'],
  shzyj_img_lupai: ['direction-sign', '#2C3A44', '#B9CFA6'],
} as const;

/**
 * Circles of 43 and 39 around the same middle leave a pale rim of 4, and the shadow lies 4 lower
 * yet still ends at 94 of 96. The icon is centred, as 20 + 56 + 20 makes 96.
 */
const sign = (name: string, color: string) =>
  circle(48, 52, 42, '#000', 'opacity="0.2"') +
  circle(48, 48, 43, C.card) +
  circle(48, 48, 39, color) +
  circle(48, 48, 39, 'none', 'stroke="#fff" stroke-opacity="0.3" stroke-width="2"') +
  icon(name, 20, 20, 56, C.card);

/**
 * The first colour serves as upper sky, hills and relief, the second as the light at the horizon,
 * so two colours set the whole mood. The far hill goes under the picture and the near one over it.
 * The seed changes nothing but the stars.
 */
function scene([name, sky, light]: readonly [string, string, string], seed: number): string {
  const roll = dice(seed);
  const stars = Array.from({ length: 30 }, () =>
    circle(roll() * 576, roll() * 150, 1 + roll() * 2, '#FFF6DC', 'opacity="0.6"'),
  );
  return (
    `<clipPath id="scene">${rect(0, 0, 576, 260, 18, '#fff')}</clipPath><g clip-path="url(#scene)">` +
    gradient(
      [
        [0, sky],
        [1, light],
      ],
      paint => rect(0, 0, 576, 260, 0, paint),
    ) +
    stars.join('') +
    glow(288, 140, 190, 110, '#FFF1CF', 0.8) +
    path('M0 206Q130 160 280 196T576 180V260H0Z', sky, 'opacity="0.55"') +
    reliefIcon(name, 228, 76, 120, sky) +
    path('M0 230Q160 204 320 228T576 218V260H0Z', sky, 'opacity="0.95"') +
    '</g>'
  );
}

const SEPIA = '#8A6A42';

/** Lines of equal height around a hilltop. */
const contours = (x: number, y: number, size: number) =>
  [1, 0.68, 0.36]
    .map(
      part =>
        `<ellipse cx="${x}" cy="${y}" rx="${size * part}" ry="${size * part * 0.62}" fill="none" stroke="${SEPIA}" stroke-width="2" opacity="0.2"/>`,
    )
    .join('');

/** What is left of a hall. */
const columns = (x: number, y: number) =>
  `<g transform="translate(${x} ${y})" fill="${SEPIA}" opacity="0.22">` +
  [
    [0, 46],
    [26, 62],
    [52, 34],
  ]
    .map(([at, height]) => `<path d="M${at} 0V-${height}h14V0zM${at! - 4} 0h22v6h-22z"/>`)
    .join('') +
  '</g>';

/**
 * Here the size is a factor, about 0.7 to 1.2, whereas contours takes a radius in units.
 */
const peak = (x: number, y: number, size: number) =>
  `<g transform="translate(${x} ${y}) scale(${size})" fill="none" stroke="${SEPIA}" stroke-width="4" stroke-linejoin="round" opacity="0.26">` +
  '<path d="M-44 0L-6 -58L12 -32L24 -46L56 0"/><path d="M-6 -58L-12 -34L2 -24L-4 0" stroke-width="2.5"/></g>';

/** An old map of no place in particular; it goes on below itself. */
function parchment(): string {
  const roll = dice(41);
  // At least 90 from the top, so that the largest hill, 110 × 0.62 or about 68 high, and the
  // largest peak, 58 × 1.2 or about 70, stay below the upper edge. The fixed pair type is what
  // allows it to be spread into x and y.
  const place = () => [50 + roll() * 600, 90 + roll() * 590] as const;
  const some = (count: number, draw: () => string) => Array.from({ length: count }, draw).join('');
  return (
    rect(0, 0, 720, 720, 0, '#E9D9B6') +
    some(6, () => contours(...place(), 60 + roll() * 50)) +
    some(5, () => peak(...place(), 0.7 + roll() * 0.5)) +
    some(3, () => columns(...place())) +
    some(12, () => `<g opacity="0.2">${pine(...place(), 0.4)}</g>`)
  );
}

/** A ruined gatehouse under the moon; its keeper stands in the light of the arch. */
function gate(): string {
  // The stars draw from this first and the stones after them, one draw for each stone shown.
  // Changing the wall therefore alters the tint of the towers' stones but leaves the sky as it is.
  const roll = dice(17);
  // Stones of a wall, row by row, each row half a stone further.
  const stones = (left: number, right: number, top: number) =>
    Array.from({ length: Math.floor((1230 - top) / 34) }, (_, row) =>
      Array.from({ length: Math.ceil((right - left) / 64) + 1 }, (__, column) => {
        // Odd rows begin 32 further left and are cut at the edge: with the left at 250, the first
        // stone of row 1 would start at 218 and is shown from 250 to 278. The extra column fills
        // the end that this shift would leave bare.
        const from = Math.max(left, left + column * 64 - (row % 2) * 32);
        const to = Math.min(right, left + column * 64 - (row % 2) * 32 + 60);
        // Drops slivers and also stones that lie wholly past the right edge, whose width would be
        // negative. Exactly 12 is still drawn.
        return to - from < 12
          ? ''
          : rect(
              from,
              top + row * 34,
              to - from,
              30,
              5,
              '#fff',
              `opacity="${(0.02 + roll() * 0.06).toFixed(3)}"`,
            );
      }).join(''),
    ).join('');
  // The battlements rise 34 above top, and the steps add up to a width of 150. Call it after the
  // wall: the towers cover its ends, from 250 to 280 on the left and 680 to 710 on the right.
  const tower = (x: number, top: number) =>
    path(`M${x} 1240V${top}h28v-34h32v34h30v-34h32v34h28V1240Z`, '#456470') +
    path(`M${x + 104} 1240V${top}h18v-34h0v34h28V1240Z`, '#35505C') +
    stones(x, x + 150, top + 16) +
    rect(x - 10, top + 40, 170, 18, 6, '#5B7C87') +
    rect(x + 58, top + 110, 34, 76, 17, C.ink950) +
    rect(x + 64, top + 118, 22, 64, 11, '#FFC46B', 'opacity="0.85"') +
    glow(x + 75, top + 150, 70, 90, '#FFC46B', 0.45);
  // Hangs at a fixed height; just x varies. The two calls use 236 and 724, both 244 from the
  // middle of the arch at 480.
  const torch = (x: number) =>
    rect(x - 5, 800, 10, 60, 4, '#6B4A30') +
    glow(x, 780, 120, 130, '#FFB055', 0.6) +
    path(`M${x} 740q24 30 14 52q-14 18 -28 0q-10 -22 14 -52Z`, '#F5A33D') +
    path(`M${x} 764q12 16 7 28q-7 9 -14 0q-5 -12 7 -28Z`, '#FFF0B8');
  const moss = (x: number, y: number, long: number) =>
    stroke(`M${x} ${y}q-8 ${long / 2} 4 ${long}M${x + 22} ${y}q10 ${long / 3} 0 ${long * 0.7}`, '#5E9468', 9);
  // Order makes the depth: sky, mountains, wall, towers, moss, arch. The opening is filled dark
  // before the light is laid into it, and the ground comes last to cover the feet of the walls at
  // 1240.
  return (
    gradient(
      [
        [0, '#101D33'],
        [0.5, '#2A4A66'],
        [1, '#4A7F80'],
      ],
      paint => rect(0, 0, 960, 1400, 0, paint),
    ) +
    Array.from({ length: 70 }, () =>
      circle(roll() * 960, roll() * 480, 1 + roll() * 2, '#FFF6DC', 'opacity="0.7"'),
    ).join('') +
    glow(640, 330, 260, 260, '#FFF1CF', 0.5) +
    circle(640, 330, 74, '#FFF1CF') +
    circle(616, 312, 12, '#E9D7AE') +
    circle(662, 350, 17, '#E9D7AE') +
    path('M0 640L120 540L260 620L420 500L560 600L720 520L960 640V1400H0Z', '#1F3D50') +
    path('M0 760L180 690L360 770L620 680L960 770V1400H0Z', '#183242') +
    // The wall has crumbled on the right.
    path(
      'M250 1240V600H290V566H330V600H374V566H414V600H458V566H500V600H540L560 630L610 622L640 668L710 660V1240Z',
      '#3D5A66',
    ) +
    stones(250, 710, 676) +
    tower(130, 520) +
    tower(680, 590) +
    moss(300, 606, 90) +
    moss(446, 606, 60) +
    moss(650, 676, 110) +
    moss(176, 580, 80) +
    path('M256 1240V770a224 224 0 0 1 448 0V1240H660V770a180 180 0 0 0 -360 0V1240Z', '#6A8B95') +
    Array.from({ length: 9 }, (_, index) => {
      // Joints between the stones of the arch. The half step keeps them even on both sides: the
      // fifth points straight up, from 588 to 548, within the ring between the radii 180 and 224.
      const angle = Math.PI * (1 + (index + 0.5) / 9);
      const [x, y] = [Math.cos(angle), Math.sin(angle)];
      return stroke(`M${480 + 182 * x} ${770 + 182 * y}L${480 + 222 * x} ${770 + 222 * y}`, '#4A6874', 4);
    }).join('') +
    path('M300 1240V770a180 180 0 0 1 360 0V1240Z', C.ink950) +
    glow(480, 900, 220, 330, '#8FE3E0', 0.75) +
    path('M320 1240V774a160 160 0 0 1 320 0V1240Z', '#8FE3E0', 'opacity="0.25"') +
    torch(236) +
    torch(724) +
    path('M0 1200Q240 1150 480 1200T960 1190V1400H0Z', '#12262F') +
    path('M96 1196l34 -30l40 12l16 26ZM780 1192l22 -34l46 6l24 32ZM850 1200l20 -18l30 8l8 16Z', '#35505C')
  );
}

/** Stands still. */
const still: Animation = { seconds: 1, pieces: {} };

function drawTable(): void {
  const leg = (x: number) => rect(x, 0, 22, 74, 5, '#4E3220');
  const svg =
    `<ellipse cx="0" cy="74" rx="170" ry="16" fill="${C.ink950}" opacity="0.4"/>` +
    leg(-138) +
    leg(116) +
    path('M-150 -56H150L176 -6H-176Z', '#8A5A34') +
    path('M-150 -56H150L154 -48H-154Z', '#A87445') +
    rect(-176, -6, 352, 18, 5, '#6B4327');
  skeleton('zhujiemian_lt_03', [{ name: 'table', bounds: [-180, -60, 180, 92], svg }], { daiji: still });
}

/** Lies on the table, then rises and shows a page. */
function drawBook(): void {
  const page =
    rect(-104, -68, 208, 136, 8, '#5A2F24') +
    rect(-98, -62, 196, 124, 4, '#D9C08F') +
    rect(-96, -62, 192, 120, 4, '#FBF1DA') +
    [-70, -35, 0, 35, 70].map(x => rect(x - 3, -72, 6, 18, 3, C.amberEdge)).join('');
  const cover =
    path('M-44 -13H36L50 13H-50Z', '#7A3B2C') +
    path('M-50 13H50V20H-50Z', '#F0DFB9') +
    path('M-50 20H50V24H-50Z', '#5A2F24') +
    path('M-5 -6H5L8 6H-8Z', C.amberLight);
  // Holds the first value until 0.4 and the last from 0.7. Cover and page use it in opposite
  // directions, so one goes exactly while the other comes.
  const fade = (from: number, to: number): Animation['pieces'][string] => ({
    alpha: [
      [0, from],
      [0.4, from],
      [0.7, to],
      [1, to],
    ],
  });
  // At rest a single key holds the page at alpha 0, leaving the cover to be seen. On opening, the
  // page starts small and 70 low, near the cover at 84, and grows while it rises to 0.
  skeleton(
    'zhujiemian_lt_02',
    [
      { name: 'cover', y: 84, bounds: [-52, -15, 52, 26], svg: cover },
      { name: 'page', bounds: [-108, -74, 108, 70], svg: page },
    ],
    {
      daiji: { seconds: 1, pieces: { page: { alpha: [[0, 0]] } } },
      dakai: {
        seconds: 0.9,
        pieces: {
          cover: fade(1, 0),
          page: {
            ...fade(0, 1),
            move: [
              [0, 0, 70],
              [0.4, 0, 60],
              [1, 0, 0],
            ],
            scale: [
              [0, 0.3],
              [0.4, 0.4],
              [1, 1],
            ],
          },
        },
      },
    },
    3.5,
  );
}

export function drawDungeon(): void {
  drawTable();
  drawBook();
  for (const [name, [picture, color]] of Object.entries(signs))
    world.image(`shzyj_icon_${name}_png`, 96, 96, sign(picture, color));
  // The place in the list sets the seed, from 3 upwards, so putting a scene in the middle changes
  // the stars of those after it.
  Object.entries(scenes).forEach(([name, art], index) =>
    world.image(`${name}_png`, 576, 260, scene(art, index + 3)),
  );
  for (const [kind, color] of [
    [1, C.amberEdge],
    [2, '#8A7350'],
  ] as const)
    world.image(`shzyj_img_luxian${kind}_png`, 20, 20, circle(10, 10, kind === 1 ? 7 : 5, color));
  // An empty loop of the belt.
  world.image(
    'shzyj_icon_yaoshui0_png',
    80,
    80,
    rect(1, 1, 78, 78, 14, C.well, `stroke="${C.line}" stroke-width="2"`) +
      `<g opacity="0.5">${icon('round-potion', 18, 18, 44, C.line)}</g>`,
  );
  world.image(
    'shzyj_jinbi_png',
    40,
    40,
    circle(20, 20, 19, C.amberEdge) + circle(20, 20, 15, C.amberLight) + icon('gate', 9, 9, 22, C.amberEdge),
  );
  // Lies over the whole cell of a hero.
  const tick =
    '<path d="M64 76l8 8l16-18" fill="none" stroke="#fff" stroke-width="6" stroke-linecap="round" stroke-linejoin="round"/>';
  // Drawn into the lower right corner of an otherwise empty square, so that the rest of the cell
  // shows through.
  world.image('common_img_gouxuan_png', 100, 100, circle(76, 75, 21, '#2F8A4E') + tick);
  world.image('shzyj_img_zhiditu_png', 720, 720, parchment(), 1);
  // Tall phones see more of the sky.
  const sky = rect(0, 0, 960, 201, 0, '#0D1B26');
  // The gate is 1400 high and moved down by 200 to fill 1600. The strip of sky is 201 high, and
  // this overlap of 1 keeps a gap from showing at the seam.
  world.image('shzyj_bg_damen_png', 960, 1600, `${sky}<g transform="translate(0 200)">${gate()}</g>`, 1);
}
