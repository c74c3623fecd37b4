/*
 * Builds the new year artwork as strings of SVG markup and passes it on: still pictures go to
 * world.image, moving effects to skeleton and twinkles. drawNewYear is the only export and calls
 * the rest. Later markup paints over earlier markup, so the order in which strings are joined is
 * the order of depth. Several scenes share helpers: night and garland serve both the large
 * background and the small stage picture, and block serves the podium and the stage, so a change
 * to one shows in both. Stalls are drawn around a point on the ground, with negative y going up,
 * and drawNewYear shifts them into their frames.
 */
import {
  C,
  circle,
  coin,
  gem,
  glow,
  gradient,
  icon,
  path,
  rect,
  rhombus,
  star,
} from '../../tools/art/svg.ts';
import { castle, dice, tower, villager } from './iso.ts';
import { words } from './lettering.ts';
import { at, lantern } from './ornaments.ts';
import { skeleton, type Piece } from './skeletons.ts';
import { twinkles } from './spring.ts';
import { world } from './world.ts';

// New year's night: fireworks over the castle, the podium on the square, and stalls around it.

const [WIDTH, HEIGHT] = [960, 1600];
const GOLD = '#F0C461';
const DARK_GOLD = '#C9791B';
const RED = '#C23A3A';
const DARK_RED = '#861F26';

/**
 * The ellipse is centred on the origin, so a stall whose base lies at y 0 stands in the middle of
 * its own shadow. It has to come first in the stall's markup, or it would darken the stall itself.
 */
const shadow = (width: number): string =>
  `<ellipse cx="0" cy="0" rx="${width}" ry="${width * 0.17}" fill="#0B1A21" opacity="0.35"/>`;

function night(): string {
  // Stars and roofs draw from this one generator in turn. Each star takes four values, so changing
  // the number of stars also changes which values shape the roofs and light their windows.
  const random = dice(31);
  const stars = Array.from(
    { length: 90 },
    () =>
    circle(random() * WIDTH, random() * 560, 0.8 + random() * 1.7, '#FFF5E3', `opacity="${0.25 + random() * 0.7}"`), // prettier-ignore
  ).join('');
  // Roofs start 78 apart but are at least 84 wide, so neighbours overlap and leave no gap in the
  // skyline. Their walls end at y 784 or lower, below the 760 where the square begins at the
  // sides, so the plaza painted later hides the lower edges.
  const roofs = Array.from({ length: 13 }, (_, index) => {
    const [x, top, width] = [index * 78 - 20, 610 + random() * 46, 84 + random() * 26];
    const lit = [0.24, 0.56].map(share => (random() < 0.75 ? rect(x + width * share, top + 62, 12, 17, 2, '#FFD27A') : '')); // prettier-ignore
    return (
      path(`M${x - 8} ${top + 46}L${x + width / 2} ${top}L${x + width + 8} ${top + 46}Z`, '#2B3E5E') +
      rect(x, top + 44, width, 130, 0, '#1F3049') +
      lit.join('')
    );
  }).join('');
  // The castle of every day, in the colours of the night.
  const far = at(480, 590, castle(-2, -2), 1.05) + at(250, 680, tower(-0.5, -0.5, 1, 130, 'teal', 60), 0.9) + at(712, 680, tower(-0.5, -0.5, 1, 130, 'teal', 60), 0.9); // prettier-ignore
  return (
    gradient(
      [
        [0, '#0E1838'],
        [0.28, '#2A2F63'],
        [0.42, '#6B4A7E'],
        [0.48, '#C9736B'],
      ],
      paint => rect(0, 0, WIDTH, HEIGHT, 0, paint),
    ) +
    stars +
    glow(480, 560, 460, 210, '#F09B62', 0.45) +
    `<filter id="night"><feColorMatrix type="matrix" values="0.42 0.06 0.06 0 0.03 0.08 0.4 0.08 0 0.05 0.12 0.14 0.52 0 0.14 0 0 0 1 0"/></filter><g filter="url(#night)">${far}</g>` + // prettier-ignore
    roofs
  );
}

