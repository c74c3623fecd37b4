/*
 * Draws what a fight shows: skill effects, the ribbons of victory and defeat, small badges and
 * words, and the coloured fonts. drawBattle is the way in; it runs drawFields and drawSkills, then
 * adds the rest itself. Moving pictures go to skeleton with their pieces and an animation under
 * the same name, while flat ones go to world. Effects built by one hold a single piece called
 * main, which is the key that flash moves.
 */
import { C, circle, glow, gradient, icon, path, rect, star, stroke } from '../../tools/art/svg.ts';
import { drawFields } from './fields.ts';
import { words } from './lettering.ts';
import { skeleton, type Animation, type Piece } from './skeletons.ts';
import { world } from './world.ts';

/**
 * The order is left, top, right, bottom around 0, 0, so 100 gives -100, -100, 100, 100. The const
 * assertion keeps it a tuple of four instead of a list of any length.
 */
const square = (reach: number) => [-reach, -reach, reach, reach] as const;

/** Appears, swells and goes. */
const flash = (seconds: number, from = 0.3, to = 1.1): Animation => ({
  seconds,
  pieces: {
    main: {
      scale: [
        [0, from],
        [0.4, 1],
        [1, to],
      ],
      alpha: [
        [0, 0.4],
        [0.2, 1],
        [0.6, 1],
        [1, 0],
      ],
    },
  },
});

/**
 * Without keys for main the picture stays as it was drawn; only the length is set.
 */
const still: Animation = { seconds: 0.4, pieces: {} };

/**
 * The name main has to stay the same as the key in flash, or the effects made here lose their
 * motion.
 */
const one = (reach: number, svg: string, isGlowing = false): Piece[] => [
  { name: 'main', bounds: square(reach), svg, glow: isGlowing },
];

/**
 * The outline is drawn around 0, 0 and its scale applies before the shift, so size does not change
 * where the flame stands. At size 1.4 the tip moves from -60 to -84, which still lies inside the
 * square of 100 used for the falling flames.
 */
const flame = (x: number, y: number, size: number) =>
  `<g transform="translate(${x} ${y}) scale(${size})">` +
  path('M0 -60C30 -20 40 0 32 24A34 34 0 0 1 -32 24C-38 0 -14 -18 0 -60Z', '#F0642D') +
  path('M0 -20C16 0 20 14 16 28A17 17 0 0 1 -16 28C-18 12 -6 2 0 -20Z', '#FFD27A') +
  '</g>';

