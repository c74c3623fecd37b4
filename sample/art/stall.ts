/*
 * Draws the night-market stall as one tall picture and its caption as a second, both handed to
 * `world.image`. The stall is a single string of SVG laid from back to front: wall, plank seams,
 * side posts, shelves, awning, lanterns and title. That order does the covering, so the awning
 * must stay after the posts to hide their upper ends.
 */
import { C, gradient, path, rect, rhombus } from '../../tools/art/svg.ts';
import { words } from './lettering.ts';
import { lantern } from './quiz.ts';
import { world } from './world.ts';

/** A stall at the night market; what it sells stands on its two boards. */
export function drawStall(): void {
  const [width, height] = [672, 840];
  // Eight strips of 84 fill the width exactly, 8 × 84 = 672; even ones are red and odd ones pale.
  // The darker lip follows the scalloped hem, 12 thick at the sides and 16 at its lowest point.
  const stripes = Array.from({ length: 8 }, (_, index) => {
    const x = index * 84;
    const [light, dark] = index % 2 ? ['#F5E9D2', '#D8C7A2'] : ['#C9402F', '#8E2A22'];
    return (
      path(`M${x} 0H${x + 84}V128Q${x + 84} 168 ${x + 42} 168Q${x} 168 ${x} 128Z`, light) +
      path(`M${x} 128Q${x} 168 ${x + 42} 168Q${x + 84} 168 ${x + 84} 128V116Q${x + 84} 152 ${x + 42} 152Q${x} 152 ${x} 116Z`, dark) // prettier-ignore
    );
  }).join('');
  const board = (y: number) =>
    rect(44, y, 584, 20, 6, '#A96F42') +
    rect(44, y + 14, 584, 12, 4, '#6B4228') +
    path(`M60 ${y + 26}H612V${y + 44}H60Z`, C.ink950, 'opacity="0.28"');
  world.image(
    'huodong_bg_yeshi_png',
    width,
    height,
    `<clipPath id="stall">${rect(0, 0, width, height, 28, '#fff')}</clipPath><g clip-path="url(#stall)">` +
      gradient(
        [
          [0, '#3A2418'],
          [1, '#6B4228'],
        ],
        paint => rect(0, 0, width, height, 0, paint),
      ) + // prettier-ignore
      Array.from({ length: 12 }, (_, plank) =>
        rect(plank * 58, 0, 2, height, 0, '#2B1A12', 'opacity="0.5"'),
      ).join('') + // prettier-ignore
      rect(0, 0, 30, height, 0, '#8E5A37') +
      rect(642, 0, 30, height, 0, '#7A4A2C') +
      board(474) +
      board(666) +
      stripes +
      `<g transform="translate(0 150)">${lantern(86, 6, 26)}${lantern(586, 6, 26)}</g>` +
      words('英雄碎片', 336, 236, { size: 62, fill: '#FFF3CF', width: 9 }) +
      '</g>',
  );
  world.image(
    'huodong_txt_yeshi_png',
    480,
    56,
    words('只在集市开张时出售', 240, 28, { size: 28, width: 5 }) + rhombus(60, 28, 24) + rhombus(420, 28, 24),
  );
}
