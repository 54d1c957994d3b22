import { type CompassPoint, nearestCompass } from '#/ballistics/angles';
import { toDisp, toSI } from '#/ballistics/units';
import { clamp } from '#/core/math';
import type { Units } from '#/i18n/languages';
import {
  BB_WEIGHTS,
  FPS_MAX,
  FPS_MIN,
  HOP_MAX,
  HOP_MIN,
  SHOOTER_H_MAX,
  SHOOTER_H_MIN,
  SHOOTER_H_STEP,
  WIND_KMH_MAX,
  WIND_KMH_MIN,
  WIND_KMH_STEP,
  WIND_MPH_MAX,
  WIND_MPH_MIN,
  WIND_MPH_STEP,
  ZERO_MAX,
  ZERO_MIN,
  ZERO_STEP,
} from '#/sim/engine/tuning';
import { WEAPON_KEYS } from '#/sim/engine/weaponProfiles';

// What one press of a minus or a plus makes of each setting.

export type Step = 1 | -1;

const SIZE_FACTOR = 1.06;
const LEAST_SIZE = 0.0005;

const neighbour = <Item>(ring: readonly Item[], item: Item, by: Step) =>
  ring[(Math.max(0, ring.indexOf(item)) + by + ring.length) % ring.length];

export const stepWeapon = (key: string, by: Step) => neighbour<string>(WEAPON_KEYS, key, by);
export const stepFps = (fps: number, by: Step) => clamp(fps + by, FPS_MIN, FPS_MAX);
export const stepHop = (hop: number, by: Step) => clamp(hop + by, HOP_MIN, HOP_MAX);
export const stepZero = (zeroM: number, by: Step) => clamp(zeroM + by * ZERO_STEP, ZERO_MIN, ZERO_MAX);

export function stepBb(grams: number, by: Step): number {
  const gaps = BB_WEIGHTS.map((weight) => Math.abs(weight - grams));
  return BB_WEIGHTS[clamp(gaps.indexOf(Math.min(...gaps)) + by, 0, BB_WEIGHTS.length - 1)];
}

export const stepShotHeight = (metres: number, by: Step) =>
  clamp(Number((metres + by * SHOOTER_H_STEP).toFixed(2)), SHOOTER_H_MIN, SHOOTER_H_MAX);

export const stepBearing = (points: readonly CompassPoint[], deg: number, by: Step) =>
  neighbour(points, nearestCompass(points, deg), by).deg;

/** Steps the whole number that is shown, in the player's unit. */
export function stepWindSpeed(mps: number, units: Units, by: Step): number {
  const [min, max, step] =
    units === 'imperial' ? [WIND_MPH_MIN, WIND_MPH_MAX, WIND_MPH_STEP] : [WIND_KMH_MIN, WIND_KMH_MAX, WIND_KMH_STEP];
  return toSI.wind(clamp(Math.round(toDisp.wind(mps, units)) + by * step, min, max), units);
}

/** The scale of the marker's model. The models differ by orders of magnitude, so it goes by a factor. */
export const stepModelSize = (scale: number, by: Step) =>
  Math.max(LEAST_SIZE, Number((scale * SIZE_FACTOR ** by).toPrecision(4)));
