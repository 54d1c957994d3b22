/** In degrees. */
export interface LatLon {
  lat: number;
  lon: number;
}

const EARTH_DIAMETER_M = 12_742_000;
const RADIANS = Math.PI / 180;

/** The distance over a spherical earth. */
export function haversineM(a: LatLon, b: LatLon): number {
  const northward = Math.sin(((b.lat - a.lat) * RADIANS) / 2) ** 2;
  const eastward = Math.sin(((b.lon - a.lon) * RADIANS) / 2) ** 2;
  const h = northward + Math.cos(a.lat * RADIANS) * Math.cos(b.lat * RADIANS) * eastward;
  // Rounding can take opposite points a little beyond 1.
  return EARTH_DIAMETER_M * Math.asin(Math.min(1, Math.sqrt(h)));
}
