/*
 * Draws the medals, tiles, pedestals and chests of one set of screens, and the lights that turn
 * behind things. Still pictures go to world under fixed names, and moving ones go through
 * skeleton, for the most part by way of shine. Colours that depend on rarity are looked up in
 * rarities by a tone number. One drawing of a chest, 260 by 230, is reused at full size, scaled
 * down, and in the opening animation.
 */
import {
  C,
  circle,
  glow,
  gradient,
  icon,
  mix,
  path,
  rarities,
  rect,
  reliefIcon,
  rhombus,
  star,
} from '../../tools/art/svg.ts';
import { chest } from './riches.ts';
import { skeleton, type Animation } from './skeletons.ts';
import { world } from './world.ts';

/** A medal on a ribbon; one that is done wears a wreath. */
function medal(tone: number, isDone: boolean): string {
  // The tone must have an entry in rarities: the exclamation mark only quiets the compiler, and a
  // missing one would throw here. Ribbon and wreath are drawn before the discs, so the discs cover
  // their middle.
  const { plate, light, dark } = rarities[tone]!;
  return (
    path('M22 34L12 76L28 68L40 78V40ZM58 34L68 76L52 68L40 78V40Z', dark) +
    (isDone ? icon('laurels', 0, -6, 80, C.amberLight) : '') +
    circle(40, 34, 27, dark) +
    circle(40, 34, 24, light) +
    circle(40, 34, 20, plate) +
    (isDone ? star(40, 34, 14, '#FFF3CF') : reliefIcon('crossed-swords', 26, 20, 28, dark))
  );
}

/**
 * The outer rectangle shows only as a border of 3. The inner radius is 15, which is 18 less that
 * border, so the rim keeps its width round the corners.
 */
const tile = (isCurrent: boolean): string =>
  rect(0, 0, 128, 148, 18, isCurrent ? C.amber : C.ink600) +
  gradient(
    isCurrent
      ? [
          [0, C.ink600],
          [1, C.ink800],
        ]
      : [
          [0, C.ink700],
          [1, C.ink900],
        ],
    paint => rect(3, 3, 122, 142, 15, paint),
  );

/** What lies in the chest stands on a pedestal of its rarity. */
function pedestal(tone: number): string {
  // The dark ellipse lies 4 lower than the light one drawn over it, and the strip that stays
  // visible reads as the thickness of the pedestal.
  const { plate, light, dark } = rarities[tone]!;
  return (
    rect(0, 0, 148, 176, 18, mix(dark, C.ink950, 0.4)) +
    gradient(
      [
        [0, mix(dark, C.ink950, 0.55)],
        [1, plate],
      ],
      paint => rect(3, 3, 142, 170, 15, paint),
    ) +
    glow(74, 150, 64, 26, light, 0.8) +
    `<ellipse cx="74" cy="152" rx="50" ry="13" fill="${dark}"/><ellipse cx="74" cy="148" rx="50" ry="13" fill="${light}"/>`
  );
}

/**
 * Each ray widens from 8 at the centre to 32 at its far end, and the turns divide the circle
 * evenly: 12 rays stand 30 degrees apart.
 */
const rays = (count: number, length: number, color: string): string =>
  Array.from({ length: count }, (_, ray) =>
    path(`M-4 0L-16 -${length}H16L4 0Z`, color, `opacity="0.35" transform="rotate(${(ray * 360) / count})"`),
  ).join('');

const square = (reach: number) => [-reach, -reach, reach, reach] as const;
const turning = (degrees: number): Animation['pieces'][string] => ({ turn: [[0, 0], [1, degrees]] }); // prettier-ignore
const breathing: Animation['pieces'][string] = {
  alpha: [[0, 0.55], [0.5, 1], [1, 0.55]], // prettier-ignore
};

/**
 * The first and last poses look alike, so the motion can repeat without a jump: breathing starts
 * and ends at 0.55, and 90 degrees is three times the 30 between two rays. Keep degrees a multiple
 * of 30, or change it together with the number of rays.
 */
function shine(name: string, reach: number, color: string, seconds: number, degrees = 90): void {
  skeleton(
    name,
    [
      { name: 'light', bounds: square(reach), svg: glow(0, 0, reach, reach, color, 0.7), glow: true },
      { name: 'rays', bounds: square(reach), svg: rays(12, reach * 0.9, color), glow: true },
    ],
    { [name]: { seconds, pieces: { light: breathing, rays: turning(degrees) } } },
  );
}

