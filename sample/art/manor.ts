/*
 * Draws the pictures and the short frame animations of the mine land. Small shapes such as nuggets
 * and crystals take a position, a size and three tones, and the larger drawings are put together
 * from them, so one mine differs from the next only by its ore, its veins and its rock. Still
 * pictures go to `world.image` and lists of frames to `world.clip`, both under fixed names. The
 * mines are built when the module loads, while the rest is drawn when `drawManor` is called.
 */
import { C, circle, glow, gradient, icon, path, rect, star } from '../../tools/art/svg.ts';
import { words } from './lettering.ts';
import { world } from './world.ts';

// The land of the mines: its mines, the pieces of the teams, and the signs over them.

/** Light, middle and dark tone of what a mine holds. */
type Ore = readonly [light: string, middle: string, dark: string];

/**
 * The outline is 20 wide around its own middle, so `size` is the width in the picture: 16 gives a
 * scale of 0.8. The light and dark faces are painted over the middle tone and reuse its corners,
 * which keeps the edge the same.
 */
const nugget = (x: number, y: number, size: number, [light, middle, dark]: Ore): string =>
  `<g transform="translate(${x} ${y}) scale(${size / 20})">` +
  path('M-10 4L-6 -7L3 -10L10 -2L8 7L-4 9Z', middle) +
  path('M-10 4L-6 -7L3 -10L0 -1Z', light) +
  path('M0 -1L10 -2L8 7L-4 9Z', dark) +
  '</g>';

/**
 * The origin is the foot of the crystal, so it leans around the point where it leaves the rock. At
 * scale 1 it is 34 high, and a size of 26 makes it about 29.5.
 */
const crystal = (x: number, y: number, size: number, lean: number, [light, middle, dark]: Ore): string =>
  `<g transform="translate(${x} ${y}) rotate(${lean}) scale(${size / 30})">` +
  path('M-8 0L-9 -22L0 -34L9 -22L8 0Z', middle) +
  path('M-8 0L-9 -22L0 -34L0 0Z', light) +
  path('M4 0L4 -26L9 -22L8 0Z', dark) +
  '</g>';

const sparkle = (x: number, y: number, size: number) =>
  path(
    `M${x} ${y - size}L${x + size * 0.22} ${y - size * 0.22}L${x + size} ${y}L${x + size * 0.22} ${y + size * 0.22}L${x} ${y + size}L${x - size * 0.22} ${y + size * 0.22}L${x - size} ${y}L${x - size * 0.22} ${y - size * 0.22}Z`,
    '#FFFFFF',
  );

/** A hill with a timbered gallery, rails, and a cart full of what was found. */
function mine(ore: Ore, veins: (ore: Ore) => string, rock: readonly [string, string, string]): string {
  // Light, middle and dark, in the same order as in an `Ore`; swapped tones would turn the light
  // to the other side.
  const [light, middle, dark] = rock;
  // Each sleeper lies 9 further left and 6 lower than the one before, along the slope of the rails
  // that are painted over them.
  const sleepers = [0, 1, 2].map(step =>
    path(`M${62 - step * 9} ${100 + step * 6}l22 10l4 -2l-22 -10Z`, '#6B4A30'),
  );
  // The last nugget is the highest and lies on top of the others.
  const load = [
    [30, 88, 15],
    [42, 85, 17],
    [54, 90, 14],
    [46, 79, 13],
  ] as const;
  // The layers depend on their order: the veins go on the rock before the gallery is cut into it,
  // and the load comes before the cart, whose side hides the lower part of the nuggets.
  return (
    '<ellipse cx="78" cy="104" rx="70" ry="16" fill="#20382C" opacity="0.28"/>' +
    path('M14 98L24 58L46 30L70 12L98 16L122 42L138 70L142 98L96 112L40 110Z', middle) +
    path('M14 98L24 58L46 30L70 12L66 44L44 70L40 110Z', light) +
    path('M98 16L122 42L138 70L142 98L112 104L106 62Z', dark) +
    veins(ore) +
    path('M56 106V72Q74 46 94 70V106L74 112Z', '#1D1510') +
    path('M50 106V70Q74 36 100 68V106H93V71Q74 50 57 73V108Z', '#8A5A34') +
    path('M50 106V70Q74 36 100 68L96 72Q74 46 55 72V106Z', '#B47B49') +
    path('M46 66H104V74H46Z', '#9C6A3E') +
    path('M46 66H104V69H46Z', '#C48C57') +
    sleepers.join('') +
    path('M70 98L40 116M84 104L54 120', 'none', 'stroke="#9FB0B6" stroke-width="3"') +
    load.map(([x, y, size]) => nugget(x, y, size, ore)).join('') +
    path('M18 90H66L60 110H24Z', '#5D4632') +
    path('M18 90H66L65 95H19Z', '#8A6A4C') +
    circle(31, 112, 6, '#2B2420') +
    circle(53, 112, 6, '#2B2420') +
    circle(31, 112, 2.4, '#9FB0B6') +
    circle(53, 112, 2.4, '#9FB0B6')
  );
}

