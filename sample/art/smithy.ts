/*
 * Draws the smithy: a smith with several animations, a pulsing spark, two pulsing bars, and still
 * pictures of the workshop and its buttons. The smith is a list of pieces, and blows and resting
 * return motions keyed by the names of those pieces; drawSmithy brings both together in skeleton.
 * Key times are shares of the whole animation, from 0 to 1. The workshop is put together once,
 * when the module loads, so its measures and parts must be defined above it.
 */
import { C, circle, glow, gradient, icon, path, rect, stroke } from '../../tools/art/svg.ts';
import { namePlate } from './lettering.ts';
import { skeleton, type Animation, type Piece } from './skeletons.ts';
import { world } from './world.ts';

/**
 * A disc that fades to nothing at its radius, so the piece's bounds need to reach just that far.
 * The gradient is found by its id, so lights that may share a document need different ones.
 */
const light = (id: string, radius: number, color: string) =>
  `<radialGradient id="${id}"><stop offset="0" stop-color="#FFF6DC"/><stop offset="0.3" stop-color="${color}" stop-opacity="0.8"/><stop offset="1" stop-color="${color}" stop-opacity="0"/></radialGradient>` +
  circle(0, 0, radius, `url(#${id})`);

/** The smith stands left of his anvil; his right arm swings the hammer. */
const smith: Piece[] = [
  {
    name: 'body',
    bounds: [-44, -92, 44, 12],
    svg:
      `<ellipse cx="14" cy="2" rx="30" ry="8" fill="${C.ink950}" opacity="0.35"/>` +
      path('M-17 0V-16H-3V0ZM3 0V-16H17V0Z', '#4A3626') +
      path('M-20 3V-5Q-10 -9 -2 -3V3ZM1 3V-5Q11 -9 20 -3V3Z', '#2F221A') +
      path('M-24 -12C-30 -56 28 -56 24 -12Z', '#C4503F') +
      path('M10 -46C24 -42 27 -28 24 -12H8Z', '#93352B') +
      path('M-14 -10C-16 -42 18 -44 18 -10Z', '#8A5A34') +
      path('M6 -36C17 -32 18 -20 18 -10H8Z', '#6E4526') +
      circle(2, -58, 16, '#F6CFAE') +
      path('M-15 -60C-18 -32 -4 -24 4 -23C14 -26 20 -44 18 -60C12 -48 -6 -48 -15 -60Z', '#E07B45') +
      path('M6 -50C14 -50 18 -54 18 -60C20 -44 14 -26 4 -23C10 -32 10 -42 6 -50Z', '#B4532B') +
      circle(9, -57, 5, '#EDB28E') +
      circle(14, -63, 2.2, C.outline) +
      circle(3, -63, 2.2, C.outline) +
      path('M-16 -62C-18 -86 22 -86 20 -62C8 -70 -6 -70 -16 -62Z', '#5C7885') +
      path('M6 -79C18 -76 20 -70 20 -62C16 -66 10 -67 6 -67Z', '#3F5864') +
      path('M-17 -61C-6 -70 10 -70 21 -61L20 -56C8 -64 -6 -64 -16 -56Z', '#F5B13D'),
  },
  {
    name: 'anvil',
    x: 62,
    bounds: [-34, -46, 34, 12],
    svg:
      `<ellipse cx="2" cy="2" rx="26" ry="8" fill="${C.ink950}" opacity="0.35"/>` +
      path('M-17 2V-14H17V2Q0 8 -17 2Z', '#8A5A34') +
      path('M4 5V-14H17V2Q12 4 4 5Z', '#6E4526') +
      path('M-30 -32H30V-26C16 -26 12 -22 12 -14H-12C-12 -22 -22 -24 -30 -32Z', '#5C7885') +
      path('M4 -32H30V-26C16 -26 12 -22 12 -14H4Z', '#3F5864') +
      path('M-30 -32H30V-29H-26Z', '#8FA9B3') +
      rect(-12, -37, 24, 6, 2, '#F5B13D') +
      rect(-12, -37, 24, 3, 1.5, '#FFF1CF'),
  },
  { name: 'heat', x: 62, y: -35, bounds: [-30, -30, 30, 30], svg: light('heat', 30, '#F5A13D'), glow: true },
  {
    name: 'arm',
    x: 8,
    y: -42,
    bounds: [-10, -18, 64, 18],
    svg:
      stroke('M22 0H50', '#A56A38', 6) +
      rect(42, -13, 15, 26, 3, '#8FA9B3') +
      rect(50, -13, 7, 26, 3, '#5C7885') +
      stroke('M0 0H18', '#C4503F', 15) +
      circle(24, 0, 7.5, '#F6CFAE'),
  },
  {
    name: 'sparks',
    x: 62,
    y: -37,
    bounds: [-46, -46, 46, 20],
    svg:
      [-160, -130, -105, -75, -50, -20]
        .map(angle => `<g transform="rotate(${angle})">${path('M12 -2L40 0L12 2Z', '#FFD27A')}</g>`)
        .join('') + circle(0, 0, 9, '#FFF6DC'),
    glow: true,
  },
];

