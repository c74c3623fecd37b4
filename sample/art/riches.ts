/*
 * Draws the shop's gems, cards and packs and the treasure chest as fixed-size pictures, then adds
 * three small animations for the chest. One chest drawing serves both the large pictures and the
 * two dearest packs, so a change to it shows in both places. Picture numbers come from positions
 * in the lists: heaps are reversed on a copy, which makes the six stones number 1 and the single
 * stone number 4, while packs keep their order. Reordering a list therefore changes which art a
 * name stands for.
 */
import { C, circle, gem, gradient, path, rect, rhombus, star } from '../../tools/art/svg.ts';
import { skeleton } from './skeletons.ts';
import { world } from './world.ts';

/** A dwarves' chest, 260 × 230, its lid down or thrown back. */
export function chest(open: boolean): string {
  const wood = (y: number, height: number, radius: number) =>
    gradient(
      [
        [0, '#B77A3C'],
        [1, '#7A4A2A'],
      ],
      paint => rect(30, y, 200, height, radius, paint),
    );
  // The light stripe sits 3 in from the left of the darker strap, which leaves 10 of the dark
  // showing on the right as a shaded side.
  const band = (x: number, y: number, height: number) =>
    rect(x, y, 22, height, 5, C.amberEdge) + rect(x + 3, y, 9, height, 4, C.amberLight);
  // Remainders scatter the eleven coins repeatably: x stays within 56 to 205 and y within 79 to
  // 104. Coin 1 lands at 97, 101 and coin 4 at 70, 92. The lowest reach below 108, where the body
  // painted over them begins.
  const coins = Array.from({ length: 11 }, (_, i) => {
    const [x, y] = [56 + ((i * 41) % 150), 104 - ((i * 29) % 26)];
    return circle(x, y, 15, '#B56C14') + circle(x, y - 2, 13, '#FFC94F') + rhombus(x, y - 2, 12, '#FFE7A3');
  }).join('');
  // The straps of the closed lid start at 46 and are 66 high, so they end at 112, just where the
  // straps of the body start. Moving one means moving the other.
  const lid = open
    ? path('M34 66Q40 8 130 8Q220 8 226 66L214 92H46Z', '#452207') +
      path('M46 62Q54 20 130 20Q206 20 214 62L206 84H54Z', '#5E3517')
    : path('M26 116V92Q26 40 80 40H180Q234 40 234 92V116Z', '#452207') +
      path('M32 110V92Q32 46 80 46H180Q228 46 228 92V110Z', '#A66B34') +
      path('M40 84Q44 54 80 54H180Q216 54 220 84Z', '#C98B4B') +
      band(60, 46, 66) +
      band(178, 46, 66);
  // The wood lies 4 to 6 inside the dark rectangle, which is left showing as an outline.
  const body = rect(24, 108, 212, 112, 16, '#452207') + wood(112, 102, 12);
  const planks = path('M34 146H226M34 180H226', 'none', 'stroke="#5E3517" stroke-width="3"');
  const lock = rect(108, 100, 44, 50, 10, C.amberEdge) + rect(112, 103, 36, 42, 8, C.amberLight);
  const hole = circle(130, 119, 6, C.amberText) + path('M127 121H133L135 137H125Z', C.amberText);
  // Later parts cover earlier ones: the body hides the lid's lower edge and the feet of the coins,
  // and the lock comes last because it bridges the seam at 108.
  return lid + (open ? coins : '') + body + planks + band(60, 112, 102) + band(178, 112, 102) + lock + hole;
}

/** From a single stone to a heap; 116 × 100. */
const heaps = [
  [[58, 54, 34]],
  [
    [38, 62, 25],
    [78, 58, 29],
  ],
  [
    [58, 34, 25],
    [32, 68, 24],
    [84, 68, 24],
  ],
  [
    [58, 26, 22],
    [34, 48, 22],
    [82, 48, 22],
    [20, 76, 19],
    [58, 74, 24],
    [96, 76, 19],
  ],
] as const;

/**
 * The edge colour fills the whole card and the gradient is laid 2.5 inside it, which leaves a
 * border of that width.
 */
const card = ([top, bottom, edge]: readonly [string, string, string]) =>
  rect(0, 0, 282, 236, 18, edge) +
  gradient(
    [
      [0, top],
      [1, bottom],
    ],
    paint => rect(2.5, 2.5, 277, 231, 16, paint),
  );

