/** `x` is the row and `y` the column. */
export interface GridNode {
  x: number;
  y: number;
}

interface Step extends GridNode {
  cost: number;
  /** Straight way to the goal. */
  left: number;
  from?: Step;
}

/**
 * The cheapest way over a grid with four neighbours; entering a cell costs its weight, 0 is a wall. The start
 * is left out. With `closest`, an unreachable goal gives the way to the reached cell nearest to it.
 */
export function findPath(
  grid: readonly (readonly number[])[],
  start: GridNode,
  goal: GridNode,
  options: { closest?: boolean } = {},
): GridNode[] {
  const columns = Math.max(0, ...grid.map(row => row.length));
  const left = (x: number, y: number) => Math.abs(x - goal.x) + Math.abs(y - goal.y);
  const best = new Map<number, number>();
  const open: Step[] = [];
  const first: Step = { x: start.x, y: start.y, cost: 0, left: left(start.x, start.y) };
  let nearest = first;
  push(open, first);
  for (let step = pop(open); step; step = pop(open)) {
    if (step.cost > (best.get(step.x * columns + step.y) ?? Infinity)) continue;
    if (step.left === 0) return trace(step);
    if (step.left < nearest.left || (step.left === nearest.left && step.cost < nearest.cost)) nearest = step;
    for (const [dx, dy] of [
      [-1, 0],
      [0, 1],
      [1, 0],
      [0, -1],
    ] as const) {
      const [x, y] = [step.x + dx, step.y + dy];
      const weight = grid[x]?.[y];
      if (!weight) continue;
      const cost = step.cost + weight;
      const key = x * columns + y;
      if (cost >= (best.get(key) ?? Infinity) || (x === start.x && y === start.y)) continue;
      best.set(key, cost);
      push(open, { x, y, cost, left: left(x, y), from: step });
    }
  }
  return options.closest ? trace(nearest) : [];
}

function trace(end: Step): GridNode[] {
  const path: GridNode[] = [];
  for (let step = end; step.from; step = step.from) path.unshift({ x: step.x, y: step.y });
  return path;
}

// A heap by the expected length of the whole way; among equals the one nearer to the goal.
const before = (a: Step, b: Step) => a.cost + a.left - b.cost - b.left || a.left - b.left;

function push(heap: Step[], step: Step): void {
  let i = heap.push(step) - 1;
  for (let up = (i - 1) >> 1; i > 0 && before(step, heap[up]!) < 0; i = up, up = (i - 1) >> 1)
    heap[i] = heap[up]!;
  heap[i] = step;
}

function pop(heap: Step[]): Step | undefined {
  const top = heap[0];
  const last = heap.pop();
  if (!last || !heap.length) return top;
  let i = 0;
  for (;;) {
    let child = 2 * i + 1;
    if (child >= heap.length) break;
    if (child + 1 < heap.length && before(heap[child + 1]!, heap[child]!) < 0) child++;
    if (before(last, heap[child]!) <= 0) break;
    heap[i] = heap[child]!;
    i = child;
  }
  heap[i] = last;
  return top;
}