export function drawBraveBooks(): void {
  // The place in this list becomes the number in the name, counted from 0, so a new order gives
  // the pictures other names.
  for (const [index, [tone, isDone]] of (
    [
      [4, true],
      [2, false],
      [4, false],
      [5, true],
    ] as const
  ).entries())
    // prettier-ignore
    world.image(`yslz_img_lingzhuang${index}_png`, 80, 80, medal(tone, isDone));
  world.image('yslz_img_gezi_png', 128, 148, tile(false));
  world.image('yslz_img_gezi2_png', 128, 148, tile(true));
  // At 0.34 the chest of 260 by 230 comes to about 88 by 78, which fits the 88 by 80 of the sheet.
  const small = (open: boolean) => `<g transform="scale(0.34)">${chest(open)}</g>`;
  world.sheet('_yslz_m', [
    { name: 'yslz_img_baoxiang', width: 88, height: 80, svg: small(false) },
    { name: 'yslz_img_baoxiangdakai', width: 88, height: 80, svg: small(true) },
  ]);
  // The shift by 4 and 10 centres the small chest roughly in 96 by 96. The padlock and its dark
  // disc come last, so that they lie over the chest.
  const packet = (isOpen: boolean, isLocked: boolean) =>
    `<g transform="translate(4 10) scale(0.34)">${chest(isOpen)}</g>` +
    (isLocked ? circle(74, 72, 18, C.ink950) + icon('padlock', 62, 59, 24, C.onInk) : '');
  world.image('yslz_img_hongbaozang_png', 96, 96, packet(false, false));
  world.image('yslz_img_hongbaozang0_png', 96, 96, packet(true, false));
  world.image('yslz_img_hongbaozang1_png', 96, 96, packet(false, true));
  world.image('yslz_img_baozang_png', 260, 230, chest(false));
  // These names count from 1, unlike those of the medals: tone 2 goes to jianglidi1 and tone 4 to
  // jianglidi3.
  for (const [index, tone] of [2, 3, 4].entries())
    world.image(`yslz_img_jianglidi${index + 1}_png`, 148, 176, pedestal(tone));
  shine('common_zhihuanhou', 200, '#FFD27A', 9);
  shine('common_buxiudebaozang_1', 140, '#FFD27A', 8);
  shine('common_buxiudebaozang_2', 110, '#9FE3EE', 6, -90);
  shine('common_buxiudebaozang_xbx', 56, '#FFD27A', 6);
  for (const [name, tone] of [
    ['lan', 2],
    ['zi', 3],
    ['jin', 4],
  ] as const)
    // prettier-ignore
    shine(`common_buxiudebaozang_${name}`, 64, rarities[tone]!.light, 7);
  // With its stroke the frame measures 129 by 149, nearly the size of a tile, so it matches a
  // tile's rim.
  skeleton(
    'common_yslzxuanzhong',
    [
      {
        name: 'frame',
        bounds: [-66, -76, 66, 76],
        svg:
          rect(-62, -72, 124, 144, 17, 'none', `stroke="${C.amberLight}" stroke-width="5"`) +
          rhombus(0, 72, 28),
      },
    ],
    { common_yslzxuanzhong: { seconds: 1.4, pieces: { frame: breathing } } },
    2,
  );
  // Half of 260 and half of 230 are taken off, which puts the middle of the chest at 0, 0, in
  // keeping with the bounds below.
  const around = (art: string) => `<g transform="translate(-130 -115)">${art}</g>`;
  // The closed chest shakes and is level again at 0.5, then gives way to the open one by 0.52,
  // about 0.03 seconds later. Both alphas use these same two moments; move one without the other
  // and both chests show, or neither. The open chest is still growing towards 1.12 as it appears,
  // and the light is brightest at 0.7.
  skeleton(
    'common_buxiudebaozang_bxdk',
    [
      { name: 'light', bounds: square(200), svg: glow(0, 0, 200, 200, '#FFF1CF', 0.95), glow: true },
      { name: 'closed', bounds: [-130, -115, 130, 115], svg: around(chest(false)) },
      { name: 'open', bounds: [-130, -115, 130, 115], svg: around(chest(true)) },
    ],
    {
      common_buxiudebaozang_bxdk: {
        seconds: 1.3,
        pieces: {
          light: { scale: [[0, 0.2], [0.5, 0.4], [0.7, 1.2], [1, 1]], alpha: [[0, 0], [0.5, 0.4], [0.7, 1], [1, 0.8]] }, // prettier-ignore
          closed: {
            turn: [[0, 0], [0.1, 6], [0.2, -6], [0.3, 7], [0.4, -7], [0.5, 0], [1, 0]], // prettier-ignore
            alpha: [[0, 1], [0.5, 1], [0.52, 0], [1, 0]], // prettier-ignore
          },
          open: {
            scale: [[0, 1], [0.5, 0.95], [0.6, 1.12], [0.7, 1], [1, 1]], // prettier-ignore
            alpha: [[0, 0], [0.5, 0], [0.52, 1], [1, 1]], // prettier-ignore
          },
        },
      },
    },
    2,
  );
}
