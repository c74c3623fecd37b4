/*
 * Draws two New Year games: drawing lots from a bamboo tube, and smashing a gold or a silver egg
 * with a hammer. Still pictures go to world.image(), moving ones to skeleton(), both under fixed
 * names, several of which are numbered by place in a list. The texts and signs of the lots and the
 * events behind the eggs come from the tables, while silk() frames the scene of either game. An
 * egg, its halves, its shards and its hammer are all coloured from one Shell, so the two metals
 * share all their drawing code.
 */
import {
  C,
  circle,
  glow,
  gradient,
  icon,
  path,
  rect,
  reliefIcon,
  rhombus,
  star,
} from '../../tools/art/svg.ts';
import { eggEvents, fortunes } from '../tables/newYear.ts';
import { words } from './lettering.ts';
import { skeleton, type Piece } from './skeletons.ts';
import { world } from './world.ts';

const RED = '#A92F28';
const DARK_RED = '#6E1A1C';

/** A scene in the frame of a dialog: red silk, and a light in its middle. */
function silk(width: number, height: number, x: number, y: number, more: string): string {
  // The size is enough for an id: two scenes of equal size would share it, but their clips would
  // have the same shape as well.
  const id = `silk${width}x${height}`;
  // Scattered by fixed steps and remainders instead of chance, so the pattern stays the same for a
  // given size. In a scene of 576 × 340, cloud 4 has 692 % 576 - 10 = 106 and 40 + 388 % 280 =
  // 148. The height must be more than 60, or the remainder has nothing to divide by.
  const clouds = Array.from({ length: 14 }, (_, index) => {
    const [cx, cy] = [((index * 173) % width) - 10, 40 + ((index * 97) % (height - 60))];
    return `<g transform="translate(${cx} ${cy})" fill="none" stroke="#FFD27A" stroke-opacity="0.13" stroke-width="4">${path('M0 0Q-20 0 -20 -14Q-20 -28 -4 -26Q2 -42 20 -36Q40 -42 42 -22Q58 -20 54 -4Q52 4 40 0Z')}</g>`;
  }).join('');
  // Clouds, light and `more` may run over the edge, as the clip cuts them to the rounded frame.
  // The border is drawn after the group and so stays whole; inset by 2 with a stroke of 4, its
  // outer edge meets the edge of the picture.
  return (
    `<clipPath id="${id}">${rect(0, 0, width, height, 20, '#fff')}</clipPath><g clip-path="url(#${id})">` +
    gradient(
      [
        [0, DARK_RED],
        [1, RED],
      ],
      paint => rect(0, 0, width, height, 20, paint),
    ) +
    clouds +
    glow(x, y, width * 0.42, height * 0.5, C.amber, 0.6) +
    more +
    '</g>' +
    rect(2, 2, width - 4, height - 4, 18, 'none', `stroke="${C.amberEdge}" stroke-width="4"`)
  );
}

// ---- Lots

/** A slip of paper in a frame; its words run downwards. */
function lot(title: string, sign: string, tone: string): string {
  // One letter below the other, at y = 112, 178 and 244. A fourth would be at 310, inside the
  // round seal that begins at 286, so titles have room for three.
  const letters = [...title]
    .map((letter, index) => words(letter, 126, 112 + index * 66, { size: 58, fill: tone, width: 0 }))
    .join('');
  // Each rect is inset further than the one before, and what stays uncovered makes the bands of
  // the frame. The sign is placed by its corner: 101 + 25 and 297 + 25 give the middle of the
  // seal, (126, 322).
  return (
    rect(0, 0, 252, 392, 24, C.amberEdge) +
    rect(5, 5, 242, 382, 20, C.amberLight) +
    rect(14, 14, 224, 364, 14, tone) +
    rect(20, 20, 212, 352, 10, '#FFF6DF') +
    rhombus(126, 48, 84, tone) +
    rhombus(126, 48, 52, C.amberLight) +
    letters +
    circle(126, 322, 36, tone) +
    icon(sign, 101, 297, 50, '#FFE7A3')
  );
}

