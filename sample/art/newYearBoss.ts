/*
 * Builds still pictures and animations for a new year scene as SVG strings, passing the stills to
 * world.image and the moving ones to skeleton. drawNewYearBoss is the entry: it registers the
 * background and a chest button, then calls the two functions that make the animations. Scattered
 * positions come from an index multiplied and reduced by a remainder, so each run places them
 * alike. SVG paints in text order, so the order in which strings are joined decides what covers
 * what.
 */
import { C, circle, glow, gradient, path, rect, star, stroke } from '../../tools/art/svg.ts';
import { words } from './lettering.ts';
import { lantern } from './quiz.ts';
import { chest } from './riches.ts';
import { skeleton, type Motion, type Piece } from './skeletons.ts';
import { world } from './world.ts';

// The night of the new year: a stage under lanterns and fireworks, firecrackers, and red pockets.

const [WIDTH, HEIGHT] = [632, 600];

/**
 * Fourteen rays of π/7 close the full circle, and because the count is even, long and short rays
 * alternate without two equal neighbours. Each starts at a quarter of the radius, which leaves the
 * middle to the glow. With radius 84 the tips lie at 84 and 60.48.
 */
const firework = (x: number, y: number, radius: number, color: string): string =>
  glow(x, y, radius * 0.9, radius * 0.9, color, 0.35) +
  Array.from({ length: 14 }, (_, ray) => {
    const angle = (ray * Math.PI) / 7;
    const [dx, dy] = [Math.cos(angle), Math.sin(angle)];
    const reach = radius * (ray % 2 ? 0.72 : 1);
    return (
      stroke(
        `M${x + dx * radius * 0.25} ${y + dy * radius * 0.25}L${x + dx * reach} ${y + dy * reach}`,
        color,
        3,
      ) + circle(x + dx * reach, y + dy * reach, 3.4, '#FFF3CF')
    );
  }).join('');

/** A gate of the old town; its roof curls up at both ends. */
const archway =
  path('M70 250Q120 236 150 196H482Q512 236 562 250Q500 262 316 262Q132 262 70 250Z', '#23414E') +
  path('M150 196Q220 176 236 150H396Q412 176 482 196Z', '#2F5563') +
  path('M130 262H164V540H130ZM468 262H502V540H468Z', '#8E2A22') +
  path('M130 262H142V540H130ZM468 262H480V540H468Z', '#B5432F') +
  rect(164, 262, 304, 34, 0, '#6B211C') +
  rect(226, 206, 180, 50, 8, C.amberEdge) +
  rect(231, 211, 170, 40, 5, '#8E2A22') +
  words('新春大吉', 316, 231, { size: 28, fill: '#FFE7A3', width: 0 });

function stage(): string {
  // Houses stand 104 apart but their eaves are 120 wide, so neighbours overlap by 16 and no sky
  // shows between the eaves. The remainder varies the height: index 1 gives y 427, index 2 gives
  // 414. The walls reach y 590 or lower, and the floor painted later from 520 hides their feet.
  const roofs = Array.from({ length: 7 }, (_, index) => {
    const [x, y] = [index * 104 - 40, 390 + ((index * 37) % 50)];
    return (
      path(
        `M${x} ${y}Q${x + 20} ${y - 10} ${x + 34} ${y - 38}H${x + 86}Q${x + 100} ${y - 10} ${x + 120} ${y}Z`,
        '#18303B',
      ) + // prettier-ignore
      rect(x + 14, y, 92, 200, 0, '#1D3A46') +
      [30, 62].map(dx => rect(x + dx, y + 18, 18, 22, 3, '#F5B13D', 'opacity="0.85"')).join('')
    );
  }).join('');
  // The clip rounds the corners and cuts the roofs, which run from x -40 to 704 on a 632 wide
  // canvas. The lantern helper starts its cord at y 0 of the surrounding group, so the gate's two
  // lanterns sit in a group moved down 262 to hang from under the roof.
  return (
    `<clipPath id="newYear">${rect(0, 0, WIDTH, HEIGHT, 24, '#fff')}</clipPath><g clip-path="url(#newYear)">` +
    gradient(
      [
        [0, '#141B3C'],
        [0.55, '#43305E'],
        [1, '#8E4A4A'],
      ],
      paint => rect(0, 0, WIDTH, HEIGHT, 0, paint),
    ) + // prettier-ignore
    Array.from({ length: 26 }, (_, index) =>
      circle((index * 97) % WIDTH, (index * 53) % 260, 1.8, '#FFF3CF', 'opacity="0.8"'),
    ).join('') + // prettier-ignore
    firework(112, 128, 70, '#F5978D') +
    firework(520, 108, 84, '#FFD27A') +
    firework(330, 70, 46, '#78B4EA') +
    roofs +
    archway +
    path('M0 520H632V600H0Z', '#6B3A2A') +
    path('M0 520H632V530H0Z', '#A9603C') +
    `<ellipse cx="316" cy="548" rx="230" ry="30" fill="#3B1E1E" opacity="0.6"/>` +
    `<ellipse cx="316" cy="542" rx="220" ry="28" fill="#B5432F"/><ellipse cx="316" cy="540" rx="196" ry="22" fill="#D9742A"/>` +
    `<g transform="translate(0 262)">${lantern(196, 10, 20)}${lantern(436, 10, 20)}</g>` +
    lantern(44, 30, 26) +
    lantern(588, 20, 26) +
    '</g>'
  );
}

