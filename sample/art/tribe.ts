/*
 * Paints the steppe with its river, way, bridge, trees and rocks, then four camps in different
 * colours and an icon of a crate and a sack. The ground is laid tile by tile, and what stands on
 * it goes through `crowd` together. `plots` and `riverAt` are the shared map: the tiles ask them
 * for their colour, and the trees of the middle stretch ask them where they may grow.
 */
import { C, circle, glow, icon, path, rect, stroke } from '../../tools/art/svg.ts';
import { at, crowd, grove, raise } from './city.ts';
import { dice, polygon, villager } from './iso.ts';
import { world } from './world.ts';

// The steppe on which guilds plunder each other: a river between four camps.

const [WIDTH, HEIGHT] = [960, 1600];

/** Where the camps stand, as the screen places them. */
const plots = [
  [306, 584],
  [654, 650],
  [306, 918],
  [654, 984],
] as const;

/** The river comes from the upper right and leaves at the lower left. */
const riverAt = (x: number) => 790 - (x - 480) * 0.17 + 26 * Math.sin(x / 90);

/**
 * Heights count double because the ground is seen at a slant, tiles being 88 wide and 44 high. A
 * limit of 190 thus marks an oval reaching 190 sideways but 95 up or down.
 */
const distance = (x: number, y: number, [px, py]: readonly [number, number]) =>
  Math.hypot(px - x, (py - y) * 2);

function steppe(): string {
  const random = dice(29);
  let art = rect(0, 0, WIDTH, HEIGHT, 0, '#C9B06E');
  // Rows lie 22 apart but tiles are 44 high, so they interlock. The rows above 0 fill the notches
  // along the upper edge.
  for (let row = -2; row * 22 < HEIGHT; row++)
    for (let column = 0; column <= 11; column++) {
      // `x` is the tile's middle and `y` its upper tip. Odd rows shift by half a tile; `&` also
      // gives 1 for row -1, where `%` would give -1 and shift it left.
      const [x, y] = [column * 88 + (row & 1) * 44, row * 22];
      const middle = y + 22;
      const depth = Math.abs(middle - riverAt(x));
      // Near x = 480 the river gives way to the trodden path. Tiles stand at multiples of 44, so
      // the ones left out are 440, 484 and 528, all of which count as trodden below.
      const isWater = depth < 30 && Math.abs(x - 480) > 60;
      const isTrodden = plots.some(plot => distance(x, middle, plot) < 190) || Math.abs(x - 480) < 50;
      const isGreen = depth < 74 || Math.sin(x / 130) * Math.cos(y / 170) > 0.55;
      // The first match wins: water, then trodden ground, then green, then dry grass.
      const tones = isWater
        ? ['#58A9AE', '#52A2A9']
        : isTrodden
          ? ['#D9BB84', '#D2B27A']
          : isGreen
            ? ['#A9B56A', '#A2AE63']
            : ['#C9B06E', '#C2A866'];
      // The tone changes every second row, so a row and its shifted neighbour match: rows 0 and 1
      // take the first, 2 and 3 the second. The stroke in the same colour closes the hairline
      // seams between tiles.
      const fill = tones[(row >> 1) & 1]!;
      art += polygon(
        [
          [x, y],
          [x + 44, middle],
          [x, y + 44],
          [x - 44, middle],
        ],
        fill,
        `stroke="${fill}" stroke-width="0.8"`,
      );
      // Rolled once for every tile, whatever lies on it, so changing one tile's kind leaves the
      // details of the others alone. With 0.2, water gets a ripple, grass a tuft, and trodden
      // ground falls through to a pebble.
      const luck = random();
      if (isWater && luck < 0.5) art += stroke(`M${x - 16} ${middle}q8 -5 16 0q8 5 16 0`, '#A9DAD7', 2.5);
      else if (!isWater && !isTrodden && luck < 0.34)
        art += stroke(`M${x} ${y + 26}q2 -8 4 0q2 -10 4 0q2 -7 4 0`, isGreen ? '#82944C' : '#A58C4C', 2.5);
      else if (!isWater && luck < 0.4)
        art += `<ellipse cx="${x}" cy="${middle}" rx="7" ry="3.5" fill="#B39561"/>`;
    }
  return art;
}

