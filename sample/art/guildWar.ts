/*
 * Draws all of the guild war into the shared world: the battlefield, intact and ruined buildings,
 * animated fights, flags and signs, crowns and banners. drawGuildWar runs the parts in turn; they
 * do not depend on each other's results. What binds them is the table of sides, which gives lan
 * and hong their colours and roofs, and the castles, from which roads, bridges and clearings are
 * derived. Still pictures go to world directly, while moving ones are lists of pieces with
 * motions, passed to skeleton. A motion finds its piece by name, and its times run from 0 to 1 as
 * shares of the given seconds.
 */
import { C, circle, glow, gradient, icon, mix, path, rect, reliefIcon, star } from '../../tools/art/svg.ts';
import { at, crowd, grove } from './city.ts';
import { box, castle, dice, distance, land, place, polygon, tower, type Roof } from './iso.ts';
import { words } from './lettering.ts';
import { skeleton, type Motion, type Piece } from './skeletons.ts';
import { world } from './world.ts';

// The field on which two guilds meet: blue below, red above, a river between them, and three roads across it.

const [WIDTH, HEIGHT] = [960, 1600];
/**
 * Top and bottom of the water as y.
 */
const RIVER = [770, 850] as const;
/** In the picture, which is 240 points wider than the screen and 320 higher. */
const castles = {
  lan: [
    [260, 1130],
    [480, 1220],
    [700, 1130],
  ],
  hong: [
    [260, 590],
    [480, 500],
    [700, 590],
  ],
} as const;
const { lan, hong } = castles;
/**
 * Seven roads in all: three that join castles of the same index across the river, and two on each
 * side that join neighbours. Both lists must run left, middle, right, or the crossing roads would
 * no longer be upright and would miss their bridges, which stand at the x of the lan castles.
 */
const roads = [
  ...lan.map((home, route) => [home, hong[route]!] as const),
  ...[lan, hong].flatMap(([left, middle, right]) => [[left, middle] as const, [middle, right] as const]),
];

/**
 * The keys are used in picture and piece names, so they are more than labels. A castle uses both
 * roofs; the single tower uses just the first.
 */
const sides = {
  lan: { tone: '#3679BD', light: '#78B4EA', dark: '#1F4F85', roof: 'blue', keep: 'teal' },
  hong: { tone: '#C23A3A', light: '#F5978D', dark: '#861F26', roof: 'red', keep: 'orange' },
} as const satisfies Record<string, { tone: string; light: string; dark: string; roof: Roof; keep: Roof }>;
type Side = keyof typeof sides;

const scaled = (scale: number, art: string) => `<g transform="scale(${scale})">${art}</g>`;
const toRoads = (x: number, y: number) => Math.min(...roads.map(([from, to]) => distance(x, y, from, to)));

/**
 * Water is asked first because three roads cross the river; asked later, the soil there would be
 * path and the river would be broken beside each bridge. Outside the river, anything within 52 of
 * a road is path, and the rest depends on the bank.
 */
function soilAt(x: number, y: number) {
  if (y > RIVER[0] && y < RIVER[1]) return 'water';
  if (toRoads(x, y) < 52) return 'path';
  return y < RIVER[0] ? 'steppe' : 'grass';
}

/**
 * The deck begins 16 above the river and is 100 long, from 754 to 854, so it overlaps both banks
 * of the water at 770 and 850. Rails are painted after the planks, and posts after the rails.
 */
const bridge = (x: number): string =>
  at(
    x,
    RIVER[0] - 16,
    path('M-52 6H52V106H-52Z', '#20382C', 'opacity="0.25"') +
      rect(-46, 0, 92, 100, 3, '#B77A3C') +
      Array.from({ length: 7 }, (_, i) =>
        rect(-46, 2 + i * 14, 92, 11, 2, i % 2 ? '#C98A4C' : '#D29A5C'),
      ).join('') +
      [-52, 44].map(edge => rect(edge, -8, 8, 112, 3, '#7A4A2A')).join('') +
      [-52, 44].flatMap(edge => [-12, 42, 94].map(y => rect(edge - 2, y, 12, 14, 3, '#8E5B33'))).join(''),
  );

