import type { Units } from '#/i18n/languages';
import { fmt } from '#/i18n/numbers';
import { fpsFromMps } from './physics';

export type UnitKind = 'dist' | 'small' | 'height' | 'temp' | 'wind' | 'speed';

const M_PER_YD = 0.9144;
const CM_PER_IN = 2.54;
const M_PER_FT = 0.3048;
const MPH_PER_MPS = 2.2369363;
const KMH_PER_MPS = 3.6;

const label = (metric: string, imperial: string) => (units: Units) => (units === 'imperial' ? imperial : metric);

const unchanged = (value: number) => value;
const convert =
  (imperial: (value: number) => number, metric = unchanged) =>
  (value: number, units: Units) =>
    units === 'imperial' ? imperial(value) : metric(value);

export const U = {
  dist: label('m', 'yd'),
  small: label('cm', 'in'),
  height: label('m', 'ft'),
  temp: label('°C', '°F'),
  wind: label('km/h', 'mph'),
  speed: label('m/s', 'fps'),
} satisfies Record<UnitKind, unknown>;

/** From the unit that a value is kept in, which is SI but for °C and the centimetres of `small`, to the user's. */
export const toDisp = {
  dist: convert((m) => m / M_PER_YD),
  small: convert((cm) => cm / CM_PER_IN),
  height: convert((m) => m / M_PER_FT),
  temp: convert((c) => (c * 9) / 5 + 32),
  wind: convert(
    (mps) => mps * MPH_PER_MPS,
    (mps) => mps * KMH_PER_MPS,
  ),
  speed: convert(fpsFromMps),
} satisfies Record<UnitKind, unknown>;

/** Muzzle speed is typed in fps under either unit system, so `speed` has no way back. */
export const toSI = {
  dist: convert((yd) => yd * M_PER_YD),
  small: convert((inches) => inches * CM_PER_IN),
  height: convert((ft) => ft * M_PER_FT),
  temp: convert((f) => ((f - 32) * 5) / 9),
  wind: convert(
    (mph) => mph / MPH_PER_MPS,
    (kmh) => kmh / KMH_PER_MPS,
  ),
} satisfies Record<Exclude<UnitKind, 'speed'>, unknown>;

export const fmtDisp = (kind: UnitKind, value: number, units: Units, decimals = 0): string =>
  fmt(toDisp[kind](value, units), decimals);

/** A distance in whole units with its unit, for use within a text. */
export const distText = (metres: number, units: Units): string => `${fmtDisp('dist', metres, units)} ${U.dist(units)}`;