/**
 * The outer three rects have the measures of those in lot(), so front and back can take each
 * other's place without a jump in the frame.
 */
const back =
  rect(0, 0, 252, 392, 24, C.amberEdge) +
  rect(5, 5, 242, 382, 20, C.amberLight) +
  rect(14, 14, 224, 364, 14, RED) +
  rect(28, 28, 196, 336, 8, 'none', `stroke="${C.amber}" stroke-width="4"`) +
  circle(126, 196, 74, C.amber) +
  circle(126, 196, 66, DARK_RED) +
  words('签', 126, 196, { size: 72, fill: C.amberLight, width: 0 });

/**
 * Stands on y = 0 and grows upwards; the coloured tip is the top 26, whatever the height.
 */
const stick = (height: number, tip: string): string =>
  rect(-9, -height, 18, height, 5, '#D9A860') +
  rect(-9, -height, 7, height, 4, '#F0CB8A') +
  rect(-9, -height, 18, 26, 5, tip);

/** The bamboo tube with its lots; one climbs out while it is shaken. */
function drawTube(): void {
  // The remainder varies the heights between 104 and 141, which stays inside the 150 of the
  // bounds. As children of the tube they swing with it, and their own moves come on top of that.
  const sticks: Piece[] = [-44, -26, -8, 12, 30, 46].map((x, index) => ({
    name: `stick${index}`,
    parent: 'tube',
    x,
    y: -120,
    bounds: [-12, -150, 12, 10],
    svg: stick(104 + ((index * 37) % 38), index % 2 ? RED : '#C9791B'),
  }));
  // The front wall is a piece of its own, listed after the sticks so that it covers their lower
  // ends; 'tube' itself holds just the dark mouth behind them.
  const front: Piece = {
    name: 'front',
    parent: 'tube',
    bounds: [-80, -170, 80, 16],
    svg:
      gradient(
        [
          [0, '#C98A3C'],
          [0.3, '#F0CB8A'],
          [1, '#8A5A2A'],
        ],
        paint => path('M-66 -156Q0 -134 66 -156L58 0Q0 20 -58 0Z', paint),
        true,
      ) +
      path('M-66 -156Q0 -134 66 -156L65 -136Q0 -114 -65 -136Z', '#7A4A2A') +
      path('M-60 -26Q0 -6 60 -26L58 0Q0 20 -58 0Z', '#7A4A2A') +
      circle(0, -76, 36, RED) +
      words('吉', 0, -76, { size: 44, fill: C.amberLight, width: 0 }),
  };
  // Nine turns at steps of an eighth, from rest to rest. The tube's move reuses the same times and
  // lifts it by 14 at the odd ones, so hop and swing stay together.
  const shake = [0, 9, -11, 12, -12, 11, -9, 6, 0].map((turn, index) => [index / 8, turn] as const);
  // The fourth stick climbs to -92 and stays there. Its foot, which began at -120, is then at
  // -212, clear of the rim at about -156, so the lot is fully out when the animation ends. The
  // other sticks rattle and come back to 0.
  skeleton(
    'common_activity_yuandanbeijing_01',
    [
      {
        name: 'light',
        bounds: [-200, -320, 200, 40],
        svg: glow(0, -160, 196, 150, '#FFE7A3', 0.75),
      },
      {
        name: 'tube',
        bounds: [-76, -170, 76, -130],
        svg: `<ellipse cx="0" cy="-152" rx="66" ry="13" fill="#4A2E1A"/>`,
      },
      ...sticks,
      front,
    ],
    {
      daiji: {
        seconds: 1.2,
        pieces: {
          light: { alpha: [[0, 0.35], [0.5, 0.9], [1, 1]] }, // prettier-ignore
          tube: {
            turn: shake,
            move: shake.map(([at], index) => [at, 0, index % 2 ? -14 : 0] as const),
          },
          ...Object.fromEntries(
            sticks.map(({ name }, index) => [
              name,
              {
                move:
                  index === 3
                    ? ([[0, 0, 0], [0.3, 0, -12], [0.6, 0, -34], [1, 0, -92]] as const) // prettier-ignore
                    : ([[0, 0, 0], [0.25, 0, -10 - index * 2], [0.5, 0, 2], [0.75, 0, -12], [1, 0, 0]] as const), // prettier-ignore
              },
            ]),
          ),
        },
      },
    },
  );
}

