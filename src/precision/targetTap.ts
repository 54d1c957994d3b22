import { conf } from '#/core/conf';
import { gap } from './groupMetrics';
import type { TargetImpact } from './target';

export const TAP_REMOVE_RADIUS_CM = 0.7;

/** Where a tap lies on the target, from its pixels in a square of `width` that just holds the outer circle. */
export function tappedPoint(tapX: number, tapY: number, width: number): TargetImpact {
  const pxPerCm = width / (2 * conf.precision.outerRadiusCm);
  return { x: (tapX - width / 2) / pxPerCm, y: (width / 2 - tapY) / pxPerCm };
}

/** The index of the impact that a tap at `point` takes away, or null when it means a new one. */
export function tappedImpact(impacts: TargetImpact[], point: TargetImpact): number | null {
  const gaps = impacts.map((impact) => gap(impact, point));
  const nearest = Math.min(...gaps);
  return nearest < TAP_REMOVE_RADIUS_CM ? gaps.indexOf(nearest) : null;
}