/** A plank bridge where the way crosses the river. */
const bridge = at(
  480,
  790,
  path('M-70 -30L40 -46L72 34L-40 50Z', '#5A3219', 'opacity="0.35"') +
    Array.from({ length: 8 }, (_, i) =>
      path(
        `M${-66 + i * 3.6} ${-34 + i * 10}L${44 + i * 3.6} ${-50 + i * 10}l3 8L${-63 + i * 3.6} ${-26 + i * 10}Z`,
        i % 2 ? '#B77A3C' : '#A56A30',
      ),
    ).join('') +
    [-70, 42]
      .map(x => path(`M${x} ${x < 0 ? -34 : -50}l28 84`, 'none', 'stroke="#6B4A30" stroke-width="5"'))
      .join(''),
);

const boulder = (x: number, y: number, scale: number) =>
  `<g transform="translate(${x} ${y}) scale(${scale})">` +
  '<ellipse cx="6" cy="2" rx="46" ry="15" fill="#3B2A1C" opacity="0.24"/>' +
  path('M-42 4L-30 -34L-4 -50L24 -40L42 4Q0 16 -42 4Z', '#A98E76') +
  path('M-4 -50L24 -40L42 4Q24 12 4 11L12 -24Z', '#80675A') +
  path('M-30 -34L-4 -50L12 -24L-12 -16Z', '#C6AE95') +
  '</g>';

function drawSteppe(): void {
  // Trees leave room for camps, way and river: an oval reaching 330 sideways and 165 up or down
  // round each camp, 70 to either side of the way, and 46 above and below the river's middle line.
  const isFree = (x: number, y: number) =>
    plots.every(plot => distance(x, y, plot) > 330) &&
    Math.abs(x - 480) > 70 &&
    Math.abs(y - riverAt(x)) > 46;
  const rocks = [
    [150, 470, 1.2],
    [850, 500, 1.5],
    [480, 470, 0.9],
    [160, 760, 0.8],
    [842, 816, 1],
    [190, 1140, 1.1],
    [820, 1190, 1.3],
  ] as const;
  world.image(
    'blzb_bg_png',
    WIDTH,
    HEIGHT,
    steppe() +
      bridge +
      crowd([
        ...grove(WIDTH, 0, 420, 120, 13, (_x, y) => y < 400),
        ...grove(WIDTH, 420, 1200, 110, 31, isFree),
        ...grove(WIDTH, 1200, HEIGHT + 40, 90, 47),
        ...rocks.map(([x, y, scale]) => [y, boulder(x, y, scale)] as const),
        [820, villager(470, 830, '#B5432F', '#3A2D3A')],
        [700, villager(500, 726, '#2A7480', '#C4622D')],
      ]),
    1,
  );
}

/** Its hides, their shaded side, and the animal on its banner. */
const camps = [
  ['#C4503F', '#93352B', 'wolf-head'],
  ['#3D8793', '#286370', 'eagle-head'],
  ['#7B62AE', '#573F88', 'raven'],
  ['#CF8A3A', '#9A5F20', 'bear-head'],
] as const;

const tent = (x: number, y: number, scale: number, hide: string, shade: string) =>
  `<g transform="translate(${x} ${y}) scale(${scale})">` +
  '<ellipse cx="8" cy="12" rx="58" ry="17" fill="#3B2A1C" opacity="0.28"/>' +
  path(
    'M-8 -84L6 -62M10 -86L-6 -62M1 -90V-60',
    'none',
    'stroke="#6B4A30" stroke-width="4" stroke-linecap="round"',
  ) +
  path('M-50 8L0 -70L50 8Q0 30 -50 8Z', hide) +
  path('M0 -70L50 8Q30 18 10 20Z', shade) +
  path('M-38 -11Q-6 4 6 2L8 12Q-16 12 -44 -1Z', '#F2E4C6', 'opacity="0.85"') +
  path('M-8 19L-2 -26L12 20Z', '#3A2418') +
  '</g>';

/**
 * `x` and `y` are the foot of the post, which is why `palisade` can sort by the sine alone and
 * have nearer posts cover farther ones. The right half is painted again in a darker tone.
 */
