/*
 * Draws the prize wheel with its pointer, lamps and closing ring, a few prize icons, and the
 * wishing tree with its sparks. Still pictures go to `world.image` with 0,0 in their corner, while
 * everything animated goes to `skeleton` and is drawn around 0,0. The lamps are therefore not part
 * of the disc but a separate skeleton, whose radius has to fit the disc's rim.
 */
import {
  C,
  circle,
  glow,
  gradient,
  icon,
  mix,
  path,
  rarities,
  rect,
  rhombus,
  star,
  stroke,
} from '../../tools/art/svg.ts';
import { rays } from './light.ts';
import { skeleton } from './skeletons.ts';
import { world } from './world.ts';

const SIZE = 520;
const MIDDLE = SIZE / 2;

/**
 * The angle is in radians, with 0 to the right and growing clockwise, since y points down. At -π/2
 * and radius 232 this gives "260.0 28.0", the top of the wheel.
 */
const at = (angle: number, radius: number): string =>
  `${(MIDDLE + radius * Math.cos(angle)).toFixed(1)} ${(MIDDLE + radius * Math.sin(angle)).toFixed(1)}`;

/** Eight fields in turn of paper and amber, in a rim of ink. */
function disc(): string {
  const fields = Array.from({ length: 8 }, (_, field) => {
    // The quarter turn taken off makes field 0 start at the top and run clockwise to the upper
    // right; a border between two fields, not the middle of one, stands at twelve o'clock.
    const [from, to] = [field, field + 1].map(step => (step * Math.PI) / 4 - Math.PI / 2) as [number, number];
    return path(
      `M${MIDDLE} ${MIDDLE}L${at(from, 232)}A232 232 0 0 1 ${at(to, 232)}Z`,
      field % 2 ? C.paper : mix(C.amberLight, C.paper, 0.35),
    );
  }).join('');
  // Discs from large to small, each leaving a ring of the one before: the ink shows between 236
  // and 254, which is where the lamps sit.
  return (
    circle(MIDDLE, MIDDLE, 258, C.amberEdge) +
    circle(MIDDLE, MIDDLE, 254, C.ink800) +
    circle(MIDDLE, MIDDLE, 236, C.amber) +
    fields +
    circle(MIDDLE, MIDDLE, 96, C.line, 'opacity="0.6"')
  );
}

/**
 * The hub's centre, 80,98, is also the centre of the 160 × 196 picture, and the tip touches its
 * upper edge.
 */
const pointer =
  path('M80 0L112 64H48Z', C.amberEdge) +
  path('M80 8L104 60H56Z', C.amberLight) +
  circle(80, 100, 62, C.amberEdge) +
  circle(80, 98, 58, C.ink700) +
  circle(80, 98, 46, C.ink900) +
  rhombus(80, 98, 48);

/** Lamps along the rim; every other one belongs to a half. */
const lamps = (half: number): string =>
  Array.from({ length: 24 }, (_, lamp) => {
    if (lamp % 2 !== half) return '';
    const angle = (lamp * Math.PI) / 12;
    // 245 is the middle of the ink ring in `disc`, and lamps of radius 6 stay within it. They lie
    // 15 degrees apart, three to a field.
    return circle(245 * Math.cos(angle), 245 * Math.sin(angle), 6, '#FFF3CF');
  }).join('');

const crown = (sign: string): string =>
  rect(4, 4, 88, 88, 18, rarities[6]!.dark) + rect(8, 8, 80, 80, 14, rarities[6]!.plate) + icon(sign, 18, 18, 60, C.amberLight); // prettier-ignore