function drawField(): void {
  // No tree stands between 762 and 894, which keeps river and banks open. Around a castle the
  // clearing is 125 to either side, 230 upwards and 75 downwards. The 76 from a road leaves a
  // strip of 24 beside the path, which is 52 wide on each side.
  const free = (x: number, y: number) =>
    toRoads(x, y) > 76 &&
    (y < RIVER[0] - 8 || y > RIVER[1] + 44) &&
    // Room for the castles and the towers.
    [...lan, ...hong].every(([px, py]) => Math.abs(px - x) > 125 || y > py + 75 || y < py - 230);
  // Painting order matters: the bridges must cover the water, and the evening light comes last so
  // that it tints ground and trees of the upper bank alike. It fades from 0.34 at the top to
  // nothing at the river, so no hard line shows there. The castles are not part of this picture.
  world.image(
    'gonghuizhan_bg_png',
    WIDTH,
    HEIGHT,
    // A column of tiles lies below each castle.
    land(WIDTH, HEIGHT, 29, soilAt, -4) +
      lan.map(([x]) => bridge(x)).join('') +
      crowd([
        ...grove(WIDTH, 0, 400, 90, 5, free),
        ...grove(WIDTH, 400, RIVER[0], 70, 11, free),
        ...grove(WIDTH, RIVER[1], 1340, 90, 3, free),
        ...grove(WIDTH, 1340, HEIGHT, 60, 8, free),
      ]) +
      // The enemy's land lies in evening light.
      gradient(
        [
          [0, '#7A1F1F', 0.34],
          [1, '#7A1F1F', 0],
        ],
        paint => rect(0, 0, WIDTH, RIVER[0], 0, paint),
      ),
    1,
  );
}

/**
 * The base is the y at which the art's own 0 0 is placed; what remains below it, 66 here, is room
 * for the parts that lie in front of the middle.
 */
const CASTLE = { width: 270, height: 300, base: 234 };
const TOWER = { width: 180, height: 222, base: 180 };

/**
 * Moves the origin to the middle of the base line, 135 234 for a castle and 90 180 for a tower.
 * Intact and ruined buildings go through here with the same scale, so one can replace the other
 * without a jump.
 */
const stand = ({ width, base }: typeof CASTLE, scale: number, art: string) =>
  at(width / 2, base, scaled(scale, art));

/**
 * Each stone takes three numbers: x, y and size. For numbers from 0 to 1 and a reach of 130, x
 * lies within 130 of the middle and y between -27 and 64, so more stones fall in front than
 * behind. Sizes run from 8 to 20.
 */
const rubble = (count: number, reach: number, seed: number) => {
  const random = dice(seed);
  return Array.from({ length: count }, () => {
    const [x, y, size] = [(random() - 0.5) * reach * 2, (random() - 0.3) * reach * 0.7, 8 + random() * 12];
    return path(`M${x} ${y}l${size * 0.4} ${-size}l${size} ${size * 0.2}l${size * 0.2} ${size}Z`, '#A8916B');
  }).join('');
};
/**
 * Four puffs that rise, widen and thin out, with opacities 0.6, 0.47, 0.34 and 0.21. The step of
 * 0.13 allows one more; a sixth would fall below zero.
 */
const smoke = (x: number, y: number, scale: number) =>
  at(
    x,
    y,
    scaled(
      scale,
      [
        [0, 0, 16],
        [10, -24, 20],
        [-4, -52, 24],
        [12, -84, 28],
      ]
        .map(([cx, cy, r], index) => circle(cx!, cy!, r!, '#4B4A4E', `opacity="${0.6 - index * 0.13}"`))
        .join(''),
    ),
  );
const STUMP = ['#CDB892', '#D9C8A8', '#A8916B'] as const;

