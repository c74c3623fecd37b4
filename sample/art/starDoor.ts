/*
 * Builds five ringed doors as animated skeletons and paints the starry place they stand in, with
 * its platform and three small buttons, as still pictures. `drawStarDoor` reads each door's colour
 * and emblem from a table and passes them to `drawDoor`, which gives them all one shape and one
 * movement. Doors are drawn around their own 0,0, while sky and platform use the picture's 960 ×
 * 1600, so moving the platform here moves no door.
 */
import { C, circle, glow, gradient, icon, mix, path, rect, rhombus, star } from '../../tools/art/svg.ts';
import { dice } from './iso.ts';
import { skeleton } from './skeletons.ts';
import { world } from './world.ts';

const [WIDTH, HEIGHT] = [960, 1600];
/** The platform on which the doors stand. */
const FLOOR = { x: 480, y: 856, rx: 376, ry: 214 };

/** Names as in the doors' effects. */
const doors = {
  lan: ['#3E93D6', 'guards'],
  hong: ['#D8563F', 'orc-head'],
  lv: ['#4FA968', 'oak-leaf'],
  zi: ['#8C66CC', 'skull-crossed-bones'],
  ga: ['#E3A034', 'sun'],
} as const;

/**
 * Outer and inner radius of the stone ring. A stroke grows to both sides of its line, so `ring`
 * draws it at (112 + 84) / 2 = 98 with width 28 to cover exactly 84 to 112.
 */
const [RING, HOLE] = [112, 84];

/** Arms that wind towards the middle. */
const whirl = (color: string) =>
  Array.from({ length: 5 }, (_, arm) => {
    // Each step turns 0.32 further and comes 7 nearer, from 84 at the rim to 7 at step 11, so an
    // arm winds about 200 degrees and stops just short of the middle.
    const points = Array.from({ length: 12 }, (__, step) => {
      const angle = (arm * 2 * Math.PI) / 5 + step * 0.32;
      const reach = HOLE * (1 - step / 12);
      return `${(reach * Math.cos(angle)).toFixed(1)} ${(reach * Math.sin(angle)).toFixed(1)}`;
    });
    return path(
      `M${points.join('L')}`,
      'none',
      `stroke="${color}" stroke-width="9" stroke-linecap="round" stroke-linejoin="round" opacity="0.5"`,
    );
  }).join('');

const ring = (color: string, emblem: string) =>
  path('M-96 150L-70 96H70L96 150Z', '#4A5F6B') +
  path('M-78 112L-70 96H70L78 112Z', '#7F97A0') +
  circle(0, 0, (RING + HOLE) / 2, 'none', `stroke="#54697A" stroke-width="${RING - HOLE}"`) +
  circle(0, 0, RING - 3, 'none', 'stroke="#A9BCC2" stroke-width="5"') +
  circle(0, 0, HOLE + 3, 'none', `stroke="${color}" stroke-width="5"`) +
  Array.from({ length: 12 }, (_, i) => {
    // Stones sit every 30 degrees; the one at i = 9 lies at the top and disappears under the
    // emblem's disc, which is drawn later.
    const angle = (i * Math.PI) / 6;
    const reach = (RING + HOLE) / 2;
    return rhombus(reach * Math.cos(angle), reach * Math.sin(angle), 20, mix(color, '#FFFFFF', 0.45));
  }).join('') +
  circle(0, -RING + 4, 34, C.ink950) +
  circle(0, -RING + 4, 30, color) +
  icon(emblem, -20, -RING - 16, 40, '#FFFDF6');

