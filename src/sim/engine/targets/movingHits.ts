/*
 * Tests one shot against targets that may be moving and returns the nearest hit. Still targets go
 * straight to the ordinary test, and bodies go there too, placed where they are at the moment of
 * the shot. For a flat target the crossing with its plane is found first, then the flight time to
 * it, and only then the target's place at that time.
 */
import { lerp } from '#/core/math';
import type { HitResult, ShotPath, SimTarget, TargetSnap } from '#/sim/engine/records';
import { type Crossing, crosses, crossingAt, firstCrossing } from '#/sim/engine/shot/paths';
import type { Vec3 } from '#/sim/engine/vectors';
import { hitInPlane, hitStillTarget, nearestHit } from './hitTests';
import { TARGET_SPECS } from './kinds';
import { DEFAULT_MOTION_LIMITS, isMoving, targetAt } from './motion';

/** Where a target is so many seconds after the shot. */
type PlaceAfter = (tof: number) => TargetSnap;

/**
 * These steps leave `dist` alone, so the plane can be crossed at the target's own distance. A step
 * that changes the distance must not be listed here.
 */
const STEPS_WITHIN_PLANE = ['static', 'swayX', 'bobY', 'slideX'];

/** Where the BB catches up with a plane that comes or goes. */
function crossingOfMovingPlane({ pts, times }: ShotPath, placeAfter: PlaceAfter): Crossing | null {
  // The gap still to close: z falls below zero downrange, so z plus the distance shrinks to
  // nothing as the BB arrives. The first point only sets the gap, since a crossing needs two.
  let before = 0;
  for (let i = 0; i < pts.length; i++) {
    const after = pts[i][2] + placeAfter(times[i]).dist;
    if (i > 0 && crosses(before, after)) return crossingAt(pts, i, before, after);
    before = after;
  }
  return null;
}

function hitMovingFlat(path: ShotPath, target: SimTarget, placeAfter: PlaceAfter): HitResult | null {
  const keepsItsPlane = target.motion?.every((step) => STEPS_WITHIN_PLANE.includes(step.kind));
  const crossing = keepsItsPlane ? firstCrossing(path.pts, target.dist) : crossingOfMovingPlane(path, placeAfter);
  if (!crossing) return null;

  // The crossing's index names the later point of its segment, so the time is interpolated from
  // the point before it.
  const tof = lerp(path.times[crossing.index - 1], path.times[crossing.index], crossing.fraction);
  const place = placeAfter(tof);
  const hit = hitInPlane(crossing.point, { ...target, ...place });
  // `pos` is the target's own place at the impact, not the point that was struck.
  return hit && { ...hit, tof, pos: [place.lateral, place.base, -place.dist] };
}

/** A plate or balloon is hit where it is when the BB arrives, a body where it stands at the shot. */
export function testShotHitMoving(
  pts: Vec3[],
  times: number[],
  targets: readonly SimTarget[],
  nowS: number,
  limits = DEFAULT_MOTION_LIMITS,
): HitResult | null {
  const hitOn = (target: SimTarget) => {
    const { motion, phase = 0, t0 = nowS } = target;
    if (!isMoving(motion)) return hitStillTarget(pts, target);
    const placeAfter: PlaceAfter = (tof) => targetAt(motion, target, nowS - t0 + tof, phase, limits);
    if (TARGET_SPECS[target.kind].volumes) return hitStillTarget(pts, { ...target, ...placeAfter(0) });
    return hitMovingFlat({ pts, times }, target, placeAfter);
  };
  return nearestHit(targets.map(hitOn));
}
