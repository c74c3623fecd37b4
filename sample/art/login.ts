/*
 * Composes the tall login picture and the logo that goes with it. Every layer is a string of SVG,
 * and the order in which the strings are joined is the depth: sky, mountains, lighthouse, town,
 * evening haze, lanterns, near hills, heroes, and at last the dark ground for the text. A layer
 * that moves in this order covers other things or loses its tint. The results go to `world.image`
 * under the names that the game asks for.
 */
import { C, circle, glow, gradient, mix, path, rect } from '../../tools/art/svg.ts';
import { heroes } from './cast.ts';
import { at } from './city.ts';
import { draw, put } from './figures.ts';
import { castle, dice, house, pine, tree } from './iso.ts';
import { words } from './lettering.ts';
import { rays } from './light.ts';
import { lantern } from './summoning.ts';
import { world } from './world.ts';

// What a player sees first: the city and its lighthouse at lantern hour, and those who are about to set out.

const [WIDTH, HEIGHT] = [960, 1600];
/**
 * Sky, lighthouse and the first hill follow this line, but the town and the lanterns have heights
 * of their own and must be moved by hand.
 */
const HORIZON = 760;
/** Where the heroes stand, above the words that ask for a tap. */
const GROUND = 1050;

/**
 * The sky ends 20 below the horizon because the first hill starts there at both sides; a shorter
 * one would leave a bare strip. The stars are spread by remainders instead of chance: star 6 lands
 * at 78, 102.
 */
const sky = (): string =>
  gradient(
    [
      [0, '#16203F'],
      [0.38, '#3D3F72'],
      [0.66, '#A4627C'],
      [0.86, '#F0A268'],
      [1, '#FFE0A0'],
    ],
    paint => rect(0, 0, WIDTH, HORIZON + 20, 0, paint),
  ) +
  Array.from({ length: 70 }, (_, i) =>
    circle(
      (i * 173) % WIDTH,
      (i * 97) % 480,
      1 + (i % 3) * 0.8,
      C.onInk,
      `opacity="${0.3 + (i % 4) * 0.15}"`,
    ),
  ).join('') +
  glow(480, HORIZON - 40, 520, 330, '#FFF1CF', 0.85) +
  rays(480, HORIZON - 30, 760, '#FFF1CF', { count: 22, strength: 0.4, turn: 0.08 });

/** The light that shows the way home; its beam goes out to sea. */
export const lighthouse = (): string =>
  gradient(
    [
      [0, '#FFE7A3', 0],
      [1, '#FFE7A3', 0.55],
    ],
    paint => path('M0 -168L-420 -250V-120Z', paint),
    true,
  ) +
  path('M-62 30Q-40 -8 0 -10Q52 -8 80 30Z', '#5C4A6A') +
  path('M-22 0L-15 -150H15L22 0Z', '#F6E3C4') +
  path('M6 0L4 -150H15L22 0Z', '#C49A86') +
  path('M-20 -42H20L18 -72H-18ZM-17 -104H17L16 -130H-16Z', '#B5432F') +
  rect(-20, -158, 40, 9, 3, '#5C4A6A') +
  rect(-12, -182, 24, 25, 4, '#FFF3CF') +
  path('M-19 -180L0 -206L19 -180Z', '#B5432F') +
  glow(0, -168, 120, 90, '#FFE7A3', 0.95);

const town = (): string => {
  const random = dice(23);
  const wood = Array.from({ length: 64 }, (_, i) => {
    const x = (i / 63) * WIDTH;
    const y = 838 + random() * 60 - Math.abs(x - 480) * 0.02;
    // The first number is the height on the picture, kept beside the drawing for the sort below.
    // The filter then clears the middle for the castle: of 64 trees those from 20 to 43 go, which
    // opens a gap from about x = 290 to 670.
    return [y, random() < 0.6 ? pine(x, y, 0.8 + random() * 0.4) : tree(x, y, i % 3, 0.9)] as const;
  }).filter((_, i) => i < 20 || i > 43);
  const homes = [
    [130, 822, 'red'],
    [250, 850, 'purple'],
    [716, 850, 'orange'],
    [846, 826, 'teal'],
  ] as const;
  // The castle is drawn at 786 but sorted as 842, so the houses at 822 and 826 fall behind it and
  // those at 850 before it.
  const things = [
    ...wood,
    ...homes.map(([x, y, roof]) => [y, at(x, y, house(-0.6, -0.6, 1.2, 1.2, 34, roof))] as const),
    [842, at(480, 786, `<g transform="scale(1.24)">${castle(-2.1, -2.1)}</g>`)] as const,
  ];
  // What stands lower on the picture is nearer and has to be painted later.
  return things
    .sort(([a], [b]) => a - b)
    .map(([, art]) => art)
    .join('');
};