/** Who has come to see them. */
const crowd = [
  [330, 935, '#3D8793', '#3A2D3A'],
  [372, 962, '#C4622D', '#2F3B55'],
  [596, 940, '#7E55BE', '#8A4A26'],
  [640, 968, '#3F8F57', '#3A2D3A'],
  [438, 1130, '#5FA6AF', '#5E3517'],
  [512, 1196, '#3679BD', '#2F3B55'],
  [446, 1384, '#CF6A20', '#3A2D3A'],
  [534, 1436, '#F0C461', '#8A4A26'],
] as const;

/**
 * The crowd is painted last, in list order. In each neighbouring pair the figure with the larger y
 * comes second, so the nearer one covers the farther one where they overlap.
 */
function plaza(): string {
  // Tiles in a row touch at their side corners. Rows lie 52 apart, the full height of a tile, and
  // odd rows shift by half a tile, so zigzag bands of the ground gradient stay visible between
  // them.
  const tiles = Array.from({ length: 17 }, (_, row) =>
    Array.from({ length: 13 }, (_column, column) => {
      const [x, y] = [column * 88 - 40 + (row % 2) * 44, 770 + row * 52];
      // One tile in four gets the darker colour, where the sum divides by 4. In row 0 those are
      // columns 0, 4, 8 and 12, in row 1 columns 1, 5 and 9, so the dark tiles run diagonally.
      return path(`M${x} ${y - 26}L${x + 44} ${y}L${x} ${y + 26}L${x - 44} ${y}Z`, (row + column * 3) % 4 ? '#7A6880' : '#6E5E7A'); // prettier-ignore
    }).join(''),
  ).join('');
  // The ground outline is written twice, once as the painted shape and once as the clip for the
  // tiles. Change both together, or tiles will spill over the horizon or stop short of it.
  return (
    gradient(
      [
        [0, '#8F7486'],
        [1, '#4A3F66'],
      ],
      paint => path(`M0 760Q480 720 960 760V${HEIGHT}H0Z`, paint),
    ) +
    `<clipPath id="square">${path(`M0 760Q480 720 960 760V${HEIGHT}H0Z`, '#fff')}</clipPath><g clip-path="url(#square)" opacity="0.7">${tiles}</g>` +
    // The carpet that leads to the podium.
    path('M404 850H556L640 1600H320Z', GOLD) +
    path('M410 850H550L628 1600H332Z', DARK_RED) +
    path('M420 850H540L612 1600H348Z', RED) +
    glow(480, 900, 430, 220, '#FFD27A', 0.55) +
    crowd.map(([x, y, coat, hair]) => at(x, y, villager(0, 0, coat, hair), 1.7)).join('')
  );
}

/** Lanterns on a line between two points. */
function garland(x0: number, x1: number, y: number, sag: number, count: number): string {
  // Gives the exact height of the cord drawn below. A quadratic curve whose control point hangs 2
  // × sag below its ends dips by sag in the middle, so the lamps stay on the cord only while both
  // formulas agree.
  const hang = (share: number) => y + sag * 4 * share * (1 - share);
  const lamps = Array.from({ length: count }, (_, index) => {
    // Half a step of margin keeps lamps off the ends. With 8 lamps between 150 and 810 the first
    // share is 0.0625, which puts it at x 191.25 and about 8 below the ends for a sag of 34.
    const share = (index + 0.5) / count;
    return at(x0 + (x1 - x0) * share, hang(share), lantern(1 + (index % 2)), 0.5);
  }).join('');
  return (
    path(
      `M${x0} ${y}Q${(x0 + x1) / 2} ${y + sag * 2} ${x1} ${y}`,
      'none',
      'stroke="#2B1E2E" stroke-width="4"',
    ) + lamps
  );
}

/**
 * Medal colours by rank, first place first. block reads index rank - 1 and its non-null assertion
 * checks nothing at run time, so ranks must stay within 1 to 3.
 */
const metals = ['#FFC94F', '#D6E2E8', '#E9A06A'];

