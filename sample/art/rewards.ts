/*
 * Builds the three-second burst behind a reward panel as SVG pieces with keyframes and hands both
 * to skeleton. The chest and the snippets' peaks are worked out once, when the module loads;
 * drawRewards joins them with the backdrop and turns the peaks into flights. Pieces and motions
 * are matched by name, so a piece renamed in the list needs the same new key in the animation. In
 * y, up is negative, and the chest's base lies at 0.
 */
import { C, coin, flask, gem, glow, gradient, path, rect, rhombus, stroke } from '../../tools/art/svg.ts';
import { skeleton, type Motion, type Piece } from './skeletons.ts';

const wood = (shape: string, top: string, bottom: string) =>
  gradient(
    [
      [0, top],
      [1, bottom],
    ],
    paint => path(shape, paint),
  );

/**
 * Rows are x, y, r. They are painted in this order, so later coins cover earlier ones, and the
 * chest's front, which starts at y -88 and is painted afterwards, hides their lower parts.
 */
const coins = [
  [-78, -98, 20],
  [-50, -112, 22],
  [-18, -122, 24],
  [18, -118, 22],
  [50, -110, 23],
  [80, -97, 19],
  [-34, -96, 22],
  [4, -100, 24],
  [36, -94, 21],
  [-66, -88, 18],
  [66, -86, 18],
] as const;

/** Open and full, on its feet. */
const chest =
  '<ellipse cy="2" rx="150" ry="20" fill="#0B1A21" opacity="0.5"/>' +
  wood('M-112 -86C-124 -196 124 -196 112 -86Z', '#7A4423', '#4A2812') +
  stroke('M-112 -88C-122 -194 122 -194 112 -88', C.amber!, 11) +
  stroke('M-60 -98C-62 -164 -54 -166 -54 -168M60 -98C62 -164 54 -166 54 -168', C.amberEdge!, 9) +
  glow(0, -110, 170, 130, '#FFF3CF') +
  coins.map(([x, y, r]) => coin(x, y, r)).join('') +
  gem(-4, -142, 25) +
  gem(60, -130, 17) +
  flask(-62, -134, 22) +
  wood('M-118 -88H118L108 0H-108Z', '#C9803C', '#8A4E22') +
  path('M-118 -88H118L116 -70H-116Z', C.amber) +
  path('M-110 -14H110L108 0H-108Z', C.amberEdge) +
  path('M-83 -88H-61V0H-83Z', C.amber) +
  path('M61 -88H83V0H61Z', C.amberEdge) +
  path('M-24 -92H24V-44L0 -26L-24 -44Z', '#FFD98A') +
  path('M0 -92H24V-44L0 -26Z', C.amber) +
  path('M-7 -66a7 7 0 0 1 14 0q0 4 -3 6L6 -46H-6L-4 -60q-3 -2 -3 -6Z', '#5A2A08');

/** Rays that fade outwards. */
const rays = (radius: number) => {
  const wedges = Array.from({ length: 20 }, (_, index) => {
    // One turn is 18 degrees, a twentieth of the circle. Even wedges run from -0.25 to 0.25 and
    // are 9 degrees wide; odd ones stop at 0.05 and are 5.4 wide, so broad and narrow rays
    // alternate.
    const [from, to] = [index - 0.25, index + (index % 2 ? 0.05 : 0.25)].map(turn => (turn * Math.PI) / 10);
    const point = (angle: number) =>
      `${(radius * Math.cos(angle)).toFixed(1)} ${(radius * Math.sin(angle)).toFixed(1)}`;
    return `M0 0L${point(from!)}L${point(to!)}Z`;
  });
  // The fade is measured in the drawing's own units from 0,0 and reaches zero at the radius, which
  // keeps the wedges' straight outer ends from showing.
  return (
    `<radialGradient id="fan" gradientUnits="userSpaceOnUse" cx="0" cy="0" r="${radius}"><stop offset="0" stop-color="#FFC04D" stop-opacity="0.8"/><stop offset="0.5" stop-color="#FFC04D" stop-opacity="0.4"/><stop offset="1" stop-color="#FFC04D" stop-opacity="0"/></radialGradient>` +
    path(wedges.join(''), 'url(#fan)')
  );
};

