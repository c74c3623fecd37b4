import { circle, glow, gradient, icon, path, rect, stroke } from '../../tools/art/svg.ts';
import { box, castle, dice, flag, house, pine, polygon, tower, tree, villager } from './iso.ts';
import { rays } from './light.ts';
import { namePlate } from './lettering.ts';
import { skeleton, type Animation } from './skeletons.ts';
import { world } from './world.ts';

interface Plot {
  /** Around the middle of the plot. */
  art: string;
  bounds: readonly [number, number, number, number];
  /** What moves on it. */
  spark?: { x: number; y: number; color: string; size: number };
}

interface Building extends Plot {
  name: string;
  title: string;
}

export const at = (x: number, y: number, art: string) => `<g transform="translate(${x} ${y})">${art}</g>`;

export const stoneRing = (radius: number) =>
  `<ellipse cx="0" cy="8" rx="${radius}" ry="${radius / 2}" fill="#8C7A5C"/><ellipse cx="0" cy="0" rx="${radius}" ry="${radius / 2}" fill="#E6D5B4"/><ellipse cx="0" cy="0" rx="${radius * 0.78}" ry="${radius * 0.39}" fill="#CDB58D"/>`;

export const gate = (color: string, glow: string) =>
  stoneRing(84) +
  path('M-62 0V-86C-62 -150 62 -150 62 -86V0H40V-84C40 -120 -40 -120 -40 -84V0Z', '#D9C8A8') +
  path('M20 -126C46 -120 62 -108 62 -86V0H40V-84C40 -98 34 -108 20 -114Z', '#A8916B') +
  path('M-40 0V-84C-40 -120 40 -120 40 -84V0Z', color) +
  `<ellipse cx="0" cy="-52" rx="24" ry="40" fill="${glow}" opacity="0.8"/>`;

