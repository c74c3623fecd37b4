import { C, circle, path, rect, rhombus, star } from '../../tools/art/svg.ts';
import { resized, skeleton, type Animation } from './skeletons.ts';
import { world } from './world.ts';

/** From wood to gold: front, lid, fittings. */
const kinds = [
  ['#A86B35', '#C98A48', '#5A3219'],
  ['#3F8F57', '#63B77C', '#1F4A2E'],
  ['#3679BD', '#5F9FDC', '#1A3D66'],
  ['#7E55BE', '#A57FE0', '#3F2470'],
  ['#D58A22', '#F5B84A', '#7A4310'],
] as const;

const SIZE = 100;

function chest([front, lid, fittings]: (typeof kinds)[number], isOpen: boolean): string {
  const body =
    path('M10 52H90V84Q90 90 84 90H16Q10 90 10 84Z', front) +
    path('M56 52H90V84Q90 90 84 90H56Z', fittings, 'opacity="0.25"') +
    [20, 72].map(x => rect(x, 52, 8, 38, 0, fittings)).join('');
  const top = isOpen
    ? path('M12 50L20 16Q22 10 28 10H72Q78 10 80 16L88 50Z', fittings) +
      path('M20 48L26 22H74L80 48Z', '#2A1A10') +
      `<ellipse cx="50" cy="51" rx="36" ry="9" fill="#FFE7A3"/>` +
      star(36, 44, 9, '#FFF3CF') +
      star(62, 40, 11, '#FFF3CF')
    : path('M10 52V42Q10 20 34 20H66Q90 20 90 42V52Z', lid) +
      path('M56 20H66Q90 20 90 42V52H56Z', fittings, 'opacity="0.2"') +
      [20, 72].map(x => rect(x, 22, 8, 30, 0, fittings)).join('') +
      rect(10, 49, 80, 6, 0, fittings);
  const lock = isOpen ? '' : rect(41, 44, 18, 20, 5, C.amberLight) + circle(50, 53, 3.5, fittings);
  return `<ellipse cx="50" cy="91" rx="42" ry="6" fill="#000" opacity="0.25"/>` + top + body + lock;
}

const around = (art: string) => `<g transform="translate(-50 -50)">${art}</g>`;

/** It can hardly wait. */
const shaking: Animation = {
  seconds: 1.6,
  pieces: {
    chest: {
      turn: [
        [0, 0],
        [0.08, 7],
        [0.16, -7],
        [0.24, 6],
        [0.32, -5],
        [0.4, 0],
        [1, 0],
      ],
      scale: [
        [0, 1],
        [0.2, 1.08],
        [0.4, 1],
        [1, 1],
      ],
    },
    light: {
      alpha: [
        [0, 0.5],
        [0.5, 0.95],
        [1, 0.5],
      ],
    },
  },
};

const glow = (color: string) =>
  `<radialGradient id="chestlight"><stop offset="0" stop-color="${color}" stop-opacity="0.9"/><stop offset="1" stop-color="${color}" stop-opacity="0"/></radialGradient>` +
  circle(0, 0, 80, 'url(#chestlight)');

const square = (reach: number) => [-reach, -reach, reach, reach] as const;

/** Five kinds, closed and open, eager to be opened, and the moment in which one opens. */
export function drawChests(): void {
  kinds.forEach((kind, index) => {
    const number = index + 1;
    world.image(`jiangli_icon_baoxiang0${number}_01_png`, SIZE, SIZE, chest(kind, false));
    world.image(`jiangli_icon_baoxiang0${number}_02_png`, SIZE, SIZE, chest(kind, true));
    const name = `common_baoxiang_${number}`;
    skeleton(
      name,
      [
        { name: 'light', bounds: square(80), svg: glow('#FFD27A'), glow: true },
        { name: 'chest', bounds: square(52), svg: around(chest(kind, false)) },
      ],
      { [name]: shaking },
      2,
    );
  });
  const sparks = Array.from({ length: 8 }, (_, i) => {
    const angle = (i * Math.PI) / 4;
    return rhombus(60 * Math.cos(angle), 60 * Math.sin(angle), 22, '#FFE7A3');
  }).join('');
  for (const [name, size, seconds] of [
    ['common_baoxiangkai', 1, 0.8],
    ['common_dabaoxiang', 2.4, 1.6],
  ] as const)
    skeleton(
      name,
      resized(
        [
          { name: 'light', bounds: square(80), svg: glow('#FFF1CF'), glow: true },
          { name: 'chest', bounds: square(52), svg: around(chest(kinds[4], true)) },
          { name: 'sparks', bounds: square(80), svg: sparks },
        ],
        size,
      ),
      {
        [name]: {
          seconds,
          pieces: {
            light: {
              scale: [
                [0, 0.4],
                [0.5, 1.4],
                [1, 1.2],
              ],
            },
            chest: {
              scale: [
                [0, 0.8],
                [0.25, 1.15],
                [0.5, 1],
                [1, 1],
              ],
            },
            sparks: {
              scale: [
                [0, 0.2],
                [1, 1.3],
              ],
              alpha: [
                [0, 1],
                [0.6, 1],
                [1, 0],
              ],
            },
          },
        },
      },
      2,
    );
}
