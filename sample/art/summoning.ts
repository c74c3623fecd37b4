/*
 * Paints the terrace above the sea where heroes are summoned, the burst of light for a rare
 * arrival, the cards and the ring that go with them, and a set of rising lanterns. Each helper
 * returns a string of SVG, and `drawSummoning` joins these from far to near, since later parts
 * cover earlier ones. Horizon, sea and terrace are placed from FLOOR and shift together, whereas
 * arch, pillars and pennons have fixed heights. `lantern` and `ring` can be drawn at whatever
 * position and size they are given.
 */
import { C, circle, glow, gradient, path, rect, rhombus, stroke } from '../../tools/art/svg.ts';
import { at } from './city.ts';
import { rays } from './light.ts';
import { skeleton } from './skeletons.ts';
import { world } from './world.ts';

// Where heroes are called: a terrace above the sea at lantern hour.

const [WIDTH, HEIGHT] = [960, 1600];
/** Where the stone ring lies, from the picture's upper edge. */
const FLOOR = 726;
/**
 * With FLOOR at 726 the horizon is at 596. The sea fills the 130 between, and the sky runs 30
 * further down behind it, so no gap can show at the seam.
 */
const HORIZON = FLOOR - 130;

/** A paper lantern in the sky, about 26 high at size 14. */
export const lantern = (x: number, y: number, size: number, alpha = 1): string =>
  `<g opacity="${alpha}">${glow(x, y, size * 2.6, size * 2.6, '#FFB84D', 0.6)}<g transform="translate(${x} ${y}) scale(${size / 14})">` +
  gradient(
    [
      [0, '#F7A93B'],
      [0.55, '#FFD98A'],
      [1, '#FFF3CF'],
    ],
    paint => path('M-9 -13Q0 -18 9 -13Q13 0 8 13H-8Q-13 0 -9 -13Z', paint),
  ) +
  path('M3 -16Q8 -15 9 -13Q13 0 8 13H3Q7 0 3 -16Z', '#D9742A', 'opacity="0.35"') +
  '</g></g>';

/** The stone ring on which heroes appear. */
export function ring(cx: number, cy: number, rx: number, tone: string = C.amberLight): string {
  // A circle seen at a low angle: the depth is 0.27 of the width, so rx 200 gives ry 54. The other
  // measures here are shares of rx or ry, which lets the ring be drawn at any size.
  const ry = rx * 0.27;
  const oval = (scale: number, fill: string) =>
    `<ellipse cx="${cx}" cy="${cy}" rx="${rx * scale}" ry="${ry * scale}" fill="${fill}"/>`;
  // The half step puts one sign exactly in front, i = 3 giving 3.5 / 14 or a quarter turn, and one
  // exactly behind at i = 10. At 0.87 they run along the middle of the dark band, which the ovals
  // leave between 0.79 and 0.95.
  const runes = Array.from({ length: 14 }, (_, i) => {
    const angle = ((i + 0.5) / 14) * 2 * Math.PI;
    return rhombus(cx + rx * 0.87 * Math.cos(angle), cy + ry * 0.87 * Math.sin(angle), rx * 0.09, tone);
  });
  // From the ground up: shadow, side wall, top. The wall's arc is the front half of the ellipse,
  // lowered by 0.13 of rx, and its straight upper edge vanishes under the first oval, so that oval
  // must come later.
  return (
    `<ellipse cx="${cx}" cy="${cy + rx * 0.14}" rx="${rx * 1.06}" ry="${ry * 1.1}" fill="#0B1A21" opacity="0.45"/>` +
    gradient(
      [
        [0, '#D8C098'],
        [0.5, '#A98C62'],
        [1, '#6F5A45'],
      ],
      paint =>
        path(
          `M${cx - rx} ${cy}V${cy + rx * 0.13}A${rx} ${ry} 0 0 0 ${cx + rx} ${cy + rx * 0.13}V${cy}Z`,
          paint,
        ),
      true,
    ) +
    oval(1, '#F3E3C3') +
    oval(0.95, '#3E3A4A') +
    oval(0.79, '#E9D3A9') +
    runes.join('') +
    glow(cx, cy, rx * 0.8, ry * 0.95, '#FFF3CF', 0.7)
  );
}

/**
 * Each entry is x, y and size. `drawSummoning` draws those smaller than 10 at 0.75 opacity, so
 * that they look farther off.
 */