export const buildings: Building[] = [
  {
    name: 'yxzh',
    title: '英雄召唤',
    bounds: [-150, -310, 160, 60],
    art: at(
      0,
      -44,
      house(-1.2, -1.2, 2.4, 2.2, 62, 'purple', { door: true, rise: 66 }) +
        tower(-1.6, -1.9, 0.7, 150, 'teal', 56),
    ),
    spark: { x: 0, y: -186, color: '#C2A3F0', size: 30 },
  },
  {
    name: 'yxjt',
    title: '英雄祭坛',
    bounds: [-120, -170, 120, 60],
    art:
      stoneRing(100) +
      [-70, 70]
        .map(
          x =>
            box(0, 0, 0, 0.3, 0.3, 70, ['#EFE0C0', '#E6D5B4', '#B9A27A']).replace(
              /^/,
              `<g transform="translate(${x} -14)">`,
            ) + '</g>',
        )
        .join('') +
      path('M-30 -8H30L22 -34H-22Z', '#7D6444') +
      path('M0 -110C34 -74 30 -34 0 -34C-30 -34 -34 -74 0 -110Z', '#F5B13D') +
      path('M0 -84C18 -62 16 -38 0 -38C-16 -38 -18 -62 0 -84Z', '#FFF1CF'),
    spark: { x: 0, y: -76, color: '#F5B13D', size: 34 },
  },
  {
    name: 'skzm',
    title: '时空之门',
    bounds: [-100, -160, 100, 60],
    art:
      gate('#1F4F85', '#8EDBFF') +
      stroke('M-16 -52C-16 -74 15 -76 15 -54C15 -38 -6 -38 -6 -52', '#E2F7FF', 5),
    spark: { x: 0, y: -56, color: '#78B4EA', size: 30 },
  },
  {
    name: 'bstz',
    title: '首领挑战',
    bounds: [-170, -250, 170, 40],
    art:
      path('M-160 10L-60 -190L-20 -160L30 -230L84 -130L110 -150L164 10Z', '#6E5A63') +
      path('M30 -230L84 -130L110 -150L164 10H40L10 -80Z', '#4A3A44') +
      path('M-40 10C-44 -60 44 -60 40 10Z', '#1D1510') +
      circle(-14, -18, 5, '#FF9C86') +
      circle(14, -18, 5, '#FF9C86') +
      path('M8 -206L30 -230L46 -200L34 -176L20 -186Z', '#F5B13D'),
    spark: { x: 28, y: -216, color: '#E9803F', size: 34 },
  },
  {
    name: 'jjtz',
    title: '竞技挑战',
    bounds: [-170, -150, 170, 80],
    art:
      '<ellipse cx="20" cy="16" rx="160" ry="62" fill="#20382C" opacity="0.26"/>' +
      path('M-150 0V-56C-150 -92 150 -92 150 -56V0C150 56 -150 56 -150 0Z', '#E2D0AC') +
      path('M44 38C106 30 150 18 150 0V-56C150 -30 102 -16 44 -8Z', '#BFA67E') +
      '<ellipse cy="-56" rx="150" ry="58" fill="#F6E9CC"/><ellipse cy="-54" rx="116" ry="42" fill="#A9713F"/><ellipse cy="-46" rx="103" ry="33" fill="#EBD2A2"/>' +
      icon('crossed-swords', -26, -72, 52, '#B9834E') +
      [-96, -56, -16, 24, 64]
        .map(x => path(`M${x} ${16 - Math.abs(x + 14) / 9}v-30c0 -14 24 -14 24 0v30z`, '#7A4A2A'))
        .join('') +
      flag(-1.4, 1.2, 70, '#C4503F') +
      flag(-1.1, -1.1, 56, '#F5B13D') +
      flag(1.6, -1, 74, '#3D8793'),
  },
  {
    name: 'yhzt',
    title: '永恒之塔',
    bounds: [-80, -340, 90, 50],
    art: at(
      0,
      -22,
      tower(-0.7, -0.7, 1.4, 120, 'teal', 10) +
        tower(-0.5, -0.5, 1, 200, 'teal', 10) +
        tower(-0.35, -0.35, 0.7, 258, 'orange', 58),
    ),
    spark: { x: 0, y: -330, color: '#FFD27A', size: 22 },
  },
  {
    name: 'fbtz',
    title: '副本挑战',
    bounds: [-110, -170, 120, 60],
    art: at(0, -30, house(-0.9, -0.8, 1.8, 1.6, 48, 'red', { door: true, chimney: true })),
  },
  {
    name: 'hssr',
    title: '黑市商人',
    bounds: [-90, -150, 90, 40],
    art:
      path('M-70 10V-60H70V10Z', '#8A5526') +
      path('M-60 10V-50H60V10Z', '#5A3219') +
      path('M-84 -56L-64 -118H64L84 -56Z', '#7B62AE') +
      [-56, -14, 28]
        .map(x => path(`M${x} -56L${x * 0.76 + 2} -118H${x * 0.76 + 20}L${x + 28} -56Z`, '#F2E4C6'))
        .join('') +
      rect(-72, -14, 144, 26, 5, '#B77A3C') +
      circle(-36, -22, 12, '#C23A3A') +
      circle(-8, -22, 12, '#57C08A') +
      circle(22, -22, 12, '#F5B13D'),
  },
  {
    name: 'sq',
    title: '神器殿',
    bounds: [-80, -150, 80, 50],
    art:
      stoneRing(64) +
      path('M0 -140L34 -84L0 -10L-34 -84Z', '#5FBDF2') +
      path('M0 -140L34 -84L0 -10Z', '#2D8FD0') +
      path('M0 -140L-10 -84L0 -10L-34 -84Z', '#8EDBFF'),
    spark: { x: 0, y: -84, color: '#8EDBFF', size: 30 },
  },
  {
    name: 'tjp',
    title: '铁匠铺',
    bounds: [-170, -210, 180, 70],
    art: at(0, -40, house(-1.3, -1.1, 2.6, 2.1, 60, 'orange', { door: true, chimney: true, rise: 62 })),
    spark: { x: -34, y: -150, color: '#F7B068', size: 22 },
  },
  {
    name: 'yj',
    title: '遗迹探险',
    bounds: [-150, -150, 150, 72],
    art:
      stoneRing(120) +
      [
        [-80, 86],
        [-36, 120],
        [30, 104],
        [80, 58],
      ]
        .map(([x, height]) =>
          at(
            x!,
            -4,
            path(`M-12 0V-${height}H12V0Z`, '#D9C8A8') +
              path(`M3 0V-${height}H12V0Z`, '#A8916B') +
              path(`M-17 -${height! - 10}V-${height}H17V-${height! - 10}Z`, '#EFE0C0'),
          ),
        )
        .join('') +
      path('M-50 -118H46V-130H-50Z', '#C2A981') +
      tree(-104, 12, 1, 0.8),
  },
];

