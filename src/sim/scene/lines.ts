/*
 * Computes the points of the lines drawn in the field: the preview of a shot, the logged shots and
 * the walking grid. Each result is a list of polylines, and nothing here keeps state. Height is y,
 * and distance down range runs along negative z, so a distance of 10 lies at z = -10.
 */
import type { ShotRecord } from '#/sim/engine/records';
import { shotLocalPts } from '#/sim/engine/shot/flight';
import { clipTrajAtDist } from '#/sim/engine/shot/paths';
import { FIELD_D, FIELD_W, WALK_BACK, WALK_GRID_STEP } from '#/sim/engine/tuning';
import { len, sub, type Vec3 } from '#/sim/engine/vectors';

/** For one draw. */
export type Lines = Vec3[][];

const RING_SIDES = 24;

/**
 * The centre's own height is ignored in favour of `y`. The first corner comes again as the last,
 * 25 points for 24 sides, which closes the line.
 */
function ring([x, , z]: Vec3, y: number, radius: number): Vec3[] {
  return Array.from({ length: RING_SIDES + 1 }, (_, corner) => {
    const angle = (corner * 2 * Math.PI) / RING_SIDES;
    return [x + radius * Math.cos(angle), y, z + radius * Math.sin(angle)];
  });
}

const PREVIEW_POINTS = 40;
/** Nearer than this the arc would fill the screen. */
const MUZZLE_GAP_M = 1.3;
/**
 * Counted on the thinned path: 41 points give 7 drop lines, at indices 0, 6 and so on to 36.
 */
const DROP_LINE_EVERY = 6;

/**
 * Keeps 40 evenly spread points and adds the last one, so that the arc still ends where the shot
 * lands. Of 100 points it takes 0, 2, 5, 7 and so on to 97, then 99.
 */
function thinned(points: Vec3[]): Vec3[] {
  if (points.length <= PREVIEW_POINTS) return points;
  const indices = Array.from({ length: PREVIEW_POINTS }, (_, i) => Math.floor((i * points.length) / PREVIEW_POINTS));
  return [...indices, points.length - 1].map((index) => points[index] as Vec3);
}

const grounded = ([x, , z]: Vec3): Vec3 => [x, 0, z];

/**
 * Null for a path of fewer than two points. A path that barely leaves the muzzle gap keeps all its
 * points, since fewer than two would make no line. The landing ring grows with horizontal
 * distance: at 50 m its radius is 0.5 + 0.6 = 1.1 m.
 */
export function previewLines(path: Vec3[]): Record<'arc' | 'shadow' | 'drops' | 'landing', Lines> | null {
  const points = thinned(path);
  const last = points.at(-1);
  if (!last || points.length < 2) return null;
  const beyondMuzzle = points.filter((point) => len(sub(point, path[0])) > MUZZLE_GAP_M);
  return {
    arc: [beyondMuzzle.length < 2 ? points : beyondMuzzle],
    shadow: [points.map(grounded)],
    drops: points.filter((_, index) => index % DROP_LINE_EVERY === 0).map((point) => [point, grounded(point)]),
    landing: [ring(last, 0.02, 0.5 + 0.012 * Math.hypot(last[0], last[2]))],
  };
}

/** A logged shot, flown again. It ends at the target or the wall that it struck, or in a ring where it fell. */
export function shotLines(shot: ShotRecord): { arc: Lines; ricochet: Lines | null; miss: Lines | null } {
  const path = shotLocalPts(shot, shot.origin);
  const bounce = shot.ricochet?.[0];
  // The hit's distance goes before the bounce's. The bounce point has its distance as negative z,
  // so z = -12 becomes 12; undefined means that nothing was struck.
  const struckAt = shot.hit?.dist ?? (bounce && -bounce[2]);
  const arc = struckAt === undefined ? path : clipTrajAtDist(path, struckAt);
  const end = arc.at(-1);
  return {
    arc: [arc],
    ricochet: shot.ricochet && shot.ricochet.length >= 2 ? [shot.ricochet] : null,
    miss: struckAt === undefined && end ? [ring(end, 0.03, 0.35)] : null,
  };
}

export const WALK_HALF_W = FIELD_W / 2;
export const WALK_FAR = FIELD_D + 15;
const GRID_Y = 0.02;

/**
 * Never steps past `to`, so the far edge gets a line just when the span is a whole number of
 * steps: 0 to 10 in steps of 4 gives 0, 4 and 8.
 */
const gridSteps = (from: number, to: number) =>
  Array.from({ length: Math.floor((to - from) / WALK_GRID_STEP) + 1 }, (_, step) => from + step * WALK_GRID_STEP);

export const WALK_GRID: Lines = [
  ...gridSteps(-WALK_BACK, WALK_FAR).map((dist): Vec3[] => [
    [-WALK_HALF_W, GRID_Y, -dist],
    [WALK_HALF_W, GRID_Y, -dist],
  ]),
  ...gridSteps(-WALK_HALF_W, WALK_HALF_W).map((x): Vec3[] => [
    [x, GRID_Y, WALK_BACK],
    [x, GRID_Y, -WALK_FAR],
  ]),
];