function drawSkills(): void {
  const slash =
    path('M-90 60C-60 -40 20 -90 96 -70C30 -50 -30 -10 -90 60Z', '#FFF5E3') +
    path('M-70 46C-40 -20 20 -64 80 -64C30 -44 -20 -6 -70 46Z', C.amberLight);
  const arrow = (shaft: string, head: string) =>
    stroke('M-56 0H24', shaft, 7) + path('M20 -15L56 0L20 15Z', head) + path('M-60 -11L-40 0L-60 11Z', head);
  // Eight spikes at steps of 45 degrees, from 0 to 315, close the circle without doubling one.
  const rays = Array.from(
    { length: 8 },
    (_, i) => `<g transform="rotate(${i * 45})">${path('M-5 -14L0 -62L5 -14Z', '#FFF3CF')}</g>`,
  ).join('');
  const bubble =
    circle(0, 0, 92, '#78B4EA', 'fill-opacity="0.28"') +
    circle(0, 0, 92, 'none', 'stroke="#D6ECFF" stroke-width="6"') +
    stroke('M-58 -40A70 70 0 0 1 -10 -70', '#FFFFFF', 9);
  // Each bar is two thirds of size thick and twice size long: a size of 24 gives arms 48 long and
  // 16 thick. The path walks round the outline once, from the upper left corner of the left arm.
  const cross = (x: number, y: number, size: number) =>
    path(
      `M${x - size} ${y - size / 3}H${x - size / 3}V${y - size}H${x + size / 3}V${y - size / 3}H${x + size}V${y + size / 3}H${x + size / 3}V${y + size}H${x - size / 3}V${y + size / 3}H${x - size}Z`,
      '#86DD9B',
    );
  const ice =
    path('M-70 90L-86 -40L-40 -118L34 -126L84 -52L74 92Z', '#A9DAF5', 'fill-opacity="0.55"') +
    path('M-40 -118L34 -126L12 -40L-50 -20Z', '#FFFFFF', 'fill-opacity="0.5"') +
    path('M12 -40L84 -52L74 92L20 92Z', '#5FA9D8', 'fill-opacity="0.4"');
  // The name serves twice, as the skeleton's own and as the key of its one animation. In
  // flash(0.35, 0.6) the picture starts at 0.6 of its size, is whole after 0.14 seconds, starts to
  // fade at 0.21 and ends at 1.1. The const assertion keeps each row a tuple, so that its three
  // values have their own types.
  for (const [name, pieces, animation] of [
    ['common_bingdong', one(130, `<g transform="scale(0.85)">${ice}</g>`), still],
    ['common_huikan', one(100, slash), flash(0.35, 0.6)],
    ['common_feijian', one(64, arrow('#8A5A2B', '#FFF5E3')), still],
    ['common_bingjian', one(64, arrow('#78B4EA', '#D6ECFF')), still],
    ['common_jizhong', one(70, rays + circle(0, 0, 20, '#FFFFFF')), flash(0.3)],
    ['common_xuli', one(130, glow(0, 0, 120, 44, '#FFD27A'), true), flash(0.6, 0.2)],
    ['common_hudun', one(100, bubble), flash(0.9, 0.5, 1)],
    ['common_zhiyu', one(100, cross(0, -20, 34) + cross(-52, 34, 20) + cross(50, 44, 24)), flash(0.9, 0.5)],
  ] as const)
    skeleton(name, pieces, { [name]: animation });

  // It begins at its left end, and is drawn out to its target.
  skeleton(
    'common_shenguang',
    [
      {
        name: 'main',
        bounds: [0, -40, 200, 40],
        svg:
          gradient(
            [
              [0, '#F0642D', 0],
              [0.3, '#FFB347', 0.9],
              [0.5, '#FFF5E3', 1],
              [0.7, '#FFB347', 0.9],
              [1, '#F0642D', 0],
            ],
            paint => rect(0, -36, 200, 72, 0, paint),
          ) + rect(0, -9, 200, 18, 0, '#FFFFFF'),
      },
    ],
    {
      common_shenguang: {
        seconds: 0.45,
        pieces: {
          main: {
            alpha: [
              [0, 0],
              [0.3, 1],
              [1, 1],
            ],
          },
        },
      },
    },
  );
  // The last argument of one marks the piece as glowing, which the painted effects above leave
  // off, except for common_xuli.
  const light = (reach: number, color: string, strength = 1) =>
    one(reach, glow(0, 0, reach, reach, color, strength), true);
  for (const [name, pieces, animation] of [
    ['common_shenqichuxian_1', light(260, '#FFD27A', 0.4), flash(0.9, 0.2, 1.4)],
    ['common_shenqichuxian_2', light(180, '#8ED8E0', 0.4), flash(0.9, 0.2, 1.2)],
    ['common_shenqixuliwancheng', light(90, '#FFD27A'), flash(1, 0.6, 1)],
    ['common_skill_nengliangtiaoman', light(16, '#8ED8E0'), flash(1, 0.7, 1)],
  ] as const)
    skeleton(name, pieces, { [name]: animation });

  // Flames that fall one after the other and burn where they land.
  const places = [
    [-90, -150],
    [70, -60],
    [-60, 60],
    [100, 150],
    [-130, 190],
  ] as const;
  // Each piece rests where its flame lands, and move holds offsets from there, so 0, 0 means
  // landed. The first flame sets off at 0.1 and lands at 0.3; the fifth sets off at 0.42 and lands
  // at 0.62, or 0.74 seconds in. All fade from 0.8 on, so an eighth place, landing at 0.86, would
  // already be fading in the air. Pieces and motions both take their names from the index in
  // places.
  skeleton(
    'common_huoyu',
    places.map(([x, y], index) => ({
      name: `flame${index}`,
      x,
      y,
      bounds: square(100),
      svg: flame(0, 0, 1.4),
    })),
    {
      common_huoyu: {
        seconds: 1.2,
        pieces: Object.fromEntries(
          places.map((_, index) => [
            `flame${index}`,
            {
              move: [
                [0, -260, -700],
                [0.1 + index * 0.08, -260, -700],
                [0.3 + index * 0.08, 0, 0],
                [1, 0, 0],
              ],
              alpha: [
                [0, 1],
                [0.8, 1],
                [1, 0],
              ],
            },
          ]),
        ),
      },
    },
  );
}