function drawBuildings(): void {
  // Painted from back to front: the rear turret, the tower over it, the banners on its face, then
  // the two turrets at the sides. In another order the rear turret would show through the tower.
  const keep = (side: Side) => {
    const { roof, tone, light } = sides[side];
    // Hangs at depth 0.62, the front face of a tower that begins at -0.62 and is 1.24 deep. The
    // middle of the lower end is 9 deeper than its corners. The light banner is narrower and ends
    // at 50 instead of 40, so the tone stays visible around it.
    const banner = (left: number, right: number, bottom: number, fill: string) =>
      polygon(
        [
          place(left, 0.62, 92),
          place(right, 0.62, 92),
          place(right, 0.62, bottom),
          place((left + right) / 2, 0.62, bottom - 9),
          place(left, 0.62, bottom),
        ],
        fill,
      );
    return (
      `<ellipse cx="14" cy="8" rx="84" ry="38" fill="#20382C" opacity="0.26"/>` +
      box(-1, -1, 0, 2, 2, 14, ['#D8C39B', '#B9A27A', '#9A8460']) +
      box(-0.9, -0.9, 14, 0.4, 0.4, 26, ['#F2E4C6', '#F8EACD', '#C9B189']) +
      tower(-0.62, -0.62, 1.24, 124, roof, 72) +
      banner(-0.3, 0.3, 40, tone) +
      banner(-0.2, 0.2, 50, light) +
      box(-0.9, 0.5, 14, 0.4, 0.4, 26, ['#F2E4C6', '#F8EACD', '#C9B189']) +
      box(0.5, -0.9, 14, 0.4, 0.4, 26, ['#F2E4C6', '#F8EACD', '#C9B189'])
    );
  };
  for (const side of Object.keys(sides) as Side[]) {
    // Renamed on unpacking, because keep is already the function above.
    const { roof, keep: hall } = sides[side];
    world.image(
      `common_guild_${side}_01_png`,
      CASTLE.width,
      CASTLE.height,
      stand(CASTLE, 0.62, castle(-2, -2, roof, hall)),
    );
    world.image(`common_guild_${side}_02_png`, TOWER.width, TOWER.height, stand(TOWER, 0.82, keep(side)));
  }
  const scorched = (rx: number) =>
    `<ellipse cx="0" cy="6" rx="${rx}" ry="${rx * 0.4}" fill="#3A2F2A" opacity="0.4"/>`;
  // One ruin serves both sides, so it carries no colour of either. The walls are listed from the
  // back corner to the front one, with the smoke between them, and the rubble lies before the last
  // corner. The slab is 10 high and the walls start at 8, which sinks them into it and leaves no
  // gap.
  world.image(
    'common_guild_chengbaosun_png',
    CASTLE.width,
    CASTLE.height,
    stand(
      CASTLE,
      0.62,
      scorched(196) +
        box(-2.25, -2.25, 0, 4.5, 4.5, 10, ['#C9B58E', '#A9926C', '#8A7452']) +
        box(-2, -2, 8, 0.8, 0.8, 46, STUMP) +
        box(-1, -1.8, 8, 2, 0.34, 24, STUMP) +
        box(-1.8, -1, 8, 0.34, 1.6, 30, STUMP) +
        smoke(10, -50, 1.5) +
        box(-0.9, -0.9, 8, 1.2, 1.4, 58, STUMP) +
        box(1.2, -2, 8, 0.8, 0.8, 30, STUMP) +
        box(-2, 1.2, 8, 0.8, 0.8, 62, STUMP) +
        box(1.46, -0.4, 8, 0.34, 1.2, 20, STUMP) +
        box(-0.6, 1.46, 8, 1, 0.34, 26, STUMP) +
        rubble(22, 130, 4) +
        box(1.2, 1.2, 8, 0.8, 0.8, 24, STUMP),
    ),
  );
  world.image(
    'common_guild_jiantasun_png',
    TOWER.width,
    TOWER.height,
    stand(
      TOWER,
      0.82,
      scorched(92) +
        box(-1.1, -1.1, 0, 2.2, 2.2, 12, ['#C9B58E', '#A9926C', '#8A7452']) +
        box(-0.95, -0.95, 12, 0.6, 0.6, 22, STUMP) +
        smoke(0, -34, 0.9) +
        box(-0.7, -0.7, 12, 1.4, 0.5, 44, STUMP) +
        box(-0.7, -0.2, 12, 0.5, 0.9, 26, STUMP) +
        rubble(12, 60, 9) +
        box(0.4, 0.4, 12, 0.6, 0.6, 14, STUMP),
    ),
  );
}

// ---- What moves

