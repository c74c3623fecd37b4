/*
 * Turns coordinates and colours into SVG strings. Basic shapes return one element each, and the
 * icons, plates and currencies are joined from them, with later strings painted on top. Gradients
 * write their definition directly before the shape that uses it and take its id from a counter
 * shared by the module; nothing else here changes state.
 */
import { createRequire } from 'node:module';
import { colors, rarities as tones } from '../../src/data/display/colors.ts';

// The visual language as functions that write SVG. Light falls from the upper left; shapes have two tones and
// no outlines. Whoever draws a picture for the game draws it with these.

const icons: Record<string, { body: string }> = createRequire(import.meta.url)(
  '@iconify-json/game-icons/icons.json',
).icons;

type Tones<T> = { -readonly [K in keyof T]: string };

/**
 * Padding keeps leading zeros: 0x00ff00 would otherwise shorten to ff00, and mix relies on six
 * digits.
 */
const hex = <T extends Record<string, number>>(tones: T) =>
  Object.fromEntries(
    Object.entries(tones).map(([name, tone]) => [name, `#${tone.toString(16).padStart(6, '0')}`]),
  ) as Tones<T>;

export const C = hex(colors);
export const rarities = tones.map(hex);

/**
 * Shared by gradient and glow and never reset, so ids stay distinct when fragments are joined into
 * one SVG. The numbers depend on the order of calls.
 */
let ids = 0;

/**
 * Blends each channel separately. Both colours must be written as # and six digits, and the share
 * must lie from 0 to 1: black to white at 0.25 gives 64 per channel, #404040.
 */
export function mix(from: string, to: string, share: number): string {
  const channels = [1, 3, 5].map(at => {
    const [a, b] = [from, to].map(color => parseInt(color.slice(at, at + 2), 16)) as [number, number];
    return Math.round(a + (b - a) * share)
      .toString(16)
      .padStart(2, '0');
  });
  return `#${channels.join('')}`;
}

type Stop = readonly [offset: number, color: string, opacity?: number];

