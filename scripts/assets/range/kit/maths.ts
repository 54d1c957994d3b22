/*
 * Pure helpers for numbers and points, with no shared state. Bare defaults suit shares: `clamp`
 * alone limits to 0..1, while `lerp` and `between` don't clamp.
 */
import { Vector3 } from 'three';

export type Point = readonly [x: number, y: number, z: number];

export const vec = (x = 0, y = 0, z = 0) => new Vector3(x, y, z);

export const clamp = (value: number, low = 0, high = 1) => Math.min(high, Math.max(low, value));

export const lerp = (from: number, to: number, share: number) => from + (to - from) * share;

/** Eases from 0 at `from` to 1 at `to`; `from` may be the greater. */
export function smooth(from: number, to: number, value: number): number {
  // With `from` 5, `to` 1 and `value` 4, t is -1 / -4 = 0.25, which eases to 0.156. Equal ends
  // would divide by zero.
  const t = clamp((value - from) / (to - from));
  return t * t * (3 - 2 * t);
}

export const radians = (degrees: number) => (degrees * Math.PI) / 180;

export const between = (from: Point, to: Point, share: number): Point => [
  lerp(from[0], to[0], share),
  lerp(from[1], to[1], share),
  lerp(from[2], to[2], share),
];

export const times = <T>(count: number, make: (index: number) => T): T[] =>
  Array.from({ length: count }, (_, index) => make(index));
