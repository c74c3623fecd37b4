/*
 * Combines and inverts the 2D transforms by which mesh corners follow their bones.
 */
import type { Matrix } from '../display/Peer.ts';

export const identity = (): Matrix => ({ a: 1, b: 0, c: 0, d: 1, x: 0, y: 0 });

/** `inner` first, then `outer`. The result may be either of them. */
export function multiply(outer: Matrix, inner: Matrix, into: Matrix): Matrix {
  // Reading into locals first is what lets `into` be one of the inputs; outer.x and outer.y are
  // each read in the very statement that replaces them.
  const { a, b, c, d } = outer;
  const { a: p, b: q, c: r, d: s, x, y } = inner;
  into.x = a * x + c * y + outer.x;
  into.y = b * x + d * y + outer.y;
  into.a = a * p + c * q;
  into.b = b * p + d * q;
  into.c = a * r + c * s;
  into.d = b * r + d * s;
  return into;
}

export function invert({ a, b, c, d, x, y }: Matrix): Matrix {
  const size = a * d - b * c;
  return {
    a: d / size,
    b: -b / size,
    c: -c / size,
    d: a / size,
    x: (c * y - d * x) / size,
    y: (b * x - a * y) / size,
  };
}
