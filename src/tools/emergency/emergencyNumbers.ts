import * as v from 'valibot';
import { log } from '#/core/diagnostics/log';
import { asJson, stored } from '#/core/stored';
import { location } from '#/platform/sensors/location';

export const SERVICE_ORDER = ['emergency', 'police', 'medical', 'fire'] as const;
export type Service = (typeof SERVICE_ORDER)[number];

export const UNIVERSAL_FALLBACK = ['112', '911'];

/** Texts, for some numbers begin with 0. The first of a list is the service's main number. */
type CountryNumbers = Partial<Record<Service, string[]>> & {
  /** When the numbers were last checked. */
  updated?: string;
};

type NumbersTable = Readonly<Record<string, CountryNumbers>>;

/**
 * A wrong number can cost a life, so a service whose number is in doubt is left out, and so is a country of which nothing
 * is certain: the general number or the universal ones stand in.
 */
export const EMERGENCY_NUMBERS: NumbersTable = {
  AD: { emergency: ['112'], police: ['110'], medical: ['116'], fire: ['118'], updated: '2026-12-26' },
  AE: { police: ['999', '112'], medical: ['998'], fire: ['997'], updated: '2026-12-26' },
  AF: { police: ['119'], medical: ['102'], updated: '2026-12-26' },
  AG: { emergency: ['911', '999'], updated: '2026-12-26' },
  AL: { emergency: ['112'], police: ['129'], medical: ['127'], fire: ['128'], updated: '2026-12-26' },
  AM: { police: ['102'], medical: ['103'], fire: ['101'], updated: '2026-12-26' },
  AO: { police: ['113'], medical: ['112'], fire: ['115'], updated: '2026-12-26' },
  AR: { emergency: ['911'], police: ['101'], medical: ['107'], fire: ['100'], updated: '2026-12-26' },
  AT: { emergency: ['112'], police: ['133'], medical: ['144'], fire: ['122'], updated: '2012-04-03' },
  AU: { emergency: ['000', '112'], police: ['000'], medical: ['000'], fire: ['000'], updated: '2012-04-03' },
  AW: { emergency: ['911'], updated: '2026-12-26' },
  AZ: { emergency: ['112'], police: ['102'], medical: ['103'], fire: ['101'], updated: '2026-12-26' },
  BA: { police: ['122'], medical: ['124'], fire: ['123'], updated: '2026-12-26' },
  BB: { police: ['211'], medical: ['511'], fire: ['311'], updated: '2026-12-26' },
  BE: { emergency: ['112'], police: ['101'], updated: '2026-12-26' },
  BF: { police: ['17'], fire: ['18'], updated: '2026-12-26' },
  BG: { emergency: ['112'], updated: '2026-12-26' },
  BH: { emergency: ['999'], updated: '2026-12-26' },
  BI: { emergency: ['112'], police: ['117'], updated: '2026-12-26' },
  BJ: { police: ['117'], medical: ['112'], fire: ['118'], updated: '2026-12-26' },
  BO: { police: ['110'], medical: ['118'], fire: ['119'], updated: '2026-12-26' },
  BR: { police: ['190'], medical: ['192'], fire: ['193'], updated: '2026-12-26' },
  BS: { emergency: ['911', '919'], updated: '2026-12-26' },
  BT: { police: ['113'], medical: ['112'], fire: ['110'], updated: '2026-12-26' },
  BW: { police: ['999'], medical: ['997'], fire: ['998'], updated: '2026-12-26' },
  BY: { police: ['102'], medical: ['103'], fire: ['101', '112'], updated: '2026-12-26' },
  BZ: { emergency: ['911'], updated: '2026-12-26' },
  CA: { emergency: ['911'], updated: '2026-12-26' },
  CF: { police: ['117'], medical: ['1220'], fire: ['118'], updated: '2026-12-26' },
  CG: { police: ['117'], fire: ['118'], updated: '2026-12-26' },
  CH: { emergency: ['112'], police: ['117'], medical: ['144'], fire: ['118'], updated: '2026-12-26' },
  CI: { police: ['111', '170'], medical: ['185'], fire: ['180'], updated: '2026-12-26' },
  CL: { police: ['133'], medical: ['131'], fire: ['132'], updated: '2026-12-26' },
  CM: { police: ['117'], updated: '2026-12-26' },
  CN: { police: ['110'], medical: ['120'], fire: ['119'], updated: '2026-12-26' },
  CO: { emergency: ['123', '112'], fire: ['119'], updated: '2026-12-26' },
  CR: { emergency: ['911', '112'], updated: '2026-12-26' },
  CU: { police: ['106'], medical: ['104'], fire: ['105'], updated: '2026-12-26' },
  CV: { police: ['132'], medical: ['130'], fire: ['131'], updated: '2026-12-26' },
  CY: { emergency: ['112', '199'], updated: '2026-12-26' },
  CZ: { emergency: ['112'], police: ['158'], medical: ['155'], fire: ['150'], updated: '2026-12-26' },
  DE: { emergency: ['112'], police: ['110'], updated: '2026-12-26' },
  DJ: { police: ['999'], fire: ['18'], updated: '2024-07-16' },
  DK: { emergency: ['112'], updated: '2026-12-26' },
  DM: { emergency: ['999', '911'], updated: '2026-12-26' },
  DO: { emergency: ['911'], updated: '2026-12-26' },
  DZ: { police: ['17', '1548'], medical: ['14'], fire: ['14'], updated: '2026-12-26' },
  EC: { emergency: ['911'], updated: '2026-12-26' },
  EE: { emergency: ['112'], updated: '2026-12-26' },
  EG: { police: ['122'], medical: ['123'], fire: ['180'], updated: '2026-12-26' },
  ER: { police: ['113'], medical: ['114'], fire: ['116'], updated: '2026-12-26' },
  ES: { emergency: ['112'], police: ['091'], medical: ['061'], updated: '2013-06-20' },
  ET: { police: ['991', '911'], medical: ['907'], fire: ['939'], updated: '2026-12-26' },
  FI: { emergency: ['112'], updated: '2026-12-26' },
  FJ: { emergency: ['911'], police: ['917'], fire: ['910'], updated: '2026-12-26' },
  FM: { emergency: ['911'], updated: '2026-12-26' },
  FR: { emergency: ['112'], police: ['17'], medical: ['15'], fire: ['18'], updated: '2026-12-26' },
  GB: { police: ['999', '112'], medical: ['999', '112'], fire: ['999', '112'], updated: '2012-04-03' },
  GD: { emergency: ['911'], updated: '2026-12-26' },
  GE: { emergency: ['112'], updated: '2026-12-26' },
  GH: { emergency: ['112'], police: ['191'], medical: ['193'], fire: ['192'], updated: '2026-12-26' },
  GM: { police: ['117'], medical: ['116'], fire: ['118'], updated: '2026-12-26' },
  GR: { emergency: ['112'], police: ['100'], medical: ['166'], fire: ['199'], updated: '2026-12-26' },
  GT: { police: ['110'], medical: ['122', '123'], fire: ['122', '123'], updated: '2026-12-26' },
  GW: { police: ['117'], fire: ['118'], updated: '2026-12-26' },
  GY: { police: ['911'], medical: ['913'], fire: ['912'], updated: '2026-12-26' },
  HN: { emergency: ['911'], updated: '2026-12-26' },
  HR: { emergency: ['112'], police: ['192'], medical: ['194'], fire: ['193'], updated: '2026-12-26' },
  HT: { police: ['114'], medical: ['118'], updated: '2026-12-26' },
  HU: { emergency: ['112'], police: ['107'], medical: ['104'], fire: ['105'], updated: '2026-12-26' },
  IE: { emergency: ['112', '999'], updated: '2026-12-26' },
  IL: { police: ['100'], medical: ['101'], fire: ['102'], updated: '2026-12-26' },
  IN: { emergency: ['112'], police: ['100'], medical: ['108', '102'], fire: ['101'], updated: '2026-12-26' },
  IQ: { police: ['104'], medical: ['122'], fire: ['115'], updated: '2026-12-26' },
  IR: { police: ['110'], medical: ['115'], fire: ['125'], updated: '2026-12-26' },
  IS: { emergency: ['112'], updated: '2026-12-26' },
  IT: { emergency: ['112'], police: ['113'], medical: ['118'], fire: ['115'], updated: '2026-12-26' },
  JM: { police: ['119'], medical: ['110'], fire: ['110'], updated: '2026-12-26' },
  JO: { emergency: ['911'], updated: '2026-12-26' },
  JP: { police: ['110'], medical: ['119'], fire: ['119'], updated: '2026-12-26' },
  KE: { emergency: ['112', '911', '999'], updated: '2023-12-08' },
  KG: { police: ['102'], medical: ['103'], fire: ['101'], updated: '2026-12-26' },
  KH: { police: ['117'], medical: ['119'], fire: ['118'], updated: '2026-12-26' },
  KI: { police: ['192'], medical: ['194'], fire: ['193'], updated: '2026-12-26' },
  KM: {
    emergency: ['111', '112', '113'],
    police: ['117', '118', '7744019'],
    medical: ['115', '1717', '7717012'],
    updated: '2024-02-21',
  },
  KN: { emergency: ['911'], updated: '2026-12-26' },
  KR: { police: ['112'], medical: ['119'], fire: ['119'], updated: '2026-12-26' },
  KZ: { emergency: ['112'], police: ['102'], medical: ['103'], fire: ['101'], updated: '2026-12-26' },
  LB: { police: ['112'], medical: ['140'], fire: ['175'], updated: '2026-12-26' },
  LC: { emergency: ['911', '999'], updated: '2026-12-26' },
  LI: { emergency: ['112'], police: ['117'], medical: ['144'], fire: ['118'], updated: '2026-12-26' },
  LK: { police: ['119', '118'], medical: ['1990', '110'], fire: ['110'], updated: '2026-12-26' },
  LR: { emergency: ['911'], updated: '2026-12-26' },
  LT: {
    emergency: ['112'],
    police: ['112', '02', '102'],
    medical: ['112', '03', '103'],
    fire: ['112', '01', '101'],
    updated: '2012-04-03',
  },
  LU: { emergency: ['112'], police: ['113'], updated: '2026-12-26' },
  LV: { emergency: ['112'], police: ['110'], medical: ['113'], updated: '2026-12-26' },
  MA: { police: ['19', '177'], medical: ['15'], fire: ['15'], updated: '2026-12-26' },
  MC: { emergency: ['112'], police: ['17'], medical: ['15'], fire: ['18'], updated: '2026-12-26' },
  MD: { emergency: ['112'], updated: '2026-12-26' },
  ME: { emergency: ['112'], police: ['122'], medical: ['124'], fire: ['123'], updated: '2026-12-26' },
  MG: { police: ['117'], fire: ['118'], updated: '2026-12-26' },
  MK: { emergency: ['112'], police: ['192'], medical: ['194'], fire: ['193'], updated: '2026-12-26' },
  ML: { police: ['17'], medical: ['15'], fire: ['18'], updated: '2026-12-26' },
  MN: { police: ['102'], medical: ['103'], fire: ['101'], updated: '2026-12-26' },
  MT: { emergency: ['112'], updated: '2026-12-26' },
  MU: { police: ['999'], medical: ['114'], fire: ['115'], updated: '2026-12-26' },
  MV: { police: ['119'], medical: ['102'], fire: ['118'], updated: '2026-12-26' },
  MW: { police: ['997'], medical: ['998'], fire: ['999'], updated: '2026-12-26' },
  MY: { emergency: ['999', '112'], updated: '2026-12-26' },
  MZ: { police: ['119'], medical: ['117'], fire: ['198'], updated: '2026-12-26' },
  NA: { police: ['10111'], updated: '2026-12-26' },
  NE: { police: ['17'], medical: ['15'], fire: ['18'], updated: '2026-12-26' },
  NG: { emergency: ['112'], updated: '2026-12-26' },
  NI: { police: ['118'], medical: ['128'], fire: ['115'], updated: '2026-12-26' },
  NL: { emergency: ['112'], updated: '2026-12-26' },
  NO: { police: ['112'], medical: ['113'], fire: ['110'], updated: '2026-12-26' },
  NP: { police: ['100'], medical: ['102'], fire: ['101'], updated: '2026-12-26' },
  NR: { police: ['110'], medical: ['111'], fire: ['112'], updated: '2026-12-26' },
  NZ: { emergency: ['111'], updated: '2026-12-26' },
  OM: { emergency: ['9999'], updated: '2026-12-26' },
  PA: { emergency: ['911'], police: ['104'], fire: ['103'], updated: '2026-12-26' },
  PE: { police: ['105'], medical: ['106', '117'], fire: ['116'], updated: '2026-12-26' },
  PG: { police: ['112', '000'], medical: ['111'], fire: ['110'], updated: '2026-12-26' },
  PK: { police: ['15'], medical: ['1122', '115'], fire: ['16', '1122'], updated: '2026-12-26' },
  PL: { emergency: ['112'], police: ['997'], medical: ['999'], fire: ['998'], updated: '2026-12-26' },
  PT: { emergency: ['112'], updated: '2026-12-26' },
  QA: { emergency: ['999'], updated: '2026-12-26' },
  RO: { emergency: ['112'], updated: '2026-12-26' },
  RS: { police: ['192'], medical: ['194'], fire: ['193'], updated: '2026-12-26' },
  RU: { emergency: ['112'], police: ['102'], medical: ['103'], fire: ['101'] },
  RW: { emergency: ['112'], medical: ['912'], fire: ['111'], updated: '2026-12-26' },
  SA: { police: ['999'], medical: ['997'], fire: ['998'], updated: '2026-12-26' },
  SB: { emergency: ['999'], updated: '2026-12-26' },
  SC: { emergency: ['999'], updated: '2026-12-26' },
  SD: { police: ['999'], updated: '2026-12-26' },
  SE: { emergency: ['112'], updated: '2026-12-26' },
  SG: { police: ['999'], medical: ['995'], fire: ['995'], updated: '2026-12-26' },
  SI: { emergency: ['112'], police: ['113'], updated: '2026-12-26' },
  SK: { emergency: ['112'], police: ['158'], medical: ['155'], fire: ['150'], updated: '2026-12-26' },
  SM: { police: ['113'], medical: ['118'], fire: ['115'], updated: '2026-12-26' },
  SN: { police: ['17'], medical: ['1515'], fire: ['18'], updated: '2026-12-26' },
  SO: { police: ['888'], medical: ['999'], fire: ['555'], updated: '2026-12-26' },
  SR: { emergency: ['115'], updated: '2026-12-26' },
  ST: { emergency: ['112'], updated: '2026-12-26' },
  SV: { emergency: ['911'], medical: ['132'], fire: ['913'], updated: '2026-12-26' },
  SY: { police: ['112'], medical: ['110'], fire: ['113'], updated: '2026-12-26' },
  SZ: { police: ['999'], medical: ['977'], fire: ['933'], updated: '2026-12-26' },
  TD: { police: ['17'], fire: ['18'], updated: '2026-12-26' },
  TG: { police: ['117'], fire: ['118'], updated: '2026-12-26' },
  TH: { police: ['191'], medical: ['1669'], fire: ['199'], updated: '2026-12-26' },
  TN: { police: ['197'], medical: ['190'], fire: ['198'], updated: '2026-12-26' },
  TO: { emergency: ['911'], police: ['922'], medical: ['933'], fire: ['999'], updated: '2026-12-26' },
  TR: { emergency: ['112'], updated: '2026-12-26' },
  TT: { police: ['999'], medical: ['811'], fire: ['990'], updated: '2026-12-26' },
  TZ: { emergency: ['112'], updated: '2026-12-26' },
  UA: { emergency: ['112'], police: ['102'], medical: ['103'], fire: ['101'], updated: '2026-12-26' },
  UG: { emergency: ['999', '112'], updated: '2026-12-26' },
  US: { police: ['911'], medical: ['911'], fire: ['911'], updated: '2012-04-03' },
  UY: { emergency: ['911'], medical: ['105'], fire: ['104'], updated: '2026-12-26' },
  VA: { emergency: ['112'], police: ['113'], medical: ['118'], fire: ['115'], updated: '2026-12-26' },
  VC: { emergency: ['911', '999'], updated: '2026-12-26' },
  VE: { emergency: ['911', '171'], updated: '2026-12-26' },
  VU: { emergency: ['112'], updated: '2026-12-26' },
  WS: { emergency: ['911'], police: ['995'], medical: ['996'], fire: ['994'], updated: '2026-12-26' },
  XK: { emergency: ['112'], police: ['192'], medical: ['194'], fire: ['193'], updated: '2026-12-26' },
  ZA: { emergency: ['112'], police: ['10111'], medical: ['10177'], fire: ['10177'], updated: '2026-12-26' },
  ZM: {
    emergency: ['112', '911'],
    police: ['991'],
    medical: ['902', '905', '990'],
    fire: ['993'],
    updated: '2023-09-28',
  },
  ZW: { emergency: ['112', '911'], updated: '2023-09-27' },
};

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
  if (rows.length > 0) return { code, rows, fallback: false };
  return { code, rows: [{ service: 'emergency', numbers: UNIVERSAL_FALLBACK }], fallback: true };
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
}

const FixSchema: v.GenericSchema<unknown, EmergencyFix> = v.object({
  code: v.fallback(v.nullable(v.string()), null),
  lat: v.number(),
  lon: v.number(),
  at: v.number(),
});

const lastFix = stored('halvorex.emergency.fix', asJson(FixSchema, null));
const LAST_KNOWN_MAX_AGE_MS = 24 * 3600 * 1000;

/** The position of an earlier visit, however old. */
export const cachedFix = lastFix.read;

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

    const { latitude: lat, longitude: lon, at } = position;
    const fix: EmergencyFix = { code: cached?.code ?? null, lat, lon, at };
    onPosition?.({ ...fix });
    try {
      fix.code = (await location.countryOf(position))?.toUpperCase() ?? null;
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