const lights = [
  [270, 410, 15],
  [334, 340, 9],
  [686, 376, 17],
  [636, 310, 8],
  [240, 540, 9],
  [660, 478, 8],
  [382, 420, 7],
  [590, 430, 8],
  [296, 612, 7],
  [668, 630, 8],
  [450, 320, 7],
  [524, 356, 6],
  [352, 510, 6],
  [618, 522, 6],
] as const;

/**
 * The stars are scattered by remainders instead of chance, so the picture comes out the same each
 * time: star 6 lands at 1038 % 960 = 78 and 582 % 410 = 172.
 */
const sky = (): string =>
  gradient(
    [
      [0, '#1A2347'],
      [0.3, '#3D3F72'],
      [0.58, '#9A5F7E'],
      [0.82, '#F0A268'],
      [1, '#FFE0A0'],
    ],
    paint => rect(0, 0, WIDTH, HORIZON + 30, 0, paint),
  ) +
  Array.from({ length: 60 }, (_, i) =>
    circle(
      (i * 173) % WIDTH,
      (i * 97) % 410,
      1 + (i % 3) * 0.7,
      '#FFF5E3',
      `opacity="${0.35 + (i % 4) * 0.15}"`,
    ),
  ).join('') +
  glow(480, HORIZON - 30, 440, 270, '#FFF1CF', 0.8) +
  rays(480, HORIZON - 20, 660, '#FFF1CF', { count: 20, strength: 0.42, turn: 0.16 }) +
  path(
    `M60 ${HORIZON}L210 ${HORIZON - 74}L290 ${HORIZON - 22}L370 ${HORIZON - 60}L450 ${HORIZON}Z`,
    '#A8637A',
    'opacity="0.85"',
  ) +
  path(
    `M520 ${HORIZON}L620 ${HORIZON - 66}L680 ${HORIZON - 26}L760 ${HORIZON - 84}L900 ${HORIZON}Z`,
    '#8F5676',
    'opacity="0.9"',
  ) +
  // The lighthouse that calls them.
  at(
    720,
    HORIZON - 50,
    path('M-9 0L-6 -74H6L9 0Z', '#5B3F63') +
      rect(-9, -84, 18, 12, 3, '#FFE7A3') +
      path('M-12 -84L0 -98L12 -84Z', '#5B3F63') +
      glow(0, -78, 70, 40, '#FFE7A3', 0.9),
  );

/**
 * The glints follow each other 4 lower and a little fainter, from 0.7 down to 0.175. Glint 10, for
 * instance, starts at 480 + 10 - 150 = 340, at height 642, and is 36 wide with opacity 0.45.
 */
const sea = (): string =>
  gradient(
    [
      [0, '#F6C07C'],
      [0.2, '#B9748A'],
      [1, '#3A3B66'],
    ],
    paint => rect(0, HORIZON, WIDTH, 130, 0, paint),
  ) +
  Array.from({ length: 22 }, (_, i) =>
    rect(
      480 + ((i * 61) % 300) - 150 - (i % 5) * 12,
      HORIZON + 6 + i * 4,
      26 + ((i * 37) % 60),
      2.5,
      1,
      '#FFF1CF',
      `opacity="${0.7 - i * 0.025}"`,
    ),
  ).join('');

/** Flags that converge far out at sea, and the balustrade. */
const terrace = (): string =>
  gradient(
    [
      [0, '#55506E'],
      [0.25, '#393A58'],
      [1, '#1A2238'],
    ],
    paint => path(`M0 ${FLOOR - 50}Q480 ${FLOOR - 90} ${WIDTH} ${FLOOR - 50}V${HEIGHT}H0Z`, paint),
  ) +
  `<g opacity="0.28">${stroke(
    [
      ...Array.from(
        { length: 13 },
        (_, i) => `M${480 + (i - 6) * 70} ${FLOOR - 72}L${480 + (i - 6) * 270} ${HEIGHT}`,
      ),
      ...[20, 110, 250, 440, 680].map(
        y => `M0 ${FLOOR + y + 6}Q480 ${FLOOR + y - 26} ${WIDTH} ${FLOOR + y + 6}`,
      ),
    ].join(''),
    C.ink950,
    3,
  )}</g>` +
  Array.from({ length: 20 }, (_, i) =>
    rect(i * 50 - 2, FLOOR - 112 + Math.abs(i - 9.5) * 3, 14, 56, 5, '#6E6482'),
  ).join('') +
  stroke(`M0 ${FLOOR - 84}Q480 ${FLOOR - 142} ${WIDTH} ${FLOOR - 84}`, '#9D8796', 11);

