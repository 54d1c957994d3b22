import { toDeg, toRad } from '#/core/math';
import type { EntryPose } from '#/sim/engine/records';
import { turnRight, type Vec3 } from '#/sim/engine/vectors';

export interface Placement {
  position: Vec3;
  rotation: Vec3;
}

/** Over or under the entry point at the AR world's height `y`, with -Z along the entry heading. */
export const alongEntry = ({ pos, yawRad }: EntryPose, y: number): Placement => ({
  position: [pos[0], y, pos[2]],
  rotation: [0, -toDeg(yawRad), 0],
});

/** The camera can't be moved, so the field moves: this puts the visitor's point of it `eyeHeight` under the origin. */
export function aroundVisitor(
  entry: EntryPose,
  { ox, oz }: { ox: number; oz: number },
  turnedRightDeg: number,
  eyeHeight: number,
): Placement {
  const heading = entry.yawRad - toRad(turnedRightDeg);
  return { position: turnRight([-ox, -eyeHeight, -oz], heading), rotation: [0, -toDeg(heading), 0] };
}
