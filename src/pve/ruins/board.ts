/** Half a cell. */
const STEP = { x: 70, y: 37 };
/** By direction: up right, down right, down left, up left. */
const ways = { 1: [1, -1], 2: [1, 1], 3: [-1, 1], 4: [-1, -1] } as const;
type Way = keyof typeof ways;

/** The road from the start: a direction and its steps. One more step would lead back to the start. */
const road =
  '12 41 14 42 31 42 13 21 11 23 11 21 12 41 12 23 31 21 34 23 32 23 32 41 31 42 11 44 32 22 31 21 32 44';

/** The cells' middles, from that of the start on. */
export function cellsFrom(x: number, y: number): { x: number; y: number }[] {
  const cells = [{ x, y }];
  for (const move of road.split(' ')) {
    const [dx, dy] = ways[Number(move[0]) as Way];
    for (let step = 0; step < Number(move[1]); step++) {
      const last = cells.at(-1)!;
      cells.push({ x: last.x + dx * STEP.x, y: last.y + dy * STEP.y });
    }
  }
  return cells;
}

/** For a figure that looks from one cell to the next. */
export const facing = (dx: number, dy: number): number => (dx > 0 ? (dy > 0 ? 1 : 2) : dy > 0 ? 3 : 0);