/** 92 × 104. */
const redPocket =
  rect(0, 0, 92, 104, 12, '#861F26') +
  rect(2, 2, 88, 98, 11, '#C9402F') +
  path('M2 14Q2 2 14 2H78Q90 2 90 14V34Q46 66 2 34Z', '#E05A45') +
  circle(46, 50, 17, C.amberEdge) +
  circle(46, 49, 14, C.amberLight) +
  words('福', 46, 49, { size: 18, fill: '#8E2A22', width: 0 });

/**
 * The transform works from right to left: the 92 by 104 art is first centred on the origin, then
 * scaled, so turns and growth happen around its middle. The bounds leave 2 units of margin per
 * side before scaling and must grow with the art.
 */
const pocket = (name: string, scale = 1): Piece => ({
  name,
  bounds: [-48 * scale, -54 * scale, 48 * scale, 54 * scale],
  svg: `<g transform="scale(${scale}) translate(-46 -52)">${redPocket}</g>`,
});

const cracker = (x: number, y: number, turn: number): string =>
  `<g transform="translate(${x} ${y}) rotate(${turn})">${rect(-8, -18, 16, 36, 4, '#C9402F')}${rect(-8, -18, 6, 36, 3, '#E9743A')}${rect(-8, -18, 16, 6, 2, C.amber)}${rect(-8, 12, 16, 6, 2, C.amber)}</g>`;

/**
 * Crackers hang in pairs every 17 units, the right one 8 lower than the left. For a count of 13
 * the cord ends at 221 and the last cracker is centred at 212, inside the bounds of 250 used
 * below.
 */
const string = (count: number): string =>
  stroke(`M0 -20V${count * 17}`, '#6B4A30', 4) +
  Array.from({ length: count }, (_, row) => cracker(-13, row * 17, 28) + cracker(13, row * 17 + 8, -28)).join(
    '',
  );

function drawFirecrackers(): void {
  world.image(
    'item_bianpao_png',
    86,
    86,
    `<g transform="translate(43 26) scale(0.9)">${string(4)}</g>` + star(60, 70, 11, C.amberLight) + circle(60, 70, 4, '#FFF8E3'), // prettier-ignore
  );
  const flashes = Array.from({ length: 10 }, (_, index): Piece => ({
    name: `flash${index}`,
    x: ((index * 83) % 260) - 130,
    y: ((index * 61) % 240) - 110,
    bounds: [-70, -70, 70, 70],
    svg: glow(0, 0, 66, 66, index % 2 ? '#FFB347' : '#FFE7A3', 1) + star(0, 0, 36, '#FFF8E3'),
  }));
  skeleton(
    'common_bianpao',
    [{ name: 'string', y: -150, bounds: [-40, -30, 40, 250], svg: string(13) }, ...flashes],
    {
      common_bianpao: {
        seconds: 1.3,
        pieces: {
          string: { turn: [[0, -8], [0.3, 9], [0.6, -9], [1, 6]], alpha: [[0, 1], [0.7, 1], [1, 0]] }, // prettier-ignore
          ...Object.fromEntries(
            flashes.map(({ name }, index) => {
              // Each flash starts as the one before reaches full size. Flash 3 starts at 0.32, is
              // opaque at 0.36, largest at 0.40 and gone at 0.48. The tenth ends at 0.96; the cap
              // of 0.99 would first matter for an eleventh, whose end would otherwise pass the
              // closing key at 1.
              const from = 0.08 + index * 0.08;
              return [name, { scale: [[0, 0.1], [from, 0.1], [from + 0.08, 1.2], [1, 0.6]], alpha: [[0, 0], [from, 0], [from + 0.04, 1], [Math.min(0.99, from + 0.16), 0], [1, 0]] }]; // prettier-ignore
            }),
          ),
        },
      },
    },
  );
}

