/*
 * Draws the kit sheet and one tall background as soon as it is run, and writes both below the same
 * folder.
 */
import { writeImage, writeSheet } from './atlas.ts';
import { kitDrawings } from './kit.ts';
import { C, gradient, path, rect } from './svg.ts';

const folder = '.build/resource/kit';

/**
 * Starts run from -800 to 1720 in steps of 120. The negative ones supply the slants that enter
 * over the left edge.
 */
const lines = Array.from(
  { length: 22 },
  (_, i) =>
    `M${-800 + i * 120} 0l1600 800M${-800 + i * 120} 800l1600 -800M${-800 + i * 120} 800l1600 800M${-800 + i * 120} 1600l1600 -800`,
).join('');

writeSheet(`${folder}/kit`, kitDrawings);
const background = {
  width: 960,
  height: 1600,
  svg:
    gradient(
      [
        [0, C.ink700],
        [1, C.ink900],
      ],
      paint => rect(0, 0, 960, 1600, 0, paint),
    ) + path(lines, 'none', 'stroke="#fff" stroke-opacity="0.05" stroke-width="2"'),
};
// Only faint lines: smaller without loss.
writeImage(`${folder}/background.webp`, background, 1, false);