const lumps = (ore: Ore) =>
  nugget(44, 54, 16, ore) + nugget(60, 30, 14, ore) + nugget(112, 58, 18, ore) + nugget(122, 84, 15, ore);
const crystals = (ore: Ore) =>
  crystal(40, 62, 26, -24, ore) +
  crystal(112, 50, 34, 14, ore) +
  crystal(126, 78, 28, 30, ore) +
  crystal(84, 22, 24, 6, ore);

const GREY = ['#B9B2A6', '#938C82', '#6C665F'] as const;
const RED = ['#D0A27E', '#AC7C5A', '#80573E'] as const;
const NIGHT = ['#7D86A8', '#5A6286', '#3D4363'] as const;

/**
 * The place in this list becomes the number in the picture's name, so a new mine belongs at the
 * end. In the last one the glow comes first, since it has to shine from behind the hill.
 */
const mines = [
  mine(['#F2B183', '#D07C48', '#97522A'], lumps, RED),
  mine(['#F7FBFC', '#C6D3DA', '#8FA0AB'], lumps, GREY),
  mine(['#D9C2F7', '#A57FE0', '#7350B0'], crystals, GREY),
  mine(['#FFE68F', '#F5B13D', '#B9731A'], ore => lumps(ore) + nugget(88, 24, 15, ore), RED) +
    sparkle(112, 46, 8) +
    sparkle(60, 22, 6),
  glow(78, 50, 78, 62, '#7FE3E8', 0.5) +
    mine(['#D6FBF6', '#5FD3D6', '#2A8C9E'], crystals, NIGHT) +
    sparkle(118, 26, 9) +
    sparkle(42, 36, 7),
];

/** A pin with room for a portrait. */
const piece = (edge: string, light: string): string =>
  '<ellipse cx="38" cy="96" rx="18" ry="5" fill="#20382C" opacity="0.4"/>' +
  path('M38 98L24 74H52Z', edge) +
  rect(2, 2, 72, 76, 18, edge) +
  rect(4, 4, 68, 72, 16, light) +
  rect(7, 7, 62, 66, 13, C.ink800);

/** A banner on a pole, with a swallow's tail on both sides. */
const banner = (cloth: string, dark: string): string =>
  path('M2 6L20 6V34L2 34L9 20ZM138 6L120 6V34L138 34L131 20Z', dark) +
  rect(12, 1, 116, 32, 7, cloth) +
  path('M18 5H122', 'none', 'stroke="#FFFFFF" stroke-opacity="0.35" stroke-width="2"');

/**
 * The sign takes the room from 8 to 32, so the text is centred on 70, halfway between 32 and 108.
 * Three full-width characters of size 22 take about 66 and fit; a longer text needs a wider plate.
 */
const plate = (text: string, sign: string, color: string): string =>
  rect(0, 0, 112, 40, 20, color) +
  icon(sign, 8, 8, 24, '#FFF5E3') +
  words(text, 70, 20, { size: 22, fill: '#FFF5E3', width: 0 });

