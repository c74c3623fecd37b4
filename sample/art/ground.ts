/*
 * Draws the exploration map's lands and writes its maps as JSON, all into the shared world. Each
 * entry of lands holds the colours and ready-made plants of one theme; drawGround turns it into
 * five ground tiles, four obstacles and a sky. The tiles come from block, which builds a floating
 * piece of earth from corner points and lays the decoration on top. writeMap works apart from the
 * pictures: it turns rows of marks into numbered cells and describes what those numbers mean.
 * island reuses the same lands for a small picture that is returned as a string instead of stored.
 */
import { circle, glow, gradient, mix, path, rect } from '../../tools/art/svg.ts';
import { mineLand } from '../tables/manor.ts';
import { bossLand, indexOfGround, indexOfHinder, layerPlans } from '../tables/layers.ts';
import { expeditionLands } from '../tables/teamExpedition.ts';
import { dice, house, pine, tree, type Roof } from './iso.ts';
import { world } from './world.ts';

// The lands of the exploration map: their ground, what grows on it, the sky below and the mist around.
// One tile is 139 × 70 points. The ground's pictures are 182 high: 27 points of air, the tile, and the earth below.

const [WIDTH, HEIGHT, AIR] = [139, 70, 27];
/**
 * Depth of the earth below the tile's lower edges. The front corner lies at 27 + 70 = 97, so the
 * earth ends at 149, within the 182 of the picture.
 */
const EARTH = 52;
/**
 * How far the raised tile is lifted. It has to stay below AIR, or the back corner would leave the
 * picture: 27 - 16 = 11.
 */
const HILL = 16;

/**
 * All that sets one theme apart. The pairs for path and sand give the surface first and the edge
 * second, the order in which block takes them.
 */
export interface Land {
  /** Meadow, its edge, and the blades that stand on it. */
  grass: readonly [light: string, edge: string, blades: string];
  /**
   * At least one colour is needed, since blossoms picks by the remainder of a division by their
   * number.
   */
  flowers: readonly string[];
  path: readonly [string, string];
  sand: readonly [string, string];
  /** Earth on the left and on the right. */
  earth: readonly [string, string];
  sky: readonly [top: string, bottom: string, cloud: string];
  roof: Roof;
  /**
   * Finished art, not a colour: it is stored as a picture of 140 × 170, and its foot must be at 70
   * 150, because island moves it by that point. The same holds for the pine.
   */
  tree: string;
  pine: string;
  /**
   * Dark, light, middle: boulder unpacks them in this order.
   */
  rock: readonly [string, string, string];
}

const stone = ['#8E9A9B', '#B3BDBC', '#A2ADAD'] as const;
const shadow = (rx: number) =>
  `<ellipse cx="${rx * 0.12}" cy="1" rx="${rx}" ry="${rx * 0.34}" fill="#20382C" opacity="0.26"/>`;
/**
 * Art is drawn around its foot at 0 0, upwards into negative y, and then moved so that the foot
 * stands at 70 150. As the scale is applied about the foot, a larger plant still touches the
 * ground at the same point.
 */
const standing = (art: string, scale = 1) => `<g transform="translate(70 150) scale(${scale})">${art}</g>`;

/** A pine that carries snow. */
const snowPine =
  pine(70, 150, 1.4) +
  standing(path('M0 -104L12 -80Q0 -70 -12 -80ZM-15 -66Q-2 -56 6 -62L14 -60Q0 -46 -20 -58Z', '#F4F9FB'));