/** A spark that swells, and a shadow of the locked state without it. */
export function raise(effect: string, { art, bounds, spark }: Plot): void {
  const size = spark?.size ?? 0;
  const glow = spark && {
    name: 'glow',
    x: spark.x,
    y: spark.y,
    bounds: [-size * 2, -size * 2, size * 2, size * 2] as const,
    svg:
      `<radialGradient id="glow"><stop offset="0" stop-color="${spark.color}" stop-opacity="0.95"/><stop offset="1" stop-color="${spark.color}" stop-opacity="0"/></radialGradient>` +
      circle(0, 0, size * 2, 'url(#glow)'),
    glow: true,
  };
  const living: Animation = {
    seconds: 2.4,
    pieces: spark
      ? {
          glow: {
            scale: [
              [0, 0.75],
              [0.5, 1.15],
              [1, 0.75],
            ],
            alpha: [
              [0, 0.15],
              [0.5, 0.4],
              [1, 0.15],
            ],
          },
        }
      : {
          house: {
            scale: [
              [0, 1],
              [1, 1],
            ],
          },
        },
  };
  const asleep: Animation = {
    seconds: 1,
    pieces: spark
      ? {
          glow: {
            alpha: [
              [0, 0],
              [1, 0],
            ],
          },
        }
      : {},
  };
  skeleton(
    effect,
    [{ name: 'house', bounds, svg: art }, ...(glow ? [glow] : [])],
    { [effect]: living, [`${effect}_daiji`]: asleep },
    2,
  );
}

function drawBuilding({ name, title, ...plot }: Building): void {
  raise(`zhujiemian_${name}`, plot);
  const { art, bounds } = plot;
  const plate = namePlate(title);
  world.image(`zhujiemian_txt_${name}_png`, plate.width, plate.height, plate.svg);
  const [left, top, right, bottom] = bounds;
  world.image(`zhujiemian_img_${name}_png`, right - left, bottom - top, at(-left, -top, art));
}

// ---- The scenery: five strips that pass each other when the city scrolls, the nearest one fastest

const HEIGHT = 1600;

function ground(width: number): string {
  const random = dice(7);
  // Two tiles wide, along both axes of the tiles.
  const isRoad = (tile: number) => ((tile % 11) + 11) % 11 < 2;
  let art = rect(0, 590, width, HEIGHT - 590, 0, '#8DB06B');
  for (let row = 25; row < 76; row++) {
    for (let column = -2; column * 88 < width + 90; column++) {
      const x = column * 88 + (row % 2) * 44;
      const y = row * 22 + 40;
      const step = column * 2 + (row % 2);
      const water = row >= 52 && row <= 56;
      const paved = !water && (isRoad((row + step) / 2) || isRoad((row - step) / 2 + 5));
      const tones = water ? ['#58A9AE', '#52A2A9'] : paved ? ['#E4CA9A', '#DDC190'] : ['#8DB06B', '#86AA66'];
      const fill = tones[(row >> 1) % 2 ? 0 : 1]!;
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
      if (water && luck < 0.4)
        art += path(
          `M${x - 16} ${y + 22}q8 -5 16 0q8 5 16 0`,
          'none',
          'stroke="#A9DAD7" stroke-width="2.5" opacity="0.7"',
        );
      else if (paved && luck < 0.5) art += `<ellipse cx="${x}" cy="${y + 22}" rx="6" ry="3" fill="#CDAE7B"/>`;
      else if (!water && luck < 0.3)
        art += path(`M${x} ${y + 24}q2 -7 4 0q2 -9 4 0`, 'none', 'stroke="#6F9656" stroke-width="2.5"');
      else if (!water && luck < 0.36) art += circle(x + 10, y + 20, 3, '#FFF1CF');
    }
  }
  return art;
}

