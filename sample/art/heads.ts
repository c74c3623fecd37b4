/*
 * Turns a look (skin, hair colours, fringe, back shape, worn things) into SVG strings for a head.
 * `headOf` gives two parts, the hair behind the neck as a child of `head` and the head itself;
 * `napeOf` gives one part that shows the head from behind. The path tables share one frame around
 * 0,0, and both exports set their art at 0,-344 with `SCALE`, so a shape from one table fits those
 * of the others. Strings joined later paint over earlier ones, so the order of the additions is
 * the order of the layers.
 */
import { circle, mix, path, rhombus, stroke } from '../../tools/art/svg.ts';
import {
  dark,
  ears,
  FAIR,
  face,
  GOLD,
  head,
  lit,
  neck,
  part,
  put,
  type Face,
  type Figure,
} from './figures.ts';

// Heads for those whose clothes another one wears too: `crossed` puts them on.

const SCALE = 1.16;

/** Behind the neck. */
const backs = {
  long: 'M-54 -30C-68 20 -80 62 -74 112C-50 98 -28 104 -6 92C16 100 38 96 58 106C68 60 64 20 54 -30Z',
  bob: 'M-56 -30C-66 10 -64 40 -52 52C-30 60 30 60 52 52C64 40 66 10 56 -30Z',
  short: 'M-50 -30C-56 0 -52 20 -44 28L44 28C52 20 56 0 50 -30Z',
};

/** Outline of the hair over the forehead, and its strands. */
const fringes = {
  sweep: [
    'M-53 10C-66 -52 -30 -84 6 -80C44 -78 66 -44 53 10C50 -8 44 -20 36 -30C30 -16 14 -8 -6 -8C4 -14 8 -22 8 -30C-6 -14 -26 -10 -40 -10C-46 -4 -50 2 -53 10Z',
    'M6 -78C30 -70 44 -50 47 -18M-2 -76C16 -66 24 -48 14 -24M-14 -74C-34 -60 -44 -40 -44 -14',
  ],
  bangs: [
    'M-54 16C-66 -50 -36 -82 0 -82C36 -82 66 -50 54 16C50 0 46 -10 42 -16L32 -8L24 -20L12 -7L0 -20L-12 -7L-24 -20L-32 -8L-42 -16C-46 -10 -50 0 -54 16Z',
    'M-24 -22C-24 -44 -16 -62 -6 -74M0 -22C2 -44 4 -60 4 -74M24 -22C24 -44 18 -62 10 -74M-43 -18C-46 -40 -38 -58 -24 -70M43 -18C46 -40 38 -58 24 -70',
  ],
  part: [
    'M-54 22C-68 -50 -34 -82 0 -80C34 -82 68 -50 54 22C50 -6 34 -30 8 -48C-30 -30 -50 -6 -54 22Z',
    'M8 -76V-50M-4 -76C-34 -64 -46 -36 -49 -2M16 -76C36 -64 46 -36 49 -2',
  ],
  spiky: [
    'M-52 4C-66 -20 -62 -40 -70 -52C-54 -56 -50 -70 -46 -84C-32 -78 -18 -84 -4 -98C4 -86 20 -84 38 -90C40 -76 52 -66 68 -62C60 -44 64 -20 52 4C46 -14 40 -22 34 -28L22 -12L12 -30L-4 -12L-14 -30L-28 -12L-38 -26C-46 -16 -50 -6 -52 4Z',
    'M-14 -32C-14 -50 -10 -68 -4 -82M12 -32C14 -52 20 -66 30 -78M34 -30C42 -44 48 -52 56 -58M-38 -28C-42 -44 -42 -56 -42 -68',
  ],
} as const;

/** On the head, from below to above. */
const wears = {
  band: (color: string) =>
    path('M-55 -30Q0 -70 55 -30L55 -21Q0 -60 -55 -21Z', color) + rhombus(8, -48, 26, '#FFE7A3'),
  crown: (color: string) =>
    lit('M-40 -54L-48 -94L-24 -76L2 -108L26 -76L50 -92L42 -54Q0 -68 -40 -54Z', color, 10) +
    path('M-40 -56Q0 -70 42 -56L41 -46Q0 -60 -39 -46Z', dark(color)) +
    circle(2, -78, 7, '#C23A3A'),
  // The edge of the face opening is stroked in `GOLD` whatever colour the hood has.
  hood: (color: string) =>
    lit(
      'M-60 74C-76 30 -76 -36 -52 -66C-26 -100 26 -100 52 -66C76 -36 76 30 60 74C52 50 62 16 50 -18C40 -50 -36 -52 -48 -16C-60 18 -52 50 -60 74Z',
      color,
      10,
    ) + stroke('M-48 -16C-36 -52 40 -50 50 -18', GOLD, 4),
  helm: (color: string) =>
    lit(
      'M-57 14C-66 -60 -36 -92 0 -92C36 -92 66 -60 57 14L44 20C46 -10 40 -28 4 -30C-36 -28 -44 -10 -42 20Z',
      color,
      12,
    ) + path('M-2 -96H12L10 -28L5 -16L0 -28Z', GOLD),
  // The second horn is mixed half way to the dark shade, so the two don't look equally lit.
  horns: (color: string) =>
    lit('M-30 -62C-58 -62 -74 -84 -68 -114C-56 -96 -42 -86 -14 -80Z', color, 6) +
    lit('M34 -62C62 -62 78 -84 72 -114C60 -96 46 -86 18 -80Z', mix(color, dark(color), 0.5), 6),
  // The lenses are centred on x = 5, as the mouth in the beard is, not on 0. With radius 15 they
  // end at -16 + 15 = -1 and 26 - 15 = 11, which is where the bridge starts and stops; move a lens
  // and the bridge must follow.
  spectacles: (color: string) =>
    [-16, 26]
      .map(x => circle(x, 10, 15, '#FFFFFF', `fill-opacity="0.22" stroke="${color}" stroke-width="3.5"`))
      .join('') + stroke('M-1 8Q5 4 11 8', color, 3.5),
};