function drawClips(): void {
  // Degrees around the lower end of the handle. Frame 4 holds the deepest angle, 30, and the
  // sparks below are tied to that index; the last angle comes back near the first for the loop.
  const swings = [-58, -46, -16, 20, 30, 14, -22, -48];
  world.clip(
    'common_caijizhong',
    12,
    swings.map((angle, frame) => ({
      width: 72,
      height: 72,
      svg:
        `<g transform="translate(28 56) rotate(${angle})">` +
        path('M-3 4V-42H3V4Z', '#8A5A34') +
        path('M-24 -34Q0 -54 26 -30Q2 -42 -24 -34Z', '#DCE6E3') +
        '</g>' +
        (frame === 4 ? sparkle(56, 40, 10) + star(46, 52, 5, C.amberLight) : ''),
    })),
  );
  // The sine takes ten frames for a full turn, as many as there are, so the loop closes without a
  // jump. Each sparkle runs two frames ahead of the one before. Negative halves are cut to 0,
  // which leaves a size of 2; in frame 2 the first sparkle reaches about 10.6.
  world.clip(
    'risk_event_kuangshits',
    10,
    Array.from({ length: 10 }, (_, frame) => ({
      width: 150,
      height: 110,
      svg: [
        [24, 40],
        [60, 14],
        [104, 26],
        [128, 62],
        [40, 84],
      ]
        .map(([x, y], index) =>
          sparkle(x!, y!, 2 + 9 * Math.max(0, Math.sin((frame / 5 + index * 0.4) * Math.PI))),
        )
        .join(''),
    })),
  );
  // The height of the chest in each frame, followed by a rest. The tilt below asks whether the
  // height is odd, and the hop goes 0, 3, 8, 11, 8, 3, 0, so it rocks from side to side; a changed
  // height can break that rhythm. The shadow shrinks by the same number, from 24 to 13 at the top,
  // while it stays on the ground.
  const hops = [0, 3, 8, 11, 8, 3, 0, 0, 0, 0, 0, 0];
  world.clip(
    'common_baoxiang_5',
    14,
    hops.map((lift, frame) => ({
      width: 80,
      height: 74,
      svg:
        glow(40, 44, 38, 28, '#FFE7A3', 0.85) +
        `<ellipse cx="40" cy="68" rx="${24 - lift}" ry="4" fill="#20382C" opacity="0.35"/>` +
        `<g transform="translate(0 ${-lift}) rotate(${frame < 7 ? (lift % 2 ? 4 : -4) : 0} 40 50)">` +
        gradient(
          [
            [0, '#D9924F'],
            [1, '#9A5E2E'],
          ],
          paint => rect(16, 34, 48, 30, 5, paint),
        ) +
        path('M14 36Q14 16 40 16Q66 16 66 36Z', '#C47B3B') +
        path('M20 30Q22 20 40 20', 'none', 'stroke="#F2C08A" stroke-width="3"') +
        rect(14, 33, 52, 6, 2, C.amber) +
        rect(34, 30, 12, 14, 3, C.amberLight) +
        circle(40, 37, 2.5, C.amberText) +
        '</g>',
    })),
  );
}

export function drawManor(): void {
  mines.forEach((svg, index) => world.image(`mxkc_kuang_${index + 1}_png`, 150, 120, svg));
  // Edge and light tone of each team; the order gives the number in the name.
  [
    [C.amberEdge, C.amberLight],
    [C.tealEdge, '#7CC9BF'],
    ['#7A3B32', '#E0A08F'],
  ].forEach(([edge, light], index) =>
    world.image(`mxkc_img_qizi${index + 1}_png`, 76, 102, piece(edge!, light!)),
  );
  world.image('mxkc_img_qi1_png', 140, 38, banner(C.teal, C.tealEdge));
  world.image('mxkc_img_qi2_png', 140, 38, banner('#A8473A', '#6F2A22'));
  world.image(
    'mxkc_img_chaoji_png',
    64,
    34,
    rect(0, 0, 64, 34, 17, C.amberEdge) +
      rect(2, 2, 60, 29, 14.5, C.amber) +
      words('超级', 32, 17, { size: 22, fill: C.amberText, width: 0 }),
  );
  world.image('mxkc_img_caijizhong_png', 112, 40, plate('采集中', 'war-pick', C.tealDark));
  world.image('mxkc_img_weizhanling_png', 112, 40, plate('待命中', 'camping-tent', C.ink600));
  world.image('mxkc_icon_guishu_png', 36, 36, icon('flying-flag', 0, 0, 36, C.amberEdge));
  world.image('item_icon_renshu_png', 40, 40, icon('three-friends', 0, 0, 40, '#FFF5E3'));
  drawClips();
}
