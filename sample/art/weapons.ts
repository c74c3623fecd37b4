/*
 * Builds the things that figures hold as SVG strings, put together once when the module loads;
 * `pole` and `flame` are functions because their measures or colours vary. As y grows downwards,
 * the point has negative numbers and the lower end positive ones. Parts are joined with `+` and
 * the later ones cover the earlier, so bands, guards and sleeves mostly come late, to hide the
 * seams.
 */
import { path, stroke } from '../../tools/art/svg.ts';
import { CREAM, dark, disc, GOLD, lit, oval, put, STEEL, WOOD } from './figures.ts';

// What people hold: the grip is at 0,0, the point is up.

const blade = (length: number, wide: number) =>
  path(`M${-wide} -20V${-length}L0 ${-length - 2.3 * wide}L${wide} ${-length}V-20Z`, '#EDF4F3') +
  path(`M0 -20V${-length - 2.3 * wide}L${wide} ${-length}V-20Z`, '#9DB8C0');
/**
 * `blade` sets its tip 2.3 half-widths beyond the length, here at -172 - 27.6 = -199.6. The guard
 * comes last and covers the seam at -20 between blade and grip.
 */
export const sword =
  blade(172, 12) +
  path('M-6 -20H6V26H-6Z', '#5F3A2A') +
  lit(disc(0, 30, 9), GOLD, 4) +
  lit('M-36 -32Q0 -20 36 -32Q40 -22 32 -18Q0 -8 -32 -18Q-40 -22 -36 -32Z', GOLD, 8);
export const dagger =
  blade(70, 8) + path('M-5 -14H5V24H-5Z', '#2A2230') + lit('M-18 -21H18V-13H-18Z', GOLD, 6);
/**
 * `top` is negative and `end` positive: -196 and 96 give a shaft 292 long. The darker strip covers
 * only the right side.
 */
export const pole = (top: number, end: number, color = WOOD): string =>
  path(`M-6 ${top}H6V${end}H-6Z`, color) + path(`M1 ${top}H6V${end}H1Z`, dark(color));
/**
 * The gold sleeve from -13 to 13 hides where blade and spike meet the shaft at -8 and 8.
 */
export const axe =
  pole(-196, 96) +
  lit(disc(0, 98, 9), STEEL, 4) +
  lit('M8 -188L36 -194V-144L8 -150Z', '#7E949E', 6) +
  lit(
    'M-8 -190L-34 -196C-50 -232 -48 -238 -46 -246C-104 -220 -114 -124 -62 -80C-58 -102 -50 -122 -32 -140L-8 -146Z',
    STEEL,
    9,
  ) +
  stroke('M-58 -230C-92 -202 -98 -138 -70 -100', '#ffffff', 6) +
  lit('M-13 -202H13V-134H-13Z', GOLD, 8);
export const bow =
  lit(
    'M-4 -138C40 -108 26 -40 9 -18V18C26 40 40 108 -4 138L-10 132C14 100 8 44 -7 20V-20C8 -44 14 -100 -10 -132Z',
    WOOD,
    5,
  ) + path('M-8 -22H10V22H-8Z', GOLD);
/**
 * The two facets of the crystal meet slightly right of the middle, at x 4, because the light one
 * is painted over the dark one.
 */
export const crystalStaff =
  pole(-150, 208) +
  oval(0, -208, 46, 46, '#8EDBFF', 0.3) +
  lit(
    'M-10 -144C-54 -160 -58 -222 -16 -242C-34 -212 -30 -186 0 -176C30 -186 34 -212 16 -242C58 -222 54 -160 10 -144Z',
    GOLD,
    8,
  ) +
  path('M0 -254L18 -214L0 -182L-18 -214Z', '#3F9BD8') +
  path('M0 -254L-18 -214L0 -182L4 -214Z', '#D6F3FF');
/**
 * A bent shaft is beyond `pole`, so a thin light stroke over a wide dark one gives the wood its
 * edge.
 */
