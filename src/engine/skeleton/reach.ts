/*
 * Turns one bone, or a bone and its root, so that the end of the lower one comes to a target.
 * Angles are measured in the world matrices but added to the pose, so the worlds of the turned
 * bones are out of date until they are computed from it again.
 */
import type { Matrix } from '../display/Peer.ts';
import { POSE_WIDTH, type Bone, type Reach } from './data.ts';

/**
 * Brings an angle to within half a turn either way: 340° becomes -20°, so a partial weight takes
 * the short way round.
 */
const shorter = (angle: number): number => angle - 2 * Math.PI * Math.round(angle / (2 * Math.PI));

const isMirrored = (matrix: Matrix | undefined): boolean =>
  matrix !== undefined && matrix.a * matrix.d < matrix.b * matrix.c;

/** Turns the bones in the pose; `worlds` tells where they were before. */
export function reachOut(
  { bone, root, target, length, side, weight }: Reach,
  bones: readonly Bone[],
  pose: Float64Array,
  worlds: readonly Matrix[],
): void {
  const turn = (index: number, angle: number) => {
    // Below a mirrored parent, a positive angle in the pose turns the other way in the world.
    const way = isMirrored(worlds[bones[index]!.parent]) ? -weight : weight;
    for (const part of [2, 3]) pose[index * POSE_WIDTH + part]! += shorter(angle) * way;
  };
  const [lower, goal] = [worlds[bone]!, worlds[target]!];
  const pointsTo = Math.atan2(lower.b, lower.a);
  if (root < 0) return turn(bone, Math.atan2(goal.y - lower.y, goal.x - lower.x) - pointsTo);
  const upper = worlds[root]!;
  const [x, y] = [lower.x - upper.x, lower.y - upper.y];
  const [toJoint, toEnd] = [Math.hypot(x, y), Math.hypot(lower.a, lower.b) * length];
  const toGoal = Math.hypot(goal.x - upper.x, goal.y - upper.y);
  // What is too far away is pointed at with straight bones, what is too near with folded ones.
  const cosine = (toGoal ** 2 - toJoint ** 2 - toEnd ** 2) / (2 * toJoint * toEnd || 1);
  const bend =
    Math.acos(Math.max(-1, Math.min(1, cosine))) * (isMirrored(worlds[bones[root]!.parent]) ? -side : side);
  const direction =
    Math.atan2(goal.y - upper.y, goal.x - upper.x) -
    Math.atan2(toEnd * Math.sin(bend), toJoint + toEnd * Math.cos(bend));
  const lift = direction - Math.atan2(y, x);
  turn(root, lift);
  // The root's turn already carries this bone along by `lift`, so that much is taken off.
  turn(bone, direction + bend - pointsTo - lift);
}
