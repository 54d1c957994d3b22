/** In degrees. */
export interface LatLon {
  lat: number;
  lon: number;
}

const EARTH_DIAMETER_M = 12_742_000;
export const RADIANS = Math.PI / 180;
/** Along a meridian. */
export const METRES_PER_DEGREE = (EARTH_DIAMETER_M / 2) * RADIANS;

/** The distance over a spherical earth. */
export function haversineM(a: LatLon, b: LatLon): number {
  const northward = Math.sin(((b.lat - a.lat) * RADIANS) / 2) ** 2;
  const eastward = Math.sin(((b.lon - a.lon) * RADIANS) / 2) ** 2;
  const h = northward + Math.cos(a.lat * RADIANS) * Math.cos(b.lat * RADIANS) * eastward;
  // Rounding can take opposite points a little beyond 1.
  return EARTH_DIAMETER_M * Math.asin(Math.min(1, Math.sqrt(h)));
}

/** The direction in which the shortest way sets out: degrees clockwise from north, below 360. */
export function bearingDeg(from: LatLon, to: LatLon): number {
  const [fromLat, toLat, apart] = [from.lat * RADIANS, to.lat * RADIANS, (to.lon - from.lon) * RADIANS];
  const y = Math.sin(apart) * Math.cos(toLat);
  const x = Math.cos(fromLat) * Math.sin(toLat) - Math.sin(fromLat) * Math.cos(toLat) * Math.cos(apart);
  return (Math.atan2(y, x) / RADIANS + 360) % 360;
}

/** That share of the way from one place to another nearby. */
export const between = (from: LatLon, to: LatLon, share: number): LatLon => ({
  lat: from.lat + (to.lat - from.lat) * share,
  lon: from.lon + (to.lon - from.lon) * share,
});
