import { dice } from '../dice.ts';
import { path } from '../../tools/art/svg.ts';

export { dice };

// Houses, trees and people of the isometric world. One tile is 88 × 44 points; x runs to the lower right, y to the
// lower left, z up. Light falls from the upper left: left faces are light, right ones dark.

type Point = readonly [number, number];

const TILE = { x: 44, y: 22 };

export const place = (x: number, y: number, z = 0): Point => [(x - y) * TILE.x, (x + y) * TILE.y - z];

export const polygon = (points: readonly Point[], fill: string, more = ''): string =>
  path(`M${points.map(point => point.map(value => +value.toFixed(1)).join(' ')).join('L')}Z`, fill, more);

/** Light, dark and edge tone of a roof. */
const roofs = {
  orange: ['#E07B45', '#B4532B', '#F09B62'],
  teal: ['#3D8793', '#286370', '#5FA6AF'],
  red: ['#C4503F', '#93352B', '#DB7360'],
  purple: ['#7B62AE', '#573F88', '#9B84C8'],
  blue: ['#4A86C8', '#2F619C', '#76A9E0'],
} as const;

export type Roof = keyof typeof roofs;

export const box = (
  x: number,
  y: number,
  z: number,
  width: number,
  depth: number,
  height: number,
  [top, left, right]: readonly [string, string, string],
): string =>
  polygon(
    [
      place(x, y + depth, z),
      place(x + width, y + depth, z),
      place(x + width, y + depth, z + height),
      place(x, y + depth, z + height),
    ],
    left,
  ) +
  polygon(
    [
      place(x + width, y + depth, z),
      place(x + width, y, z),
      place(x + width, y, z + height),
      place(x + width, y + depth, z + height),
    ],
    right,
  ) +
  polygon(
    [
      place(x, y, z + height),
      place(x + width, y, z + height),
      place(x + width, y + depth, z + height),
      place(x, y + depth, z + height),
    ],
    top,
  );

const leftPane = (x: number, y: number, z: number, width: number, height: number, fill = '#FFD27A') =>
  polygon(
    [place(x, y, z), place(x + width, y, z), place(x + width, y, z + height), place(x, y, z + height)],
    fill,
  );
const rightPane = (x: number, y: number, z: number, width: number, height: number, fill = '#F2A93C') =>
  polygon(
    [place(x, y, z), place(x, y + width, z), place(x, y + width, z + height), place(x, y, z + height)],
    fill,
  );

const castShadow = (x: number, y: number, width: number, depth: number, reach = 0.5) =>
  polygon(
    [
      place(x - 0.1, y + depth),
      place(x + width, y + depth + 0.12),
      place(x + width + reach, y + depth - 0.1),
      place(x + width + reach, y + 0.25),
      place(x + width, y),
    ],
    '#20382C',
    'opacity="0.28"',
  );

function spire(
  x: number,
  y: number,
  z: number,
  size: number,
  height: number,
  overhang: number,
  roof: Roof,
): string {
  const [left, right] = roofs[roof];
  const [low, high] = [-overhang, size + overhang];
  const tip = place(x + size / 2, y + size / 2, z + height);
  const [north, east, south, west] = [
    place(x + low, y + low, z),
    place(x + high, y + low, z),
    place(x + high, y + high, z),
    place(x + low, y + high, z),
  ];
  return (
    polygon([north, east, tip], right) +
    polygon([north, west, tip], left) +
    polygon([west, south, tip], left) +
    polygon([south, east, tip], right)
  );
}