/** What a pack comes in, from a pouch to a chest that does not close any more; 110 × 96. */
const packs = (): string[] => {
  // Brings the chest's point 130, 222, the middle of its foot, to 55, 94 at whatever scale. At 0.4
  // the shift is 3 and 5.2, and the 260 wide chest takes 104 of the 110.
  const within = (scale: number, art: string) =>
    `<g transform="translate(${55 - 130 * scale} ${94 - 222 * scale}) scale(${scale})">${art}</g>`;
  // Drawn upwards from its foot at 0, so a smaller scale shrinks it towards the ground line at 94
  // and not towards its middle.
  const pouch = (scale: number, cloth: string, shade: string) =>
    `<g transform="translate(55 94) scale(${scale})">` +
    path('M-13 -62Q-52 -34 -46 -10Q-42 0 -28 0H28Q42 0 46 -10Q52 -34 13 -62Z', cloth) +
    path('M13 -62Q52 -34 46 -10Q42 0 28 0H8Q34 -22 4 -62Z', shade) +
    path('M-16 -66Q-30 -82 -22 -88Q-10 -80 0 -88Q10 -80 22 -88Q30 -82 16 -66Z', cloth) +
    rect(-19, -69, 38, 9, 4, C.amber) +
    rhombus(0, -28, 30, C.amberLight) +
    '</g>';
  const box =
    rect(12, 40, 86, 54, 8, '#8E2B2B') +
    rect(62, 40, 36, 54, 8, '#6E1F22') +
    rect(6, 26, 98, 20, 7, '#C23A3A') +
    rect(47, 26, 16, 68, 0, C.amberLight) +
    path('M55 26Q26 22 32 6Q46 0 55 24Q64 0 78 6Q84 22 55 26Z', C.amber);
  return [pouch(0.78, '#B77A3C', '#7A4A2A'), pouch(1, '#7E55BE', '#533389'), box, within(0.4, chest(false)), within(0.42, chest(true))]; // prettier-ignore
};

/** What money buys: diamonds and the dwarves' gold. */
export function drawRiches(): void {
  // The dearest goods come first.
  for (const [index, heap] of [...heaps].reverse().entries())
    world.image(
      `chongzhi_img_zuanshi0${index + 1}_png`,
      116,
      100,
      heap.map(([x, y, radius]) => gem(x, y, radius)).join(''),
    );
  for (const [index, colors] of (
    [
      ['#FFF1CF', '#FFD998', '#E0A448'],
      ['#F4EBFB', '#DCC9EF', '#B394D6'],
      ['#FFFAF0', '#E2EEEA', C.line],
    ] as const
  ).entries())
    world.image(`chongzhi_img_wupinkuan0${index + 1}_png`, 282, 236, card(colors));
  world.image('chongzhi_img_dian_png', 20, 20, rhombus(10, 10, 18, C.amberEdge));
  for (const [index, art] of packs().entries()) world.image(`huodong_libao_${index + 1}_png`, 110, 96, art);
  world.image('item_icon_zuanshi_png', 44, 44, gem(22, 22, 19));
  world.image('arbz_img_baoxiangguan_png', 260, 230, chest(false));
  world.image('arbz_img_baoxiangkai_png', 260, 230, chest(true));

  // The name is also the gradient's id and the key that the animation uses, so it has to be the
  // same in all three.
  const shine = (name: string, reach: number) => ({
    name,
    bounds: [-reach, -reach, reach, reach] as const,
    svg:
      `<radialGradient id="${name}"><stop offset="0" stop-color="#FFE7A3" stop-opacity="0.9"/><stop offset="1" stop-color="#F5B13D" stop-opacity="0"/></radialGradient>` +
      circle(0, 0, reach, `url(#${name})`),
    glow: true,
  });
  // Ends on the value it starts with, so a repeat shows no jump.
  const pulse = (low: number, high: number) => ({
    alpha: [
      [0, low],
      [0.5, high],
      [1, low],
    ] as const,
  });
  skeleton('common_airenbaozang_1', [shine('idle', 170)], {
    common_airenbaozang_1: { seconds: 2.4, pieces: { idle: pulse(0.15, 0.45) } },
  });
  skeleton('common_airenbaozang_3', [{ ...shine('light', 130), y: -50 }], {
    common_airenbaozang_3: { seconds: 0.8, pieces: { light: pulse(0.7, 1) } },
  });
  const coins = Array.from({ length: 9 }, (_, i) => ({
    name: `coin${i}`,
    bounds: [-16, -16, 16, 16] as const,
    svg: i % 3 ? circle(0, 0, 14, '#B56C14') + circle(0, -1, 12, '#FFC94F') : star(0, 0, 14, '#FFF3CF'),
  }));
  skeleton('common_airenbaozang_2', coins, {
    common_airenbaozang_2: {
      seconds: 0.9,
      pieces: Object.fromEntries(
        coins.map(({ name }, i) => {
          // Spreads the nine coins evenly from -152 to 152, with coin 4 going straight up.
          const side = (i - 4) * 38;
          // Peaks differ between -130 and -189, so the coins don't rise in a line: -130, -177,
          // -164 for the first three. Coin 0 passes -106.4, -130 at 0.45 of the time and ends at
          // -152, 70.
          const height = -130 - ((i * 47) % 60);
          return [
            name,
            {
              move: [
                [0, 0, -20],
                [0.45, side * 0.7, height],
                [1, side, 70],
              ] as const,
              alpha: [
                [0, 1],
                [0.8, 1],
                [1, 0],
              ] as const,
            },
          ];
        }),
      ),
    },
  });
}
