import { lerp } from '#/core/math';

export type Vec3 = [x: number, y: number, z: number];

export const add = (a: Vec3, b: Vec3): Vec3 => [a[0] + b[0], a[1] + b[1], a[2] + b[2]];
export const sub = (a: Vec3, b: Vec3): Vec3 => [a[0] - b[0], a[1] - b[1], a[2] - b[2]];
export const scale = (v: Vec3, factor: number): Vec3 => [v[0] * factor, v[1] * factor, v[2] * factor];
export const dot = (a: Vec3, b: Vec3): number => a[0] * b[0] + a[1] * b[1] + a[2] * b[2];
export const len = (v: Vec3): number => Math.sqrt(dot(v, v));

/** The zero vector stays as it is. */
export const normalize = (v: Vec3): Vec3 => scale(v, 1 / (len(v) || 1e-9));

export const cross = (a: Vec3, b: Vec3): Vec3 => [
  a[1] * b[2] - a[2] * b[1],
  a[2] * b[0] - a[0] * b[2],
  a[0] * b[1] - a[1] * b[0],
];

/** The point `fraction` of the way from `a` to `b`. */
export const mix = (a: Vec3, b: Vec3, fraction: number): Vec3 => [
  lerp(a[0], b[0], fraction),
  lerp(a[1], b[1], fraction),
  lerp(a[2], b[2], fraction),
];

/** Turned about the vertical, to the right as seen from above: −Z goes toward +X. */
export function turnRight([x, y, z]: Vec3, rad: number): Vec3 {
  const cos = Math.cos(rad);
  const sin = Math.sin(rad);
  return [x * cos - z * sin, y, x * sin + z * cos];
}