/** A block of the podium; its upper face lies at the top. */
function block(x: number, y: number, width: number, height: number, rank: number): string {
  // Vertical radius of the upper ellipse, whose centre is y. The curves below use a control point
  // of twice this value, so they sag by the same 26 and the block looks round. The front therefore
  // reaches y + height + 26: the winner's block on the podium ends at 188 + 168 + 26 = 382, within
  // the 400 of its picture.
  const edge = 26;
  return (
    path(
      `M${x} ${y}V${y + height}Q${x + width / 2} ${y + height + edge * 2} ${x + width} ${y + height}V${y}Z`,
      DARK_RED,
    ) + // prettier-ignore
    path(
      `M${x} ${y}V${y + height}Q${x + width * 0.3} ${y + height + edge * 1.1} ${x + width * 0.56} ${y + height + edge}V${y}Z`,
      RED,
    ) + // prettier-ignore
    path(
      `M${x} ${y + 12}Q${x + width / 2} ${y + 12 + edge * 2} ${x + width} ${y + 12}V${y + 26}Q${x + width / 2} ${y + 26 + edge * 2} ${x} ${y + 26}Z`,
      GOLD,
    ) + // prettier-ignore
    `<ellipse cx="${x + width / 2}" cy="${y}" rx="${width / 2}" ry="${edge}" fill="${DARK_GOLD}"/>` +
    `<ellipse cx="${x + width / 2}" cy="${y - 3}" rx="${width / 2 - 3}" ry="${edge - 3}" fill="#FFE7A3"/>` +
    `<ellipse cx="${x + width / 2}" cy="${y - 3}" rx="${width / 2 - 20}" ry="${edge - 10}" fill="${GOLD}"/>` +
    circle(x + width / 2, y + 52, 19, DARK_RED) +
    circle(x + width / 2, y + 51, 16, metals[rank - 1]!) +
    words(String(rank), x + width / 2, y + 51, { size: 22, fill: C.amberText, width: 0 })
  );
}

/** 600 × 400. */
const podium = (): string =>
  `<ellipse cx="300" cy="368" rx="296" ry="30" fill="#0B1A21" opacity="0.35"/>` +
  block(16, 232, 192, 112, 2) +
  block(392, 248, 192, 98, 3) +
  block(200, 188, 200, 168, 1);

/** The teller of fortunes: a crystal on a table under a tent. */
const teller = (): string =>
  shadow(108) +
  path('M-104 -6L-84 -132L0 -196L84 -132L104 -6Z', '#573F88') +
  path('M0 -196L84 -132L104 -6H34Q60 -120 0 -196Z', '#3F2C6B') +
  path('M-44 -4Q-46 -116 0 -138Q46 -116 44 -4Z', '#1B1230') +
  glow(0, -62, 60, 60, '#C2A3F0', 0.9) +
  path('M-52 -28H52L60 2H-60Z', DARK_RED) +
  path('M-52 -28H52L54 -18Q0 -6 -54 -18Z', GOLD) +
  path('M-18 -32H18L24 -24H-24Z', DARK_GOLD) +
  circle(0, -58, 28, '#9B84C8') +
  circle(-3, -61, 24, '#DCC9FA') +
  star(0, -58, 12, '#fff') +
  path(
    'M-94 -130Q0 -180 94 -130L90 -112Q68 -96 50 -116Q26 -100 0 -120Q-26 -100 -50 -116Q-68 -96 -90 -112Z',
    GOLD,
  ) +
  at(0, -198, star(0, 0, 17, GOLD)) +
  [-64, 64].map(x => icon('moon', x - 13, -98, 26, GOLD)).join('');

/**
 * The shape runs from 74 above its origin to 32 below it, before scaling.
 */
const egg = (x: number, y: number, scale: number): string =>
  at(
    x,
    y,
    path(
      'M0 -74C30 -74 44 -32 44 -8C44 18 24 32 0 32C-24 32 -44 18 -44 -8C-44 -32 -30 -74 0 -74Z',
      DARK_GOLD,
    ) +
      path(
        'M-4 -72C20 -70 34 -32 34 -10C34 12 18 26 -6 28C-28 26 -42 14 -42 -8C-42 -32 -28 -74 -4 -72Z',
        '#FFC94F',
      ) + // prettier-ignore
      `<ellipse cx="-16" cy="-36" rx="9" ry="17" fill="#FFF3CF" opacity="0.85"/>` +
      star(6, -8, 15, '#FFF3CF'),
    scale,
  );

