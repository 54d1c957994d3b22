/*
 * Gives tests rounded number matchers, a target with plain defaults and a straight shot path.
 */
import type { ShotPath, SimTarget, TargetKind } from '#/sim/engine/records';
import type { Vec3 } from '#/sim/engine/vectors';

export const near = (values: readonly number[], digits = 3) => values.map((value) => expect.closeTo(value, digits));

export const targetOf = (kind: TargetKind, dist: number, more: Partial<SimTarget> = {}): SimTarget => ({
  id: 1,
  kind,
  dist,
  lateral: 0,
  base: 0,
  ...more,
});

/** Straight downrange for 60 m, at 50 m/s. */
export function levelPath(x: number, y: number): ShotPath {
  // Points lie half a metre and 10 ms apart, so point 40 is at 20 m after 0.4 s.
  const pts = Array.from({ length: 121 }, (_, i): Vec3 => [x, y, -i / 2]);
  return { pts, times: pts.map((_, i) => i / 100) };
}