/** The castle of the city, with two towers more than others have. */
const residence =
  '<g transform="scale(1.15)">' +
  tower(-3.1, -0.7, 0.8, 124, 'purple', 66) +
  tower(-0.7, -3.1, 0.8, 124, 'purple', 66) +
  castle(-2.1, -2.1) +
  '</g>';

const lamp =
  path('M-2 0V-46H2V0Z', '#5A3C25') +
  glow(0, -50, 30, 30, '#FFD27A', 0.8) +
  rect(-7, -60, 14, 16, 5, '#FFE7A3', 'stroke="#C9791B" stroke-width="2"');

const fountain =
  '<ellipse cy="6" rx="41" ry="21" fill="#A48B62"/><ellipse rx="41" ry="21" fill="#F1E2C2"/><ellipse rx="32" ry="15" fill="#5DB0B4"/>' +
  path('M-6 2V-30H6V2Z', '#D9C49B') +
  '<ellipse cy="-31" rx="17" ry="7" fill="#F1E2C2"/><ellipse cy="-32" rx="13" ry="5" fill="#A9E4E2"/>';

/** Things in drawing order: what stands lower covers what stands higher. */
export const crowd = (things: readonly (readonly [y: number, art: string])[]) =>
  [...things]
    .sort(([a], [b]) => a - b)
    .map(([, art]) => art)
    .join('');

export function grove(
  width: number,
  from: number,
  to: number,
  count: number,
  seed: number,
  free: (x: number, y: number) => boolean = () => true,
) {
  const random = dice(seed);
  const trees: [number, string][] = [];
  for (let i = 0; i < count; i++) {
    const [x, y, kind, scale] = [
      random() * width,
      from + random() * (to - from),
      random(),
      0.75 + random() * 0.45,
    ];
    if (free(x, y))
      trees.push([
        y,
        kind < 0.45 ? pine(x, y, scale + 0.1) : tree(x, y, kind < 0.92 ? Math.floor(random() * 3) : 3, scale),
      ]);
  }
  return trees;
}

