import { windComponents } from '#/ballistics/physics';
import type { FieldWind, WindState } from '#/sim/engine/records';
import { turnRight, type Vec3 } from '#/sim/engine/vectors';

export const NO_WIND: Readonly<FieldWind> = { head: 0, cross: 0 };

/** For a shot `azDeg` to the right of downrange. */
export function resolveFieldWind(wind: WindState, azDeg: number): FieldWind {
  if (!wind.enabled || wind.speedMps <= 0) return NO_WIND;
  const { headwind, crosswind } = windComponents(wind.shotDirDeg + azDeg, wind.windFromDeg, wind.speedMps);
  return { head: headwind, cross: crosswind };
}

/** The air's velocity in the field frame. */
export function windFieldVec(wind: WindState): Vec3 {
  const { head, cross } = resolveFieldWind(wind, 0);
  return [cross, 0, head];
}

/** The air's velocity in the AR world, for a field anchored at `yawRad`. */
export const windWorldVec = (wind: WindState, yawRad: number): Vec3 => turnRight(windFieldVec(wind), yawRad);
