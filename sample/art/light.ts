/*
 * Builds two kinds of light as SVG text: a fan of wedges that fades from its centre, and small
 * four-pointed sparks. Both return strings and leave it to the caller to join them into a picture.
 * The fans share one counter, which gives each gradient an id of its own, so that several fans can
 * stand in one picture.
 */
import { path } from '../../tools/art/svg.ts';

let ids = 0;

interface Fan {
  count?: number;
  strength?: number;
  /** Of the first ray, in radians. */
  turn?: number;
  /** Of the circle that the rays fill. */
  share?: number;
}

/** A fan of rays that fades outwards. */
export function rays(cx: number, cy: number, radius: number, color: string, fan: Fan = {}): string {
  const { count = 14, strength = 0.5, turn = 0, share = 0.5 } = fan;
  const id = `rays${++ids}`;
  const at = (angle: number) =>
    `${(radius * Math.cos(angle)).toFixed(1)} ${(radius * Math.sin(angle)).toFixed(1)}`;
  const step = (2 * Math.PI) / count;
  const wedges = Array.from({ length: count }, (_, i) => {
    // A ray fills `share` of its step, and odd rays only 0.6 of that: with 14 rays and a share of
    // 0.5 they span about 0.22 and 0.13 radians.
    const width = step * share * (i % 2 ? 0.6 : 1);
    const from = i * step + turn - width / 2;
    return `M0 0L${at(from)}L${at(from + width)}Z`;
  });
  const stops = [1, 0.5, 0].map(
    (part, i) => `<stop offset="${i / 2}" stop-color="${color}" stop-opacity="${strength * part}"/>`,
  );
  // The group is moved to the centre, so wedges and gradient both start from 0 0.
  return (
    `<radialGradient id="${id}" gradientUnits="userSpaceOnUse" cx="0" cy="0" r="${radius}">${stops.join('')}</radialGradient>` +
    `<g transform="translate(${cx} ${cy})">${path(wedges.join(''), `url(#${id})`)}</g>`
  );
}

/** Four-pointed sparks: x, y, size. */
export const sparks = (list: readonly (readonly [number, number, number])[], color = '#FFF3CF'): string =>
  list
    .map(([x, y, size]) =>
      path(
        `M${x} ${y - size}L${x + size * 0.22} ${y - size * 0.22}L${x + size} ${y}L${x + size * 0.22} ${y + size * 0.22}` +
          `L${x} ${y + size}L${x - size * 0.22} ${y + size * 0.22}L${x - size} ${y}L${x - size * 0.22} ${y - size * 0.22}Z`,
        color,
      ),
    )
    .join('');