/** Three of each side strike at each other in a cloud of dust. */
function drawClash(): void {
  // A soldier is two pieces, a body with its foot at 0 0 and a sword that names the body as its
  // parent, so that it goes along when the body leaps. The sword's place is given from the body's
  // foot. Its own origin is at the hilt, about which it swings. Red is the mirror image of blue:
  // sword and shield change hands.
  const soldier = (side: Side, name: string, x: number, y: number): Piece[] => {
    const { tone, dark, light } = sides[side];
    const isBlue = side === 'lan';
    return [
      {
        name,
        x,
        y,
        bounds: [-24, -56, 24, 8],
        svg:
          '<ellipse cx="3" cy="1" rx="14" ry="5" fill="#20382C" opacity="0.3"/>' +
          path('M-11 0Q-11 -27 0 -27Q11 -27 11 0Z', tone) +
          path('M2 -27Q11 -26 11 0H4Z', '#000', 'opacity="0.16"') +
          circle(0, -33, 10, '#F6CFAE') +
          path('M-11 -32Q-12 -46 0 -46Q12 -46 11 -32Q0 -38 -11 -32Z', '#C9D3D6') +
          path('M-1.5 -45Q0 -56 9 -52Q4 -50 3 -45Z', light) +
          at(isBlue ? -9 : 9, -13, circle(0, 0, 8.5, dark) + circle(0, 0, 5.5, light)),
      },
      {
        name: `${name}_sword`,
        parent: name,
        x: isBlue ? 10 : -10,
        y: -16,
        bounds: [-8, -38, 8, 8],
        svg:
          path('M-2.5 0V-30L0 -36L2.5 -30V0Z', '#F4F9FB') +
          rect(-7, -3, 14, 4, 2, '#E8942A') +
          rect(-1.5, 0, 3, 7, 1, '#7A4A2A'),
      },
    ];
  };
  // Names are side and index, as in hong0 and lan2. The motions below are stored under the same
  // names, so a fourth soldier would need a motion of its own.
  const army = (side: Side, places: readonly (readonly [number, number])[]) =>
    places.map(([x, y], index) => soldier(side, `${side}${index}`, x, y));
  const red = army('hong', [
    [-34, -14],
    [4, -22],
    [40, -12],
  ]);
  const blue = army('lan', [
    [-40, 42],
    [-4, 50],
    [34, 40],
  ]);
  const puff = (name: string, x: number, y: number, r: number): Piece => ({
    name,
    x,
    y,
    bounds: [-r, -r, r, r],
    svg: circle(0, 0, r, '#F2E4C6', 'opacity="0.85"') + circle(-r * 0.25, -r * 0.2, r * 0.6, '#FFF5E3'),
  });
  const puffs = [puff('dust0', -44, 20, 18), puff('dust1', 0, 30, 22), puff('dust2', 46, 18, 17)];
  const flash: Piece = {
    name: 'flash',
    x: 0,
    y: 0,
    bounds: [-40, -40, 40, 40],
    svg: glow(0, 0, 40, 40, '#FFE7A3') + star(0, 0, 20, '#FFFFFF'),
    glow: true,
  };
  // Five keys at quarters of the time; the soldier is displaced on every other one. With phase 0
  // and reach 12 the y runs 0, 12, 0, 12, 0, with phase 1 it runs 12, 0, 12, 0, 12. Either way the
  // last key equals the first, so the motion can repeat without a jump.
  const leap = (phase: number, reach: number): Motion => ({
    move: [0, 1, 2, 3, 4].map(step => [step / 4, 0, (step + phase) % 2 ? reach : 0] as const),
    turn: [0, 1, 0, -1, 0].map((way, step) => [step / 4, way * 7] as const),
  });
  // Seven keys switch between 15 and 95 degrees. Their number has to be odd, so that the sword
  // ends where it began.
  const swing = (way: number, phase: number): Motion => ({
    turn: Array.from({ length: 7 }, (_, i) => [i / 6, way * ((i + phase) % 2 ? 95 : 15)] as const),
  });
  const motions: Record<string, Motion> = {};
  for (const index of [0, 1, 2]) {
    // A positive reach moves red down and a negative one moves blue up, so the two approach each
    // other. The phases of facing soldiers differ by one: when hong0 lunges, lan0 is back in its
    // place.
    motions[`hong${index}`] = leap(index, 12);
    motions[`lan${index}`] = leap(index + 1, -12);
    motions[`hong${index}_sword`] = swing(-1, index);
    motions[`lan${index}_sword`] = swing(1, index + 1);
    // The clouds follow each other: 0 to 0.55, 0.2 to 0.75, 0.4 to 0.95. The 0.01 keeps the second
    // key apart from the one at 0 when the start is 0. A fourth cloud would end at 1.15, beyond
    // the end of the motion.
    const [start, end] = [index * 0.2, index * 0.2 + 0.55];
    motions[`dust${index}`] = {
      scale: [
        [0, 0.3],
        [start + 0.01, 0.3],
        [end, 1.25],
        [1, 1.3],
      ],
      alpha: [
        [0, 0],
        [start + 0.01, 0.9],
        [end, 0],
        [1, 0],
      ],
    };
  }
  // Time, x and y of each flash.
  const sparks = [
    [0.1, -30, 6],
    [0.35, 28, 12],
    [0.6, -4, 4],
    [0.85, 40, 16],
  ] as const;
  // Each flash grows and fades within 0.1 before and after its time. The times are 0.25 apart, so
  // 0.05 of darkness remain between two flashes, and the first begins exactly at 0. Its position
  // is set from time 0 on instead of 0.1, so that it already appears in the right place.
  motions.flash = {
    move: sparks.map(([time, x, y], index) => [index ? time : 0, x, y] as const),
    scale: sparks.flatMap(([time]) => [
      [time - 0.1, 0.2] as const,
      [time, 1] as const,
      [time + 0.1, 0.2] as const,
    ]),
    alpha: sparks.flatMap(([time]) => [
      [time - 0.1, 0] as const,
      [time, 1] as const,
      [time + 0.1, 0] as const,
    ]),
  };
  // The same name serves for the skeleton and for its single motion.
  const name = 'common_gonghuizhanzdz';
  skeleton(
    name,
    [...red.flat(), ...blue.flat(), ...puffs, flash],
    { [name]: { seconds: 1.4, pieces: motions } },
    2,
  );
}

