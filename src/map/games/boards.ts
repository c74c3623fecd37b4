// The rules of the puzzles, without their looks.

/** Directions as steps over a board of rows and columns. */
export type Way = readonly [dx: number, dy: number];

export const WAYS = { UP: [0, -1], DOWN: [0, 1], LEFT: [-1, 0], RIGHT: [1, 0] } as const;

/** A finger that has hardly moved. */
const TAP = 45;

/** Where a piece may go after this gesture: a tap lets it go wherever it can. */
export function waysOf(dx: number, dy: number): readonly Way[] {
  const { UP, DOWN, LEFT, RIGHT } = WAYS;
  if (Math.hypot(dx, dy) <= TAP) return [UP, DOWN, LEFT, RIGHT];
  return [dx > 0 ? RIGHT : LEFT, dy > 0 ? DOWN : UP];
}

/** Pieces that slide into one gap until their picture is whole. */
export class SlidingBoard {
  /** By cell, row by row; 0 is the gap. */
  pieces: number[];

  constructor(
    readonly columns: number,
    pieces: readonly number[],
  ) {
    this.pieces = [...pieces];
  }

  get isSolved(): boolean {
    const last = this.pieces.length - 1;
    return this.pieces.every((piece, cell) => (cell === last ? piece === 0 : piece === cell + 1));
  }

  /** The piece goes into the gap, if it lies in one of these ways. */
  move(piece: number, ways: readonly Way[]): boolean {
    const [from, gap] = [this.pieces.indexOf(piece), this.pieces.indexOf(0)];
    const { columns } = this;
    const dx = (gap % columns) - (from % columns);
    const dy = Math.floor(gap / columns) - Math.floor(from / columns);
    if (piece === 0 || !ways.some(([x, y]) => x === dx && y === dy)) return false;
    this.pieces[gap] = piece;
    this.pieces[from] = 0;
    return true;
  }
}

export const STROKE = { BEGIN: 0, FREE: 1, BLOCKED: 2 } as const;

/** One line through all free cells. */
export class StrokeBoard {
  /** The line, from the start. */
  path: number[] = [];

  constructor(
    readonly columns: number,
    /** By cell, row by row. */
    readonly kinds: readonly number[],
  ) {}

  get isSolved(): boolean {
    return (
      this.path.length > 0 && this.path.length === this.kinds.filter(kind => kind !== STROKE.BLOCKED).length
    );
  }

  /** Begins the line, makes it longer, or takes its last step back. */
  touch(cell: number): boolean {
    const { path } = this;
    const last = path.at(-1);
    if (last === undefined) {
      if (this.kinds[cell] !== STROKE.BEGIN) return false;
      path.push(cell);
    } else if (cell === path.at(-2)) path.pop();
    else if (this.kinds[cell] !== STROKE.BLOCKED && !path.includes(cell) && this.#areNear(last, cell))
      path.push(cell);
    else return false;
    return true;
  }

  #areNear(a: number, b: number): boolean {
    const { columns } = this;
    const across = Math.abs((a % columns) - (b % columns));
    return across + Math.abs(Math.floor(a / columns) - Math.floor(b / columns)) === 1;
  }
}
