import * as v from 'valibot';
import { log } from '#/core/diagnostics/log';
import { haversineM, type LatLon } from '#/core/geo';
import { asJson, stored } from '#/core/stored';
import { location } from '#/platform/sensors/location';
import { type NumbersTable, SERVICE_ORDER, type Service } from './numbersTable';

export const UNIVERSAL_FALLBACK = ['112', '911'];

export interface EmergencyInfo {
  code: string | null;
  rows: { service: Service; numbers: string[] }[];
  /** True when the country has no numbers of its own here. */
  fallback: boolean;
}

export function emergencyInfo(table: NumbersTable, code: string | null): EmergencyInfo {
  const entry = code && Object.hasOwn(table, code) ? table[code] : {};
  const rows = SERVICE_ORDER.flatMap((service) => {
    const numbers = entry[service];
    return numbers?.length ? [{ service, numbers }] : [];
  });
  const fallback = rows.length === 0;
  const helpsTheInjured = rows.some(({ service }) => service === 'emergency' || service === 'medical');
  if (!helpsTheInjured) rows.unshift({ service: 'emergency', numbers: UNIVERSAL_FALLBACK });
  return { code, rows, fallback };
}

const SOURCES = ['manual', 'gps', 'profile'] as const;
type Source = (typeof SOURCES)[number];

export function pickCountry(candidates: Record<Source, string | null>): { code: string | null; source: Source | null } {
  const source = SOURCES.find((name) => candidates[name]) ?? null;
  return { code: source && candidates[source], source };
}

/** Keeps only what a dialler understands. */
export const telUri = (number: string): string => `tel:${number.replace(/[^\d+*#]/g, '')}`;

const COORD_DECIMALS = 5;

export const formatDegrees = (degrees: number): string => degrees.toFixed(COORD_DECIMALS);

export const formatCoords = (lat: number, lon: number): string => `${formatDegrees(lat)}, ${formatDegrees(lon)}`;

export interface EmergencyFix {
  code: string | null;
  lat: number;
  lon: number;
  /** When the device was there, in epoch milliseconds. */
  at: number;
  /** Within so many metres. */
  accuracyM?: number;
  /** Where `code` was looked up, if not here. */
  codeFrom?: LatLon;
}

const FixSchema: v.GenericSchema<unknown, EmergencyFix> = v.object({
  code: v.fallback(v.nullable(v.string()), null),
  lat: v.number(),
  lon: v.number(),
  at: v.number(),
  accuracyM: v.optional(v.number()),
  codeFrom: v.optional(v.object({ lat: v.number(), lon: v.number() })),
});

const lastFix = stored('halvorex.emergency.fix', asJson(FixSchema, null));
const LAST_KNOWN_MAX_AGE_MS = 24 * 3600 * 1000;

// Either way round: the clock may have been set back since.
const isRecent = ({ at }: { at: number }) => Math.abs(Date.now() - at) < LAST_KNOWN_MAX_AGE_MS;

const SAME_COUNTRY_M = 20_000;

/** Measured from where the country was looked up, or it would follow the user over a border in short steps. */
function inheritedCountry(earlier: EmergencyFix | null, here: LatLon): Pick<EmergencyFix, 'code' | 'codeFrom'> {
  if (!earlier?.code) return { code: null };
  const codeFrom = earlier.codeFrom ?? { lat: earlier.lat, lon: earlier.lon };
  return haversineM(codeFrom, here) <= SAME_COUNTRY_M ? { code: earlier.code, codeFrom } : { code: null };
}

/** The position of an earlier visit, however old. After a day it no longer tells which country the user is in. */
export async function cachedFix(): Promise<EmergencyFix | null> {
  const fix = await lastFix.read();
  return fix && !isRecent(fix) ? { ...fix, code: null } : fix;
}

/**
 * The best position to be had without asking for the permission or waiting for the satellites. Finding its country takes
 * a network, so `onPosition` gets the coordinates before that.
 */
export async function resolveFix(onPosition?: (fix: EmergencyFix) => void): Promise<EmergencyFix | null> {
  const cached = await cachedFix();
  try {
    if (!(await location.hasPermission())) return cached;
    const position = await location.lastKnown();
    if (!position || Date.now() - position.at >= LAST_KNOWN_MAX_AGE_MS) return cached;

    const { latitude: lat, longitude: lon, at, accuracy } = position;
    const place = { lat, lon, at, ...(accuracy && { accuracyM: Math.round(accuracy) }) };
    let fix: EmergencyFix = { ...inheritedCountry(await lastFix.read(), place), ...place };
    onPosition?.(fix);
    try {
      fix = { code: (await location.countryOf(position))?.toUpperCase() ?? null, ...place };
    } catch (error) {
      log.warn('emergency.country.geocode', error);
    }
    await lastFix.write(fix);
    return fix;
  } catch (error) {
    log.warn('emergency.country.fix', error);
    return cached;
  }
}
