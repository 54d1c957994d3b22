/** All chance in the assets comes from here, so that a build gives the same bytes every time. */
import { lerp, smooth } from './maths';

/** The next number in 0..1. */
export type Random = () => number;

export function random(seed: number): Random {
  let state = seed;
  return () => {
    state = (Math.imul(state, 1664525) + 1013904223) >>> 0;
    return state / 2 ** 32;
  };
}

function hash(x: number, y: number, z: number): number {
  const mixed = Math.imul(x, 374761393) ^ Math.imul(y, 668265263) ^ Math.imul(z, 1274126177);
  const stirred = Math.imul(mixed ^ (mixed >>> 13), 1103515245);
  return ((stirred ^ (stirred >>> 16)) >>> 0) / 2 ** 31 - 1;
}

function latticePlane(i: number, j: number, k: number, u: number, v: number): number {
  return lerp(lerp(hash(i, j, k), hash(i + 1, j, k), u), lerp(hash(i, j + 1, k), hash(i + 1, j + 1, k), u), v);
}

/** Value noise in -1..1, with features one unit wide. */
export function noise(x: number, y: number, z: number): number {
  const i = Math.floor(x);
  const j = Math.floor(y);
  const k = Math.floor(z);
  const u = smooth(0, 1, x - i);
  const v = smooth(0, 1, y - j);
  return lerp(latticePlane(i, j, k, u, v), latticePlane(i, j, k + 1, u, v), smooth(0, 1, z - k));
}

/** Noise with ever finer, fainter layers on top; about -1..1. */
export function fbm(x: number, y: number, z: number, octaves: number): number {
  let sum = 0;
  for (let octave = 0, frequency = 1; octave < octaves; octave++, frequency *= 2.1) {
    sum += noise(x * frequency + octave * 7, y * frequency, z * frequency) / frequency;
  }
  return sum * 0.65;
}