export function house(
  x: number,
  y: number,
  width: number,
  depth: number,
  height: number,
  roof: Roof,
  { door = false, chimney = false, rise = height * 0.95 } = {},
): string {
  const [left, right, edge] = roofs[roof];
  const [eaves, gable] = [0.16, 0.07];
  const [x0, x1, ridge] = [x - gable, x + width + gable, y + depth / 2];
  let art = castShadow(x, y, width, depth, 0.7);
  art += polygon(
    [
      place(x0, y - eaves, height - 4),
      place(x1, y - eaves, height - 4),
      place(x1, ridge, height + rise),
      place(x0, ridge, height + rise),
    ],
    right,
  );
  art += box(x - 0.06, y - 0.06, 0, width + 0.12, depth + 0.12, 7, ['#B8A78A', '#B3A07E', '#8C7A5C']);
  art += box(x, y, 5, width, depth, height - 5, ['#EBD7B3', '#F8E9CB', '#D3B68B']);
  const front = Math.max(1, Math.round(width / 0.75));
  for (let i = 0; i < front; i++) {
    const centre = x + ((i + 0.5) * width) / front;
    art +=
      door && i === Math.floor(front / 2)
        ? leftPane(centre - 0.17, y + depth, 4, 0.34, height * 0.62, '#7A4A2A') +
          leftPane(centre - 0.11, y + depth, 4, 0.22, height * 0.54, '#5A3219')
        : leftPane(centre - 0.15, y + depth, height * 0.38, 0.3, height * 0.36, '#8E5B33') +
          leftPane(centre - 0.11, y + depth, height * 0.42, 0.22, height * 0.28);
  }
  const side = Math.max(1, Math.round(depth / 0.8));
  for (let i = 0; i < side; i++) {
    const centre = y + ((i + 0.5) * depth) / side;
    art += rightPane(x + width, centre - 0.14, height * 0.38, 0.28, height * 0.36, '#704526');
    art += rightPane(x + width, centre - 0.1, height * 0.42, 0.2, height * 0.28);
  }
  art += polygon(
    [
      place(x + width, y, height),
      place(x + width, y + depth, height),
      place(x + width, ridge, height + rise * 0.92),
    ],
    '#DEC49A',
  );
  const lower = y + depth + eaves;
  art += polygon(
    [
      place(x0, lower, height - 6),
      place(x1, lower, height - 6),
      place(x1, ridge, height + rise),
      place(x0, ridge, height + rise),
    ],
    left,
  );
  const slope = depth / 2 + eaves;
  for (const share of [0.33, 0.66]) {
    const [at, z] = [lower - slope * share, height - 6 + (rise + 6) * share];
    art += polygon(
      [place(x0, at, z), place(x1, at, z), place(x1, at, z + 3), place(x0, at, z + 3)],
      right,
      'opacity="0.5"',
    );
  }
  art += polygon(
    [
      place(x0, ridge, height + rise),
      place(x1, ridge, height + rise),
      place(x1, ridge, height + rise + 5),
      place(x0, ridge, height + rise + 5),
    ],
    edge,
  );
  art += polygon(
    [
      place(x1, lower, height - 6),
      place(x1, ridge, height + rise),
      place(x1, ridge, height + rise + 6),
      place(x1, lower, height + 1),
    ],
    edge,
  );
  art += polygon(
    [
      place(x1, y - eaves, height - 5),
      place(x1, ridge, height + rise - 1),
      place(x1, ridge, height + rise + 6),
      place(x1, y - eaves, height + 3),
    ],
    left,
  );
  if (chimney)
    art += box(x + width * 0.25, y + depth * 0.6, height + rise * 0.45, 0.22, 0.22, rise * 0.75, [
      '#8F7C66',
      '#A8947A',
      '#796853',
    ]);
  return art;
}

const STONE = ['#D9C8A8', '#EFE0C0', '#C2A981'] as const;

export const tower = (x: number, y: number, size: number, height: number, roof: Roof, rise = 64): string =>
  box(x, y, 0, size, size, height, STONE) +
  box(x - 0.07, y - 0.07, height - 12, size + 0.14, size + 0.14, 12, ['#E6D5B4', '#FBEFD6', '#CDB58D']) +
  leftPane(x + size * 0.36, y + size, height * 0.55, size * 0.28, 18, '#6A4A30') +
  rightPane(x + size, y + size * 0.36, height * 0.55, size * 0.28, 18, '#54371F') +
  spire(x, y, height, size, rise, 0.16, roof);

function wall(x: number, y: number, length: number, height: number, along: 'x' | 'y'): string {
  const [width, depth] = along === 'x' ? [length, 0.34] : [0.34, length];
  let art = box(x, y, 0, width, depth, height, ['#D9C8A8', '#EADAB8', '#BFA67E']);
  for (let i = 0; i < length / 0.36 - 0.5; i++) {
    art +=
      along === 'x'
        ? box(x + i * 0.36, y + 0.2, height, 0.2, 0.14, 8, ['#F2E4C6', '#F2E4C6', '#C9B189'])
        : box(x + 0.2, y + i * 0.36, height, 0.14, 0.2, 8, ['#E4D3B0', '#E9DABA', '#C9B189']);
  }
  return art;
}