const snowTree = standing(
  shadow(30) +
    path('M-5 0L-4 -34L-24 -58L-20 -60L-2 -42L-1 -72H3L4 -44L22 -62L25 -59L5 -32L6 0Z', '#7C6A62') +
    path('M-26 -60Q-20 -68 -12 -58ZM-3 -74Q2 -82 8 -72ZM18 -62Q24 -70 30 -60Z', '#F4F9FB'),
  1.15,
);
const cactus = standing(
  shadow(22) +
    path('M-9 0V-58Q0 -72 9 -58V0Z', '#4F8F62') +
    path(
      'M-9 -24H-24Q-32 -26 -32 -36V-46Q-26 -54 -20 -46V-38H-9ZM9 -16H22Q30 -18 30 -28V-40Q24 -48 18 -40V-30H9Z',
      '#4F8F62',
    ) +
    path(
      'M-4 -4V-56M3 -4V-58M-26 -34V-44M24 -26V-38',
      'none',
      'stroke="#86BF86" stroke-width="3" stroke-linecap="round"',
    ) +
    circle(0, -68, 6, '#F2A0A0'),
);
const palm = standing(
  shadow(28) +
    path('M-5 0Q2 -40 10 -74L18 -72Q10 -36 7 0Z', '#9A7046') +
    [
      'M14 -74Q-16 -96 -34 -70Q-12 -78 14 -70Z',
      'M14 -74Q44 -100 60 -70Q40 -80 14 -70Z',
      'M14 -76Q4 -108 -22 -104Q-2 -94 12 -72Z',
      'M14 -76Q30 -108 54 -100Q32 -94 18 -72Z',
    ]
      .map((leaf, index) => path(leaf, index % 2 ? '#5E9A5A' : '#7DB668'))
      .join(''),
);
const deadTree = standing(
  shadow(26) +
    path('M-7 0L-5 -36L-30 -64L-25 -67L-3 -46L-6 -84L0 -86L5 -48L26 -74L31 -71L8 -34L8 0Z', '#4A3A48') +
    circle(-6, -86, 5, '#E98A5B') +
    circle(28, -74, 4, '#E98A5B'),
);
const spikes = standing(
  shadow(34) +
    path('M-34 0L-22 -64L-10 -4L2 -92L16 -4L26 -52L36 0Z', '#5A4766') +
    path('M-22 -64L-10 -4L-16 0ZM2 -92L16 -4L8 0ZM26 -52L36 0L28 0Z', '#7B6288'),
);

/**
 * The keys go into the picture names as they are, so theme 3 gives names such as
 * maoxian_dimian_3_cao_png. In the snow, desert and dark themes, tree and pine hold other plants
 * that merely take those two places.
 */
export const lands: Record<number, Land> = {
  1: {
    grass: ['#8CBB66', '#5E8A48', '#A4CC7C'],
    flowers: ['#F7E3A1', '#F2B8A0', '#FFF5E3'],
    path: ['#DDC592', '#B4965F'],
    sand: ['#F0DFB2', '#CDB47E'],
    earth: ['#A08058', '#7A5F40'],
    sky: ['#7FB9BC', '#2F6F7C', '#D6ECE6'],
    roof: 'red',
    tree: tree(70, 150, 0, 1.7),
    pine: pine(70, 150, 1.4),
    rock: stone,
  },
  2: {
    grass: ['#6C9F63', '#45704A', '#86B574'],
    flowers: ['#C2A3F0', '#F7E3A1', '#FFFFFF'],
    path: ['#B9A57E', '#8D7A55'],
    sand: ['#9DB07A', '#728A5A'],
    earth: ['#7C6A4E', '#594B38'],
    sky: ['#5B8F83', '#1F4A4C', '#B5D6C6'],
    roof: 'teal',
    tree: tree(70, 150, 1, 1.8),
    pine: pine(70, 150, 1.6),
    rock: ['#7A8A80', '#9DAFA2', '#8C9D92'],
  },
  3: {
    grass: ['#EAF2F4', '#C3D6DE', '#FFFFFF'],
    flowers: ['#A9D8EC', '#FFFFFF', '#8CC4E0'],
    path: ['#CBD8DC', '#A3B5BD'],
    sand: ['#BFE0EC', '#8FBBD0'],
    earth: ['#93A7B4', '#6C8292'],
    sky: ['#A9C9DC', '#4A7492', '#F2F8FA'],
    roof: 'teal',
    tree: snowTree,
    pine: snowPine,
    rock: ['#8FA3B0', '#EEF5F8', '#AFC0CB'],
  },
  4: {
    grass: ['#E6C784', '#C49E5A', '#F2DBA4'],
    flowers: ['#E98A5B', '#F7E3A1', '#F2A0A0'],
    path: ['#CFA566', '#A87F45'],
    sand: ['#F3DDA8', '#D2B06E'],
    earth: ['#B98552', '#8E6138'],
    sky: ['#F2BE86', '#A9604E', '#FBE3BE'],
    roof: 'orange',
    tree: palm,
    pine: cactus,
    rock: ['#B07A50', '#D6A274', '#C28C60'],
  },
  5: {
    grass: ['#6F5C7E', '#4B3C5A', '#8A7499'],
    flowers: ['#E98A5B', '#F5B13D', '#C2A3F0'],
    path: ['#8F7A86', '#655463'],
    sand: ['#9A8598', '#6E5B70'],
    earth: ['#4E4058', '#352B40'],
    sky: ['#7A4A62', '#1E1830', '#B58FA8'],
    roof: 'purple',
    tree: deadTree,
    pine: spikes,
    rock: ['#54485F', '#7D6E8A', '#65586F'],
  },
};

/**
 * Left, top, right, bottom; block unpacks them in this order. Without lift they are 0 62, 69.5 27,
 * 139 62 and 69.5 97.
 */
