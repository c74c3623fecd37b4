/*
 * Draws the parts of a tower: night sky with moon and cloud banks, one storey, a door, a round
 * button and a cloud. Each is its own picture, and the last step gathers all five into one group
 * by names rebuilt from their endings, so a renamed picture must be renamed there too.
 */
import { C, circle, glow, gradient, icon, path, rect } from '../../tools/art/svg.ts';
import { dice } from './iso.ts';
import { world } from './world.ts';

const [WIDTH, HEIGHT] = [720, 260];

/** The night around the tower. */
function sky(): string {
  // Stars and banks share one sequence of rolls, first 4 for each of the 120 stars, then 2 for
  // each puff. The banks are rolled only while the result is joined, so swapping their two calls
  // changes both.
  const roll = dice(23);
  const stars = Array.from({ length: 120 }, () =>
    circle(
      roll() * 960,
      roll() * 1300,
      1 + roll() * 2.2,
      '#FFF1CF',
      `opacity="${(0.25 + roll() * 0.6).toFixed(2)}"`,
    ),
  );
  const bank = (y: number, size: number, color: string) =>
    Array.from({ length: 14 }, (_, i) =>
      circle(i * 80 - 20, y + roll() * 40, size * (0.7 + roll() * 0.5), color),
    ).join('');
  return (
    gradient(
      [
        [0, '#10202F'],
        [0.5, '#27506A'],
        [1, '#8FB7B4'],
      ],
      paint => rect(0, 0, 960, 1600, 0, paint),
    ) +
    stars.join('') +
    glow(720, 260, 260, 260, '#FFE7B0', 0.35) +
    circle(720, 260, 62, '#FFF1CF') +
    circle(696, 246, 52, '#2A4A5C', 'opacity="0.35"') +
    bank(1420, 110, '#6F9A9C') +
    bank(1520, 130, '#A9C7C1')
  );
}

/** One floor: masonry, windows, and the ledge on which its guard stands. */
function storey(): string {
  const stones = [0, 1, 2, 3, 4, 5].flatMap(row =>
    [0, 1, 2, 3, 4, 5].map(column => {
      // Stones are 60 wide on a pitch of 66; odd rows shift by half of that to break the joints.
      // The last one of an odd row ends at 170 + 330 + 33 + 60 = 593, beyond the wall's 560, hence
      // the clip path below.
      const x = 170 + column * 66 + (row % 2) * 33;
      return rect(x, 8 + row * 36, 60, 30, 5, '#fff', `opacity="${(row + column) % 3 ? 0.05 : 0.13}"`);
    }),
  );
  return (
    gradient(
      [
        [0, '#E9D9B8'],
        [0.45, '#D9C49C'],
        [1, '#9E8660'],
      ],
      paint => rect(160, 0, 400, HEIGHT, 0, paint),
      true,
    ) +
    `<clipPath id="wall">${rect(160, 0, 400, HEIGHT, 0, '#fff')}</clipPath><g clip-path="url(#wall)">${stones.join('')}</g>` +
    path('M342 150V96a18 18 0 0 1 36 0V150Z', '#7D6444') +
    path('M347 146V97a13 13 0 0 1 26 0V146Z', '#FFD27A') +
    gradient(
      [
        [0, '#F6EBD0'],
        [1, '#B79B6E'],
      ],
      paint => rect(120, 222, 480, 24, 8, paint),
      true,
    ) +
    path('M136 246H584L560 260H160Z', '#7D6444', 'opacity="0.8"')
  );
}

const door =
  path('M0 190V76a70 70 0 0 1 140 0V190Z', '#5A3F26') +
  path('M12 190V78a58 58 0 0 1 116 0V190Z', '#2C1B3F') +
  glow(70, 120, 64, 84, '#FFB27A', 0.8);

const call =
  circle(36, 36, 36, C.amberEdge) +
  circle(36, 34, 32, C.amber) +
  icon('crossed-swords', 14, 12, 44, C.amberText);

/**
 * The shaded puffs come first and the lighter ones over them, so the shade shows only around the
 * edges.
 */
const cloud =
  [
    [90, 150, 86],
    [190, 110, 104],
    [310, 130, 100],
    [410, 165, 80],
    [140, 210, 80],
    [260, 220, 92],
    [370, 225, 76],
  ]
    .map(([x, y, r]) => circle(x!, y!, r!, '#C9DAD8'))
    .join('') +
  [
    [120, 130, 66],
    [220, 96, 80],
    [330, 120, 72],
    [240, 190, 80],
  ]
    .map(([x, y, r]) => circle(x!, y!, r!, '#E9F1EF'))
    .join('');

/** The tower of many floors. */
export function drawTower(): void {
  world.image('pata_bg_png', 960, 1600, sky(), 1);
  world.image('pata_img_ceng_png', WIDTH, HEIGHT, storey());
  world.image('pata_img_men_png', 140, 190, door);
  world.image('pata_img_tiaozhan_png', 72, 72, call);
  world.image('pata_img_yun_png', 500, 310, cloud, 1);
  world.group('group_champion', [
    'pata_bg_png',
    ...['ceng', 'men', 'tiaozhan', 'yun'].map(name => `pata_img_${name}_png`),
  ]);
}