function drawFlags(): void {
  for (const [name, side] of [
    ['common_gonghuizhanqzl', 'lan'],
    ['common_gonghuizhanqzh', 'hong'],
  ] as const) {
    const { tone, light, dark } = sides[side];
    // The lower hem is cut in: it hangs to 46 at both corners and to 38 in the middle.
    const cloth = (width: number, more = ''): string =>
      path(`M0 0H${width}V46L${width / 2} 38L0 46Z`, tone) + more;
    // The cloth has its origin at its upper left corner, against the pole, so turning it moves the
    // free end and leaves it attached. The first and last keys are equal in turn and scale, which
    // lets the waving repeat smoothly.
    skeleton(
      name,
      [
        {
          name: 'pole',
          bounds: [-6, -128, 6, 6],
          svg: rect(-2.5, -120, 5, 122, 2, '#7A4A2A') + circle(0, -122, 5, C.amber),
        },
        {
          name: 'cloth',
          x: 2,
          y: -114,
          bounds: [0, -4, 76, 56],
          svg:
            cloth(66, path('M0 0H66V6H0Z', light) + path('M44 0H66V46L44 39Z', dark, 'opacity="0.35"')) +
            icon('griffin-shield', 14, 7, 30, '#FFF5E3'),
        },
      ],
      {
        [name]: {
          seconds: 1.8,
          pieces: {
            cloth: {
              turn: [
                [0, -5],
                [0.3, 4],
                [0.6, -3],
                [0.8, 6],
                [1, -5],
              ],
              scale: [
                [0, 1],
                [0.35, 0.95],
                [0.7, 1.03],
                [1, 1],
              ],
            },
          },
        },
      },
      2,
    );
  }
}

/**
 * Appears until the first share, stays, and vanishes from the second to the end. The shares must
 * lie in order between 0 and 1.
 */
const fading = (from = 0.15, until = 0.8): Motion['alpha'] => [
  [0, 0],
  [from, 1],
  [until, 1],
  [1, 0],
];

/** Stones fly from a wall that falls. */
function drawRuin(): void {
  const name = 'common_gonghuizhanjzhh';
  // Sizes go round through 8, 12 and 16. The widest point is one size from the middle, so bounds
  // of 20 hold the largest stone in any position.
  const stones = Array.from({ length: 9 }, (_, index): Piece => {
    const size = 8 + (index % 3) * 4;
    return {
      name: `stone${index}`,
      bounds: [-20, -20, 20, 20],
      svg: path(
        `M${-size} 2L${-size * 0.3} ${-size}L${size} ${-size * 0.4}L${size * 0.6} ${size}Z`,
        '#CDB892',
      ),
    };
  });
  // Five clouds side by side, 34 apart from -68 to 68, every other one 26 higher so that they do
  // not form a straight row.
  const clouds = Array.from({ length: 5 }, (_, index): Piece => ({
    name: `cloud${index}`,
    x: (index - 2) * 34,
    y: 10 - (index % 2) * 26,
    bounds: [-46, -46, 46, 46],
    svg: circle(0, 0, 44, '#B8A78A', 'opacity="0.85"') + circle(-10, -10, 26, '#DCCBA8'),
  }));
  skeleton(
    name,
    [
      { name: 'fire', bounds: [-120, -120, 120, 120], svg: glow(0, 0, 120, 120, '#FFB347'), glow: true },
      ...clouds,
      ...stones,
    ],
    {
      [name]: {
        seconds: 1.2,
        pieces: {
          fire: {
            scale: [
              [0, 0.3],
              [0.25, 1.2],
              [1, 1],
            ],
            alpha: [
              [0, 0],
              [0.15, 1],
              [0.6, 0],
              [1, 0],
            ],
          },
          ...Object.fromEntries(
            clouds.map((cloud, index): [string, Motion] => [
              cloud.name,
              {
                scale: [
                  [0, 0.2],
                  [0.4 + index * 0.05, 1.1],
                  [1, 1.5],
                ],
                alpha: [
                  [0, 0.9],
                  [0.5, 0.8],
                  [1, 0],
                ],
              },
            ]),
          ),
          ...Object.fromEntries(
            stones.map((stone, index): [string, Motion] => {
              // Spreads nine stones over the upper half circle: index 0 flies left, 4 straight up,
              // 8 right. The 8 is the number of stones less one and has to change with it.
              const angle = Math.PI + (index / 8) * Math.PI;
              // On the screen up is negative, and the sine is never above zero on this half, so no
              // stone is thrown downwards. The width varies by 90, 114 and 138: stone 2 gets about
              // -98 and -78.
              const [x, y] = [Math.cos(angle) * (90 + (index % 3) * 24), Math.sin(angle) * 110];
              // At 0.4 the stone is at its highest and has covered 70% of its way to the side;
              // then it drops to 50 below the start, whatever its height was. It stays visible
              // until 0.8 and fades while it lands.
              return [
                stone.name,
                {
                  move: [
                    [0, 0, 0],
                    [0.4, x * 0.7, y],
                    [1, x, 50],
                  ],
                  turn: [
                    [0, 0],
                    [1, index % 2 ? 170 : -170],
                  ],
                  alpha: [
                    [0, 1],
                    [0.8, 1],
                    [1, 0],
                  ],
                },
              ];
            }),
          ),
        },
      },
    },
  );
}