/**
 * Degrees by which the arm turns from its drawing, where it points to the right. At LOW the middle
 * of the hammer's head comes to about (57, -35), on the hot bar of the anvil. The two are 120
 * apart; beyond 180, turnsTo would add a direction to the turn.
 */
const RAISED = -112;
const LOW = 8;

/** Blows at even distances; each throws sparks. */
function blows(count: number, seconds: number): Animation {
  // Turns a part of one blow into a time of the whole: part 0.45 of the second of two blows is (1
  // + 0.45) / 2 = 0.725. Parts must rise and stay below 1, since frames takes each duration from
  // the distance to the next key.
  const at = (blow: number, part: number) => (blow + part) / count;
  const all = Array.from({ length: count }, (_, blow) => blow);
  // The arm is up at 0.45 of a blow, waits until 0.58 and lands at 0.72. The sparks are tied to
  // that landing: they appear between 0.7 and 0.74, then grow and fade until 0.96. They shrink
  // back for the next blow while they can't be seen. Arm, heat and the sparks' alpha end with the
  // values they began with, so a repeat doesn't jump. The heat swells once for the whole
  // animation, however many blows there are.
  return {
    seconds,
    pieces: {
      arm: {
        turn: [
          ...all.flatMap(
            blow =>
              [
                [at(blow, 0), LOW],
                [at(blow, 0.45), RAISED],
                [at(blow, 0.58), RAISED],
                [at(blow, 0.72), LOW],
              ] as const,
          ),
          [1, LOW],
        ],
      },
      sparks: {
        alpha: [
          ...all.flatMap(
            blow =>
              [
                [at(blow, 0), 0],
                [at(blow, 0.7), 0],
                [at(blow, 0.74), 1],
                [at(blow, 0.96), 0],
              ] as const,
          ),
          [1, 0],
        ],
        scale: all.flatMap(
          blow =>
            [
              [at(blow, 0), 0.4],
              [at(blow, 0.72), 0.5],
              [at(blow, 0.96), 1.25],
            ] as const,
        ),
      },
      heat: {
        scale: [
          [0, 0.9],
          [0.5, 1.2],
          [1, 0.9],
        ],
      },
    },
  };
}

/**
 * The sparks need their alpha held at 0 here, since their piece isn't marked as hidden and would
 * show at rest. With `glows` the heat breathes between 0.6 and 1 and the arm lifts by 6 degrees;
 * without it the heat is out and the arm keeps still.
 */
const resting = (glows: boolean): Animation => ({
  seconds: 2.4,
  pieces: {
    arm: {
      turn: [
        [0, LOW],
        [0.5, LOW - (glows ? 6 : 0)],
        [1, LOW],
      ],
    },
    sparks: {
      alpha: [
        [0, 0],
        [1, 0],
      ],
    },
    heat: {
      alpha: [
        [0, glows ? 0.6 : 0],
        [0.5, glows ? 1 : 0],
        [1, glows ? 0.6 : 0],
      ],
    },
  },
});

