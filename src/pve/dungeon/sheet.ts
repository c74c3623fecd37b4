import type { DungeonMapVO } from '../../data/vo/maps.ts';

export interface Place {
  x: number;
  y: number;
}

const WIDTH = 600;
const LEFT = 60;
const TOP = 120;
/** Between two rows. */
const ROW = 230;
const JITTER = { x: 40, y: 44 };
const DOT_GAP = 26;
/** Dots keep away from the signs. */
const FREE = 62;

/** The same for the same seed, from -1 to 1. */
function wobble(seed: number): number {
  const value = Math.sin(seed * 12.9898) * 43_758.5453;
  return (value - Math.floor(value)) * 2 - 1;
}

/** Where each point of a map lies. The last row is the nearest; the same map always looks the same. */
export function layOut({ points, genDt }: DungeonMapVO): { places: Map<number, Place>; height: number } {
  // Servers may leave places of a row empty: its last number tells how many there are.
  const rows = new Map<number, number>();
  for (const { id, depth } of points.values()) rows.set(depth, Math.max(rows.get(depth) ?? 0, id % 100));
  const seed = genDt % 100_000;
  const places = new Map<number, Place>();
  for (const { id, depth } of points.values()) {
    const count = rows.get(depth)!;
    const index = (id % 100) - 0.5;
    const isAlone = count === 1;
    places.set(id, {
      x: LEFT + (WIDTH * index) / count + (isAlone ? 0 : JITTER.x * wobble(seed + id)),
      y: TOP + (depth - 1) * ROW + (isAlone ? 0 : JITTER.y * wobble(seed - id)),
    });
  }
  return { places, height: TOP * 2 + (Math.max(1, ...rows.keys()) - 1) * ROW };
}

/** The dots of a way. */
export function pathOf(from: Place, to: Place): Place[] {
  const [dx, dy] = [to.x - from.x, to.y - from.y];
  const length = Math.hypot(dx, dy);
  const dots = Math.floor((length - 2 * FREE) / DOT_GAP) + 1;
  return Array.from({ length: Math.max(0, dots) }, (_, index) => {
    const share = (FREE + index * DOT_GAP) / length;
    const bend = 4 * wobble(from.x + index);
    return { x: from.x + dx * share + bend, y: from.y + dy * share };
  });
}