/**
 * The gold rim is painted after the eggs to hide their lower ends. The middle egg ends at -94 + 32
 * × 1.12, about -58, and the rim covers -64 to -46.
 */
const eggs = (): string =>
  shadow(110) +
  path('M-104 -54H104L92 0Q0 16 -92 0Z', DARK_RED) +
  path('M-104 -54H20L14 8Q-40 8 -92 0Z', RED) +
  egg(-58, -86, 0.9) +
  egg(58, -86, 0.9) +
  egg(0, -94, 1.12) +
  rect(-112, -64, 224, 18, 9, GOLD) +
  `<g transform="translate(78 -150) rotate(28)">${rect(-6, 0, 12, 92, 4, '#A66B34')}${rect(-34, -26, 68, 36, 8, '#B9C6CC')}${rect(-34, -26, 68, 12, 6, '#E9F0F2')}</g>`;

/**
 * y is the bottom of the box, which grows upwards, and the lid adds another 6 on top. The colour
 * pair is typed as a plain string array, so a caller must supply both the light and the dark one.
 */
const parcel = (
  x: number,
  y: number,
  width: number,
  height: number,
  [light, dark]: readonly string[],
): string =>
  rect(x, y - height, width, height, 6, dark!) +
  rect(x, y - height, width * 0.56, height, 6, light!) +
  rect(x + width / 2 - 8, y - height, 16, height, 0, GOLD) +
  rect(x - 5, y - height - 6, width + 10, 22, 6, light!) +
  rect(x + width / 2 - 8, y - height - 6, 16, 22, 0, '#FFE7A3') +
  path(`M${x + width / 2} ${y - height - 4}q-30 -30 -38 -10q-2 14 38 10q40 4 38 -10q-8 -20 -38 10Z`, GOLD);

/**
 * The third parcel rests on the first, whose lid tops out at -76 - 6 = -82. Its base at -80 sinks
 * in by 2, so no gap shows, and it comes after both others to stand in front of them.
 */
const gifts = (): string =>
  shadow(110) +
  parcel(-96, 0, 92, 76, ['#3D8793', '#286370']) +
  parcel(6, 0, 96, 92, [RED, DARK_RED]) +
  parcel(-54, -80, 84, 62, ['#7B62AE', '#573F88']) +
  at(86, -106, gem(0, 0, 18)) +
  at(-84, -102, coin(0, 0, 18));

/**
 * The awning stripes are 42 wide at the bottom and 34 at the top, so they join without gaps while
 * narrowing upwards. For index -1 the remainder is -1, which still counts as true, so the colours
 * alternate properly across zero.
 */
const exchange = (): string =>
  shadow(110) +
  rect(-92, -158, 11, 158, 2, '#7A4A2A') +
  rect(81, -158, 11, 158, 2, '#5E3517') +
  rect(-84, -150, 168, 96, 0, '#1B1230', 'opacity="0.55"') +
  at(-48, -146, lantern(2), 0.5) +
  at(48, -146, lantern(2), 0.5) +
  star(0, -96, 22, GOLD) +
  rect(-98, -58, 196, 60, 6, '#A66B34') +
  rect(-98, -58, 196, 14, 6, '#C98B4B') +
  path('M30 -44H98V2H30Z', '#452207', 'opacity="0.22"') +
  icon('cycle', -20, -42, 40, '#FFF1CF') +
  [-2, -1, 0, 1, 2]
    .map(index =>
      path(
        `M${index * 42 - 21} -150L${index * 34 - 17} -204H${index * 34 + 17}L${index * 42 + 21} -150Q${index * 42} -128 ${index * 42 - 21} -150Z`,
        index % 2 ? '#FFF1CF' : '#3D8793',
      ),
    ) // prettier-ignore
    .join('');

