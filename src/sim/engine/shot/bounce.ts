/** How a BB leaves the surface that it struck: slower, scattered and with another spin. */
import { toRad } from '#/core/math';
import type { ShotPath } from '#/sim/engine/records';
import { add, cross, len, normalize, scale, sub, turnRight, type Vec3 } from '#/sim/engine/vectors';
import { type ArcOptions, kineticArc } from './kineticArc';
import { type RicochetMaterial, reflect } from './surfaces';

/** Above this speed a BB deforms: it bounces less and scatters more. */
export const RESTITUTION_VREF = 35;
export const RESTITUTION_FLOOR = 0.3;
export const DEFORM_JITTER_GAIN = 2;

export interface BounceOptions extends Omit<ArcOptions, 'spin'> {
  /** The same seed always scatters the same way; without one there is no scatter. */
  seed?: number;
  jitterDeg?: number;
  spinIn?: Vec3;
}

export const speedFactor = (speed: number): number =>
  speed <= RESTITUTION_VREF ? 1 : Math.max(RESTITUTION_FLOOR, RESTITUTION_VREF / speed);

export function restitutionFor({ eN, eT, spinKeep }: RicochetMaterial, speed: number): RicochetMaterial {
  const factor = speedFactor(speed);
  return { eN: eN * factor, eT: eT * factor, spinKeep: spinKeep * factor };
}

export const deformJitterDeg = (jitterDeg: number, speed: number): number =>
  jitterDeg * (1 + DEFORM_JITTER_GAIN * (1 - speedFactor(speed)));

/** Friction at the point of contact turns a solid sphere by 5 / 2r for each m/s that it takes. */
export function residualSpin(spinIn: Vec3, vIn: Vec3, vOut: Vec3, normal: Vec3, rM: number, keep: number): Vec3 {
  const gained = scale(cross(normalize(normal), sub(vOut, vIn)), rM > 0 ? -5 / (2 * rM) : 0);
  return scale(add(spinIn, gained), keep);
}

/** A number in [−1, 1) that is wholly different for neighbouring words. The products would overflow a double. */
function scatterOf(word: number): number {
  let bits = word ^ 0x9e3779b9;
  bits = Math.imul(bits ^ (bits >>> 16), 0x85ebca6b);
  bits = Math.imul(bits ^ (bits >>> 13), 0xc2b2ae35);
  bits = (bits ^ (bits >>> 16)) >>> 0;
  return ((bits % 100000) / 100000) * 2 - 1;
}

/** Turns and tilts `v` by up to `jitterDeg` each, and keeps its length. */
export function jitterDir(v: Vec3, seed: number, jitterDeg: number): Vec3 {
  if (len(v) < 1e-9 || jitterDeg <= 0) return v;
  const turnLeft = toRad(scatterOf(seed) * jitterDeg);
  const tiltUp = toRad(scatterOf(Math.imul(seed, 0x9e3779b1)) * jitterDeg);

  const [x, y, z] = turnRight(normalize(v), -turnLeft);
  const level = Math.hypot(x, z) || 1e-9;
  const stretch = (level * Math.cos(tiltUp) - y * Math.sin(tiltUp)) / level;
  const height = level * Math.sin(tiltUp) + y * Math.cos(tiltUp);
  return scale(normalize([x * stretch, height, z * stretch]), len(v));
}

export function ricochetArc(
  impact: Vec3,
  dirIn: Vec3,
  speedIn: number,
  normal: Vec3,
  material: RicochetMaterial,
  options: BounceOptions = {},
): ShotPath {
  const { seed, jitterDeg = 0, spinIn, magnus } = options;
  const vIn = scale(normalize(dirIn), speedIn);
  const restitution = restitutionFor(material, speedIn);
  const reflected = reflect(vIn, normal, restitution);
  const vOut = seed === undefined ? reflected : jitterDir(reflected, seed, deformJitterDeg(jitterDeg, speedIn));
  const spin = spinIn && magnus && residualSpin(spinIn, vIn, vOut, normal, magnus.rM, restitution.spinKeep);
  return kineticArc(impact, vOut, { ...options, spin });
}
