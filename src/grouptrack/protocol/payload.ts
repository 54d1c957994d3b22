import * as v from 'valibot';
import { parseJson } from '#/core/json';
import { within } from '#/core/schema';
import type { Position } from '#/platform/sensors/contract';

/** A position as it travels between phones. */
export interface LocationPayload {
  lat: number;
  lon: number;
  /** Metres. */
  acc?: number;
  /** Degrees clockwise from north. */
  hdg?: number;
  /** Metres a second. */
  spd?: number;
  alt?: number;
  /** When the fix was taken, in epoch seconds; 0 when a peer did not say. */
  t: number;
}

const unlessNegative = (value?: number | null) => (typeof value === 'number' && value >= 0 ? value : undefined);

export function coordsToLocationPayload(coords: Omit<Position, 'at'>, timestampMs: number): LocationPayload {
  return {
    lat: coords.latitude,
    lon: coords.longitude,
    acc: coords.accuracy ?? undefined,
    hdg: unlessNegative(coords.heading),
    spd: unlessNegative(coords.speed),
    alt: coords.altitude ?? undefined,
    t: Math.floor(timestampMs / 1000),
  };
}

const finite = v.pipe(v.number(), v.finite());
const ifFinite = v.fallback(v.optional(finite), undefined);

const payloadSchema = v.object({
  lat: within(90),
  lon: within(180),
  acc: ifFinite,
  hdg: ifFinite,
  spd: ifFinite,
  alt: ifFinite,
  t: v.fallback(finite, 0),
});

export function parsePayload(content: string): LocationPayload | null {
  const result = v.safeParse(payloadSchema, parseJson(content));
  return result.success ? result.output : null;
}