/**
 * The curve reaches only half of `rise`: a hill at 780 with a rise of 60 has its top at 750. It is
 * filled down to the bottom edge and so covers what was painted there before.
 */
const hill = (y: number, rise: number, color: string): string =>
  path(`M0 ${y}Q${WIDTH / 2} ${y - rise} ${WIDTH} ${y}V${HEIGHT}H0Z`, color);

/** Who stands where, from the back to the front. */
const party = [
  ['017', 260, -22, 0.86],
  ['006', 664, -26, 0.88],
  ['001', 458, 10, 1],
] as const;

/** The game's name in gold, and a ribbon with what it is about. */
const logo = (): string => {
  // The two outer letters sit 10 lower than the inner ones, which bends the name into a slight
  // arch.
  const letters = [...'塔瑟维尔'].map((letter, i) => [letter, 84 + i * 97, i % 3 ? 68 : 78] as const);
  const row = (look: Parameters<typeof words>[3]) =>
    letters.map(([letter, x, y]) => words(letter, x, y, { size: 100, ...look })).join('');
  // Whole rows lie on each other, not whole letters; otherwise the wide outline of one letter
  // would cover the gold of its neighbour.
  return (
    row({ fill: '#3B1E08', stroke: '#3B1E08', width: 24 }) +
    row({ fill: C.amberEdge, stroke: C.amberEdge, width: 9 }) +
    gradient(
      [
        [0.15, '#FFFDF2'],
        [0.5, '#FFE39C'],
        [0.85, '#F5A52E'],
      ],
      paint => row({ fill: paint, width: 0 }),
    ) +
    path('M62 148H150V190H62L80 169ZM398 148H310V190H398L380 169Z', '#7E2A1E') +
    path('M96 142H364V184H96Z', '#C24A2E') +
    path('M96 142H364V146H96ZM96 180H364V184H96Z', C.amber) +
    words('灯火与远征', 230, 163, { size: 30, stroke: '#5A1D12', width: 5 })
  );
};

export function drawLogin(): void {
  world.image('chuanghao_img_logo_png', 460, 200, logo());
  // The order of `party` is kept, so the last hero stands in front. Each name there must be a key
  // of `heroes`, as the `!` silences the check.
  const people = party.map(([name, x, lower, size]) => put(x, GROUND + lower, draw(heroes[name]!), 0, size));
  const picture =
    sky() +
    path(
      `M0 ${HORIZON}V650L130 560L250 668L380 590L520 690L640 600L770 690L900 590L960 640V${HORIZON}Z`,
      '#8F5676',
      'opacity="0.75"',
    ) +
    at(786, HORIZON - 20, lighthouse()) +
    hill(HORIZON + 20, 60, '#857F58') +
    town() +
    // Evening lies over the town, but not over those who stand in front.
    gradient(
      [
        [0, '#5B2F5E', 0],
        [0.5, '#5B2F5E', 0.28],
        [1, '#2A2750', 0.6],
      ],
      paint => rect(0, 560, WIDTH, 440, 0, paint),
    ) +
    [
      [210, 560, 14],
      [300, 500, 9],
      [664, 520, 12],
      [604, 470, 7],
      [150, 640, 9],
      [380, 540, 7],
      [700, 600, 8],
    ]
      .map(([x, y, size]) => lantern(x!, y!, size!))
      .join('') +
    hill(GROUND - 50, 60, mix('#4F7A54', C.ink900, 0.35)) +
    glow(460, GROUND - 120, 420, 260, '#FFD98A', 0.55) +
    hill(GROUND - 26, 50, mix('#4F7A54', C.ink900, 0.5)) +
    people.join('') +
    gradient(
      [
        [0, C.ink950, 0],
        [0.3, C.ink950, 0.6],
        [1, C.ink950, 0.95],
      ],
      paint => rect(0, GROUND + 20, WIDTH, HEIGHT - GROUND - 20, 0, paint),
    );
  for (const name of ['bg_dengluditu_ditu_jpg', 'bg_dengluditu_jpg'])
    world.image(name, WIDTH, HEIGHT, picture, 1);
}
