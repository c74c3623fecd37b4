import { C, circle, glow, gradient, icon, path, rect, reliefIcon } from '../../tools/art/svg.ts';
import { dice, pine } from './iso.ts';
import { world } from './world.ts';

/** Signs on the map of the ruins, and their colours. */
const signs = {
  buming: ['uncertainty', '#6A5A8C'],
  shangren: ['shop', '#B07A2A'],
  baoxiang: ['open-treasure-chest', '#A8622A'],
  yingdi: ['campfire', '#3E7A4C'],
  diren: ['crossed-swords', '#4C6A78'],
  jingying: ['visored-helm', '#7A3E8C'],
  toumu: ['crowned-skull', '#A33226'],
} as const;

/** Pictures of what happens by the way. */
export const scenes = {
  shzyj_img_yingdi: ['campfire', '#22384A', '#F2A65A'],
  shzyj_img_quanshui: ['well', '#204A55', '#8FD8DC'],
  shzyj_img_shixiang: ['stone-bust', '#33384C', '#B8C0E4'],
  shzyj_img_qiaoduan: ['stone-bridge', '#3C3F2E', '#D9CE8E'],
} as const;

const sign = (name: string, color: string) =>
  circle(48, 52, 42, '#000', 'opacity="0.2"') +
  circle(48, 48, 43, C.card) +
  circle(48, 48, 39, color) +
  circle(48, 48, 39, 'none', 'stroke="#fff" stroke-opacity="0.3" stroke-width="2"') +
  icon(name, 20, 20, 56, C.card);

function scene([name, sky, light]: readonly [string, string, string], seed: number): string {
  const roll = dice(seed);
  const stars = Array.from({ length: 30 }, () =>
    circle(roll() * 576, roll() * 150, 1 + roll() * 2, '#FFF6DC', 'opacity="0.6"'),
  );
  return (
    `<clipPath id="scene">${rect(0, 0, 576, 260, 18, '#fff')}</clipPath><g clip-path="url(#scene)">` +
    gradient(
      [
        [0, sky],
        [1, light],
      ],
      paint => rect(0, 0, 576, 260, 0, paint),
    ) +
    stars.join('') +
    glow(288, 140, 190, 110, '#FFF1CF', 0.8) +
    path('M0 206Q130 160 280 196T576 180V260H0Z', sky, 'opacity="0.55"') +
    reliefIcon(name, 228, 76, 120, sky) +
    path('M0 230Q160 204 320 228T576 218V260H0Z', sky, 'opacity="0.95"') +
    '</g>'
  );
}

/** Old parchment that goes on in all directions. */
function parchment(): string {
  const roll = dice(41);
  const stains = Array.from({ length: 46 }, () =>
    circle(40 + roll() * 640, 40 + roll() * 640, 6 + roll() * 30, '#8A6A42', 'opacity="0.05"'),
  );
  const pines = Array.from(
    { length: 12 },
    () => `<g opacity="0.16">${pine(40 + roll() * 640, 90 + roll() * 600, 0.4)}</g>`,
  );
  return rect(0, 0, 720, 720, 0, '#E9D9B6') + stains.join('') + pines.join('');
}

function gate(): string {
  const roll = dice(17);
  const bricks = Array.from({ length: 90 }, () =>
    rect(
      Math.floor(roll() * 24) * 40,
      380 + Math.floor(roll() * 26) * 30,
      38,
      28,
      4,
      '#fff',
      `opacity="${(roll() * 0.05).toFixed(3)}"`,
    ),
  );
  return (
    gradient(
      [
        [0, '#0D1B26'],
        [0.55, '#1F4254'],
        [1, '#2F5A5E'],
      ],
      paint => rect(0, 0, 960, 1400, 0, paint),
    ) +
    Array.from({ length: 70 }, () =>
      circle(roll() * 960, roll() * 480, 1 + roll() * 2, '#FFF6DC', 'opacity="0.7"'),
    ).join('') +
    path('M0 420L120 360L260 430L420 330L560 410L720 350L960 440V1400H0Z', '#152C38', 'opacity="0.8"') +
    rect(180, 480, 600, 760, 30, '#3A5560') +
    bricks.join('') +
    path('M280 1240V760a200 200 0 0 1 400 0V1240Z', C.ink950) +
    glow(480, 900, 220, 330, '#8FE3E0', 0.75) +
    path('M320 1240V764a160 160 0 0 1 320 0V1240Z', '#8FE3E0', 'opacity="0.25"') +
    path('M0 1200Q240 1150 480 1200T960 1190V1400H0Z', '#12262F')
  );
}

export function drawDungeon(): void {
  for (const [name, [picture, color]] of Object.entries(signs))
    world.image(`shzyj_icon_${name}_png`, 96, 96, sign(picture, color));
  Object.entries(scenes).forEach(([name, art], index) =>
    world.image(`${name}_png`, 576, 260, scene(art, index + 3)),
  );
  for (const [kind, color] of [
    [1, C.amberEdge],
    [2, '#8A7350'],
  ] as const)
    world.image(`shzyj_img_luxian${kind}_png`, 20, 20, circle(10, 10, kind === 1 ? 7 : 5, color));
  world.image(
    'shzyj_jinbi_png',
    40,
    40,
    circle(20, 20, 19, C.amberEdge) + circle(20, 20, 15, C.amberLight) + icon('gate', 9, 9, 22, C.amberEdge),
  );
  // Lies over the whole cell of a hero.
  const tick =
    '<path d="M64 76l8 8l16-18" fill="none" stroke="#fff" stroke-width="6" stroke-linecap="round" stroke-linejoin="round"/>';
  world.image('common_img_gouxuan_png', 100, 100, circle(76, 75, 21, '#2F8A4E') + tick);
  world.image('shzyj_img_zhiditu_png', 720, 720, parchment(), 1);
  world.image('shzyj_bg_damen_png', 960, 1400, gate(), 1);
}
