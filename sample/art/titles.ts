/*
 * Makes a ribbon picture for each entry of the titles table, seven frames, and the outline for a
 * chosen one. Colours come from `rarities` by a quality that counts from 1 to 7.
 */
import { C, gradient, icon, mix, path, rarities, rect, rhombus } from '../../tools/art/svg.ts';
import { titles } from '../tables/titles.ts';
import { words } from './lettering.ts';
import { world } from './world.ts';

/** A ribbon with laurels, 240 × 80. */
function ribbon(text: string, quality: number): string {
  const { plate, light, dark } = rarities[quality - 1]!;
  const gold = quality === 7;
  // One tail is drawn to the left of 0 and shifted to the ribbon's middle at 120; a side of -1
  // mirrors it to the right. Both come first, so the band covers their inner ends.
  const tail = (side: number) =>
    `<g transform="translate(120 0) scale(${side} 1)">${path('M-84 30H-118L-104 47L-118 64H-76Z', dark)}${path('M-84 56L-76 64V56Z', mix(dark, '#000000', 0.4))}</g>`;
  return (
    tail(1) +
    tail(-1) +
    rect(30, 14, 180, 48, 14, dark) +
    rect(32.5, 16.5, 175, 43, 11.5, light) +
    gradient(
      [
        [0, gold ? '#4B586C' : mix(plate, light, 0.3)],
        [1, gold ? '#1A212B' : mix(plate, dark, 0.4)],
      ],
      paint => rect(36, 20, 168, 36, 8, paint),
    ) +
    icon('laurels', 100, -6, 40, light) +
    rhombus(120, 62, 26, light) +
    words(text, 120, 39, { size: 31, fill: '#FFF8E6', stroke: dark, width: 6 })
  );
}

const frame = (quality: number) => {
  const { light, dark } = rarities[quality - 1]!;
  return (
    rect(0, 0, 146, 96, 18, dark) + rect(2.5, 2.5, 141, 91, 15.5, light) + rect(6, 6, 134, 84, 12, C.ink800)
  );
};

export function drawTitles(): void {
  // The file number is the place in the table, index 0 giving `ch_001_png`, so inserting a title
  // renumbers all after it.
  titles.forEach(([name, color], index) =>
    world.image(`ch_${String(index + 1).padStart(3, '0')}_png`, 240, 80, ribbon(name, color)),
  );
  for (let quality = 1; quality <= 7; quality++)
    world.image(`ch_img_dikuang0${quality}_png`, 146, 96, frame(quality));
  world.image(
    'ch_img_xuanzhong_png',
    146,
    96,
    rect(3, 3, 140, 90, 16, 'none', `stroke="${C.amber}" stroke-width="6"`),
  );
}