/**
 * FLOOR is the height at which the wall ends and the boards begin; furnace and barrels are placed
 * from it.
 */
const [WIDTH, HEIGHT, FLOOR] = [960, 640, 430];

/**
 * Nine rows of 50 reach down to 450, a little past the floor's edge, and the floor is painted over
 * the rest.
 */
const stones = Array.from({ length: 9 }, (_, row) =>
  Array.from({ length: 9 }, (__, column) => {
    // Odd rows move left by half a stone. Their ninth stone still spans 900 to 1020, so the wall
    // has no gap at the right edge of 960.
    const [x, y] = [column * 120 - (row % 2) * 60, row * 50];
    // Leaves joints of 6 between the stones. Where the sum divides by 7 the stone is lighter: in
    // the first row these are columns 0 and 7.
    return rect(x + 3, y + 3, 114, 44, 10, (row * 5 + column * 3) % 7 ? '#2D4550' : '#34505C');
  }).join(''),
).join('');

/**
 * The joints lie farther apart toward the viewer: 430, 455.2, 482.8 and so on, each gap 2.4 wider
 * than the last.
 */
const planks = Array.from({ length: 9 }, (_, row) => {
  const y = FLOOR + row * 24 + row * row * 1.2;
  return rect(0, y, WIDTH, 3, 0, '#4A3322') + rect(0, y + 3, WIDTH, 4, 0, '#8A6440', 'opacity="0.35"');
}).join('');

/**
 * Drawn around the middle of its base. The chimney reaches up to 430 + 20 - 460 = -10, above the
 * picture, so its end doesn't show, and the ledge painted after it hides the joint at -232. The
 * flames come after the dark mouth and lie within it.
 */
const furnace = (x: number) =>
  `<g transform="translate(${x} ${FLOOR + 20})">` +
  path('M-130 0V-210C-130 -250 130 -250 130 -210V0Z', '#6E6259') +
  path('M40 -238C100 -234 130 -226 130 -210V0H40Z', '#564B44') +
  path('M-84 -460H84V-232H-84Z', '#6E6259') +
  path('M34 -460H84V-232H34Z', '#564B44') +
  rect(-112, -252, 224, 22, 6, '#857769') +
  path('M-92 0V-96C-92 -184 92 -184 92 -96V0Z', '#3A2A22') +
  gradient(
    [
      [0, '#F5B13D'],
      [1, '#C4401F'],
    ],
    paint => path('M-76 0V-92C-76 -164 76 -164 76 -92V0Z', paint),
  ) +
  path(
    'M-50 0C-64 -60 -30 -66 -34 -112C-4 -92 -6 -62 4 -58C10 -76 4 -92 18 -118C34 -84 62 -52 48 0Z',
    '#FFD27A',
  ) +
  path('M-24 0C-30 -34 -10 -40 -8 -64C10 -46 28 -30 22 0Z', '#FFF6DC') +
  '</g>';

/**
 * Four tools fill the board: the last ends at 6 + 3 * 51 + 44 = 203 of 210, so a fifth needs a
 * longer board or narrower steps.
 */
const rack = (x: number, y: number) =>
  rect(x, y, 210, 14, 5, '#8A5A34') +
  rect(x, y + 9, 210, 5, 3, '#5F3E24') +
  (['flat-hammer', 'broadsword', 'warhammer', 'axe-sword'] as const)
    .map((name, index) => icon(name, x + 6 + index * 51, y + 18, 44, index % 2 ? '#8FA9B3' : '#C9A26A'))
    .join('');

/**
 * The hoops come last, since they run across both the light and the shaded side.
 */
