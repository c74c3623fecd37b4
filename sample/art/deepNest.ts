/*
 * Draws the cave map and the icon of each chapter, the marker of a gate and two small result tags.
 * cave layers rock, slabs, path, lights and teeth in a space of 960 by 720, then shifts the lot to
 * make room for the margins. drawDeepNest must ask for a picture of exactly that enlarged size,
 * 1160 by 1200.
 */
import { C, circle, glow, gradient, mix, path, rect, reliefIcon } from '../../tools/art/svg.ts';
import { dice } from './iso.ts';
import { words } from './lettering.ts';
import { halts, trail } from './scenes.ts';
import { world } from './world.ts';

/** Chapters: sign, rock above and below, what glows. */
const caves = [
  ['mushrooms-cluster', '#2A4A52', '#14262E', '#7FE0C4'],
  ['crossed-bones', '#4A4450', '#221E2A', '#C9C4E0'],
  ['flame', '#5A2B22', '#2A1210', '#FF9A4A'],
  ['eye-target', '#2E2A5A', '#12102A', '#A99CFF'],
] as const;

const [WIDTH, HEIGHT] = [960, 720];
/** Bare rock around it: tall phones and tablets see more than the cave. */
const [BESIDE, ABOVE] = [100, 240];

/** Where the stages of odd and even chapters stand. */
const ways = [
  [
    [60, 560],
    [240, 520],
    [420, 430],
    [620, 500],
    [700, 310],
    [460, 250],
    [440, 240],
  ],
  [
    [900, 560],
    [720, 520],
    [560, 410],
    [350, 480],
    [280, 300],
    [510, 240],
    [530, 240],
  ],
] as const;

function cave(top: string, bottom: string, light: string, index: number): string {
  const seed = index + 31;
  const roll = dice(seed);
  // Each tooth is 56 wide but they stand 40 apart, so neighbours overlap and leave no gap. From
  // -120 the row runs past both margins. A size of 90 gives lengths from 36 to 126.
  const teeth = (y: number, size: number, down: boolean, fill: string) =>
    Array.from({ length: 31 }, (_, i) => {
      const x = i * 40 - 20 - BESIDE;
      const reach = size * (0.4 + roll());
      return path(`M${x} ${y}L${x + 26} ${down ? y + reach : y - reach}L${x + 56} ${y}Z`, fill);
    }).join('');
  const lights = Array.from({ length: 34 }, () => {
    const [x, y] = [roll() * WIDTH, 90 + roll() * 560];
    return glow(x, y, 26 + roll() * 30, 20 + roll() * 18, light, 0.35) + circle(x, y, 3 + roll() * 4, light);
  });
  const slabs = Array.from({ length: 46 }, () => {
    const [x, y, w] = [roll() * WIDTH, 120 + roll() * 520, 60 + roll() * 130];
    return `<ellipse cx="${x.toFixed(0)}" cy="${y.toFixed(0)}" rx="${w.toFixed(0)}" ry="${(w * 0.32).toFixed(0)}" fill="#fff" opacity="0.05"/>`;
  });
  // The gradient begins and ends in the same colour as the rock around it, and the teeth use it
  // too, so no seam shows at 0 or 720. The top teeth are rolled before the lower ones; swapping
  // these lines changes both rows.
  const all =
    rect(-BESIDE, -ABOVE, WIDTH + 2 * BESIDE, HEIGHT + 2 * ABOVE, 0, bottom) +
    gradient(
      [
        [0, bottom],
        [0.5, top],
        [1, bottom],
      ],
      paint => rect(-BESIDE, 0, WIDTH + 2 * BESIDE, HEIGHT, 0, paint),
    ) +
    slabs.join('') +
    trail(ways[index % 2]!, 46, mix(top, light, 0.17), mix(top, bottom, 0.6)) +
    halts(ways[index % 2]!.slice(1, -1), mix(top, light, 0.45), bottom) +
    lights.join('') +
    teeth(0, 90, true, bottom) +
    teeth(HEIGHT, 70, false, bottom);
  // Moves the negative margins into view: a stage at 60,560 ends up at 160,800 in the picture.
  // Whoever places stages over it must add the same 100 and 240.
  return `<g transform="translate(${BESIDE} ${ABOVE})">${all}</g>`;
}

/**
 * Shadow, side and top of a flat stone, each ellipse higher and smaller than the one before. The
 * skull, 56 wide from 16, is centred on it at 44.
 */
const gate =
  `<ellipse cx="44" cy="58" rx="44" ry="16" fill="#000" opacity="0.45"/><ellipse cx="44" cy="50" rx="40" ry="15" fill="#8C7A5C"/><ellipse cx="44" cy="46" rx="36" ry="12" fill="#EFE0C0"/>` +
  reliefIcon('crowned-skull', 16, 0, 56, '#5A3219');

export function drawDeepNest(): void {
  caves.forEach(([sign, top, bottom, light], index) => {
    const [width, height] = [WIDTH + 2 * BESIDE, HEIGHT + 2 * ABOVE];
    world.image(`sycx_img_ditu${index + 1}_png`, width, height, cave(top, bottom, light, index), 1);
    world.image(
      `sycx_icon_${index + 1}_png`,
      72,
      72,
      rect(0, 0, 72, 72, 20, light) + rect(3, 3, 66, 66, 17, top) + reliefIcon(sign, 12, 12, 48, bottom),
    );
  });
  world.image('sycx_img_guan_png', 88, 74, gate);
  for (const [name, text, color] of [
    ['sheng', '胜', C.amberEdge],
    ['bai', '败', C.ink700],
  ] as const)
    world.image(
      `zdjj_txt_${name}_png`,
      44,
      44,
      rect(0, 0, 44, 44, 14, color) + words(text, 22, 22, { size: 26, width: 0 }),
    );
}
