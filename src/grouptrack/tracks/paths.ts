import { between, type LatLon, RADIANS } from '#/core/geo';

export interface TimedPlace extends LatLon {
  t: number;
}

/** The index of the last point that is not later than `t`; 0 when all are. */
export function indexAt(points: readonly TimedPlace[], t: number): number {
  let lo = 0;
  let hi = points.length;
  while (hi - lo > 1) {
    const mid = (lo + hi) >> 1;
    if (points[mid].t <= t) lo = mid;
    else hi = mid;
  }
  return lo;
}

/** Where an operator was at an instant; null before the first point and after the last. */
export function interpAt(points: readonly TimedPlace[], t: number): LatLon | null {
  if (points.length === 0 || t < points[0].t || t > points[points.length - 1].t) return null;
  const index = indexAt(points, t);
  const from = points[index];
  const to = points[index + 1] ?? from;
  return between(from, to, to.t === from.t ? 0 : (t - from.t) / (to.t - from.t));
}

/** Of the flat projection in which paths are simplified. */
const FLAT_METRES_PER_DEGREE = 111_320;

/** The index of the point between `start` and `end` that lies farthest from their chord; -1 if none is beyond tolerance. */
function farthest(points: readonly LatLon[], start: number, end: number, toleranceM: number): number {
  const { lat, lon } = points[start];
  const north = FLAT_METRES_PER_DEGREE;
  const east = north * Math.cos(lat * RADIANS);
  const chordX = (points[end].lon - lon) * east;
  const chordY = (points[end].lat - lat) * north;
  const chordSquared = chordX * chordX + chordY * chordY;
  let found = -1;
  let mostSquared = toleranceM * toleranceM;
  for (let index = start + 1; index < end; index++) {
    const point = points[index];
    const x = (point.lon - lon) * east;
    const y = (point.lat - lat) * north;
    let along = chordSquared === 0 ? 0 : (x * chordX + y * chordY) / chordSquared;
    if (along < 0) along = 0;
    else if (along > 1) along = 1;
    const offX = x - along * chordX;
    const offY = y - along * chordY;
    const squared = offX * offX + offY * offY;
    if (squared > mostSquared) {
      mostSquared = squared;
      found = index;
    }
  }
  return found;
}

/** Douglas-Peucker: no point that is dropped lies farther than `toleranceM` from the path that remains. */
export function simplifyTrack<Point extends LatLon>(points: readonly Point[], toleranceM: number): Point[] {
  if (points.length < 3 || toleranceM <= 0) return [...points];
  const kept = [points[0]];
  const ends = [points.length - 1];
  let start = 0;
  while (ends.length > 0) {
    const end = ends[ends.length - 1];
    const corner = farthest(points, start, end, toleranceM);
    if (corner >= 0) {
      ends.push(corner);
    } else {
      kept.push(points[end]);
      ends.pop();
      start = end;
    }
  }
  return kept;
}