const days = [
  '宜出门访友',
  '宜整理行囊',
  '宜围炉夜话',
  '宜寻宝探险',
  '宜切磋武艺',
  '宜点灯祈愿',
  '宜开门迎春',
];
/**
 * One numeral for each entry of `days`. A day more than there are numerals would be written with
 * "undefined" in its name.
 */
const numerals = '一二三四五六七';

/**
 * Draws the scene behind the lots, their fronts and sayings, the common back, the names and advice
 * of the days, the mark of a choice, and finally the tube.
 */
function drawLots(): void {
  // Two bowls with incense, equally far from the middle: (170 + 406) / 2 = 288. `side` is the
  // index, 0 or 1, and only picks the bowl's tone. The bowl comes last and covers the foot of the
  // stick.
  const smoke = [170, 406]
    .map(
      (x, side) =>
        path(`M${x} 316Q${x - 26} 250 ${x} 210T${x} 110`, 'none', 'stroke="#FFF3CF" stroke-opacity="0.16" stroke-width="10" stroke-linecap="round"') +
        rect(x - 4, 240, 8, 60, 3, '#8A5A2A') +
        circle(x, 238, 5, '#FF9C4A') +
        path(`M${x - 34} 298H${x + 34}L${x + 24} 336H${x - 24}Z`, side ? '#B98A3A' : '#C9963F'),
    )
    .join(''); // prettier-ignore
  const table = path('M0 300H576V340H0Z', '#4A1A16') + rect(0, 298, 576, 6, 0, C.amberEdge);
  world.image('ydhd_img_zhanbu_png', 576, 340, silk(576, 340, 288, 190, table + smoke));
  // A lot's number is its place in the table plus one, for picture and saying alike, so reordering
  // the table changes which lot a name shows.
  for (const [index, { title, sign, tone, saying }] of fortunes.entries()) {
    world.image(`ydhd_img_qian${index + 1}_png`, 252, 392, lot(title, sign, tone), 1);
    world.image(
      `ydhd_txt_qian${index + 1}_png`,
      420,
      90,
      words(saying, 210, 45, { size: 56, fill: '#FFF3CF', stroke: DARK_RED, width: 12 }),
    );
  }
  // The back takes the number after six lots. A seventh entry in the table would claim the same
  // name.
  world.image('ydhd_img_qian7_png', 252, 392, back, 1);
  for (const [index, text] of days.entries()) {
    const day = `第${numerals[index]}天`;
    world.image(
      `ydhd_txt_dintian${index + 1}_png`,
      120,
      32,
      words(day, 60, 16, { size: 24, fill: C.text, width: 0 }),
    );
    // The number is appended to 120 without padding: the names run from 1207 to 1209 and go on
    // with 12010 to 12013.
    world.image(
      `ydhd_txt_yhn120${7 + index}_png`,
      420,
      64,
      words(`${day} · ${text}`, 210, 32, { size: 36, fill: C.amberLight, width: 8 }),
    );
  }
  // A see-through mark: at a quarter of the opacity, what lies beneath still shows. Inset by 3
  // with a stroke of 6, it just fills the picture.
  world.image(
    'ydhd_img_xuanzhong_png',
    138,
    168,
    rect(3, 3, 132, 162, 16, C.amber, `fill-opacity="0.25" stroke="${C.amber}" stroke-width="6"`),
  );
  drawTube();
}