/** The tree on which the prizes hang, on its hill at lantern hour; 672 × 640 around 0,0. */
function tree(): string {
  const cloud = (list: readonly (readonly [number, number, number])[], color: string) =>
    list.map(([x, y, r]) => circle(x, y, r, color)).join('');
  // Within this function the list hides the outer `crown`, which draws prize icons.
  const crown = [
    [-214, 20, 112],
    [214, 20, 112],
    [-236, -110, 100],
    [236, -110, 100],
    [-120, -190, 112],
    [120, -190, 112],
    [0, -90, 190],
    [-120, 40, 110],
    [120, 40, 110],
  ] as const;
  const lamp = (x: number, y: number) =>
    stroke(`M${x} ${y - 34}V${y - 12}`, '#2A1A18', 2.5) +
    glow(x, y, 42, 42, '#FFB84D', 0.8) +
    path(
      `M${x - 9} ${y - 12}H${x + 9}Q${x + 14} ${y} ${x + 8} ${y + 13}H${x - 8}Q${x - 14} ${y} ${x - 9} ${y - 12}Z`,
      '#FFE0A0',
    );
  // Painted from the sky forwards, with the leaves over the ends of the branches and the lamps
  // last. The leaves are drawn twice, the second time lighter, smaller and up to the left: [0,
  // -90, 190] becomes [-12, -106, 163.4], which leaves a dark edge below. The clip trims the rays,
  // whose 470 goes past the picture's sides.
  return (
    `<clipPath id="wish">${rect(-336, -320, 672, 640, 22, '#fff')}</clipPath><g clip-path="url(#wish)">` +
    gradient(
      [
        [0, '#1A2347'],
        [0.5, '#6A4A7E'],
        [0.85, '#F0A268'],
        [1, '#FFE0A0'],
      ],
      paint => rect(-336, -320, 672, 640, 0, paint),
    ) +
    rays(0, 120, 470, '#FFF1CF', { count: 20, strength: 0.4 }) +
    path('M-336 320V236Q0 130 336 236V320Z', '#2F5A4B') +
    path('M-336 320V262Q0 170 336 262V320Z', '#24493F') +
    path(
      'M-46 262Q-22 150 -120 40L-84 20Q-24 86 0 112Q24 86 84 20L120 40Q22 150 46 262Q0 246 -46 262Z',
      '#6B3F22',
    ) +
    path('M0 112Q24 86 84 20L120 40Q22 150 46 262Q24 252 4 252Q20 170 0 112Z', '#4E2B18') +
    cloud(crown, '#1F5540') +
    cloud(
      crown.map(([x, y, r]) => [x - 12, y - 16, r * 0.86] as const),
      '#2F7A56',
    ) +
    cloud(
      [
        [-236, -140, 58],
        [-130, -226, 62],
        [96, -222, 58],
        [206, -136, 54],
        [-30, -150, 74],
      ],
      '#459168',
    ) +
    [
      [-282, 96],
      [-62, 108],
      [66, 104],
      [286, 98],
      [-12, -226],
      [-296, -60],
      [300, -62],
    ]
      .map(([x, y]) => lamp(x!, y!))
      .join('') +
    '</g>'
  );
}

export function drawWheels(): void {
  world.image('common_img_zhuanpan_png', SIZE, SIZE, disc());
  world.image('common_img_zhizhen_png', 160, 196, pointer);
  for (const [index, sign] of ['smartphone', 'headphones', 'tablet', 'coffee-cup'].entries())
    world.image(`sfhl_img_jp${index + 1}_png`, 96, 96, crown(sign));
  for (const [name, sign, tone] of [
    ['zhan', 'castle', 5],
    ['ge', 'person', 3],
  ] as const)
    world.image(`zsle_icon_${name}_png`, 86, 86, circle(43, 43, 40, rarities[tone]!.dark) + icon(sign, 15, 15, 56, '#FFF3CF')); // prettier-ignore
  const bounds = [-256, -256, 256, 256] as const;
  const halves = [0, 1].map(half => ({ name: `lamps${half}`, bounds, svg: lamps(half) }));
  // The same two halves at two speeds. Their tracks are opposite, so one half is bright while the
  // other is dim, and both end as they began.
  for (const [name, seconds] of [
    ['common_zhuanpandeng_1', 1.6],
    ['common_zhuanpandeng_2', 0.3],
  ] as const)
    skeleton(name, halves, {
      [name]: {
        seconds,
        pieces: {
          lamps0: { alpha: [[0, 1], [0.5, 0.15], [1, 1]] }, // prettier-ignore
          lamps1: { alpha: [[0, 0.15], [0.5, 1], [1, 0.15]] }, // prettier-ignore
        },
      },
    });
  // Grows from about 71 to 236 and is gone at the end. Last key and first differ, so this is a
  // single burst and not a loop.
  skeleton(
    'common_zhuanpanquan',
    [{ name: 'ring', bounds, svg: circle(0, 0, 236, 'none', `stroke="${C.amberLight}" stroke-width="14"`) }],
    {
      common_zhuanpanquan: {
        seconds: 1.2,
        pieces: { ring: { scale: [[0, 0.3], [1, 1]], alpha: [[0, 1], [0.6, 0.8], [1, 0]] } }, // prettier-ignore
      },
    },
  );
  // The remainder scatters the heights without chance, so each run draws the same sky: the first
  // four stars lie at -150, -97, -44 and -121.
  const sparks = Array.from({ length: 7 }, (_, spark) =>
    star(-210 + spark * 70, -150 + ((spark * 53) % 130), 8, C.amberLight),
  ).join('');
  // Only the sparks have a track; the tree stays still behind them.
  skeleton(
    'common_xysbeijing',
    [
      { name: 'tree', bounds: [-336, -320, 336, 320], svg: tree() },
      {
        name: 'sparks',
        bounds: [-320, -300, 320, 100],
        svg: glow(0, -100, 300, 180, C.amber, 0.25) + sparks,
      },
    ],
    {
      common_xysbeijing: {
        seconds: 2.4,
        pieces: { sparks: { alpha: [[0, 0.4], [0.5, 1], [1, 0.4]] } }, // prettier-ignore
      },
    },
  );
}
