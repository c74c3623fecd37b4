import type { Matrix, Net } from '../display/Peer.ts';
import { identity, invert, multiply } from './matrix.ts';

/** A net whose corners are pulled by bones. */
export interface Mesh extends Omit<Net, 'corners'> {
  name: string;
  /** Where the corners lie if nothing moves. */
  rest: readonly number[];
  pulls: readonly Pull[];
}

interface Pull {
  bone: number;
  /** From the space of the corners at rest to the bone's. */
  bind: Matrix;
  /** How much of each corner follows this bone; all shares of a corner are 1. */
  shares: number[];
}

const matrixOf = ([a, b, c, d, x, y]: number[]): Matrix => ({ a: a!, b: b!, c: c!, d: d!, x: x!, y: y! });

/** `place` is where it lies on the slot's bone; the file counts bones in its own order. */
export function readMesh(
  data: any,
  place: Matrix,
  slotBone: number,
  boneAt: (index: number) => number,
): Mesh {
  const { name, vertices: rest, uvs, triangles, weights, slotPose, bonePose = [] } = data;
  const count = rest.length / 2;
  const pulls = new Map<number, Pull>();
  if (!weights) pulls.set(0, { bone: slotBone, bind: place, shares: Array(count).fill(1) });
  for (let at = 0; at < bonePose.length; at += 7) {
    const bind = multiply(invert(matrixOf(bonePose.slice(at + 1))), matrixOf(slotPose), identity());
    pulls.set(bonePose[at], { bone: boneAt(bonePose[at]), bind, shares: Array(count).fill(0) });
  }
  for (let at = 0, corner = 0; at < weights?.length; corner++) {
    for (let bones = weights[at++]; bones > 0; bones--, at += 2)
      pulls.get(weights[at])!.shares[corner] = weights[at + 1];
  }
  return {
    name,
    uvs: Float32Array.from(uvs),
    triangles: Uint32Array.from(triangles),
    rest,
    pulls: [...pulls.values()],
  };
}

const pulled = identity();

/** Puts the corners where the bones hold them. An animation may have moved them out of their rest as well. */
export function bend(
  { rest, pulls, corners }: Mesh & Net,
  worlds: readonly Matrix[],
  moved: readonly number[] | undefined,
): void {
  corners.fill(0);
  for (const { bone, bind, shares } of pulls) {
    const { a, b, c, d, x: left, y: top } = multiply(worlds[bone]!, bind, pulled);
    for (let i = 0; i < shares.length; i++) {
      const share = shares[i]!;
      if (!share) continue;
      const x = rest[2 * i]! + (moved?.[2 * i] ?? 0);
      const y = rest[2 * i + 1]! + (moved?.[2 * i + 1] ?? 0);
      corners[2 * i]! += share * (a * x + c * y + left);
      corners[2 * i + 1]! += share * (b * x + d * y + top);
    }
  }
}