// ---- Eggs

const shell =
  'M0 -116C62 -116 92 -22 92 30C92 86 52 116 0 116C-52 116 -92 86 -92 30C-92 -22 -62 -116 0 -116Z';
/**
 * Starts with L, so it works only as the continuation of a path that is already at the left end,
 * (-100, 4). It reaches x = 100, wider than the shell's 92 on either side, so the egg is cut right
 * through.
 */
const crack = 'L-62 -8L-34 18L-8 -14L20 16L48 -12L74 12L100 -4';

/**
 * The tones of a metal from lit to shaded. Gradients run through all three; glow and shards take
 * single ones.
 */
interface Shell {
  light: string;
  middle: string;
  dark: string;
}
const gold: Shell = { light: '#FFF0B8', middle: '#F7BE45', dark: '#B56C14' };
const silver: Shell = { light: '#FFFFFF', middle: '#C9D6DC', dark: '#6F838D' };

/**
 * Numbers the clips of half(). It is never reset, so the halves of both eggs get ids of their own;
 * with equal ids, one half could be cut along the edge meant for the other.
 */
let parts = 0;
/**
 * Centred on (0, 0) and 116 high either way. Callers move and scale it through a group around it.
 */
const egg = ({ light, middle, dark }: Shell): string =>
  gradient(
    [
      [0, light],
      [0.45, middle],
      [1, dark],
    ],
    paint => path(shell, paint),
  ) +
  path('M-92 30C-92 86 -52 116 0 116C52 116 92 86 92 30Q60 76 0 76T-92 30Z', dark, 'opacity="0.35"') +
  '<ellipse cx="-34" cy="-46" rx="17" ry="32" fill="#fff" opacity="0.65" transform="rotate(24 -34 -46)"/>' +
  star(28, 18, 20, light, 'opacity="0.8"') +
  star(-30, 46, 13, light, 'opacity="0.7"') +
  star(46, -34, 10, light, 'opacity="0.8"');

/** What is left above or below the crack. */
function half(look: Shell, isUpper: boolean): string {
  const id = `half${++parts}`;
  // A box that ends in the crack on one side. Both halves use the same zigzag, so until they move
  // apart they fit together and look like a whole egg.
  const edge = isUpper ? `M-100 -130L-100 4${crack}V-130Z` : `M-100 130L-100 4${crack}V130Z`;
  return `<clipPath id="${id}">${path(edge, '#fff')}</clipPath><g clip-path="url(#${id})">${egg(look)}</g>`;
}

/** The handle's end is its joint. */
const hammer = (look: Shell): string =>
  rect(-8, -150, 16, 150, 7, '#7A4A2A') +
  rect(-8, -150, 6, 150, 3, '#A8703F') +
  gradient(
    [
      [0, look.light],
      [0.5, look.middle],
      [1, look.dark],
    ],
    paint => rect(-58, -184, 116, 58, 16, paint),
  ) +
  rect(-44, -184, 8, 58, 0, look.dark, 'opacity="0.5"') +
  rect(36, -184, 8, 58, 0, look.dark, 'opacity="0.5"');

/**
 * Room for the shell of 92 × 116, the same 130 up and down to which the clips of half() reach.
 */
const whole = [-110, -130, 110, 130] as const;

/**
 * Makes two skeletons, the egg at rest and the blow. In the first the egg's joint is at y = 110,
 * near its foot, and the art is moved up by 110: it rocks on its foot, yet its middle is at (0, 0)
 * as in the second, so one can replace the other in place.
 */