export function flag(x: number, y: number, z: number, color: string): string {
  const [a, b] = place(x, y, z);
  return (
    path(`M${a} ${b}V${b - 38}`, 'none', 'stroke="#6B4A30" stroke-width="3"') +
    path(
      `M${a + 1} ${b - 38}L${a + 30} ${b - 31}L${a + 20} ${b - 24}L${a + 30} ${b - 15}L${a + 1} ${b - 18}Z`,
      color,
    )
  );
}

export function castle(x: number, y: number, roof: Roof = 'teal', keep: Roof = 'orange'): string {
  let art = polygon(
    [
      place(x - 0.3, y + 4.3),
      place(x + 4.3, y + 4.3),
      place(x + 5, y + 3.9),
      place(x + 5, y + 0.4),
      place(x + 4.2, y),
    ],
    '#20382C',
    'opacity="0.28"',
  );
  art += box(x - 0.25, y - 0.25, 0, 4.5, 4.5, 10, ['#D8C39B', '#B9A27A', '#9A8460']);
  art +=
    tower(x, y, 0.8, 96, roof) + wall(x + 0.8, y + 0.2, 2.4, 52, 'x') + wall(x + 0.2, y + 0.8, 2.4, 52, 'y');
  art += box(x + 1, y + 1, 0, 1.9, 1.9, 112, ['#E6D5B4', '#F8EACD', '#D0B68C']);
  for (const c of [1.35, 2.2]) {
    art += leftPane(x + c, y + 2.9, 72, 0.26, 24, '#8E5B33') + leftPane(x + c + 0.05, y + 2.9, 75, 0.16, 18);
    art +=
      rightPane(x + 2.9, y + c, 72, 0.26, 24, '#704526') + rightPane(x + 2.9, y + c + 0.05, 75, 0.16, 18);
  }
  art += spire(x + 1, y + 1, 112, 1.9, 92, 0.2, keep) + tower(x + 1.62, y + 1.62, 0.66, 196, roof, 58);
  art += tower(x + 3.2, y, 0.8, 96, roof) + tower(x, y + 3.2, 0.8, 96, roof);
  art += wall(x + 3.46, y + 0.8, 2.4, 52, 'y') + wall(x + 0.8, y + 3.46, 2.4, 52, 'x');
  art +=
    leftPane(x + 1.55, y + 3.8, 6, 0.9, 40, '#7D6444') + leftPane(x + 1.65, y + 3.8, 6, 0.7, 35, '#4A2E1A');
  art += tower(x + 3.2, y + 3.2, 0.8, 104, roof);
  const [color] = roofs[keep];
  return art + flag(x + 0.4, y + 3.6, 158, color) + flag(x + 3.6, y + 0.4, 158, color);
}

const leaves = [
  ['#4D8259', '#6FA36B'],
  ['#3F7552', '#5E9463'],
  ['#5C8B4F', '#84AE62'],
  ['#C47B34', '#E3A04C'],
] as const;

const standing = (x: number, y: number, scale: number, art: string) =>
  `<g transform="translate(${x.toFixed(1)} ${y.toFixed(1)}) scale(${scale.toFixed(2)})">${art}</g>`;

export function tree(x: number, y: number, kind = 0, scale = 1): string {
  const [dark, light] = leaves[kind]!;
  return standing(
    x,
    y,
    scale,
    '<ellipse cx="9" cy="2" rx="24" ry="9" fill="#20382C" opacity="0.26"/>' +
      path('M-4 0V-20H4V0Z', '#7A5535') +
      path(
        'M0 -66C20 -66 26 -48 24 -38C30 -26 20 -12 0 -12C-20 -12 -30 -26 -24 -38C-26 -48 -20 -66 0 -66Z',
        dark,
      ) +
      path(
        'M-4 -64C10 -64 14 -50 10 -42C12 -32 2 -24 -10 -24C-24 -24 -26 -36 -22 -42C-22 -52 -16 -64 -4 -64Z',
        light,
      ),
  );
}