function drawRedPockets(): void {
  // Light and pocket end with the values they began with, so the animation can repeat without a
  // jump.
  skeleton(
    'common_hongbaotiaodong',
    [{ name: 'light', bounds: [-70, -70, 70, 70], svg: glow(0, 0, 66, 66, C.amber, 0.9) }, pocket('pocket')],
    {
      // prettier-ignore
      common_hongbaotiaodong: {
      seconds: 1.4,
      pieces: {
        light: { alpha: [[0, 0.3], [0.5, 1], [1, 0.3]] }, // prettier-ignore
        pocket: { move: [[0, 0, 0], [0.2, 0, -14], [0.4, 0, 0], [1, 0, 0]], turn: [[0, 0], [0.15, -9], [0.3, 9], [0.45, 0], [1, 0]] }, // prettier-ignore
      },
    },
    },
  );
  // Twelve wedges at 30 degree steps fill the circle. Their outer corners lie about 251 from the
  // centre, so the bounds of 260 hold them at any turn.
  const rays = Array.from({ length: 12 }, (_, ray) => path('M-10 0L-26 -250H26L10 0Z', C.amberLight, `opacity="0.35" transform="rotate(${ray * 30})"`)).join(''); // prettier-ignore
  skeleton(
    'common_hongbaodakai',
    [{ name: 'rays', bounds: [-260, -260, 260, 260], svg: rays }, { name: 'light', bounds: [-180, -180, 180, 180], svg: glow(0, 0, 176, 176, '#FFE7A3', 1) }, pocket('pocket', 2)], // prettier-ignore
    {
      common_hongbaodakai: {
        seconds: 1.2,
        pieces: {
          rays: { turn: [[0, 0], [1, 50]], scale: [[0, 0.1], [0.5, 0.1], [0.7, 1], [1, 1.1]], alpha: [[0, 0], [0.5, 0], [0.65, 1], [1, 0]] }, // prettier-ignore
          light: { scale: [[0, 0.2], [0.5, 0.4], [0.7, 1.2], [1, 1]], alpha: [[0, 0], [0.5, 0.6], [0.65, 1], [1, 0]] }, // prettier-ignore
          pocket: { scale: [[0, 0.3], [0.2, 1.1], [0.3, 1], [0.6, 1], [1, 1.5]], turn: [[0, 0], [0.35, -8], [0.45, 8], [0.55, 0], [1, 0]], alpha: [[0, 1], [0.6, 1], [0.85, 0], [1, 0]] }, // prettier-ignore
        },
      },
    },
  );
  const falling = Array.from({ length: 16 }, (_, index) => ({
    ...pocket(`pocket${index}`, 0.55 + (index % 4) * 0.16),
    x: ((index * 211) % 640) - 320,
  }));
  skeleton('common_hongbaoyu', falling, {
    common_hongbaoyu: {
      seconds: 3.4,
      pieces: Object.fromEntries(
        falling.map(({ name }, index): [string, Motion] => {
          // Since 7 and 16 share no factor, the sixteen pockets take sixteen different starts
          // between 0 and 0.5, in mixed order. Index 3 gives 5 / 30, about 0.167, and lands at
          // about 0.607. The latest ends at 0.94, before the last key at 1.
          const from = ((index * 7) % 16) / 30;
          const to = from + 0.44;
          const side = index % 2 ? 40 : -40;
          // The extra 0.001 keeps the second key apart from the first for the pocket that starts
          // at 0.
          return [name, { move: [[0, 0, -760], [from + 0.001, 0, -760], [to, side, 760], [1, side, 760]], turn: [[0, 0], [from + 0.001, -30], [to, 60], [1, 60]] }]; // prettier-ignore
        }),
      ),
    },
  });
}

export function drawNewYearBoss(): void {
  world.image('xctz_bg_png', WIDTH, HEIGHT, stage());
  world.image(
    'xctz_btn_baoxiang_png',
    86,
    86,
    `<g transform="translate(3 6) scale(0.31)">${chest(false)}</g>`,
  );
  drawFirecrackers();
  drawRedPockets();
}
