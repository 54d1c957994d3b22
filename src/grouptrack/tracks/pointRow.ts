/*
 * Maps a row of the track table back to the TrackPoint that was stored.
 */
import type { TrackPoint } from './operators';

/**
 * The insert in the track store binds its values in this order.
 */
export const COLUMNS = 'pubkey, alias, is_self, lat, lon, acc, hdg, spd, alt, t';

export interface PointRow extends Record<'acc' | 'hdg' | 'spd' | 'alt', number | null> {
  pubkey: string;
  alias: string | null;
  is_self: number;
  lat: number;
  lon: number;
  t: number;
}

export function pointOf({ pubkey, alias, is_self, lat, lon, acc, hdg, spd, alt, t }: PointRow): TrackPoint {
  const point: TrackPoint = { pubkey, alias: alias ?? '', isSelf: is_self === 1, lat, lon, t };
  // A NULL leaves the key out instead of setting it to undefined, as toStrictEqual tells the two
  // apart.
  if (acc !== null) point.acc = acc;
  if (hdg !== null) point.hdg = hdg;
  if (spd !== null) point.spd = spd;
  if (alt !== null) point.alt = alt;
  return point;
}