/** Nobody has come this far yet. */
const nobody = (): string =>
  `<g opacity="0.6">${path('M18 124Q18 62 48 62Q78 62 78 124Z', C.ink700)}${circle(48, 40, 25, C.ink700)}</g>` +
  words('?', 48, 42, { size: 36, fill: C.amberLight, width: 0 });

/**
 * Cuts a 632 × 392 window out of the full night picture. The shift of -164 is (632 - 960) / 2,
 * which brings the castle at 480 to the centre, 316. The clip also trims the garland's ends, which
 * lie 20 outside on each side, and the blocks, which run past the lower edge.
 */
const stage = (): string =>
  `<clipPath id="stage">${rect(0, 0, 632, 392, 20, '#fff')}</clipPath><g clip-path="url(#stage)">` +
  at(-164, -330, night()) +
  rect(0, 0, 632, 392, 0, '#0E1838', 'opacity="0.35"') +
  garland(-20, 652, 12, 34, 9) +
  path('M0 330Q316 290 632 330V392H0Z', '#443D63') +
  block(12, 246, 200, 160, 2) +
  block(420, 246, 200, 160, 3) +
  block(214, 210, 204, 200, 1) +
  '</g>';

/**
 * Bounds in the order left, top, right, bottom, centred on the piece's origin.
 */
const square = (reach: number) => [-reach, -reach, reach, reach] as const;

/** Rockets burst over the city, one after the other. */
function drawFireworks(): void {
  const name = 'common_activity_yuandanjie_01';
  const bursts = [
    [-210, -420, '#F5978D', 130],
    [190, -470, '#FFD27A', 160],
    [-40, -360, '#9FE3EE', 120],
    [260, -330, '#C2A3F0', 110],
    [-280, -270, '#FFE7A3', 100],
  ] as const;
  // Twenty rays at 18 degrees fill the circle, long and short in turn. The farthest spark reaches
  // 0.98 × reach plus its radius of 4.5, about 161 for a reach of 160, so the margin of 8 in the
  // bounds keeps it inside.
  const pieces = bursts.map(([x, y, color, reach], index): Piece => ({
    name: `burst${index}`,
    x,
    y,
    bounds: square(reach + 8),
    svg:
      glow(0, 0, reach * 0.7, reach * 0.7, color, 0.5) +
      Array.from(
        { length: 20 },
        (_, ray) =>
        `<g transform="rotate(${ray * 18})">${path(`M-2 -${reach * 0.3}L0 -${reach * (ray % 2 ? 0.78 : 0.96)}L2 -${reach * 0.3}Z`, color)}${circle(0, -reach * (ray % 2 ? 0.8 : 0.98), ray % 2 ? 3 : 4.5, '#FFF5E3')}</g>`, // prettier-ignore
      ).join(''),
  }));
  skeleton(name, pieces, {
    [name]: {
      seconds: 6,
      pieces: Object.fromEntries(
        pieces.map(({ name: burst }, index) => {
          // Bursts start 0.18 apart and last 0.2, so each begins while the one before is fading.
          // The fifth runs from 0.74 to 0.94. A sixth at this spacing would end at 1.12, past the
          // closing key at 1.
          const from = 0.02 + index * 0.18;
          return [
            burst,
            {
              scale: [[0, 0.05], [from, 0.05], [from + 0.1, 1], [from + 0.2, 1.12], [1, 1.12]], // prettier-ignore
              alpha: [[0, 0], [from, 0], [from + 0.02, 1], [from + 0.1, 1], [from + 0.2, 0], [1, 0]], // prettier-ignore
            },
          ];
        }),
      ),
    },
  });
}

/** A light from above for each place of the podium; the feet are its origin. */
function drawSpotlights(): void {
  // The brightness starts and ends at 0.55, so a repeat of the animation shows no jump.
  for (const [name, color] of [
    ['common_activity_yuandanjie_06', '#FFE7A3'],
    ['common_activity_yuandanjie_07', '#CFE6EA'],
    ['common_activity_yuandanjie_08', '#F7B068'],
  ] as const)
    skeleton(
      name,
      [
        {
          name: 'beam',
          bounds: [-80, -200, 80, 20],
          svg:
            gradient(
              [
                [0, color, 0],
                [1, color, 0.75],
              ],
              paint => path('M-26 -200H26L74 0Q0 22 -74 0Z', paint),
            ) + `<ellipse cx="0" cy="0" rx="70" ry="17" fill="${color}" opacity="0.55"/>`,
        },
      ],
      { [name]: { seconds: 2.8, pieces: { beam: { alpha: [[0, 0.55], [0.5, 1], [1, 0.55]] } } } }, // prettier-ignore
    );
}

