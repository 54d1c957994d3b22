/** What a path strikes among things that stand still. */
import { lerp } from '#/core/math';
import type { ApproachResult, HitResult, SimTarget, WallBox, WallHit } from '#/sim/engine/records';
import { firstCrossing } from '#/sim/engine/shot/paths';
import type { Vec3 } from '#/sim/engine/vectors';
import { hitVolumes } from './bodyHits';
import { type HitZone, type Outline, PLATE_ZONE_ID, TARGET_SPECS, type TargetSpec } from './kinds';

/**
 * The rim counts as inside. Around a centre at 0 with radii of 0.3, the point (0.2, 0.2) gives
 * 0.89 and is in, while (0.3, 0.3) gives 2 and is out.
 */
export const inZone = (u: number, w: number, { cx, cy, rx, ry }: HitZone): boolean =>
  ((u - cx) / rx) ** 2 + ((w - cy) / ry) ** 2 <= 1;

/** Inside, when an odd number of edges pass to the right of the point. */
export function inOutline(u: number, w: number, outline: Outline): boolean {
  let inside = false;
  // Starting from the last corner closes the outline, so its first point need not be repeated at
  // the end.
  let from = outline[outline.length - 1];
  for (const to of outline) {
    // Comparing both ends with the same strict sign counts a shared corner once. A level edge
    // never straddles, which keeps the division below from being by zero.
    const straddles = to[1] > w !== from[1] > w;
    if (straddles && u < lerp(to[0], from[0], (w - to[1]) / (from[1] - to[1]))) inside = !inside;
    from = to;
  }
  return inside;
}

export function resolveFlatHit(
  u: number,
  w: number,
  { outline, zones }: TargetSpec,
): Pick<HitResult, 'zoneId' | 'scores'> | null {
  // The outline is tested first, so a zone counts only where there is material. Within it the
  // first matching zone in the list wins, and the rest is plate, which does not score. Without an
  // outline, a point outside the zones is a miss.
  if (outline && !inOutline(u, w, outline)) return null;
  const zone = zones?.find((candidate) => inZone(u, w, candidate));
  if (zone) return { zoneId: zone.id, scores: true };
  return outline ? { zoneId: PLATE_ZONE_ID, scores: false } : null;
}

/** The hit, if any, of a BB that passes a flat target's plane at `point`. */
export function hitInPlane(point: Vec3, { id: targetId, kind, dist, lateral, base }: SimTarget): HitResult | null {
  // From here on positions are relative to the target: x = 3.2 on a target at lateral 3 gives u =
  // 0.2.
  const u = point[0] - lateral;
  const w = point[1] - base;
  const zone = resolveFlatHit(u, w, TARGET_SPECS[kind]);
  return zone && { targetId, kind, ...zone, u, w, dist };
}

function hitZones(pts: readonly Vec3[], target: SimTarget): HitResult | null {
  // A path that ends before the target's distance has no crossing and so no hit.
  const crossing = firstCrossing(pts, target.dist);
  return crossing && hitInPlane(crossing.point, target);
}

export function hitStillTarget(pts: readonly Vec3[], target: SimTarget): HitResult | null {
  const { volumes } = TARGET_SPECS[target.kind];
  return volumes ? hitVolumes(pts, target, volumes) : hitZones(pts, target);
}

/** Of two at the same distance, the earlier. */
export function nearestHit(hits: readonly (HitResult | null)[]): HitResult | null {
  let nearest: HitResult | null = null;
  // The strict comparison keeps the earlier of two equals, so the order of the targets matters.
  for (const hit of hits) if (hit && (!nearest || hit.dist < nearest.dist)) nearest = hit;
  return nearest;
}

export const testShotHit = (pts: readonly Vec3[], targets: readonly SimTarget[]): HitResult | null =>
  nearestHit(targets.map((target) => hitStillTarget(pts, target)));

function aimPoint({ zones, volumes }: TargetSpec): { cx: number; cy: number } {
  const parts = [...(zones ?? []), ...(volumes ?? [])];
  // Without a chest the first part listed is used, so a spec needs at least one zone or volume.
  return parts.find(({ id }) => id === 'chest') ?? parts[0];
}

export function nearestApproach(pts: readonly Vec3[], targets: readonly SimTarget[]): ApproachResult | null {
  let nearest: ApproachResult | null = null;
  for (const { id: targetId, kind, dist, lateral, base } of targets) {
    const crossing = firstCrossing(pts, dist);
    // Targets that the path never reached are left out, however well they were aimed at.
    if (!crossing) continue;
    const { cx, cy } = aimPoint(TARGET_SPECS[kind]);
    const u = crossing.point[0] - (lateral + cx);
    const w = crossing.point[1] - (base + cy);
    const miss = Math.hypot(u, w);
    if (!nearest || miss < nearest.miss) nearest = { targetId, kind, u, w, dist, miss };
  }
  return nearest;
}

/** The nearest box that stops the BB short of `maxDist`. */
export function firstWallHit(
  pts: readonly Vec3[],
  times: readonly number[],
  walls: readonly WallBox[],
  maxDist: number,
): WallHit | null {
  let nearest: WallHit | null = null;
  for (const { dist, lateral, halfW, base, height, sound } of walls) {
    // Skips boxes that cannot win before the path is searched. A box exactly at `maxDist` does not
    // count, so one level with the target leaves the hit to the target.
    if (dist >= (nearest?.dist ?? maxDist)) continue;
    const crossing = firstCrossing(pts, dist);
    if (!crossing) continue;
    const { index, fraction, point } = crossing;
    const x = point[0];
    const y = point[1];
    if (Math.abs(x - lateral) <= halfW && y >= base && y <= base + height) {
      // `times` must run parallel to `pts`: halfway between points at 0.20 s and 0.21 s, the
      // flight time is 0.205 s.
      nearest = { dist, tof: lerp(times[index - 1], times[index], fraction), pos: [x, y, -dist], sound };
    }
  }
  return nearest;
}
