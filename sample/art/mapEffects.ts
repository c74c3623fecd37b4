/*
 * Builds the short effects of the exploration map as skeletons. Each one is a list of pieces with
 * their drawings and bounds, and a set of named animations that move, turn, scale or fade those
 * pieces. A motion finds its piece by name, so the keys under `pieces` have to match the names in
 * the list. In the keys of a motion the first number is the moment, from 0 to 1, and `seconds`
 * stands beside them for the whole animation. Common motions and helpers are shared, and
 * `drawMapEffects` puts them together.
 */
import { C, circle, coin, glow, icon, path, rect, star } from '../../tools/art/svg.ts';
import { words } from './lettering.ts';
import { skeleton, type Animation, type Motion, type Piece } from './skeletons.ts';

// What flashes, flies and falls on the exploration map.

const square = (reach: number) => [-reach, -reach, reach, reach] as const;
/**
 * The name is fixed, so a skeleton can hold one such light, and its motion must stand under
 * `light`.
 */
const light = (radius: number, color: string): Piece => ({
  name: 'light',
  bounds: square(radius),
  svg: glow(0, 0, radius, radius, color, 0.95),
  glow: true,
});

/**
 * It ends at the scale it began with, so it can repeat without a jump.
 */
const breathing: Motion = {
  scale: [
    [0, 0.85],
    [0.5, 1.1],
    [1, 0.85],
  ],
};
/**
 * Invisible at both ends: the light appears while it grows and fades while it still spreads.
 */
const flash: Motion = {
  scale: [
    [0, 0.2],
    [0.4, 1.1],
    [1, 1.3],
  ],
  alpha: [
    [0, 0],
    [0.3, 1],
    [1, 0],
  ],
};
/**
 * The text shoots a little past its size, settles, and then holds still to be read. With 2 seconds
 * it is fully opaque from 0.3 to 1.7.
 */
const sign: Motion = {
  scale: [
    [0, 0.3],
    [0.2, 1.15],
    [0.3, 1],
    [1, 1],
  ],
  alpha: [
    [0, 0],
    [0.15, 1],
    [0.85, 1],
    [1, 0],
  ],
};

/** Things that fly apart in all directions. */
function scatter(
  count: number,
  reach: number,
  drawOne: (index: number) => string,
): { pieces: Piece[]; motions: Record<string, Motion> } {
  // The bounds reach 18 to each side, so what `drawOne` returns has to fit into them; the largest
  // bit here is a coin of 13.
  const pieces = Array.from({ length: count }, (_, index) => ({
    name: `bit${index}`,
    bounds: square(18),
    svg: drawOne(index),
  }));
  const motions = Object.fromEntries(
    pieces.map(({ name }, index): [string, Motion] => {
      // The bits share the circle evenly, and 0.3 turns them all a little so that none flies
      // straight to the side. The height is pressed to 0.7, and the path first rises by 50 and
      // then drops by 30. For bit 2 of 8 with a reach of 70 this gives about -21, 47, then -17,
      // -13 halfway and -21, 77 at the end.
      const angle = (index / count) * 2 * Math.PI + 0.3;
      const [x, y] = [Math.cos(angle) * reach, Math.sin(angle) * reach * 0.7];
      return [
        name,
        {
          move: [
            [0, 0, 0],
            [0.5, x * 0.8, y * 0.8 - 50],
            [1, x, y + 30],
          ],
          turn: [
            [0, 0],
            [1, 200],
          ],
          alpha: [
            [0, 1],
            [0.7, 1],
            [1, 0],
          ],
        },
      ];
    }),
  );
  return { pieces, motions };
}

const burst = (
  name: string,
  seconds: number,
  color: string,
  count: number,
  reach: number,
  drawOne: (index: number) => string,
): void => {
  const { pieces, motions } = scatter(count, reach, drawOne);
  // Skeleton and animation carry the same name. The light is as wide as the bits fly, and it comes
  // first, so that they are painted over it.
  skeleton(name, [light(reach, color), ...pieces], {
    [name]: { seconds, pieces: { light: flash, ...motions } },
  });
};

/**
 * The icon is 76 wide and starts at -38, which centres it in the circles; the outer one of 58
 * stays within the bounds of 62.
 */