/**
 * The fields taken from `Face` go on to `face` along with the rest of the look.
 */
export interface Hair extends Face {
  hair: string;
  /**
   * Also colours the outlines, the strands and, unless the look names its own, the brows.
   */
  roots: string;
  /**
   * Falls back to `short`. Unused from behind when a hood is worn.
   */
  back?: keyof typeof backs;
  front?: keyof typeof fringes;
  beard?: boolean;
  bun?: boolean;
  elf?: boolean;
  /**
   * Each value is the colour of that thing.
   */
  wears?: { readonly [K in keyof typeof wears]?: string };
}

/**
 * Paints in the order in which the look lists its keys, not that of the table: `{ horns, band }`
 * puts the band over the horns. The cast is there because `Object.entries` widens the keys to
 * `string`.
 */
const worn = (things: Hair['wears'] = {}): string =>
  Object.entries(things)
    .map(([name, color]) => wears[name as keyof typeof wears](color))
    .join('');

/** A head around 0,0, without what hangs behind it. */
function front(look: Hair): string {
  // `front` is renamed because this function bears the same name. In the call of `face` below,
  // `brows` comes before the spread of the look, so the look can replace it; the hidden mouth
  // comes after, so a beard wins over any mouth in the look.
  const { hair, roots, skin = FAIR, front: fringe = 'sweep' } = look;
  // Both are drawn after the face and beard, so the fringe may overlap the forehead and the ears.
  const [outline, strands] = fringes[fringe];
  return (
    (look.bun ? lit('M-26 -72C-30 -108 26 -112 26 -76C20 -64 -18 -62 -26 -72Z', hair, 7, roots) : '') +
    neck(skin) +
    (look.elf
      ? path('M-44 -4L-80 -22L-46 20Z', skin[0]) + path('M46 -2L74 -18L46 18Z', skin[1])
      : ears(skin)) +
    face({ brows: roots, ...look, ...(look.beard && { mouth: 'hidden' }) }) +
    (look.beard
      ? lit(
          'M-50 -2C-52 42 -34 76 2 88C36 76 52 42 50 -2C44 22 30 26 18 25C10 20 0 20 -8 25C-26 24 -42 20 -50 -2Z',
          hair,
          9,
          roots,
        ) + path('M-8 36Q5 30 18 36Q14 47 5 47Q-4 47 -8 36Z', '#6E2B23')
      : '') +
    lit(outline, hair, 8, roots) +
    stroke(strands, roots, 2.6) +
    path('M-34 -48C-24 -66 -4 -70 14 -68C-4 -62 -20 -56 -30 -42Z', '#fff', 'opacity="0.24"') +
    worn(look.wears)
  );
}

/** Only a head, for `crossed`. */
export const headOf = (look: Hair): Pick<Figure, 'parts'> => ({
  parts: [
    part(
      'hair',
      0,
      -344,
      put(
        0,
        -344,
        lit(backs[look.back ?? 'short'], mix(look.hair, look.roots, 0.55), 8, look.roots),
        0,
        SCALE,
      ),
      {
        parent: 'head',
      },
    ),
    head(0, -344, front(look), 3, SCALE),
  ],
});

/** The same head from behind. */
export function napeOf(look: Hair): Pick<Figure, 'parts'> {
  // Hood and helm are taken out because they have their own shapes from behind; the others reuse
  // the drawings of the front.
  const { hair, roots, wears: { hood, helm, ...others } = {} } = look;
  // A hood replaces everything else: hair, helm and the other things are left out. Without one,
  // the helm goes over the hair and the remaining things over the helm.
  const art = hood
    ? lit('M-60 66C-74 10 -66 -90 0 -92C66 -90 74 10 60 66C40 80 -40 80 -60 66Z', hood, 12) +
      stroke('M4 -90C-4 -40 -2 20 4 76', dark(hood), 4)
    : lit(backs[look.back ?? 'short'], mix(hair, roots, 0.4), 8, roots) +
      lit('M-56 20C-66 -52 -36 -82 0 -82C36 -82 66 -52 56 20C40 46 -40 46 -56 20Z', hair, 9, roots) +
      stroke('M0 -74C-6 -30 -4 20 0 50M-24 -66C-36 -30 -34 10 -28 40M24 -66C36 -30 34 10 28 40', roots, 3) +
      (helm ? lit('M-58 10C-66 -60 -36 -92 0 -92C36 -92 66 -60 58 10Q0 28 -58 10Z', helm, 12) : '') +
      worn(others);
  return { parts: [head(0, -344, neck(look.skin) + art, -3, SCALE)] };
}
