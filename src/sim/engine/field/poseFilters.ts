/** Steadies the weapon on the screen, and tells a camera that shakes from one that turns. */
import type { WeaponPose } from '#/sim/engine/records';
import { mix, type Vec3 } from '#/sim/engine/vectors';

/** Keeps the ratio of path to net turn finite for a camera that ends where it began. */
const MIN_NET_TURN_DEG = 0.05;
const MIN_ROTATIONS = 4;

/** The short way from one angle to another, in [−180, 180). */
const turnDeg = (from: number, to: number) => ((to - from + 540) % 360) - 180;

/** A smoothing factor that converges equally fast at any frame rate. */
export function emaAlpha(dtMs: number, tauMs: number): number {
  if (!(tauMs > 0)) return 1;
  return dtMs > 0 ? 1 - Math.exp(-dtMs / tauMs) : 0;
}

export const lerpAngleDeg = (from: number, to: number, fraction: number): number => from + turnDeg(from, to) * fraction;

export function smoothPose(prev: WeaponPose | null, next: WeaponPose, alpha: number): WeaponPose {
  if (!prev || alpha >= 1) return next;
  return {
    pos: mix(prev.pos, next.pos, alpha),
    rot: [
      lerpAngleDeg(prev.rot[0], next.rot[0], alpha),
      lerpAngleDeg(prev.rot[1], next.rot[1], alpha),
      lerpAngleDeg(prev.rot[2], next.rot[2], alpha),
    ],
  };
}

/** The largest of the three turns. */
export const rotDist = (a: Vec3, b: Vec3): number =>
  Math.max(Math.abs(turnDeg(b[0], a[0])), Math.abs(turnDeg(b[1], a[1])), Math.abs(turnDeg(b[2], a[2])));

export function poseWithinBand(p: WeaponPose, q: WeaponPose, posTolM: number, rotTolDeg: number): boolean {
  for (let axis = 0; axis < 3; axis++) if (Math.abs(p.pos[axis] - q.pos[axis]) > posTolM) return false;
  return rotDist(p.rot, q.rot) <= rotTolDeg;
}

/** Shaking travels far and ends near where it began. `rotations` are oldest first. */
export function isPoseJittering(rotations: readonly Vec3[], minPathDeg: number, ratio: number): boolean {
  if (rotations.length < MIN_ROTATIONS) return false;
  let path = 0;
  for (let i = 1; i < rotations.length; i++) path += rotDist(rotations[i - 1], rotations[i]);
  const net = rotDist(rotations[0], rotations[rotations.length - 1]);
  return path >= minPathDeg && path > ratio * Math.max(net, MIN_NET_TURN_DEG);
}
