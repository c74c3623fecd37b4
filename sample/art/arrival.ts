/*
 * Draws a burst of light as five layered pieces and plays it once through in 1.8 seconds. The
 * parts come from one list and the motions from another, and the two meet by name: a key such as
 * wide under pieces must repeat the name of a part. Keys pair a moment from 0 to 1 with a value,
 * so 0.5 is 0.9 seconds in.
 */
import { C, circle, glow, path } from '../../tools/art/svg.ts';
import { put } from './figures.ts';
import { rays, sparks } from './light.ts';
import { skeleton, type Motion, type Piece } from './skeletons.ts';

// The light in which a summoned hero arrives.

/** Two fans against each other, and a ring of rhombs: it begins with a flash and then turns slowly. */
const arrival = (): Piece[] => [
  {
    name: 'wide',
    bounds: [-700, -700, 700, 700],
    svg: rays(0, 0, 700, '#FFD667', { count: 22, strength: 0.7, turn: 0.07 }),
  },
  {
    name: 'near',
    bounds: [-500, -500, 500, 500],
    svg: rays(0, 0, 500, '#FFFDF2', { count: 16, strength: 0.5, turn: 0.22, share: 0.34 }),
  },
  {
    name: 'ring',
    bounds: [-300, -300, 300, 300],
    svg:
      circle(0, 0, 262, 'none', 'stroke="#FFD667" stroke-width="5" opacity="0.85"') +
      circle(0, 0, 284, 'none', 'stroke="#FFD667" stroke-width="2" opacity="0.6"') +
      Array.from({ length: 16 }, (_, i) =>
        put(0, 0, path('M0 -292L7 -276L0 -260L-7 -276Z', i % 2 ? C.amber : '#FFF3CF'), i * 22.5),
      ).join(''),
  },
  { name: 'heart', bounds: [-330, -330, 330, 330], svg: glow(0, 0, 330, 330, '#FFF6DF', 0.9) },
  {
    name: 'sparks',
    bounds: [-300, -340, 300, 300],
    svg: sparks(
      [
        [-210, -170, 18],
        [206, -220, 22],
        [-242, 90, 12],
        [250, 70, 16],
        [-154, -280, 10],
        [160, -318, 12],
        [-264, -50, 9],
        [280, -70, 10],
        [-180, 220, 10],
        [196, 220, 14],
      ],
      '#FFFDF2',
    ),
  },
];

export function drawArrival(): void {
  const turning = (degrees: number): Motion => ({
    turn: [
      [0, 0],
      [1, degrees],
    ],
  });
  // With late at 0.1 the part keeps scale 0 until 0.18 seconds, so its rising alpha is not seen
  // and it appears by growing. It is full size at 0.65 and fades from 0.85. Keep late below 0.65,
  // or the keys are no longer in order.
  const grows = (late: number): Motion => ({
    scale: [
      [0, 0],
      [late, 0],
      [0.65, 1],
      [1, 1.04],
    ],
    alpha: [
      [0, 0],
      [late, 1],
      [0.85, 1],
      [1, 0],
    ],
  });
  // The spreads set different properties, scale and alpha against turn, so neither overwrites the
  // other. Each of the five parts ends at alpha 0, which leaves nothing on the screen.
  skeleton('common_kapianfanzhuan', arrival(), {
    common_kapianfanzhuan: {
      seconds: 1.8,
      pieces: {
        wide: { ...grows(0.1), ...turning(30) },
        near: { ...grows(0.16), ...turning(-40) },
        ring: {
          scale: [
            [0, 0.4],
            [0.12, 1.08],
            [0.2, 1],
            [1, 1],
          ],
          alpha: [
            [0, 0],
            [0.1, 1],
            [0.85, 1],
            [1, 0],
          ],
        },
        heart: {
          alpha: [
            [0, 0],
            [0.08, 1],
            [0.3, 0.4],
            [0.8, 1],
            [1, 0],
          ],
        },
        sparks: grows(0.2),
      },
    },
  });
}
