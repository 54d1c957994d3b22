import { clamp, lerp, toDeg, toRad } from '#/core/math';
import { len, sub, type Vec3 } from '#/sim/engine/vectors';

// Lengths are in the wormhole model's units. `u` runs along its axis, from 0 at the tail to 1 at the mouth.

export const PORTAL_Z_TAIL = -6.466;
export const PORTAL_Z_MOUTH = 0.431;
export const PORTAL_MOUTH_R = 1.702;

/** The tunnel's radius as a fraction of the mouth's. */
const WALL: readonly (readonly [u: number, fraction: number])[] = [
  [0, 0.024],
  [0.043, 0.063],
  [0.087, 0.111],
  [0.131, 0.111],
  [0.174, 0.159],
  [0.217, 0.222],
  [0.261, 0.222],
  [0.304, 0.233],
  [0.348, 0.278],
  [0.391, 0.323],
  [0.435, 0.347],
  [0.478, 0.385],
  [0.522, 0.385],
  [0.565, 0.385],
  // biome-ignore lint/suspicious/noApproximativeNumericConstant: a radius like the others
  [0.609, 0.434],
  [0.652, 0.506],
  [0.696, 0.543],
  [0.739, 0.558],
  [0.783, 0.561],
  [0.826, 0.596],
  [0.87, 0.638],
  [0.913, 0.763],
  [0.957, 0.901],
  [1, 1],
];

export interface Spiral {
  /** Along the axis, or in a helix on the wall. */
  entry: 'fly' | 'walk';
  turns: number;
  uStart: number;
}

export const DEFAULT_SPIRAL: Spiral = { entry: 'walk', turns: 1.75, uStart: 0.34 };

/** Angles are degrees. */
export interface PortalPose {
  /** Around the axis. */
  theta: number;
  r: number;
  z: number;
  /** The wall's slope. */
  alpha: number;
  roll: number;
  /** The heading along the helix. */
  phi: number;
  /** The creature grows as the tunnel widens. */
  scale: number;
}

export const axialZ = (u: number) => lerp(PORTAL_Z_TAIL, PORTAL_Z_MOUTH, u);

export function wallFraction(u: number): number {
  if (u <= 0) return WALL[0][1];
  if (u >= 1) return 1;
  const after = WALL.findIndex(([at]) => at >= u);
  const [u0, from] = WALL[after - 1];
  const [u1, to] = WALL[after];
  return lerp(from, to, (u - u0) / (u1 - u0));
}

export function entryPose(u: number, { entry, turns, uStart } = DEFAULT_SPIRAL): PortalPose {
  const at = clamp(u, uStart, 1);
  const scale = wallFraction(at);
  const z = axialZ(at);
  if (entry === 'fly') return { theta: 0, r: 0, z, alpha: 0, roll: 0, phi: 0, scale };

  const angle = (along: number) => (2 * Math.PI * turns * (along - uStart)) / (1 - uStart);
  const before = Math.max(uStart, at - 0.001);
  const after = Math.min(1, at + 0.001);
  const dr = PORTAL_MOUTH_R * (wallFraction(after) - wallFraction(before));
  const dz = axialZ(after) - axialZ(before);
  const r = PORTAL_MOUTH_R * scale;
  const phi = toDeg(Math.atan2(r * (angle(after) - angle(before)), Math.hypot(dr, dz)));
  return { theta: toDeg(angle(at)), r, z, alpha: toDeg(Math.atan2(dr, dz)), roll: 90, phi, scale };
}

function pointAt(u: number, spiral: Spiral): Vec3 {
  const { theta, r, z } = entryPose(u, spiral);
  return [r * Math.cos(toRad(theta)), r * Math.sin(toRad(theta)), z];
}

/** The way gone after each of so many equal steps of u, counted in a unit that may change along it. */
function runningLengths(spiral: Spiral, steps: number, unitAt: (u: number) => number): number[] {
  const lengths = [0];
  let last = pointAt(spiral.uStart, spiral);
  for (let step = 1; step <= steps; step++) {
    const u = lerp(spiral.uStart, 1, step / steps);
    const point = pointAt(u, spiral);
    lengths.push(lengths[step - 1] + len(sub(point, last)) / unitAt(u));
    last = point;
  }
  return lengths;
}

export const arcLength = (spiral = DEFAULT_SPIRAL) => runningLengths(spiral, 512, () => 1)[512];

const SAMPLES = 2048;
const TABLE_STEPS = 256;
const tables = new Map<string, number[]>();

function progressTable(spiral: Spiral): number[] {
  const lengths = runningLengths(spiral, SAMPLES, (u) => Math.max(wallFraction(u), 0.05));
  const total = lengths[SAMPLES] || 1;
  let sample = 0;
  return Array.from({ length: TABLE_STEPS + 1 }, (_, step) => {
    const target = (step / TABLE_STEPS) * total;
    while (sample < SAMPLES && lengths[sample + 1] < target) sample++;
    const stretch = lengths[sample + 1] - lengths[sample];
    const share = stretch > 0 ? (target - lengths[sample]) / stretch : 0;
    return lerp(spiral.uStart, 1, (sample + share) / SAMPLES);
  });
}

/** The creature goes as many of its own lengths in every second, so its gait fits at any size. */
export function uAtProgress(progress: number, spiral = DEFAULT_SPIRAL): number {
  const key = `${spiral.entry}:${spiral.turns}:${spiral.uStart}`;
  const table = tables.get(key) ?? progressTable(spiral);
  tables.set(key, table);
  const place = TABLE_STEPS * clamp(progress, 0, 1);
  const step = Math.floor(place);
  return step === TABLE_STEPS ? table[step] : lerp(table[step], table[step + 1], place - step);
}