/** A word over a ribbon that drops in and stays. */
function drawOutcome(
  name: string,
  text: string,
  [light, dark]: readonly [string, string],
  fill: string,
): void {
  // The tails come first because the bar must cover their inner ends: they reach in to 210 and the
  // bar reaches out to 240. The lighter panel is smaller than the bar, which leaves a dark edge of
  // 4 at the sides and top and 6 below.
  const ribbon =
    path('M-300 -34H-210V62H-300L-270 14Z', dark) +
    path('M300 -34H210V62H300L270 14Z', dark) +
    rect(-240, -56, 480, 104, 14, dark) +
    gradient(
      [
        [0, light],
        [1, dark],
      ],
      paint => rect(-236, -52, 472, 94, 12, paint),
    );
  // The middle star has x 0, which counts as false, and so it gets the higher place and the larger
  // size. Any name but this one gives an empty string, and the ribbon is drawn alone.
  const stars =
    name === 'common_shengli_2'
      ? [-78, 0, 78].map(x => star(x, x ? -84 : -100, x ? 32 : 42, C.amberLight)).join('')
      : '';
  // Stars lie behind the ribbon and the words on top, by the order in which they are joined. The
  // drop is a change of size, not of place: from 1.8 down to 0.94 at 0.25 seconds, up to 1.03,
  // then 1. Scale and alpha both end at 1, so the last pose is the picture at rest.
  skeleton(
    name,
    [
      {
        name: 'main',
        y: 30,
        bounds: [-310, -150, 310, 80],
        svg: stars + ribbon + words(text, 0, -6, { size: 68, fill, stroke: C.ink950, width: 12 }),
      },
    ],
    {
      [name]: {
        seconds: 0.5,
        pieces: {
          main: {
            scale: [
              [0, 1.8],
              [0.5, 0.94],
              [0.75, 1.03],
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
  );
}

export function drawBattle(): void {
  drawFields();
  drawSkills();
  // The second of each has no stars: those screens show what was earned.
  for (const name of ['common_shengli_2', 'common_shengli_22'])
    drawOutcome(name, '胜利', ['#E9803F', '#B64A24'], '#FFF3CF');
  for (const name of ['common_zhanbai_2', 'common_zhanbai_22'])
    drawOutcome(name, '失败', [C.ink600, C.ink800], '#DDE8E6');
  // The layers are centred in 28: a fill of 24 leaves a rim of 2, and an icon of 20 leaves 4 on
  // each side.
  const badge = (name: string, picture: string, fill: string) => ({
    name,
    width: 28,
    height: 28,
    svg: rect(0, 0, 28, 28, 7, C.ink950) + rect(2, 2, 24, 24, 5, fill) + icon(picture, 4, 4, 20, '#FFFDF6'),
  });
  const word = (name: string, text: string) => ({
    name,
    width: 72,
    height: 44,
    svg: words(text, 36, 22, { size: 30, fill: '#FFF5E3', width: 7 }),
  });
  // In the speech bubble a radius of 34 is half the height of 68, which makes the ends round. The
  // tail starts at 60, inside the bubble, so that no gap shows, and ends at 84, the full height of
  // the picture.
  world.sheet('_fight_m', [
    badge('buff_ranshao', 'fireball', '#CF5A20'),
    badge('buff_hudun', 'shield', '#3679BD'),
    badge('buff_bingdong', 'frozen-arrow', '#2F86B5'),
    word('icon_buff_sb', '闪避'),
    word('zhandou_txt_gedang', '格挡'),
    {
      name: 'common_img_dabuguoliule',
      width: 240,
      height: 84,
      svg:
        rect(0, 0, 240, 68, 34, C.card) +
        path('M40 60L56 84L74 60Z', C.card) +
        words('打不过，溜了！', 120, 34, { size: 28, fill: C.text, width: 0 }),
    },
  ]);
  // The three fonts share size and outline and differ only in their pair of colours. Each key is
  // the name under which the font is made.
  for (const [name, colors] of Object.entries({
    fight_white_fnt: ['#FFFFFF', '#FFD9CF'],
    fight_yellow_fnt: ['#FFF3CF', '#F5922D'],
    fight_green_fnt: ['#E3FFE9', '#57C08A'],
  } as const))
    world.font(name, { size: 38, stroke: 7, strokeColor: '#2B1208', colors });
}
