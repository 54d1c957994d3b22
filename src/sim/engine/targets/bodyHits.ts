/** Where a path enters a figure that is made of volumes. */
import type { HitResult, SimTarget, TargetSnap } from '#/sim/engine/records';
import { mix, type Vec3 } from '#/sim/engine/vectors';
import type { HitVolume } from './kinds';

export const volumeCentre = ({ lateral, base, dist }: TargetSnap, { cx, cy, cz }: HitVolume): Vec3 => [
  lateral + cx,
  base + cy,
  cz - dist,
];

/** How far along a segment it enters an ellipsoid: 0 when it starts inside, null when it stays outside. */
function ellipsoidEntry(from: Vec3, to: Vec3, centre: Vec3, rx: number, ry: number, rz: number): number | null {
  // Measured in radii, the ellipsoid is the unit sphere.
  const ox = (from[0] - centre[0]) / rx;
  const oy = (from[1] - centre[1]) / ry;
  const oz = (from[2] - centre[2]) / rz;
  const vx = (to[0] - from[0]) / rx;
  const vy = (to[1] - from[1]) / ry;
  const vz = (to[2] - from[2]) / rz;
  const a = vx * vx + vy * vy + vz * vz;
  const b = 2 * (ox * vx + oy * vy + oz * vz);
  const outside = ox * ox + oy * oy + oz * oz - 1;
  if (outside <= 0) return 0;

  const discriminant = b * b - 4 * a * outside;
  if (a <= 1e-9 || discriminant < 0) return null;
  const entry = (-b - Math.sqrt(discriminant)) / (2 * a);
  return entry >= 0 && entry <= 1 ? entry : null;
}

/** An upright cylinder without ends is an ellipsoid of endless height. */
const cylEntry = (from: Vec3, to: Vec3, centre: Vec3, rx: number, rz: number) =>
  ellipsoidEntry(from, to, centre, rx, Infinity, rz);

function entryPoint(pts: readonly Vec3[], segments: readonly number[], centre: Vec3, volume: HitVolume): Vec3 | null {
  for (const end of segments) {
    const from = pts[end - 1];
    const to = pts[end];
    const fraction =
      volume.shape === 'cylinder'
        ? cylEntry(from, to, centre, volume.rx, volume.rz)
        : ellipsoidEntry(from, to, centre, volume.rx, volume.ry, volume.rz);
    if (fraction === null) continue;
    const point = mix(from, to, fraction);
    if (volume.shape === 'sphere' || Math.abs(point[1] - centre[1]) <= volume.hy) return point;
  }
  return null;
}

/** The ends of those segments that come within `depth` of a plane: one or two of some hundred. */
function segmentsNear(pts: readonly Vec3[], dist: number, depth: number): number[] {
  const front = depth - dist;
  const back = -depth - dist;
  const ends: number[] = [];
  for (let i = 1; i < pts.length; i++) {
    const from = pts[i - 1][2];
    const to = pts[i][2];
    if ((from <= front || to <= front) && (from >= back || to >= back)) ends.push(i);
  }
  return ends;
}

/** Where volumes overlap, the one that is entered nearest to the shooter counts. */
export function hitVolumes(pts: readonly Vec3[], target: SimTarget, volumes: readonly HitVolume[]): HitResult | null {
  const { id: targetId, kind, dist, lateral, base } = target;
  const depth = Math.max(...volumes.map(({ cz, rz }) => Math.abs(cz) + rz));
  const segments = segmentsNear(pts, dist, depth);

  let nearest: Vec3 | null = null;
  let zoneId = '';
  for (const volume of volumes) {
    const point = entryPoint(pts, segments, volumeCentre(target, volume), volume);
    if (!point || (nearest && point[2] <= nearest[2])) continue;
    nearest = point;
    zoneId = volume.id;
  }
  if (!nearest) return null;
  const [x, y, z] = nearest;
  return { targetId, kind, zoneId, scores: true, u: x - lateral, w: y - base, dist, d: z + dist };
}
