import { lerp } from '#/core/math';

/** `max` up to `full` metres, `min` from `far` on; a `curve` below 1 loses the most early on. */
export interface VolumeCurve {
  full: number;
  far: number;
  min: number;
  max?: number;
  curve?: number;
}

export function distanceVolume(distM: number, { full, far, min, max = 1, curve = 1 }: VolumeCurve): number {
  if (distM <= full) return max;
  if (distM >= far) return min;
  return lerp(max, min, ((distM - full) / (far - full)) ** curve);
}