function drawEgg(look: Shell, idle: string, smash: string): void {
  skeleton(
    idle,
    [
      { name: 'light', bounds: [-190, -190, 190, 190], svg: glow(0, 0, 186, 186, look.middle, 0.8) },
      {
        name: 'egg',
        y: 110,
        bounds: [-110, -240, 110, 20],
        svg: `<g transform="translate(0 -110)">${egg(look)}</g>`,
      },
    ],
    {
      [idle]: {
        seconds: 3,
        pieces: {
          light: { alpha: [[0, 0.5], [0.5, 0.9], [1, 0.5]] }, // prettier-ignore
          egg: { turn: [[0, 0], [0.5, 0], [0.58, 7], [0.66, -7], [0.74, 5], [0.82, -4], [0.9, 0], [1, 0]] }, // prettier-ignore
        },
      },
    },
  );
  // Three shapes in turn, in two tones. All start in the middle of the egg and are hidden until
  // the blow.
  const shards = Array.from({ length: 10 }, (_, index): Piece => ({
    name: `shard${index}`,
    bounds: [-18, -18, 18, 18],
    svg: path(['M-14 8L2 -14L15 6Z', 'M-12 -10L14 -6L2 13Z', 'M-9 -12L11 -9L13 8L-6 12Z'][index % 3]!, index % 2 ? look.middle : look.light),
  })); // prettier-ignore
  const hit = 0.34;
  // The start of an alpha that is 0 up to the blow and 1 just after, at 0.35. Burst and shards
  // both begin with it, so they appear together; keys added behind it must be later than 0.35.
  const afterHit = [[0, 0], [hit, 0], [hit + 0.01, 1]] as const; // prettier-ignore
  skeleton(
    smash,
    [
      { name: 'glow', bounds: [-190, -190, 190, 190], svg: glow(0, 0, 186, 186, look.middle, 0.8) },
      { name: 'lower', bounds: whole, svg: half(look, false) },
      { name: 'burst', bounds: [-230, -230, 230, 230], svg: glow(0, 0, 226, 226, '#FFF3CF', 1), glow: true },
      { name: 'upper', bounds: whole, svg: half(look, true) },
      ...shards,
      { name: 'hammer', x: 190, y: 30, bounds: [-66, -192, 66, 8], svg: hammer(look) },
    ],
    {
      [smash]: {
        seconds: 1,
        pieces: {
          glow: { scale: [[0, 1], [hit, 1], [0.6, 1.2], [1, 1.2]] }, // prettier-ignore
          hammer: {
            turn: [[0, 15], [0.2, 42], [hit, -58], [0.44, -40], [1, -40]],
            alpha: [[0, 1], [0.5, 1], [0.65, 0], [1, 0]],
          }, // prettier-ignore
          lower: { move: [[0, 0, 0], [hit, 0, 0], [hit + 0.04, 0, 12], [0.5, 0, 0], [1, 0, 0]] }, // prettier-ignore
          upper: {
            move: [[0, 0, 0], [hit, 0, 0], [0.6, -60, -150], [1, -130, 40]],
            turn: [[0, 0], [hit, 0], [1, -120]],
            alpha: [[0, 1], [0.7, 1], [1, 0]],
          }, // prettier-ignore
          burst: {
            scale: [[0, 0.1], [hit, 0.1], [0.55, 1.1], [1, 1.2]],
            alpha: [...afterHit, [0.75, 1], [1, 0]],
          }, // prettier-ignore
          ...Object.fromEntries(
            shards.map(({ name }, index) => {
              // Ten directions, 36 degrees apart; the 10 has to match the number of shards, or
              // they no longer spread evenly.
              const angle = (index / 10) * 2 * Math.PI;
              // The end of the flight on a flattened circle. Shard 0 has (190, 0): it passes (152,
              // -40) at 0.65 and ends at (190, 70). The 40 up and then 70 down bend the straight
              // way into a throw.
              const [x, y] = [190 * Math.cos(angle), 150 * Math.sin(angle)];
              return [
                name,
                {
                  move: [[0, 0, 0], [hit, 0, 0], [0.65, x * 0.8, y * 0.8 - 40], [1, x, y + 70]],
                  turn: [[0, 0], [hit, 0], [1, index % 2 ? 170 : -170]],
                  alpha: [...afterHit, [0.75, 1], [1, 0]],
                },
              ]; // prettier-ignore
            }),
          ),
        },
      },
    },
  );
}