const post = (x: number, y: number) =>
  path(`M${x - 6} ${y}V${y - 36}L${x} ${y - 48}L${x + 6} ${y - 36}V${y}Z`, '#9A6B40') +
  path(`M${x} ${y}V${y - 48}L${x + 6} ${y - 36}V${y}Z`, '#74492A');

/** Posts around the camp; the way in is in front. */
const palisade = (isBehind: boolean) =>
  Array.from({ length: 44 }, (_, i) => (i / 44) * Math.PI * 2)
    .filter(angle => Math.sin(angle) < 0.12 === isBehind && (isBehind || Math.abs(Math.cos(angle)) > 0.36))
    .sort((a, b) => Math.sin(a) - Math.sin(b))
    .map(angle => post(Math.round(140 * Math.cos(angle)), Math.round(20 + 62 * Math.sin(angle))))
    .join('');

/** What the others are after. */
const booty =
  rect(40, 10, 34, 26, 3, '#B77A3C') +
  rect(40, 10, 34, 7, 3, '#D9A05C') +
  path('M74 12L82 6V30L74 36Z', '#8A5526') +
  rect(66, 26, 30, 22, 3, '#C48A48') +
  rect(66, 26, 30, 6, 3, '#E3B070') +
  path('M22 44Q14 20 30 16Q46 20 40 44Q31 50 22 44Z', '#D9C08E') +
  path('M26 20h10l-2 -8h-6Z', '#B39561');

const banner = (hide: string, sign: string) =>
  path('M0 0V-128', 'none', 'stroke="#6B4A30" stroke-width="5" stroke-linecap="round"') +
  path('M-4 -122H44V-62L20 -74L-4 -62Z', hide) +
  path('M-4 -122H44V-114H-4Z', '#F2E4C6') +
  icon(sign, 3, -112, 34, '#FFF1CF');

const fire =
  '<ellipse cx="0" cy="2" rx="22" ry="8" fill="#6E5A4A"/>' +
  path('M-16 2L14 -6M-14 -6L16 2', 'none', 'stroke="#5A3219" stroke-width="6" stroke-linecap="round"') +
  path('M0 -40C14 -26 14 -4 0 -2C-14 -4 -14 -26 0 -40Z', '#F08A35') +
  path('M1 -26C8 -18 7 -5 0 -4C-7 -6 -6 -18 1 -26Z', '#FFE7A3');

export function drawTribes(): void {
  drawSteppe();
  // Within a camp the rear posts come first and the front ones last, so tents, fire and booty
  // stand inside the fence. The front leaves out posts within 0.36 × 140, about 50, of the middle,
  // which opens a gate some 100 wide.
  camps.forEach(([hide, shade, sign], index) =>
    raise(`buluo_yingdi_${index + 1}`, {
      bounds: [-156, -150, 156, 104],
      art:
        '<ellipse cx="0" cy="24" rx="150" ry="70" fill="#CDAE78"/>' +
        glow(0, 34, 90, 40, '#FFE7A3', 0.6) +
        palisade(true) +
        at(-96, 20, banner(hide, sign)) +
        tent(52, -6, 1.05, hide, shade) +
        tent(-42, 2, 0.9, hide, shade) +
        at(0, 44, fire) +
        booty +
        villager(-44, 58, shade, '#3A2D3A') +
        palisade(false),
      spark: { x: 0, y: 24, color: '#F5A13D', size: 30 },
    }),
  );
  world.image(
    'item_icon_wuzi_png',
    88,
    88,
    '<ellipse cx="44" cy="76" rx="36" ry="8" fill="#1D1510" opacity="0.25"/>' +
      rect(8, 34, 46, 40, 5, '#B77A3C') +
      rect(8, 34, 46, 10, 5, '#E3B070') +
      path('M54 36L66 28V62L54 72Z', '#8A5526') +
      path('M8 34L20 26H66L54 36Z', '#D9A05C') +
      path('M44 78Q32 50 54 44Q78 48 74 78Q59 86 44 78Z', '#EAD6A6') +
      path('M62 46Q78 52 74 78Q68 82 60 82Q72 64 62 46Z', '#C2A56B') +
      path('M48 46H66L62 34H52Z', '#C2A56B') +
      stroke('M47 46H67', C.amberEdge, 4) +
      circle(59, 64, 7, C.amber),
  );
}