function drawScenery(): void {
  const farWidth = 1400;
  const ridge = (y: number, step: number, height: number, seed: number) => {
    const random = dice(seed);
    const peaks = Array.from(
      { length: Math.ceil(farWidth / step) + 2 },
      (_, i) => `L${i * step} ${(y - (i % 2) * height * (0.6 + random() * 0.6)).toFixed(0)}`,
    );
    return `M0 ${HEIGHT}V${y}${peaks.join('')}V${HEIGHT}Z`;
  };
  const sky = gradient(
    [
      [0, '#2F6C84'],
      [0.2, '#8CC2C2'],
      [0.33, '#F8DFA8'],
    ],
    paint => rect(0, 0, farWidth, HEIGHT, 0, paint),
  );
  // At the start the sun stands right behind the castle.
  const [sunX, sunY] = [516, 500];
  world.image(
    'zhujiemian_bg_5_png',
    farWidth,
    HEIGHT,
    sky +
      glow(sunX, sunY, 460, 280, '#FFF1CF', 0.9) +
      rays(sunX, sunY, 620, '#FFF6DF', { count: 18, strength: 0.4, turn: 0.1 }) +
      path(ridge(570, 100, 170, 3), '#93B7AE') +
      path(ridge(600, 90, 120, 11), '#749F8A'),
    1,
  );
  const hillWidth = 2040;
  const hills = path(
    `M0 ${HEIGHT}V590C160 520 300 530 430 580C560 520 760 515 900 580C1060 520 1230 520 1360 590C1480 545 1580 550 1700 585C1820 525 1940 545 ${hillWidth} 580V${HEIGHT}Z`,
    '#79A066',
  );
  world.image('zhujiemian_bg_4_png', hillWidth, HEIGHT, hills + crowd(grove(hillWidth, 590, 720, 110, 5)), 1);
  const townWidth = 2200;
  const small = [
    [120, 640, 'orange'],
    [660, 680, 'teal'],
    [1620, 640, 'red'],
    [1900, 690, 'orange'],
    [2080, 860, 'teal'],
    [90, 1340, 'red'],
    [620, 1350, 'orange'],
    [1280, 1350, 'teal'],
    [1800, 1360, 'red'],
  ] as const;
  const people = [
    [905, 925, '#2A7480', '#C4622D'],
    [1085, 915, '#B5432F', '#3A2D3A'],
    [1060, 945, '#7E55BE', '#2F3B55'],
    [590, 935, '#F5E9D2', '#9B3B34'],
    [1500, 900, '#7E55BE', '#5A3E86'],
  ] as const;
  // Where buildings, stands and entrances lie, and how much room they take.
  const plots = [
    ...small.map(([x, y]) => [x, y, 90, 70] as const),
    [993, 720, 270, 190],
    [710, 850, 110, 90],
    [1281, 840, 90, 90],
    [856, 1000, 160, 130],
    [1185, 1010, 190, 110],
    [996, 1080, 180, 120],
    [993, 905, 70, 50],
    [1560, 700, 90, 110],
    [1540, 1030, 110, 90],
    [470, 1090, 130, 80],
    [320, 700, 190, 130],
    [230, 980, 110, 90],
    [370, 900, 90, 70],
    [1760, 810, 190, 110],
    [1880, 890, 90, 70],
    [1840, 1090, 110, 100],
    [100, 1090, 110, 100],
    [740, 1160, 60, 40],
    [1420, 1130, 60, 40],
  ] as const;
  const free = (x: number, y: number) =>
    plots.every(([px, py, dx, dy]) => Math.abs(px - x) > dx || Math.abs(py - y) > dy) &&
    (y < 1170 || y > 1290);
  world.image(
    'zhujiemian_bg_3_png',
    townWidth,
    HEIGHT,
    ground(townWidth) +
      crowd([
        ...grove(townWidth, 596, 690, 110, 9, free),
        ...grove(townWidth, 690, 1560, 420, 21, free),
        [845, at(993, 741, residence)],
        [906, at(993, 905, fountain)],
        ...[
          [880, 880],
          [1115, 865],
          [1250, 925],
          [640, 1000],
        ].map(([x, y]) => [y!, at(x!, y!, lamp)] as const),
        ...small.map(([x, y, roof]) => [y, at(x, y - 30, house(-0.7, -0.65, 1.4, 1.3, 36, roof))] as const),
        ...people.map(([x, y, coat, hair]) => [y, villager(x, y, coat, hair)] as const),
      ]),
    1,
  );
  const nearWidth = 3840;
  const near = grove(nearWidth, 250, 420, 130, 33).map(([y, art]) => [y, art] as const);
  world.image(
    'zhujiemian_bg_1_png',
    nearWidth / 2,
    240,
    `<g transform="scale(0.5)">${path(`M0 480V400Q480 350 960 400T1920 400T2880 400T${nearWidth} 400V480Z`, '#3F6E4C')}${crowd(near)}</g>`,
    1,
  );
}

export function drawCity(): void {
  drawScenery();
  for (const building of buildings) drawBuilding(building);
  const chest = (open: boolean) =>
    path('M8 40H72V70H8Z', '#B77A3C') +
    path(open ? 'M8 36L16 8H64L72 36Z' : 'M8 40C8 12 72 12 72 40Z', '#D9923F') +
    rect(34, 34, 12, 16, 3, '#FFD27A');
  world.image('zhujiemian_img_baoxiang_png', 80, 76, chest(false));
  for (const [name, title] of [
    ['rukou1', '更多玩法'],
    ['rukou2', '跨服战场'],
  ] as const) {
    const plate = namePlate(title);
    world.image(
      `zhujiemian_img_${name}_png`,
      180,
      190,
      at(
        90,
        140,
        `<g transform="scale(0.8)">${gate(name === 'rukou1' ? '#24613A' : '#861F26', name === 'rukou1' ? '#7CC48A' : '#F5978D')}</g>`,
      ) + at((180 - plate.width) / 2, 150, plate.svg),
    );
  }
  world.image('zhujiemian_img_leitai_png', 160, 70, at(80, 30, stoneRing(74)));
}