const square = (reach: number) => [-reach, -reach, reach, reach] as const;
/** They fade towards their ends. */
const rays = (radius: number, color: string) => {
  // Fourteen beams, one every 360 / 14 degrees, each widening from 8 at the centre to 30 at its
  // end.
  const beams = Array.from(
    { length: 14 },
    (_, i) =>
      `<g transform="rotate(${(i * 360) / 14})">${path(`M-4 0L-15 -${radius}H15L4 0Z`, 'url(#beam)')}</g>`,
  );
  // Offsets 0, 0.5 and 1 with falling opacity, so a beam has vanished by the time it reaches the
  // radius.
  const stops = [0.55, 0.4, 0].map(
    (opacity, i) => `<stop offset="${i / 2}" stop-color="${color}" stop-opacity="${opacity}"/>`,
  );
  // The gradient is measured from the centre in the drawing's own units, so all turned beams can
  // share it. Its id is fixed: two sets of rays in one SVG would both refer to the same beam.
  return `<radialGradient id="beam" gradientUnits="userSpaceOnUse" cx="0" cy="0" r="${radius}">${stops.join('')}</radialGradient>${beams.join('')}`;
};
/**
 * 360 / 7 degrees is two of the fourteen steps. The rays then cover their old places, so a small
 * turn looks like an endless one when repeated.
 */
const turning: Motion = {
  turn: [
    [0, 0],
    [1, 360 / 7],
  ],
};

function drawSigns(): void {
  // Swords and sign arrive together by 0.2: the swords shrink from 2.4 and turn into place, the
  // sign overshoots to 1.15 and settles at 0.3. Light, swords and sign share one fading, so all
  // three leave at the same moment.
  const shout = (name: string, text: string, seconds: number) =>
    skeleton(
      name,
      [
        { name: 'light', bounds: square(240), svg: glow(0, 0, 240, 150, '#FFB347', 0.9), glow: true },
        {
          name: 'swords',
          y: -70,
          bounds: square(70),
          svg: reliefIcon('crossed-swords', -62, -62, 124, '#861F26'),
        },
        {
          name: 'sign',
          y: 30,
          bounds: [-260, -60, 260, 60],
          svg: words(text, 0, 0, { size: 76, fill: '#FFF3CF', stroke: '#3B1E08', width: 16 }),
        },
      ],
      {
        [name]: {
          seconds,
          pieces: {
            light: { alpha: fading() },
            swords: {
              turn: [
                [0, -80],
                [0.2, 0],
                [1, 0],
              ],
              scale: [
                [0, 2.4],
                [0.2, 1],
                [1, 1],
              ],
              alpha: fading(),
            },
            sign: {
              scale: [
                [0, 0.3],
                [0.2, 1.15],
                [0.3, 1],
                [1, 1],
              ],
              alpha: fading(),
            },
          },
        },
      },
    );
  shout('common_gonghuizhanzdks', '战斗开始', 2);

  // Over the winner's emblem.
  const shine = 'common_gonghuizhansllh_2';
  // Only the rays have a motion; the light behind them stands still.
  skeleton(
    shine,
    [
      { name: 'light', bounds: square(150), svg: glow(0, 0, 150, 150, '#FFD27A', 0.8), glow: true },
      { name: 'rays', bounds: square(170), svg: rays(170, '#FFD27A'), glow: true },
    ],
    { [shine]: { seconds: 3, pieces: { rays: turning } } },
  );

  const versus = 'common_gonghuizhanVS';
  // Light and sign swell together until the middle and return to their first size, the light by
  // far the more.
  skeleton(
    versus,
    [
      { name: 'light', bounds: square(110), svg: glow(0, 0, 110, 110, '#FFB347', 0.7), glow: true },
      {
        name: 'sign',
        bounds: [-80, -50, 80, 50],
        svg: words('VS', 0, 0, { size: 72, fill: '#FFD27A', stroke: '#3B1E08', width: 14 }),
      },
    ],
    {
      [versus]: {
        seconds: 1.6,
        pieces: {
          light: {
            scale: [
              [0, 0.8],
              [0.5, 1.15],
              [1, 0.8],
            ],
          },
          sign: {
            scale: [
              [0, 1],
              [0.5, 1.08],
              [1, 1],
            ],
          },
        },
      },
    },
  );

  // Paper in the colours of the guild rains on the winners.
  const party = 'common_gonghuizhanqplh';
  // Five colours in turn, so that neighbours in the list differ.
  const scraps = Array.from({ length: 26 }, (_, index): Piece => {
    const color = ['#F5B13D', '#78B4EA', '#7CC48A', '#F5978D', '#C2A3F0'][index % 5]!;
    return { name: `scrap${index}`, bounds: square(12), svg: rect(-8, -5, 16, 10, 2, color) };
  });
  const random = dice(41);
  skeleton(party, scraps, {
    [party]: {
      seconds: 4,
      pieces: Object.fromEntries(
        scraps.map(({ name }, index): [string, Motion] => {
          // Three numbers per scrap: x within 350 of the middle, a share of the way already
          // fallen, and a sideways drift of at most 80.
          const [x, start, drift] = [(random() - 0.5) * 700, random(), (random() - 0.5) * 160];
          // From 640 above the middle to 640 below it. With a start of 0.25 a scrap begins at
          // -320, reaches 640 at 0.75, jumps to -640 within 0.001 and is back at -320 at the end.
          // Both stretches have the same speed, since height and time are measured by the same
          // share.
          const y = (share: number) => -640 + 1280 * share;
          // Each begins somewhere on its way, so that the rain never stops.
          return [
            name,
            {
              move: [
                [0, x + drift * start, y(start)],
                [1 - start, x + drift, y(1)],
                [1 - start + 0.001, x, y(0)],
                [1, x + drift * start, y(start)],
              ],
              turn: [
                [0, 0],
                [0.5, index % 2 ? 170 : -170],
                [1, index % 2 ? 340 : -340],
              ],
            },
          ];
        }),
      ),
    },
  });
}