/** Defines a gradient and hands its paint to whoever fills something with it. */
export function gradient(
  stops: readonly Stop[],
  fill: (paint: string) => string,
  horizontal = false,
): string {
  const id = `g${++ids}`;
  const inner = stops.map(
    ([at, color, opacity = 1]) => `<stop offset="${at}" stop-color="${color}" stop-opacity="${opacity}"/>`,
  );
  // Gradient coordinates are fractions of the filled shape's own box, so the run fits any size.
  const end = horizontal ? 'x2="1" y2="0"' : 'x2="0" y2="1"';
  return `<linearGradient id="${id}" x1="0" y1="0" ${end}>${inner.join('')}</linearGradient>${fill(`url(#${id})`)}`;
}

export function glow(x: number, y: number, rx: number, ry: number, color: string, opacity = 1): string {
  const id = `r${++ids}`;
  return `<radialGradient id="${id}"><stop offset="0" stop-color="${color}" stop-opacity="${opacity}"/><stop offset="1" stop-color="${color}" stop-opacity="0"/></radialGradient><ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="url(#${id})"/>`;
}

export const rect = (
  x: number,
  y: number,
  w: number,
  h: number,
  radius: number,
  fill: string,
  more = '',
): string => `<rect x="${x}" y="${y}" width="${w}" height="${h}" rx="${radius}" fill="${fill}" ${more}/>`;

export const circle = (x: number, y: number, r: number, fill: string, more = ''): string =>
  `<circle cx="${x}" cy="${y}" r="${r}" fill="${fill}" ${more}/>`;

export const path = (d: string, fill = 'none', more = ''): string =>
  `<path d="${d}" fill="${fill}" ${more}/>`;

export const stroke = (d: string, color: string, width: number): string =>
  path(d, 'none', `stroke="${color}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"`);

/** The only ornament: a flat rhombus, twice as wide as high. */
export const rhombus = (x: number, y: number, width: number, fill: string = C.amber): string =>
  path(`M${x - width / 2} ${y}L${x} ${y - width / 4}L${x + width / 2} ${y}L${x} ${y + width / 4}Z`, fill);

export function star(x: number, y: number, radius: number, fill: string, more = ''): string {
  // Ten points alternate between the full and half radius, starting at the top. For star(18, 18,
  // 14) the first two are 18.0 4.0 and 22.1 12.3.
  const points = Array.from({ length: 10 }, (_, i) => {
    const angle = -Math.PI / 2 + (i * Math.PI) / 5;
    const reach = i % 2 ? radius * 0.5 : radius;
    return `${(x + reach * Math.cos(angle)).toFixed(1)} ${(y + reach * Math.sin(angle)).toFixed(1)}`;
  });
  return path(`M${points.join('L')}Z`, fill, more);
}

export const hasIcon = (name: string): boolean => name in icons;

export function icon(name: string, x: number, y: number, size: number, fill: string, more = ''): string {
  const found = icons[name];
  // Stops the build at a misspelt name instead of leaving an empty picture.
  if (!found) throw new Error(`No icon is called ${name}`);
  // Without its own fill a shape inherits the colour or gradient set on the group below.
  const body = found.body.replace(/fill="currentColor"/g, '');
  return `<g transform="translate(${x} ${y}) scale(${size / 512})" fill="${fill}" ${more}>${body}</g>`;
}

/** A cream icon with a soft shadow below it. */
export function reliefIcon(
  name: string,
  x: number,
  y: number,
  size: number,
  dark: string,
  light = '#FFE9C4',
): string {
  // The offset grows with the icon: 4.5 down at size 100.
  const shadow = icon(name, x, y + size * 0.045, size, dark, 'opacity="0.55"');
  return (
    shadow +
    gradient(
      [
        [0, '#FFFDF6'],
        [1, light],
      ],
      paint => icon(name, x, y, size, paint),
    )
  );
}

/** The plate of an icon cell, 100 × 100. */
export function plate(rarity: number): string {
  // The rarity is an index into the list; one outside it throws here.
  const { plate: tone, light, dark } = rarities[rarity]!;
  const gold = rarity === 6;
  // Index 6 gets a fixed dark face, while the others blend theirs from their own tones.
  const inner = gold
    ? ([
        [0, '#4B586C'],
        [1, '#1A212B'],
      ] as const)
    : ([
        [0, mix(tone, light, 0.25)],
        [1, mix(tone, dark, 0.45)],
      ] as const);
  return (
    rect(0, 0, 100, 100, 18, dark) +
    rect(2.5, 2.5, 95, 95, 15.5, light) +
    gradient(inner, paint => rect(6, 6, 88, 88, 12, paint)) +
    path('M6 66L66 6H18Q6 6 6 18Z', '#fff', 'opacity="0.12"')
  );
}

/**
 * The face sits 1 higher and is 1.5 smaller, so the dark rim shows 0.5 above and 2.5 below.
 */
export const coin = (x: number, y: number, r: number): string =>
  circle(x, y, r, '#B56C14') +
  circle(x, y - 1, r - 1.5, '#FFC94F') +
  circle(x, y - 1, r * 0.7, '#EFA22C') +
  rhombus(x, y - 1, r, '#FFE7A3');

/**
 * The whole outline comes first, then the upper band and the middle facets over it.
 */
export const gem = (x: number, y: number, r: number): string =>
  path(
    `M${x - r} ${y - r * 0.15}L${x - r * 0.55} ${y - r * 0.8}H${x + r * 0.55}L${x + r} ${y - r * 0.15}L${x} ${y + r}Z`,
    '#2D8FD0',
  ) +
  path(
    `M${x - r} ${y - r * 0.15}L${x - r * 0.55} ${y - r * 0.8}H${x + r * 0.55}L${x + r} ${y - r * 0.15}Z`,
    '#8EDBFF',
  ) +
  path(`M${x - r * 0.45} ${y - r * 0.15}H${x + r * 0.45}L${x} ${y + r}Z`, '#5FBDF2') +
  path(`M${x - r * 0.45} ${y - r * 0.15}L${x} ${y - r * 0.8}L${x + r * 0.45} ${y - r * 0.15}Z`, '#E2F7FF');

/**
 * The stopper reaches 1.08 r above the centre and the body only r below, so centre the flask
 * slightly low.
 */
export const flask = (x: number, y: number, r: number): string =>
  path(
    `M${x - r * 0.3} ${y - r}H${x + r * 0.3}V${y - r * 0.35}L${x + r * 0.85} ${y + r * 0.6}Q${x + r * 0.9} ${y + r} ${x + r * 0.5} ${y + r}H${x - r * 0.5}Q${x - r * 0.9} ${y + r} ${x - r * 0.85} ${y + r * 0.6}L${x - r * 0.3} ${y - r * 0.35}Z`,
    '#E9F6F4',
  ) +
  path(
    `M${x - r * 0.52} ${y + r * 0.1}H${x + r * 0.52}L${x + r * 0.72} ${y + r * 0.55}Q${x + r * 0.74} ${y + r * 0.84} ${x + r * 0.45} ${y + r * 0.84}H${x - r * 0.45}Q${x - r * 0.74} ${y + r * 0.84} ${x - r * 0.72} ${y + r * 0.55}Z`,
    '#57C08A',
  ) +
  rect(x - r * 0.42, y - r * 1.08, r * 0.84, r * 0.28, 2, '#B77A3C');
