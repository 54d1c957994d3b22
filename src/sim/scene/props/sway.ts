import {
  TREE_SWAY_MAX_DEG,
  TREE_SWAY_MS,
  TREE_SWAY_SIGN_X,
  TREE_SWAY_SIGN_Z,
  TREE_SWAY_WIND_FULL_MPS,
} from '#/sim/engine/tuning';
import type { Vec3 } from '#/sim/engine/vectors';

export const TREE_SWAY_TICK_MS = 80;
const CALM_MPS = 0.001;
const PHASES = 8;

export const isCalm = ([x, , z]: Vec3) => Math.hypot(x, z) < CALM_MPS;

/** How a tree leans, in degrees, with `wind` in the field frame. Its id sets it out of step with the others. */
export function swayRotation(id: number, wind: Vec3, timeMs: number): Vec3 {
  if (isCalm(wind)) return [0, 0, 0];
  const [x, , z] = wind;
  const speed = Math.hypot(x, z);
  const turns = timeMs / (TREE_SWAY_MS[id % TREE_SWAY_MS.length] as number) + (id % PHASES) / PHASES;
  const angle = Math.min(1, speed / TREE_SWAY_WIND_FULL_MPS) * TREE_SWAY_MAX_DEG * Math.sin(2 * Math.PI * turns);
  return [TREE_SWAY_SIGN_X * (z / speed) * angle, 0, TREE_SWAY_SIGN_Z * (x / speed) * angle];
}