// ---- Crowns and banners

const crown = (size: number, fill: string, edge: string) =>
  scaled(
    size / 60,
    path(
      'M9 52L3 16L18 28L30 8L42 28L57 16L51 52Z',
      edge,
      `stroke="${edge}" stroke-width="5" stroke-linejoin="round"`,
    ) +
      path('M10 51L4 17L19 29L30 9L41 29L56 17L50 51Z', fill) +
      path('M30 9L41 29L56 17L50 51H30Z', '#000', 'opacity="0.12"') +
      path('M12 41H48L47 46H13Z', edge, 'opacity="0.55"') +
      [4, 30, 56].map((x, index) => circle(x, [15, 7, 15][index]!, 4, fill)).join(''),
  );

function drawCrowns(): void {
  // Fill and edge, in the order of crown's last two parameters, into which they are spread.
  const GOLD = ['#FFCB66', '#7A4A0C'] as const;
  world.image('gonghui_img_huangguan_png', 44, 44, crown(44, ...GOLD));
  world.image('gonghui_img_huangguandi01_png', 44, 44, crown(44, '#4E7FA8', '#12262F'));
  world.image('gonghui_img_huangguandi02_png', 44, 44, crown(44, '#A86262', '#12262F'));
  for (const [whose, side] of [
    ['wofang', 'lan'],
    ['difang', 'hong'],
  ] as const) {
    const { dark, light } = sides[side];
    const disc = circle(50, 50, 48, light) + circle(50, 50, 43, dark);
    // Places a crown of 60 on the disc of 100: 20 + 30 is the middle.
    const sized = (art: string) => at(20, 18, art);
    world.image(
      `gonghui_img_${whose}huangguan01_png`,
      100,
      100,
      disc + sized(crown(60, dark, mix(dark, light, 0.4))),
    );
    world.image(`gonghui_img_${whose}huangguan02_png`, 100, 100, disc + sized(crown(60, ...GOLD)));
  }
  // In the final result they fall into their places one after the other.
  for (const [name, side, isWon] of [
    ['common_gonghuizhanlsl', 'lan', true],
    ['common_gonghuizhanlsb', 'lan', false],
    ['common_gonghuizhanhsl', 'hong', true],
    ['common_gonghuizhanhsb', 'hong', false],
  ] as const) {
    const { dark, light } = sides[side];
    // A crown of 72 is moved by -36 in both directions below, so that it grows and shrinks about
    // its centre. A lost one is a dull mix of the side's own colours.
    const art = isWon ? crown(72, ...GOLD) : crown(72, mix(dark, light, 0.3), '#0B1A21');
    // A won crown drops in from 2.6 times its size, a lost one grows from 0.6; both dip to 0.9 and
    // then settle at 1. The motion ends in the final state, with the crown fully visible.
    skeleton(
      name,
      [
        {
          name: 'light',
          bounds: square(60),
          svg: isWon ? glow(0, 0, 60, 60, '#FFD27A', 0.8) : '',
          glow: true,
        },
        { name: 'crown', bounds: square(40), svg: at(-36, -36, art) },
      ],
      {
        [name]: {
          seconds: 0.6,
          pieces: {
            light: {
              scale: [
                [0, 0.2],
                [0.6, 1.3],
                [1, 1],
              ],
              alpha: [
                [0, 0],
                [0.5, 1],
                [1, 0.6],
              ],
            },
            crown: {
              scale: [
                [0, isWon ? 2.6 : 0.6],
                [0.6, 0.9],
                [1, 1],
              ],
              alpha: [
                [0, 0],
                [0.4, 1],
                [1, 1],
              ],
            },
          },
        },
      },
      2,
    );
  }
}