export function pine(x: number, y: number, scale = 1): string {
  const tiers = [
    [0, 26, 34],
    [-22, 21, 30],
    [-42, 15, 26],
  ] as const;
  const art = tiers.map(
    ([base, width, height]) =>
      path(`M0 ${base - height - 10}L${width} ${base - 8}Q0 ${base} ${-width} ${base - 8}Z`, '#2F6350') +
      path(
        `M0 ${base - height - 10}L${-width} ${base - 8}Q${-width * 0.4} ${base - 3} ${-width * 0.05} ${base - 4}Z`,
        '#4B8566',
      ),
  );
  return standing(
    x,
    y,
    scale,
    `<ellipse cx="8" cy="2" rx="20" ry="8" fill="#20382C" opacity="0.26"/>${path('M-4 0V-14H4V0Z', '#6B4A30')}${art.join('')}`,
  );
}

export const villager = (x: number, y: number, coat: string, hair: string): string =>
  standing(
    x,
    y,
    1,
    '<ellipse cx="4" cy="1" rx="12" ry="5" fill="#20382C" opacity="0.28"/>' +
      path('M-9 0Q-9 -25 0 -25Q9 -25 9 0Z', coat) +
      path('M2 -25Q9 -24 9 0H3Z', '#000', 'opacity="0.15"') +
      '<circle cx="0" cy="-31" r="9" fill="#F6CFAE"/>' +
      path('M-9.5 -29Q-11 -42 0 -42Q11 -42 9.5 -29Q4 -36 -3 -35Z', hair),
  );

/** How far from the way between two points; heights count twice in this view. */
export function distance(x: number, y: number, [ax, ay]: Point, [bx, by]: Point) {
  const [dx, dy, px, py] = [bx - ax, (by - ay) * 2, x - ax, (y - ay) * 2];
  const share = Math.max(0, Math.min(1, (px * dx + py * dy) / (dx * dx + dy * dy)));
  return Math.hypot(px - share * dx, py - share * dy);
}

/** Two tones of a ground, and that of the blades that grow there. */
const soils = {
  grass: ['#8DB06B', '#86AA66', '#6F9656'],
  steppe: ['#C4AF69', '#BCA662', '#9A8850'],
  path: ['#E4CA9A', '#DDC190', ''],
  water: ['#58A9AE', '#52A2A9', ''],
} as const;

/** Tiles seen from far above, strewn with what belongs there. `shift` moves them sideways. */
export function land(
  width: number,
  height: number,
  seed: number,
  soilAt: (x: number, y: number) => keyof typeof soils,
  shift = 0,
): string {
  const random = dice(seed);
  let art = polygon(
    [
      [0, 0],
      [width, 0],
      [width, height],
      [0, height],
    ],
    soils[soilAt(0, 0)][0],
  );
  for (let row = 0; row * 22 < height; row++)
    for (let column = 0; column * 88 <= width + 44; column++) {
      const [x, y] = [column * 88 + (row % 2) * 44 + shift, row * 22];
      const soil = soilAt(x, y + 22);
      const [light, dark, blades] = soils[soil];
      const fill = (row >> 1) % 2 ? dark : light;
      art += polygon(
        [
          [x, y],
          [x + 44, y + 22],
          [x, y + 44],
          [x - 44, y + 22],
        ],
        fill,
        `stroke="${fill}" stroke-width="0.8"`,
      );
      const luck = random();
      if (soil === 'path') {
        if (luck < 0.4) art += `<ellipse cx="${x}" cy="${y + 22}" rx="6" ry="3" fill="#CDAE7B"/>`;
      } else if (soil === 'water') {
        if (luck < 0.4)
          art += path(
            `M${x - 16} ${y + 22}q8 -5 16 0q8 5 16 0`,
            'none',
            'stroke="#A9DAD7" stroke-width="2.5" opacity="0.7"',
          );
      } else if (luck < 0.3)
        art += path(`M${x} ${y + 24}q2 -7 4 0q2 -9 4 0`, 'none', `stroke="${blades}" stroke-width="2.5"`);
      else if (luck < 0.38) art += `<circle cx="${x + 10}" cy="${y + 20}" r="3" fill="#FFF1CF"/>`;
    }
  return art;
}