function drawDoor(name: string, color: string, emblem: string): void {
  const inside =
    gradient(
      [
        [0, mix(color, '#FFFFFF', 0.3)],
        [1, mix(color, C.ink950, 0.65)],
      ],
      paint => circle(0, 0, HOLE, paint),
    ) + whirl(mix(color, '#FFFFFF', 0.7));
  // The tracks find their piece by name; the ring has none and stays still around the turning
  // whirl. Each track ends where it began, 360 degrees being the same as 0, so a repeat shows no
  // jump. The heart beats twice in the four seconds.
  skeleton(
    name,
    [
      { name: 'halo', bounds: [-160, -160, 160, 160], svg: glow(0, 0, 160, 160, color, 0.8), glow: true },
      { name: 'whirl', bounds: [-HOLE, -HOLE, HOLE, HOLE], svg: inside },
      { name: 'heart', bounds: [-50, -50, 50, 50], svg: glow(0, 0, 50, 50, '#FFFFFF', 0.9), glow: true },
      { name: 'ring', bounds: [-RING, -RING - 32, RING, 150], svg: ring(color, emblem) },
    ],
    {
      [name]: {
        seconds: 4,
        pieces: {
          halo: {
            scale: [
              [0, 0.9],
              [0.5, 1.1],
              [1, 0.9],
            ],
          },
          whirl: {
            turn: [
              [0, 0],
              [1, 360],
            ],
          },
          heart: {
            scale: [
              [0, 0.7],
              [0.25, 1.15],
              [0.5, 0.7],
              [0.75, 1.15],
              [1, 0.7],
            ],
          },
        },
      },
    },
  );
}

function sky(): string {
  const roll = dice(7);
  // Each star takes four rolls, for x, y, radius and opacity, and the nine bright ones draw from
  // the same sequence afterwards, so another number of stars also moves those.
  const stars = Array.from({ length: 90 }, () =>
    circle(
      roll() * WIDTH,
      roll() * 900,
      1 + roll() * 2.4,
      '#DDF1F4',
      `opacity="${(0.3 + roll() * 0.6).toFixed(2)}"`,
    ),
  ).join('');
  const bright = Array.from({ length: 9 }, () =>
    star(roll() * WIDTH, 180 + roll() * 420, 7 + roll() * 6, '#FFE7B0'),
  );
  return (
    gradient(
      [
        [0, '#0B1426'],
        [0.3, '#1C2F55'],
        [0.52, '#3A5E7C'],
        [0.75, '#173241'],
        [1, C.ink950],
      ],
      paint => rect(0, 0, WIDTH, HEIGHT, 0, paint),
    ) +
    glow(250, 430, 420, 260, '#6E5AA8', 0.55) +
    glow(760, 560, 380, 240, '#2F8FA0', 0.5) +
    stars +
    bright.join('')
  );
}

function platform(): string {
  const { x, y, rx, ry } = FLOOR;
  const oval = (share: number, fill: string, more = '') =>
    `<ellipse cx="${x}" cy="${y}" rx="${rx * share}" ry="${ry * share}" fill="${fill}" ${more}/>`;
  const rune = (i: number) => {
    const angle = (i * Math.PI) / 10;
    return rhombus(x + rx * 0.86 * Math.cos(angle), y + ry * 0.86 * Math.sin(angle), 26, '#8ED8E0');
  };
  // The same ellipse 46 lower and a block between the two give the slab its thickness; the lit top
  // has to come after them to cover their upper part.
  return (
    `<ellipse cx="${x}" cy="${y + 46}" rx="${rx}" ry="${ry}" fill="#1A2B39"/>` +
    path(`M${x - rx} ${y}V${y + 46}H${x + rx}V${y}Z`, '#1A2B39') +
    oval(1, '#5D7785') +
    oval(0.975, '#3C5563') +
    oval(0.76, 'none', 'stroke="#8ED8E0" stroke-width="4" opacity="0.7"') +
    oval(0.5, 'none', 'stroke="#8ED8E0" stroke-width="3" opacity="0.5"') +
    Array.from({ length: 20 }, (_, i) => rune(i)).join('') +
    glow(x, y, rx * 0.7, ry * 0.7, '#7FE0EA', 0.35)
  );
}

/** The doors between times, and where they stand. */
export function drawStarDoor(): void {
  for (const [name, [color, emblem]] of Object.entries(doors))
    drawDoor(`common_shikongzhimen_${name}`, color, emblem);
  world.image('shikong_bg_png', WIDTH, HEIGHT, sky() + platform(), 1);
  for (const [name, picture] of Object.entries({ zhihuan: 'cycle', shangdian: 'shop', chengjiu: 'trophy' }))
    world.image(`shikong_btn_${name}_png`, 48, 48, icon(picture, 4, 4, 40, '#FFEFCF'));
  world.group('group_star_door', ['shikong_bg_png']);
}