const hand = (picture: string) =>
  circle(0, 0, 58, C.amber) + circle(0, 0, 51, C.card) + icon(picture, -38, -38, 76, C.text);

/** Red haze that breathes at an edge of the screen; half of it lies beyond. */
function drawNightmare(): void {
  // The centres of the glows lie on the lower bound, 0, so only their upper halves are inside, and
  // a height must stay below 80. Six heights run from -275 to 275 and are centred; another count
  // would need another start. The shift of the front row puts its peaks between those of the back
  // row.
  const haze = (name: string, heights: readonly number[], shift: number): Piece => ({
    name,
    bounds: [-340, -80, 340, 0],
    svg: heights
      .map((height, index) => glow(index * 110 - 275 + shift, 0, 130, height, '#8C2140', 0.55))
      .join(''),
    glow: true,
  });
  // Back and front get opposite values: one is strong while the other is faint, so the haze never
  // goes out.
  const breathe = (from: number, to: number): Motion => ({
    alpha: [
      [0, from],
      [0.5, to],
      [1, from],
    ],
  });
  skeleton(
    'common_maoxianztk',
    [haze('back', [50, 74, 44, 66, 78, 50], 0), haze('front', [72, 46, 70, 52, 44, 76], 40)],
    {
      common_maoxianztk: { seconds: 3, pieces: { back: breathe(0.9, 0.4), front: breathe(0.3, 0.9) } },
    },
  );
}

