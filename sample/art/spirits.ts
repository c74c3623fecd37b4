/*
 * Draws one card per chapter: a starry sky in the chapter's two colours, a glow, and its sign in
 * relief between two hills. drawSpirits walks the list and hands each finished card to
 * world.image.
 */
import { C, circle, glow, gradient, path, rect, reliefIcon } from '../../tools/art/svg.ts';
import { dice } from './iso.ts';
import { world } from './world.ts';

/** What each chapter is about, and its evening sky. */
const chapters = [
  ['lighthouse', '#274C5C', '#F0B36A'],
  ['bow-arrow', '#5C3A24', '#F2B26A'],
  ['oak', '#1F4A3C', '#A5DDA0'],
  ['tombstone', '#2F3346', '#A9B4E0'],
  ['anvil-impact', '#54241F', '#F5976B'],
  ['feather', '#3B3F86', '#F4D7A0'],
] as const;

const [WIDTH, HEIGHT] = [312, 216];

function card([sign, sky, light]: (typeof chapters)[number], seed: number): string {
  const roll = dice(seed);
  const stars = Array.from({ length: 24 }, () =>
    circle(
      roll() * WIDTH,
      roll() * 120,
      1 + roll() * 1.6,
      '#FFF6DC',
      `opacity="${(0.3 + roll() * 0.6).toFixed(2)}"`,
    ),
  );
  // Painted from back to front. The sign stands between the two hills, so the nearer one may cover
  // its foot, and the border comes after the clipped group so that its stroke stays whole.
  return (
    `<clipPath id="card">${rect(0, 0, WIDTH, HEIGHT, 22, '#fff')}</clipPath><g clip-path="url(#card)">` +
    gradient(
      [
        [0, sky],
        [1, light],
      ],
      paint => rect(0, 0, WIDTH, HEIGHT, 0, paint),
    ) +
    stars.join('') +
    glow(WIDTH / 2, 112, 110, 84, '#FFF1CF', 0.7) +
    path(`M0 168Q70 138 150 160T312 148V216H0Z`, sky, 'opacity="0.55"') +
    reliefIcon(sign, WIDTH / 2 - 50, 58, 100, sky) +
    path(`M0 188Q90 164 180 184T312 176V216H0Z`, sky, 'opacity="0.9"') +
    '</g>' +
    rect(1.5, 1.5, WIDTH - 3, HEIGHT - 3, 20.5, 'none', `stroke="${C.amberEdge}" stroke-width="3"`)
  );
}

/**
 * The place in the list makes both name and seed: the first chapter is number 1 with seed 5, the
 * sixth number 6 with seed 10. Reordering chapters renames their pictures.
 */
export function drawSpirits(): void {
  for (const [index, chapter] of chapters.entries())
    world.image(`yinghun_zhangjie_${index + 1}_png`, WIDTH, HEIGHT, card(chapter, index + 5));
}