const corners = (lift: number) =>
  [
    [0, AIR + HEIGHT / 2 - lift],
    [WIDTH / 2, AIR - lift],
    [WIDTH, AIR + HEIGHT / 2 - lift],
    [WIDTH / 2, AIR + HEIGHT - lift],
  ] as const;
const face = (points: readonly (readonly number[])[], fill: string) =>
  path(`M${points.map(point => point.join(' ')).join('L')}Z`, fill);
const down = ([x, y]: readonly number[], by: number) => [x!, y! + by];

/** A block of land. Its earth fades downwards: it floats. */
function block({ earth }: Land, light: string, edge: string, more = '', lift = 0): string {
  const [left, top, right, bottom] = corners(lift);
  // One wall of earth, fading to a tone mixed 35% with near-black. The strip of edge colour, 10
  // high, is painted second so that it covers the top of the wall. Adding lift to the depth keeps
  // the foot of a raised block level with the others: with a lift of 16 the front corner is at 81,
  // and 81 + 68 is again 149.
  const side = (from: readonly number[], to: readonly number[], tone: string) =>
    gradient(
      [
        [0, tone],
        [1, mix(tone, '#0B1A21', 0.35)],
      ],
      paint => face([from, to, down(to, EARTH + lift), down(from, EARTH + lift)], paint),
    ) + face([from, to, down(to, 10), down(from, 10)], edge);
  // The walls come first, then the surface, then a light line along the two far edges. The
  // decoration is last and moves up with the surface, so its places can be given for a flat tile.
  return (
    side(left, bottom, earth[0]) +
    side(bottom, right, earth[1]) +
    face([left, top, right, bottom], light) +
    path(
      `M${left.join(' ')}L${top.join(' ')}L${right.join(' ')}`,
      'none',
      `stroke="${mix(light, '#ffffff', 0.35)}" stroke-width="2" opacity="0.6"`,
    ) +
    `<g transform="translate(0 ${-lift})">${more}</g>`
  );
}

/**
 * Places are points within the flat diamond. Each tuft is a relative path, so it can be moved by
 * changing its point alone.
 */
const blades = (color: string) =>
  [
    [44, 60],
    [88, 52],
    [70, 78],
  ]
    .map(([x, y]) => path(`M${x} ${y}l-4 -9l5 6l3 -9l2 9l6 -6l-5 9Z`, color))
    .join('');
/**
 * Four flowers take the colours in turn; with three colours the fourth flower has the first colour
 * again.
 */
const blossoms = (colors: readonly string[]) =>
  [
    [40, 62],
    [78, 48],
    [96, 64],
    [66, 78],
  ]
    .map(
      ([x, y], index) => circle(x!, y!, 4.5, colors[index % colors.length]!) + circle(x!, y!, 1.6, '#C9791B'),
    )
    .join('');
const pebbles = (color: string) =>
  [
    [50, 66],
    [84, 56],
    [74, 76],
  ]
    .map(([x, y]) => `<ellipse cx="${x}" cy="${y}" rx="8" ry="4" fill="${color}" opacity="0.55"/>`)
    .join('');

const boulder = ([dark, light, middle]: Land['rock']) =>
  '<ellipse cx="76" cy="150" rx="52" ry="17" fill="#20382C" opacity="0.26"/>' +
  path('M26 148L36 112L62 96L92 104L116 132L112 150Z', dark) +
  path('M62 96L92 104L116 132L88 128Z', light) +
  path('M26 148L36 112L62 96L66 126L52 150Z', middle);

/** Banks of cloud below the floating land. */
function sky([top, bottom, cloud]: Land['sky']): string {
  const next = dice(7);
  const banks = Array.from({ length: 34 }, (_, index) => {
    // The banks are spread evenly downwards and thicken on the way: the first lies at 120 with an
    // opacity of 0.08, the one with index 17 at 920 with 0.18. The seed is the same for every
    // land, so the colours make the difference between skies.
    const y = 120 + (index * 1600) / 34;
    return glow(next() * 960, y, 150 + next() * 190, 34 + next() * 46, cloud, 0.08 + 0.2 * (index / 34));
  });
  return (
    gradient(
      [
        [0, top],
        [1, bottom],
      ],
      paint => rect(0, 0, 960, 1600, 0, paint),
    ) +
    glow(180, 120, 620, 420, '#FFF5E3', 0.35) +
    banks.join('')
  );
}

/** Puffs that hide what nobody has seen. */
function mist(seed: number): string {
  // Each kind gets a seed of its own, 102, 199 and 296 for the three that are drawn, so that their
  // puffs differ.
  const next = dice(seed * 97 + 5);
  const puffs = Array.from({ length: 7 }, (_, index) => {
    const x = 52 + index * 19 + next() * 8;
    return glow(x, 78 - next() * 22, 44 + next() * 16, 30 + next() * 10, '#F3F7F4', 0.95);
  });
  return puffs.join('');
}