function drawWorship(): void {
  const name = 'common_mbcg';
  const hearts = Array.from({ length: 9 }, (_, index): Piece => ({
    name: `heart${index}`,
    bounds: square(24),
    svg: icon(index % 2 ? 'hearts' : 'flower-twirl', -20, -20, 40, index % 2 ? '#F5978D' : GOLD),
  }));
  // Pieces are listed from back to front, so the sign stays readable over the hearts and the
  // light. The animation finds pieces by name, so its keys must match the names given here.
  skeleton(
    name,
    [
      { name: 'light', bounds: square(200), svg: glow(0, 0, 196, 196, '#FFD27A', 0.9), glow: true },
      ...hearts,
      { name: 'sign', bounds: [-190, -50, 190, 50], svg: words('膜拜成功', 0, 0, { size: 64, fill: '#FFF3CF', stroke: '#3B1E08', width: 14 }) }, // prettier-ignore
    ],
    {
      [name]: {
        seconds: 1.5,
        pieces: {
          light: { alpha: [[0, 0], [0.2, 1], [1, 0]] }, // prettier-ignore
          sign: { scale: [[0, 0.3], [0.2, 1.12], [0.3, 1], [1, 1]], alpha: [[0, 0], [0.15, 1], [0.85, 1], [1, 0]] }, // prettier-ignore
          ...Object.fromEntries(
            hearts.map(({ name: heart }, index) => {
              // Centres the nine pieces on index 4, so a different count needs a different middle.
              // Index 0 gets -192 and spreads from (-76.8, 60) to (-192, -180), while index 4
              // rises straight up to -220.
              const x = (index - 4) * 48;
              return [heart, { move: [[0, x * 0.4, 60], [1, x, -180 - (index % 3) * 40]], alpha: [[0, 0], [0.2, 1], [0.7, 1], [1, 0]] }]; // prettier-ignore
            }),
          ),
        },
      },
    },
  );
}

export function drawNewYear(): void {
  // The poles stand at the same x values as the ends of the garland below, 150 and 810, so move
  // both together.
  const poles = [150, 810]
    .map(x => rect(x - 7, 440, 14, 420, 4, '#2B1E2E') + rhombus(x, 432, 40, GOLD))
    .join('');
  world.image('xnhd_img_bg_png', WIDTH, HEIGHT, night() + plaza() + poles + garland(150, 810, 446, 34, 8), 1);
  // The four stalls are drawn around their base, so each is moved to the middle of its 240 width
  // and down to its ground line. The podium and the unknown figure already use coordinates from
  // the top left corner.
  for (const [name, width, height, art] of [
    ['lingjiangtai', 600, 400, podium()],
    ['yunshi', 240, 236, at(120, 216, teller())],
    ['zadan', 240, 206, at(120, 184, eggs())],
    ['libao', 240, 206, at(120, 184, gifts())],
    ['duihuan', 240, 236, at(120, 212, exchange())],
    ['xuwei', 96, 128, nobody()],
  ] as const)
    world.image(`xnhd_img_${name}_png`, width, height, art);
  world.image('xnhd_img_wutai_png', 632, 392, stage());
  drawFireworks();
  drawSpotlights();
  drawWorship();
  // Fills the names ending in 02 to 05, between the fireworks at 01 and the spotlights at 06 to
  // 08. A fifth colour here would take the name of the first spotlight.
  for (const [index, color] of ['#F5978D', '#C2A3F0', '#FFD27A', '#9FE3EE'].entries())
    twinkles(`common_activity_yuandanjie_0${index + 2}`, 130, color, 40 + index);
}