const barrel = (x: number) =>
  `<g transform="translate(${x} ${FLOOR + 52})">` +
  `<ellipse cx="0" cy="4" rx="46" ry="12" fill="${C.ink950}" opacity="0.4"/>` +
  path('M-36 0C-46 -34 -46 -58 -36 -92H36C46 -58 46 -34 36 0Q0 12 -36 0Z', '#8A5A34') +
  path('M8 5C24 4 32 2 36 0C46 -34 46 -58 36 -92H8Z', '#6E4526') +
  '<ellipse cx="0" cy="-92" rx="36" ry="10" fill="#2D8FD0"/>' +
  stroke('M-43 -28Q0 -16 43 -28M-43 -66Q0 -54 43 -66', '#3F5864', 6) +
  '</g>';

/** The wall, the fire and the floor; what follows below is covered. */
const workshop =
  rect(0, 0, WIDTH, HEIGHT, 0, '#22363F') +
  stones +
  rect(0, FLOOR, WIDTH, HEIGHT - FLOOR, 0, '#6B4A2E') +
  planks +
  furnace(300) +
  glow(300, FLOOR - 70, 330, 250, '#F5A13D', 0.5) +
  rack(560, 200) +
  barrel(760) +
  barrel(852);

/** The smith, his workshop, and the signs of what he can do. */
export function drawSmithy(): void {
  // The names of pieces in blows and resting must match those in `smith`, as skeleton uses them
  // for bones and slots without a check. Two blows in 1.6 seconds take 0.8 each, five in 2.6 only
  // 0.52.
  skeleton(
    'zhujiemian_ar',
    smith,
    {
      zhujiemian_ar: blows(2, 1.6),
      zhujiemian_ar_2: blows(5, 2.6),
      zhujiemian_ar_daiji: resting(false),
      zhujiemian_ar_daiji2: resting(true),
    },
    3,
  );
  // Begins and ends at the same alpha, so that it can repeat without a flicker.
  const pulse = (from: number): Animation['pieces'][string] => ({
    alpha: [
      [0, from],
      [0.5, 1],
      [1, from],
    ],
  });
  skeleton(
    'common_shenqixulizhong',
    [{ name: 'spark', bounds: [-26, -26, 26, 26], svg: light('spark', 26, '#F5B13D'), glow: true }],
    { common_shenqixulizhong: { seconds: 0.9, pieces: { spark: pulse(0.5) } } },
  );
  // Over a full gauge: light within, and a rim around it.
  for (const [name, svg] of [
    ['common_jingdutiao_2', rect(-233, -7, 466, 14, 7, '#FFF1CF', 'opacity="0.6"')],
    [
      'common_jingdutiaotk',
      rect(-238, -12, 476, 24, 12, 'none', `stroke="${C.amberLight}" stroke-width="5" opacity="0.9"`),
    ],
  ] as const)
    skeleton(name, [{ name: 'bar', bounds: [-242, -16, 242, 16], svg }], {
      [name]: { seconds: 1.2, pieces: { bar: pulse(0.2) } },
    });
  const plate = namePlate('铁匠铺');
  world.image('zhujiemian_txt_ar_png', plate.width, plate.height, plate.svg);
  world.image('tjp_img_zuofang_png', WIDTH, HEIGHT, workshop, 1);
  world.group('group_smithy', ['tjp_img_zuofang_png']);
  // The key becomes part of the picture's name and the value picks the icon; each is made twice,
  // with 0 for off and 1 for on.
  for (const [name, picture] of Object.entries({
    dazao: 'anvil-impact',
    ronglian: 'melting-metal',
    huanyuan: 'holy-grail',
  }))
    for (const isOn of [0, 1])
      world.image(
        `tjp_btn_${name}${isOn}_png`,
        40,
        40,
        icon(picture, 1, 1, 38, isOn ? C.amberEdge : C.onInkSecond),
      );
  world.image('tjp_btn_hecheng_png', 48, 48, icon('sword-mold', 4, 4, 40, '#FFEFCF'));
}