/**
 * The cap overhangs the shaft by 8 on both sides and ends at 376, the height at which `pennon`
 * begins. The two calls, at 98 and 786, mirror each other about 480, since 786 + 76 = 960 - 98.
 */
const pillar = (x: number, isLit: boolean): string =>
  gradient(
    isLit
      ? [
          [0, '#4B4560'],
          [0.35, '#7C6C7E'],
          [1, '#3A3650'],
        ]
      : [
          [0, '#5E5368'],
          [0.4, '#4A435C'],
          [1, '#28283E'],
        ],
    paint => rect(x, 0, 76, HEIGHT, 0, paint),
    true,
  ) +
  [630, 654].map(y => rect(x - 6, y, 88, 12, 4, '#8E7B84', 'opacity="0.5"')).join('') +
  rect(x - 8, 350, 92, 26, 6, isLit ? '#A08A8A' : '#6D6076');

const pennon = (x: number): string =>
  gradient(
    [
      [0, '#8A3F57'],
      [1, '#5A2A52'],
    ],
    paint => path(`M${x} 376H${x + 52}V590L${x + 26} 616L${x} 590Z`, paint),
  ) +
  path(`M${x} 376H${x + 52}V386H${x}Z`, C.amber) +
  stroke(`M${x + 3} 588L${x + 26} 611L${x + 49} 588`, C.amber, 4) +
  rhombus(x + 26, 478, 34, C.amberLight) +
  rhombus(x + 26, 512, 20, C.amberEdge) +
  rhombus(x + 26, 444, 20, C.amberEdge);

/** An arch between two pillars; beyond them, where only wide screens look, the same again. */
const arcade = (): string =>
  gradient(
    [
      [0, '#2B2B48'],
      [1, '#4E4763'],
    ],
    paint =>
      path(
        `M0 0H${WIDTH}V540C930 480 880 470 840 490C810 310 680 252 480 252C280 252 150 310 120 490C80 470 30 480 0 540Z`,
        paint,
      ),
  ) +
  stroke('M120 490C150 310 280 252 480 252C680 252 810 310 840 490', '#A08A8A', 7) +
  pillar(98, true) +
  pillar(786, false) +
  pennon(120) +
  pennon(788);

/** On which the ordinary summonings stand, 328 × 380: rays and a stone. */
const card = (tones: readonly [string, string, string]): string =>
  `<clipPath id="card">${rect(0, 0, 328, 380, 24, '#000')}</clipPath><g clip-path="url(#card)">` +
  gradient(
    [
      [0, tones[0]],
      [0.6, tones[1]],
      [1, tones[2]],
    ],
    paint => rect(0, 0, 328, 380, 0, paint),
  ) +
  rays(100, 168, 260, '#FFF5E3', { strength: 0.22 }) +
  glow(100, 158, 150, 150, '#FFF1CF', 0.45) +
  '<ellipse cx="100" cy="236" rx="96" ry="20" fill="#0B1A21" opacity="0.35"/><ellipse cx="100" cy="230" rx="90" ry="18" fill="#E9D3A9"/>' +
  gradient(
    [
      [0, C.ink950, 0],
      [0.4, C.ink950, 0.75],
      [1, C.ink950, 0.88],
    ],
    paint => rect(0, 218, 328, 162, 0, paint),
  ) +
  '</g>' +
  rect(1, 1, 326, 378, 23, 'none', 'stroke="#FFF5E3" stroke-opacity="0.3" stroke-width="2"');

