import { RATE } from './instruments.ts';

/** Samples that the echoes of four walls take; no two share a divisor. */
const WALLS = [1051, 1327, 1559, 1789];
const SECONDS = 1.5;

/** Adds a small hall. A loop is heard twice: the second time the hall still rings from the first. */
export function hall(dry: Float64Array, wet: number, isLoop: boolean): Float64Array {
  const out = Float64Array.from(dry);
  const lines = WALLS.map(length => new Float64Array(length));
  const fades = WALLS.map(length => 10 ** ((-3 * length) / (SECONDS * RATE)));
  const heard = new Float64Array(WALLS.length);
  let low = 0;
  let now = 0;
  for (let round = isLoop ? 0 : 1; round < 2; round++)
    for (let i = 0; i < dry.length; i++, now++) {
      // Deep tones make a room muddy.
      low += 0.06 * (dry[i]! - low);
      let sum = 0;
      for (let wall = 0; wall < WALLS.length; wall++) {
        // Walls swallow what is high.
        heard[wall]! += 0.45 * (lines[wall]![now % WALLS[wall]!]! * fades[wall]! - heard[wall]!);
        sum += heard[wall]!;
      }
      for (let wall = 0; wall < WALLS.length; wall++)
        lines[wall]![now % WALLS[wall]!] = dry[i]! - low + sum / 2 - heard[wall]!;
      if (round) out[i]! += wet * (heard[0]! - heard[1]! + heard[2]! - heard[3]!);
    }
  return out;
}