/**
 * A button with an egg and its name. Being chosen changes colours alone, so the two states can be
 * swapped without anything shifting.
 */
function selector(look: Shell, name: string, isChosen: boolean): string {
  return (
    rect(0, 0, 240, 120, 20, isChosen ? C.amberEdge : C.line) +
    rect(4, 4, 232, 112, 17, isChosen ? '#FFF0C9' : C.card) +
    `<g transform="translate(68 60) scale(0.4)">${egg(look)}</g>` +
    words(name, 158, 60, { size: 34, fill: isChosen ? C.amberText : C.textSecond, width: 0 })
  );
}

function drawEggs(): void {
  // Eighteen rays, 20 degrees apart, make the full circle. Their middle, (278, 290), is also where
  // the light of silk() is placed below. At 460 they are longer than the way to the furthest
  // corner, about 416, and the clip trims them.
  const rays = Array.from({ length: 18 }, (_, ray) =>
    path(
      'M0 0L-30 -460H30Z',
      C.amberLight,
      `opacity="0.08" transform="translate(278 290) rotate(${ray * 20})"`,
    ),
  ).join('');
  // Built around x = 278 like the rays. The shadow comes first and the cushion last, a dark
  // ellipse with a lighter one 8 higher that gives it its thickness.
  const stand =
    '<ellipse cx="278" cy="446" rx="200" ry="40" fill="#4A1412" opacity="0.6"/>' +
    path('M98 426Q278 470 458 426L438 486Q278 520 118 486Z', '#7A4A2A') +
    path('M98 426Q278 470 458 426L455 436Q278 480 101 436Z', C.amber) +
    '<ellipse cx="278" cy="420" rx="180" ry="34" fill="#8E2420"/><ellipse cx="278" cy="412" rx="160" ry="27" fill="#C9473C"/>';
  world.image('ydhd_img_zadan_png', 576, 520, silk(576, 520, 278, 290, rays + stand));
  // State 1 is the plain button, state 2 the chosen one.
  for (const [look, picture, name] of [
    [gold, 'jindan', '金蛋'],
    [silver, 'yindan', '银蛋'],
  ] as const)
    for (const state of [1, 2])
      world.image(`ydhd_btn_${picture}${state}_png`, 240, 120, selector(look, name, state === 2));
  // The end of the handle is put at (44, 136), in the lower left, and the head leans to the upper
  // right; at 0.66 its corners stay within the 150 of the picture.
  for (const [look, picture] of [
    [gold, 'chuizi2'],
    [silver, 'chuizi'],
  ] as const)
    world.image(
      `ydhd_img_${picture}_png`,
      150,
      150,
      `<g transform="translate(44 136) rotate(32) scale(0.66)">${hammer(look)}</g>`,
    );
  // The first name is the egg at rest, the second the blow. The endings don't follow the metals in
  // a regular way, so keep the pairs as they stand.
  drawEgg(gold, 'common_activity_yuandanjie_10', 'common_activity_yuandanjie_09_2');
  drawEgg(silver, 'common_activity_yuandanjie_11', 'common_activity_yuandanjie_09');
  // An event's picture name comes from the table; two events with the same one would be drawn
  // under one name.
  for (const { picture, sign } of eggEvents)
    world.image(
      `${picture}_png`,
      100,
      100,
      circle(50, 50, 49, C.amberEdge) +
        circle(50, 50, 46, C.amberLight) +
        circle(50, 50, 42, RED) +
        reliefIcon(sign, 19, 17, 62, DARK_RED),
    );
}

export function drawFortunes(): void {
  drawLots();
  drawEggs();
}