/**
 * Rows are joined into one list, row after row, and their length is not written; whoever reads the
 * map must know it.
 */
function writeMap(id: string, rows: readonly string[]): void {
  const cells = rows.flatMap(row => [...row]);
  const tile = (index: number, properties: Record<string, number>) => ({
    id: index,
    properties: Object.entries(properties).map(([name, value]) => ({ name, value })),
  });
  // A cell's number is the firstgid of a tileset plus the id of a tile in it. Hinder index 2 is
  // stored as 103, which is 101 + 2 and leads to the tile with hinderIndex 2; no hinder is stored
  // as 0. Ground index 4 becomes 5 and leads to the tile that has theme 0 like the first, but also
  // deep. Changing a firstgid means changing the number added to the cells as well.
  world.json(`maoxian_ditu_${id}_json`, {
    layers: [
      { name: 'tiled', data: cells.map(mark => indexOfGround(mark) + 1) },
      { name: 'hinder', data: cells.map(mark => (indexOfHinder(mark) < 0 ? 0 : indexOfHinder(mark) + 101)) },
    ],
    tilesets: [
      {
        firstgid: 1,
        tiles: [...[0, 1, 2, 3].map(theme => tile(theme, { theme })), tile(4, { theme: 0, deep: 2 })],
      },
      { firstgid: 101, tiles: [0, 1, 2, 3].map(hinderIndex => tile(hinderIndex, { hinderIndex })) },
    ],
  });
}

export function drawGround(): void {
  for (const [theme, land] of Object.entries(lands)) {
    const [light, edge, blade] = land.grass;
    // The keys end up in the picture names. Path and sand spread their pair into surface and edge,
    // while the raised tile takes the blade colour as its surface and lighter blades, so that it
    // stands out from the meadow.
    const grounds = {
      cao: block(land, light, edge, blades(blade)),
      hua: block(land, mix(light, '#ffffff', 0.06), edge, blossoms(land.flowers)),
      lu: block(land, ...land.path, pebbles(land.path[1])),
      sha: block(land, ...land.sand),
      gao: block(land, blade, edge, blades(mix(blade, '#ffffff', 0.4)), HILL),
    };
    for (const [name, svg] of Object.entries(grounds))
      world.image(`maoxian_dimian_${theme}_${name}_png`, WIDTH, 182, svg);
    // The house is drawn around 0 0, unlike the plants, and is moved into the picture when it
    // joins the hinders.
    const home = house(-0.75, -0.75, 1.5, 1.5, 40, land.roof, { door: true });
    const hinders = {
      shu: land.tree,
      song: land.pine,
      shi: boulder(land.rock),
      wu: `<g transform="translate(65 126) scale(0.86)">${home}</g>`,
    };
    for (const [name, svg] of Object.entries(hinders))
      world.image(`maoxian_zhangai_${theme}_${name}_png`, 140, 170, svg);
    world.image(`maoxian_beijing_${theme}_png`, 960, 1600, sky(land.sky), 0.5);
  }
  for (const kind of [1, 2, 3]) world.image(`maoxian_yunwu_${kind}_png`, 220, 130, mist(kind), 1);
  // All maps share the pattern maoxian_ditu_…_json. An id among the layers or expeditions must
  // therefore not repeat, nor be shouling or kuangqu.
  for (const [id, { rows }] of Object.entries(layerPlans)) writeMap(id, rows);
  writeMap('shouling', bossLand);
  writeMap('kuangqu', mineLand);
  for (const [id, rows] of Object.entries(expeditionLands)) writeMap(id, rows);
}

/** A small island with the colours of a land, for the map of the world. */
export const island = (theme: number): string => {
  // A theme without an entry in lands throws here. Further down, the plants are first moved by -70
  // -150, which brings the foot to 0 0; after scaling, the pine stands at 34 50 and the tree at 64
  // 38.
  const { grass, earth, flowers } = lands[theme]!;
  return (
    path('M10 40L58 16L106 40L58 64Z', grass[0]) +
    path('M10 40L58 64V82L24 60Z', earth[0]) +
    path('M58 64L106 40L92 60L58 82Z', earth[1]) +
    path('M10 40L58 64L106 40V44L58 68L10 44Z', grass[1]) +
    `<g transform="translate(34 50) scale(0.3) translate(-70 -150)">${lands[theme]!.pine}</g>` +
    `<g transform="translate(64 38) scale(0.31) translate(-70 -150)">${lands[theme]!.tree}</g>` +
    flowers.map((color, index) => circle(66 + index * 11, 52 - index * 5, 2.6, color)).join('')
  );
};
