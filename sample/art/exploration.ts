import { path } from '../../tools/art/svg.ts';
import { indexOfGround, indexOfHinder, layerPlans } from '../tables/layers.ts';
import { house, pine, tree } from './iso.ts';
import { world } from './world.ts';

// One tile is 139 × 70 points. The ground's pictures are 182 high: 27 points of air, the tile, and the earth below.
const [WIDTH, HEIGHT, AIR] = [139, 70, 27];
const EARTH = 46;

const [left, top, right, bottom] = [
  [0, AIR + HEIGHT / 2],
  [WIDTH / 2, AIR],
  [WIDTH, AIR + HEIGHT / 2],
  [WIDTH / 2, AIR + HEIGHT],
] as const;
const face = (points: readonly (readonly number[])[], fill: string) =>
  path(`M${points.map(point => point.join(' ')).join('L')}Z`, fill);
const down = ([x, y]: readonly number[], by: number) => [x!, y! + by];

const ground = (light: string, edge: string, more = '') =>
  face([left, bottom, down(bottom, EARTH), down(left, EARTH)], '#9A7B55') +
  face([bottom, right, down(right, EARTH), down(bottom, EARTH)], '#7A5F40') +
  face([left, bottom, down(bottom, 12), down(left, 12)], edge) +
  face([bottom, right, down(right, 12), down(bottom, 12)], edge) +
  face([left, top, right, bottom], light) +
  more;

const blades = (color: string) =>
  [
    [44, 56],
    [88, 50],
    [70, 78],
  ]
    .map(([x, y]) => path(`M${x} ${y}l-4 -9l5 6l3 -9l2 9l6 -6l-5 9Z`, color))
    .join('');
const blossoms = [
  [40, 60, '#F7E3A1'],
  [78, 48, '#F2B8A0'],
  [94, 64, '#FFF5E3'],
  [66, 76, '#F2B8A0'],
]
  .map(
    ([x, y, color]) =>
      `<circle cx="${x}" cy="${y}" r="4.5" fill="${color}"/><circle cx="${x}" cy="${y}" r="1.6" fill="#C9791B"/>`,
  )
  .join('');
const pebbles = [
  [50, 64],
  [84, 56],
  [74, 74],
]
  .map(([x, y]) => `<ellipse cx="${x}" cy="${y}" rx="8" ry="4" fill="#B89C6C" opacity="0.6"/>`)
  .join('');

const grounds = {
  cao: ground('#86B063', '#5E8A48', blades('#9CC274')),
  hua: ground('#8DB668', '#5E8A48', blossoms),
  lu: ground('#D9C08E', '#B4965F', pebbles),
  sha: ground('#EBD9A8', '#C9B079', ''),
};

/** In the way; their foot is the middle of the tile. */
const hinders: Record<string, string> = {
  shu: tree(70, 150, 0, 1.7),
  song: pine(70, 150, 1.4),
  shi:
    '<ellipse cx="76" cy="150" rx="52" ry="17" fill="#20382C" opacity="0.26"/>' +
    path('M26 148L36 112L62 96L92 104L116 132L112 150Z', '#8E9A9B') +
    path('M62 96L92 104L116 132L88 128Z', '#B3BDBC') +
    path('M26 148L36 112L62 96L66 126L52 150Z', '#A2ADAD'),
  wu: `<g transform="translate(70 128) scale(0.92)">${house(-0.75, -0.75, 1.5, 1.5, 40, 'red', { door: true })}</g>`,
};

const things: Record<string, string> = {
  baoxiang:
    path('M14 52L50 70L86 52V34L50 52L14 34Z', '#8E5B33') +
    path('M14 34L50 52V70L14 52Z', '#A8703F') +
    path('M14 34C14 16 40 8 50 12L86 34L50 52Z', '#C98A4C') +
    path('M44 47L56 47V60L50 63L44 60Z', '#F5B13D') +
    path('M14 34L50 52L86 34L86 39L50 57L14 39Z', '#F5B13D'),
  yaocao:
    '<ellipse cx="50" cy="68" rx="30" ry="9" fill="#20382C" opacity="0.26"/>' +
    path('M50 68C44 44 26 36 18 22C38 24 50 38 52 52C56 34 64 20 84 14C80 34 62 46 54 68Z', '#4D8259') +
    path('M50 68C48 40 46 22 52 6C62 24 58 46 54 68Z', '#78B4EA') +
    '<circle cx="52" cy="18" r="6" fill="#E2F0FF"/>',
  lubiao:
    '<ellipse cx="54" cy="70" rx="22" ry="7" fill="#20382C" opacity="0.26"/>' +
    path('M46 70V14H54V70Z', '#7A5535') +
    path('M18 16H74L88 27L74 38H18Z', '#C98A4C') +
    path('M26 24H64M26 31H56', 'none', 'stroke="#6B4A30" stroke-width="3"'),
  chuansongmen:
    '<ellipse cx="52" cy="68" rx="40" ry="12" fill="#20382C" opacity="0.26"/>' +
    path('M12 66V34C12 -6 90 -6 90 34V66H74V36C74 12 28 12 28 36V66Z', '#D9C8A8') +
    path('M28 66V36C28 12 74 12 74 36V66Z', '#347D88') +
    '<ellipse cx="51" cy="44" rx="14" ry="20" fill="#86DDF0" opacity="0.75"/>',
};

/** The layers as map files, and what stands on them. */
const waves = Array.from({ length: 26 }, (_, index) => {
  const [x, y] = [(index * 197) % 720, (index * 331) % 1280];
  return path(
    `M${x} ${y}q14 -8 28 0t28 0`,
    'none',
    'stroke="#8FD0CF" stroke-width="4" stroke-linecap="round" opacity="0.35"',
  );
}).join('');

export function drawExploration(): void {
  world.image('maoxian_hai_png', 720, 1280, `<rect width="720" height="1280" fill="#2F7480"/>${waves}`, 1);
  world.image(
    'maoxian_biaojiquan_png',
    68,
    34,
    '<ellipse cx="34" cy="17" rx="30" ry="14" fill="#F5B13D" opacity="0.35"/><ellipse cx="34" cy="17" rx="30" ry="14" fill="none" stroke="#F5B13D" stroke-width="3"/>',
  );
  for (const [name, svg] of Object.entries(grounds))
    world.image(`maoxian_dimian_${name}_png`, WIDTH, 182, svg);
  for (const [name, svg] of Object.entries(hinders))
    world.image(`maoxian_zhangai_${name}_png`, 140, 170, svg);
  for (const [name, svg] of Object.entries(things)) world.image(`maoxian_${name}_png`, 100, 80, svg);
  const tile = (id: number, name: string, value: number) => ({ id, properties: [{ name, value }] });
  for (const [id, { rows }] of Object.entries(layerPlans)) {
    const cells = rows.flatMap(row => [...row]);
    world.json(`maoxian_ditu_${id}_json`, {
      layers: [
        { name: 'tiled', data: cells.map(mark => indexOfGround(mark) + 1) },
        {
          name: 'hinder',
          data: cells.map(mark => (indexOfHinder(mark) < 0 ? 0 : indexOfHinder(mark) + 101)),
        },
      ],
      tilesets: [
        { firstgid: 1, tiles: [0, 1, 2, 3].map(index => tile(index, 'theme', index)) },
        { firstgid: 101, tiles: [0, 1, 2, 3].map(index => tile(index, 'hinderIndex', index)) },
      ],
    });
  }
}
