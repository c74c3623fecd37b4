/** The share of the way between two keys, at even distances of time. */
export type Curve = readonly number[];

const linear: Curve = [0, 1];

/** Values that change over time. */
export interface Track {
  /** When each key begins, in seconds. */
  readonly times: readonly number[];
  /** `width` numbers a key, one key after the other. */
  readonly values: readonly number[];
  readonly width: number;
  /** How each key moves on to the next; without a curve it holds. */
  readonly curves: readonly (Curve | undefined)[];
}

// One list for all answers: hundreds are asked for in every frame.
const answer: number[] = [0, 0, 0, 0];

/** The values at a time. Valid until the next call. */
export function valuesAt({ times, values, width, curves }: Track, time: number): readonly number[] {
  let key = times.length - 1;
  while (key > 0 && times[key]! > time) key--;
  const from = key * width;
  const curve = curves[key];
  const end = times[key + 1];
  const share = !curve || end === undefined ? 0 : along(curve, (time - times[key]!) / (end - times[key]!));
  for (let i = 0; i < width; i++) {
    const start = values[from + i]!;
    answer[i] = share ? start + (values[from + width + i]! - start) * share : start;
  }
  return answer;
}

function along(curve: Curve, progress: number): number {
  const place = progress * (curve.length - 1);
  const index = Math.min(curve.length - 2, Math.floor(place));
  const from = curve[index]!;
  return from + (curve[index + 1]! - from) * (place - index);
}

const SAMPLES = 24;

const sampled = (height: (progress: number) => number): Curve =>
  Array.from({ length: SAMPLES + 1 }, (_, i) => height(i / SAMPLES));

/** Control points between 0,0 and 1,1: two for each Bézier piece, and the points where pieces meet. */
export function bezier(controls: readonly number[]): Curve {
  const points = [0, 0, ...controls, 1, 1];
  return sampled(progress => {
    let first = 0;
    while (first + 8 < points.length && points[first + 6]! < progress) first += 6;
    const [x0, y0, x1, y1, x2, y2, x3, y3] = points.slice(first, first + 8) as [
      number,
      number,
      number,
      number,
      number,
      number,
      number,
      number,
    ];
    const at = (t: number, p0: number, p1: number, p2: number, p3: number) =>
      (1 - t) ** 3 * p0 + 3 * (1 - t) ** 2 * t * p1 + 3 * (1 - t) * t * t * p2 + t ** 3 * p3;
    let [from, to] = [0, 1];
    for (let i = 0; i < 20; i++) {
      const middle = (from + to) / 2;
      if (at(middle, x0, x1, x2, x3) < progress) from = middle;
      else to = middle;
    }
    return at(from, y0, y1, y2, y3);
  });
}

/** Below 0 it starts slowly, to 1 it ends slowly, to 2 both; the part behind the point tells how much. */
export function eased(strength: number): Curve {
  if (!strength) return linear;
  const quad =
    strength < 0
      ? (t: number) => t * t
      : strength <= 1
        ? (t: number) => t * (2 - t)
        : (t: number) => (t < 0.5 ? 2 * t * t : 1 - 2 * (1 - t) ** 2);
  const share = Math.min(1, strength > 1 ? strength - 1 : Math.abs(strength));
  return sampled(t => t + (quad(t) - t) * share);
}