export function drawMapEffects(): void {
  drawNightmare();
  // Somebody steps out of the air.
  burst('common_fbzcguaichuxian', 0.7, '#C9B6FF', 7, 70, () => star(0, 0, 9, '#E9E1FF'));
  // The darker star of 26 shows as a rim around the lighter one of 20.
  skeleton(
    'common_xing',
    [
      light(54, '#FFE7A3'),
      { name: 'star', bounds: square(30), svg: star(0, 0, 26, C.amberEdge) + star(0, 0, 20, C.amberLight) },
    ],
    {
      common_xing: {
        seconds: 1,
        pieces: {
          light: breathing,
          star: {
            turn: [
              [0, -12],
              [0.5, 12],
              [1, -12],
            ],
          },
        },
      },
    },
  );
  burst('common_tansuodu', 0.7, '#FFE7A3', 8, 70, () => star(0, 0, 11, C.amberLight));
  burst('common_airenbaozangkcz_1', 0.9, '#FFD27A', 12, 130, () => coin(0, 0, 13));
  burst('common_mxdiaoluo', 0.6, '#FFF3CF', 6, 60, () => star(0, 0, 8, '#FFFFFF'));
  for (const [name, color] of [
    ['common_mxwupin_cheng', '#F7B068'],
    ['common_mxwupin_hong', '#F5978D'],
    ['common_mxwupin_jin', '#F0C461'],
  ] as const)
    skeleton(name, [light(40, color)], { [name]: { seconds: 1.2, pieces: { light: breathing } } });
  // Two picks strike until the gold comes out.
  const pick = (side: number): Piece => ({
    name: side < 0 ? 'left' : 'right',
    bounds: [-70, -90, 70, 40],
    x: side * 54,
    svg: `<g transform="scale(${side} 1)">${path('M-5 30V-62H5V30Z', '#7A5535')}${path('M-52 -46Q0 -88 52 -46Q0 -66 -52 -46Z', '#C7D3D6')}</g>`,
  });
  // Odd moments bring the picks to the other end of their swing. The sign of `side` mirrors the
  // angles: the right one goes from 30 to -34 while the left one goes from -30 to 34, so they move
  // together.
  const strike = (side: number): Motion => ({
    turn: [0, 0.2, 0.4, 0.6, 0.8, 1].map((at, index) => [at, index % 2 ? side * -34 : side * 30] as const),
    alpha: [
      [0, 1],
      [0.85, 1],
      [1, 0],
    ],
  });
  skeleton('common_airenbaozangkcz_2', [pick(-1), pick(1)], {
    common_airenbaozangkcz_2: { seconds: 1.2, pieces: { left: strike(-1), right: strike(1) } },
  });
  // Six characters of size 62 take about 372, and the outline adds 14, which stays inside the
  // sign's 460.
  for (const [name, text, seconds] of [
    ['common_swlx', '宝藏守卫来袭', 2],
    ['common_jmcg', '解谜成功', 1.6],
  ] as const)
    skeleton(
      name,
      [
        light(240, '#FFD27A'),
        {
          name: 'sign',
          bounds: [-230, -60, 230, 60],
          svg: words(text, 0, 0, { size: 62, fill: '#FFF3CF', stroke: '#3B1E08', width: 14 }),
        },
      ],
      { [name]: { seconds, pieces: { light: flash, sign } } },
    );
  burst('common_bxglx', 0.8, '#FF9C86', 8, 120, () => star(0, 0, 12, '#FF9C86'));

  // A box with teeth: it opens, and snaps.
  const box: Piece[] = [
    {
      name: 'body',
      bounds: [-70, -60, 70, 10],
      svg:
        path('M-62 -52H62L54 6H-54Z', '#A8703F') +
        rect(-62, -56, 124, 12, 3, C.amber) +
        path('M-50 -44l10 16l10 -16l10 16l10 -16l10 16l10 -16l10 16l10 -16l10 16l10 -16Z', '#FFF5E3'),
    },
    {
      name: 'lid',
      bounds: [-70, -60, 70, 20],
      y: -56,
      svg:
        path('M-62 0Q-60 -46 0 -50Q60 -46 62 0Z', '#C98A4C') +
        path('M-50 0l10 14l10 -14l10 14l10 -14l10 14l10 -14l10 14l10 -14l10 14l10 -14Z', '#FFF5E3') +
        circle(-22, -22, 9, '#FFF5E3') +
        circle(22, -22, 9, '#FFF5E3') +
        circle(-20, -21, 4, C.danger) +
        circle(24, -21, 4, C.danger),
    },
  ];
  // The lid rises by `gape`, falls shut, and bounces once by half: with 44 it goes up 44, down, up
  // 22, and down. Its last key equals its first, so the mouth ends closed. The body gets a motion
  // that keeps it in place.
  const snap = (seconds: number, gape: number): Animation => ({
    seconds,
    pieces: {
      lid: {
        move: [
          [0, 0, 0],
          [0.4, 0, -gape],
          [0.7, 0, 0],
          [0.85, 0, -gape / 2],
          [1, 0, 0],
        ],
      },
      body: {
        move: [
          [0, 0, 0],
          [1, 0, 0],
        ],
      },
    },
  });
  // One set of pieces serves both animations; the second is quicker and opens less wide.
  skeleton('maoxian_bxg', box, { dakai: snap(0.9, 44), daiji2: snap(0.7, 26) });

  // Hands that swing, and a die that rolls.
  skeleton(
    'common_caiquan',
    [
      { name: 'left', bounds: square(62), x: -110, svg: hand('fist') },
      { name: 'right', bounds: square(62), x: 110, svg: `<g transform="scale(-1 1)">${hand('fist')}</g>` },
    ],
    {
      common_caiquan: {
        seconds: 1.4,
        pieces: Object.fromEntries(
          ['left', 'right'].map(name => [
            name,
            {
              move: [0, 0.15, 0.33, 0.48, 0.66, 0.81, 1].map(
                (at, index) => [at, 0, index % 2 ? -46 : 0] as const,
              ),
            },
          ]),
        ),
      },
    },
  );
  // The die comes in from the upper left and bounces with smaller and smaller height. It makes one
  // and a half turns, and the angle reaches 0 at 0.85, when it has also come down to its final
  // height; what is left is a short slide of 10 back to the middle.
  skeleton(
    'common_105100',
    [
      {
        name: 'die',
        bounds: square(80),
        svg:
          rect(-52, -52, 104, 104, 24, C.line) +
          rect(-52, -58, 104, 104, 24, C.card) +
          circle(-22, -28, 11, C.text) +
          circle(22, 16, 11, C.text) +
          circle(0, -6, 11, C.text),
      },
    ],
    {
      common_105100: {
        seconds: 1.1,
        pieces: {
          die: {
            move: [
              [0, -200, -220],
              [0.3, -100, 60],
              [0.5, -20, -90],
              [0.72, 20, 40],
              [0.85, 10, 0],
              [1, 0, 0],
            ],
            turn: [
              [0, -540],
              [0.85, 0],
              [1, 0],
            ],
          },
        },
      },
    },
  );
}