/**
 * Left, top, right, bottom: square(10) is -10, -10, 10, 10.
 */
const square = (reach: number) => [-reach, -reach, reach, reach] as const;

/** Paper snippets that fly out of the chest and sink: where each is at its highest. */
const confetti = Array.from({ length: 14 }, (_, index) => {
  // From 198 to 342 degrees over the 14 snippets. With y pointing down, the sine is negative here,
  // so they spread as a fan above the chest.
  const angle = Math.PI * (1.1 + (0.8 * index) / 13);
  // The remainder scatters the distances between 260 and 389 without chance, so a rebuild gives
  // the same picture: 260, 327, 264 for the first three.
  const far = 260 + ((index * 67) % 130);
  const color = [C.amberLight!, '#FF9C86', '#8EDBFF', '#86DD9B', '#FFF3CF', '#C2A3F0'][index % 6]!;
  return { name: `snippet${index}`, x: far * Math.cos(angle), y: far * Math.sin(angle) - 90, color, index };
});

/** What the player has got bursts out of a chest behind its panel, which it stands on. */
export function drawRewards(): void {
  const pieces: Piece[] = [
    { name: 'warmth', bounds: square(200), svg: glow(0, 0, 200, 200, '#D9602A'), y: -46 },
    { name: 'rays', bounds: square(300), svg: rays(300), y: -46, glow: true },
    ...confetti.map(({ name, color, index }) => ({
      name,
      bounds: square(10),
      svg: index % 3 ? rect(-7, -3.5, 14, 7, 2, color) : rhombus(0, 0, 18, color),
      y: -120,
    })),
    { name: 'chest', bounds: [-214, -300, 214, 30], svg: `<g transform="scale(1.24)">${chest}</g>` },
  ];
  // Times are shares of the three seconds. A snippet waits unseen until 0.12, peaks at 0.25 and is
  // gone at 0.72. Adding 120 cancels the piece's resting place at y -120, so it peaks at y; 420
  // then puts it 300 below that.
  const flights = Object.fromEntries(
    confetti.map(({ name, x, y, index }): [string, Motion] => [
      name,
      {
        move: [
          [0, 0, 0],
          [0.12, 0, 0],
          [0.25, x, y + 120],
          [0.72, x * 1.1, y + 420],
          [1, x * 1.1, y + 420],
        ],
        turn: [
          [0, 0],
          [0.72, index % 2 ? 500 : -420],
          [1, index % 2 ? 500 : -420],
        ],
        alpha: [
          [0, 0],
          [0.12, 0],
          [0.14, 1],
          [0.5, 1],
          [0.72, 0],
          [1, 0],
        ],
      },
    ]),
  );
  skeleton('common_huodewupin', pieces, {
    common_huodewupin: {
      seconds: 3,
      pieces: {
        warmth: {
          scale: [
            [0, 0.4],
            [0.1, 3],
            [1, 3],
          ],
          alpha: [
            [0, 0],
            [0.08, 0.9],
            [1, 0.9],
          ],
        },
        rays: {
          turn: [
            [0, 0],
            [1, 45],
          ],
          scale: [
            [0, 0.3],
            [0.14, 2.3],
            [1, 2.3],
          ],
          alpha: [
            [0, 0],
            [0.1, 1],
            [1, 1],
          ],
        },
        // Jumps, falls and settles.
        chest: {
          move: [
            [0, 0, 0],
            [0.05, 0, 0],
            [0.103, 0, -40],
            [0.15, 0, 0],
            [0.17, 0, -10],
            [0.19, 0, 0],
            [1, 0, 0],
          ],
          scale: [
            [0, 0.8],
            [0.05, 1],
            [1, 1],
          ],
          alpha: [
            [0, 0],
            [0.05, 1],
            [1, 1],
          ],
        },
        ...flights,
      },
    },
  });
}