/** Somebody rare arrives: light, a ring of signs, and the stone under their feet. */
function arrival(): string {
  const [x, y, floor] = [480, 630, 928];
  // The colours run outwards from a point, with middle and radius given in picture units. Every
  // colour takes its offset by index, so both lists need the same length.
  const dawn = ['#FFD98A', '#F0903A', '#AC3C2A', '#461731']
    .map((color, index) => `<stop offset="${[0, 0.3, 0.62, 1][index]}" stop-color="${color}"/>`)
    .join('');
  // Sixteen signs at 22.5 degrees close the full turn. Each is drawn above 0,0, from 260 to 292
  // away, and then rotated about the middle of the light, so it spans both circles, at 262 and
  // 284.
  const signs = Array.from({ length: 16 }, (_, index) => {
    const art = path('M0 -292L7 -276L0 -260L-7 -276Z', index % 2 ? C.amber : '#FFF3CF');
    return `<g transform="translate(${x} ${y}) rotate(${index * 22.5})">${art}</g>`;
  }).join('');
  return (
    `<radialGradient id="dawn" gradientUnits="userSpaceOnUse" cx="${x}" cy="${y}" r="860">${dawn}</radialGradient>` +
    rect(0, 0, WIDTH, HEIGHT, 0, 'url(#dawn)') +
    rays(x, y, 860, '#FFD667', { count: 22, strength: 0.6, turn: 0.07 }) +
    circle(x, y, 262, 'none', 'stroke="#FFD667" stroke-width="5" opacity="0.85"') +
    circle(x, y, 284, 'none', 'stroke="#FFD667" stroke-width="2" opacity="0.6"') +
    signs +
    glow(x, y, 330, 360, '#FFF6DF', 0.9) +
    ring(x, floor, 232, '#FFD667') +
    gradient(
      [
        [0, C.ink950, 0],
        [0.2, C.ink950, 0.82],
        [1, C.ink950, 0.98],
      ],
      paint => rect(0, 950, WIDTH, HEIGHT - 950, 0, paint),
    )
  );
}

export function drawSummoning(): void {
  const floor =
    sky() +
    lights.map(([x, y, size]) => lantern(x, y, size, size < 10 ? 0.75 : 1)).join('') +
    sea() +
    terrace() +
    arcade();
  // The lower half lies below cards and buttons.
  const shade = gradient(
    [
      [0, C.ink950, 0],
      [0.45, C.ink950, 0.5],
      [1, C.ink950, 0.92],
    ],
    paint => rect(0, FLOOR, WIDTH, HEIGHT - FLOOR, 0, paint),
  );
  world.image('zhaohuan_bg_png', WIDTH, HEIGHT, floor + shade, 1);
  world.image('zhaohuan_img_liming_png', WIDTH, HEIGHT, arrival(), 1);
  world.image('zhaohuan_img_guang_png', 1200, 1200, rays(600, 600, 600, '#FFFDF2', { count: 16, share: 0.34 }), 0.5); // prettier-ignore
  world.image('zhaohuan_img_taizi_png', 440, 176, ring(220, 70, 200), 1.5);
  world.image('zhaohuan_img_putong_png', 328, 380, card(['#1F5A55', '#5C9A7A', '#2B5A4B']), 1.5);
  world.image('zhaohuan_img_youqing_png', 328, 380, card(['#3B2F6B', '#9B78BE', '#4A3A78']), 1.5);
  // More lights, which rise and begin anew; their 0,0 is the ring's middle.
  const rising = [
    [-160, -250, 11],
    [120, -330, 13],
    [190, -180, 9],
    [-90, -390, 8],
    [30, -440, 7],
    [-210, -400, 9],
  ] as const;
  // Each light is drawn around its own 0,0 and placed by `x` and `y`. The glow reaches 2.6 times
  // the size, so bounds of 3 times leave room: for size 11 that is 28.6 inside 33.
  const pieces = rising.map(([x, y, size], index) => ({
    name: `light${index}`,
    x,
    y,
    bounds: [-size * 3, -size * 3, size * 3, size * 3] as const,
    svg: lantern(0, 0, size),
  }));
  // Each light climbs 40 and drifts 8 left or right by turns. It is invisible at both ends, which
  // hides the jump back to the start. The delay of 0.03 per index staggers them: light 5 is full
  // from 0.3 to 0.85. The times must keep rising to 1, so an index of 10 would already bring the
  // third key onto the last.
  skeleton('common_zhaohuandeng', pieces, {
    common_zhaohuandeng: {
      seconds: 6,
      pieces: Object.fromEntries(
        pieces.map(({ name }, index) => [
          name,
          {
            move: [
              [0, 0, 0],
              [1, index % 2 ? 8 : -8, -40],
            ],
            alpha: [
              [0, 0],
              [0.15 + index * 0.03, 1],
              [0.7 + index * 0.03, 1],
              [1, 0],
            ],
          },
        ]),
      ),
    },
  });
}