export const lanternStaff =
  stroke('M0 204V-120C0 -182 -64 -184 -62 -136', dark(WOOD), 11) +
  stroke('M-2 204V-120C-2 -178 -60 -180 -63 -138', WOOD, 6) +
  oval(-62, -86, 62, 62, '#FFD27A', 0.3) +
  stroke('M-62 -136V-118', GOLD, 4) +
  lit('M-86 -104H-38L-42 -62H-82Z', '#FFE9A8', 12, '#F5B13D') +
  path('M-66 -104H-58V-62H-66Z', GOLD) +
  lit('M-80 -118H-44L-34 -102H-90Z', GOLD, 8) +
  lit('M-86 -64H-38L-46 -52H-78Z', GOLD, 8);
/**
 * Shaft and cone do not touch: one ends at -30, the other at -50, and the guard closes the gap.
 * The red bands narrow with the cone and must be redrawn with it.
 */
export const lance =
  pole(-30, 120) +
  lit('M-17 -50L-4 -318H4L17 -50Z', CREAM, 9) +
  path('M-5 -312L0 -358L5 -312Z', STEEL) +
  path(
    'M-15.5 -84L-13.5 -122L13 -136L15 -98ZM-12 -154L-10 -192L9.5 -206L11.5 -168ZM-8.5 -224L-6.5 -262L6 -274L8 -238Z',
    '#C23A3A',
  ) +
  lit('M-42 -20C-34 -44 -20 -56 -16 -66H16C20 -56 34 -44 42 -20Q0 -4 -42 -20Z', GOLD, 14);
export const scythe =
  pole(-236, 186, '#6B5040') +
  path('M10 -244C-50 -290 -150 -276 -204 -196C-140 -236 -70 -230 -10 -206Z', '#8FA6A0') +
  path('M10 -244C-50 -290 -150 -276 -204 -196C-142 -262 -60 -262 4 -226Z', '#DCE8E2') +
  lit('M-12 -248H14V-200H-12Z', '#5F4A44', 6);
/**
 * The inner colour also tints the halo behind the fire.
 */
export const flame = (x: number, y: number, [outer, inner]: readonly [string, string]): string =>
  put(
    x,
    y,
    [
      oval(0, -22, 46, 46, inner, 0.28),
      path(
        'M-4 -70C26 -44 34 -20 26 2A28 28 0 0 1 -28 2C-36 -14 -24 -24 -22 -42C-12 -36 -8 -44 -4 -70Z',
        outer,
      ),
      path('M2 -36C16 -18 18 -6 14 4A15 15 0 0 1 -15 4C-18 -8 -4 -14 2 -36Z', inner),
    ].join(''),
  );

export const spear =
  pole(-190, 250) +
  path('M0 -286L23 -216L0 -190L-23 -216Z', '#EDF4F3') +
  path('M0 -286L23 -216L0 -190Z', '#9DB8C0') +
  lit('M6 -184C34 -178 42 -160 70 -158C56 -144 44 -148 36 -136C26 -144 16 -146 6 -148Z', '#D9742A', 6) +
  lit('M-18 -196H18V-184H-18Z', GOLD, 8);

export const brush =
  pole(-60, 200, '#D9B36C') +
  lit('M-14 -76H14V-56H-14Z', '#B5432F', 8) +
  lit('M-16 -74C-26 -104 -10 -136 0 -160C10 -136 26 -104 16 -74Z', CREAM, 9) +
  path('M-12 -126C-8 -138 -4 -150 0 -160C4 -150 8 -138 12 -126C6 -120 -6 -120 -12 -126Z', '#231A26');

export const gavel =
  pole(-70, 34) +
  lit('M-44 -112H44V-68H-44Z', WOOD, 10) +
  path('M-34 -112H-24V-68H-34ZM24 -112H34V-68H24Z', GOLD);
