/** Reading and cutting a flight's path. */
import type { ShotPath } from '#/sim/engine/records';
import { mix, type Vec3 } from '#/sim/engine/vectors';

/** How far from one point to the next a plane lies, given their signed distances from it. */
export const crossFraction = (a: number, b: number): number => (a === b ? 0 : a / (a - b));

/** A segment that lies in the plane does not cross it. */
export const crosses = (a: number, b: number): boolean => a * b <= 0 && (a !== 0 || b !== 0);

export interface Crossing {
  /** The point that ends the crossing segment. */
  index: number;
  fraction: number;
  point: Vec3;
}

export function crossingAt(pts: readonly Vec3[], index: number, before: number, after: number): Crossing {
  const fraction = crossFraction(before, after);
  return { index, fraction, point: mix(pts[index - 1], pts[index], fraction) };
}

/** Where a path first passes through the plane `dist` metres downrange. */
export function firstCrossing(pts: readonly Vec3[], dist: number): Crossing | null {
  if (pts.length < 2) return null;
  let before = pts[0][2] + dist;
  for (let i = 1; i < pts.length; i++) {
    const after = pts[i][2] + dist;
    // The product alone turns nearly every segment away, and saves a call for each.
    if (before * after <= 0 && crosses(before, after)) return crossingAt(pts, i, before, after);
    before = after;
  }
  return null;
}

/** Before the path begins and after it ends, its end points hold. */
export function pointAtTime({ pts, times }: ShotPath, t: number): Vec3 {
  if (t <= times[0]) return pts[0];
  for (let i = 1; i < times.length; i++) {
    if (times[i] >= t) return mix(pts[i - 1], pts[i], crossFraction(times[i - 1] - t, times[i] - t));
  }
  return pts[pts.length - 1];
}

export const flightTime = ({ times }: ShotPath): number => times[times.length - 1];

/** The path up to where the BB is at time `t`. */
export function clipPathAtTime(path: ShotPath, t: number): ShotPath {
  if (path.pts.length < 2 || !(t < flightTime(path))) return path;
  const kept = path.times.findIndex((time) => time >= t);
  return { pts: [...path.pts.slice(0, kept), pointAtTime(path, t)], times: [...path.times.slice(0, kept), t] };
}

/** The points up to the plane `dist` metres downrange; none for a path that starts beyond it. */
export function clipTrajAtDist(pts: readonly Vec3[], dist: number): Vec3[] {
  const beyond = pts.findIndex((point) => point[2] <= -dist);
  if (beyond < 0) return [...pts];
  if (beyond === 0) return [];
  const [x, y] = crossingAt(pts, beyond, pts[beyond - 1][2] + dist, pts[beyond][2] + dist).point;
  return [...pts.slice(0, beyond), [x, y, -dist]];
}