function drawBanners(): void {
  // One fighter above the other, as they came; the winner is in colour.
  const strip = (isWon: boolean) => {
    // Two lines fit exactly: 3 to 37 and 39 to 73, with 3 left above and below within the 76. The
    // icon of 24 sits 5 below the top of its line of 34.
    const line = (y: number, [top, bottom]: readonly [string, string], isWinner: boolean) =>
      gradient(
        [
          [0, top],
          [1, bottom],
        ],
        paint => rect(3, y, 206, 34, 13, paint),
      ) +
      icon(isWinner ? 'crossed-swords' : 'broken-shield', 12, y + 5, 24, isWinner ? C.amberLight : '#98A6AB');
    const grey = ['#56666D', '#435259'] as const;
    // The upper line is red and the lower one blue, but only the winner keeps its colour. With
    // isWon true the lower line is blue with crossed swords, and the upper is grey with a broken
    // shield; with false it is the reverse.
    return (
      rect(0, 0, 212, 76, 16, C.ink950, 'fill-opacity="0.92"') +
      line(3, isWon ? grey : ['#D65A50', '#A02D2F'], !isWon) +
      line(39, isWon ? ['#4E92D6', '#2A5F9C'] : grey, isWon)
    );
  };
  world.image('gonghui_img_shengfudi_png', 212, 76, strip(true));
  world.image('gonghui_img_shengfudi2_png', 212, 76, strip(false));

  // The flag tells which end is flat. With true the ribbon is cut straight at the left and has its
  // point at 640 70; with false it points to the left. The two trim lines stop short of the
  // slanted end.
  const ribbon = (side: Side, isLeft: boolean) => {
    const { tone, dark, light } = sides[side];
    return (
      gradient(
        [
          [0, mix(tone, light, 0.2)],
          [1, dark],
        ],
        paint => path(isLeft ? 'M0 0H600L640 70L600 140H0Z' : 'M40 0H640V140H40L0 70Z', paint),
      ) +
      path(
        isLeft ? 'M0 6H596M0 134H596' : 'M44 6H640M44 134H640',
        'none',
        `stroke="${C.amber}" stroke-width="3"`,
      ) +
      icon('griffin-shield', isLeft ? 490 : 40, 20, 100, '#fff', 'opacity="0.16"')
    );
  };
  // Blue gets the ribbon that is flat on the right, red the one that is flat on the left.
  world.image('gonghui_img_wofangqi_png', 640, 140, ribbon('lan', false));
  world.image('gonghui_img_difangqi_png', 640, 140, ribbon('hong', true));
  world.image(
    'gonghui_img_huoshengzhe_png',
    200,
    64,
    path('M0 10H28V54H0L12 32ZM200 10H172V54H200L188 32Z', '#97600F') +
      rect(18, 0, 164, 58, 10, C.amberEdge) +
      rect(21, 3, 158, 50, 8, C.amber) +
      words('获胜者', 100, 28, { size: 32, fill: C.amberText, width: 0 }),
  );
  world.image(
    'gonghui_img_buzhanersheng_png',
    420,
    120,
    glow(210, 60, 210, 60, '#FFB347', 0.6) +
      words('不战而胜', 210, 60, { size: 76, fill: '#FFF3CF', stroke: '#3B1E08', width: 16 }),
  );
  // A pill within a pill: the inner one is inset by 2.5 all round, and its radius shrinks by the
  // same amount, from 20 to 17.5, so the light rim is equally wide at the curves.
  const count = (side: Side) => {
    const { tone, dark, light } = sides[side];
    return (
      rect(0, 0, 76, 40, 20, C.onInk) +
      gradient(
        [
          [0, mix(tone, light, 0.25)],
          [1, dark],
        ],
        paint => rect(2.5, 2.5, 71, 35, 17.5, paint),
      ) +
      icon('swordman', 9, 8, 24, C.onInk)
    );
  };
  // One entry per side, count_lan and count_hong; their size must agree with the numbers in count.
  world.sheet(
    '_guildWar_m',
    (Object.keys(sides) as Side[]).map(side => ({
      name: `count_${side}`,
      width: 76,
      height: 40,
      svg: count(side),
    })),
  );
}

export function drawGuildWar(): void {
  drawField();
  drawBuildings();
  drawClash();
  drawFlags();
  drawRuin();
  drawSigns();
  drawCrowns();
  drawBanners();
}
