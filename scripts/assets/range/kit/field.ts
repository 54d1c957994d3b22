/** Signed distance fields, the clay of everything soft. A `softness` is the width of a join's rounding, in metres. */
import { clamp, lerp, type Point } from './maths';
import { noise } from './random';

/** Metres from the surface, negative inside. */
export type Field = (x: number, y: number, z: number) => number;

// Math.hypot is several times slower, and a garment asks millions of times.
const length = (x: number, y: number, z: number) => Math.sqrt(x * x + y * y + z * z);

function softMin(a: number, b: number, softness: number): number {
  const overlap = Math.max(softness - Math.abs(a - b), 0) / softness;
  return Math.min(a, b) - (overlap * overlap * softness) / 4;
}

export function ellipsoid([cx, cy, cz]: Point, [rx, ry, rz]: Point): Field {
  return (x, y, z) => {
    const u = (x - cx) / rx;
    const v = (y - cy) / ry;
    const w = (z - cz) / rz;
    const scaled = length(u, v, w);
    return scaled < 1e-6 ? -Math.min(rx, ry, rz) : (scaled * (scaled - 1)) / length(u / rx, v / ry, w / rz);
  };
}

/** A capsule that may taper. */
export function limb([ax, ay, az]: Point, [bx, by, bz]: Point, startRadius: number, endRadius = startRadius): Field {
  const dx = bx - ax;
  const dy = by - ay;
  const dz = bz - az;
  const lengthSquared = dx * dx + dy * dy + dz * dz;
  return (x, y, z) => {
    const t = clamp(((x - ax) * dx + (y - ay) * dy + (z - az) * dz) / lengthSquared);
    return length(x - ax - dx * t, y - ay - dy * t, z - az - dz * t) - lerp(startRadius, endRadius, t);
  };
}

/** A box with rounded edges. */
export function pillow([cx, cy, cz]: Point, [halfX, halfY, halfZ]: Point, rounding: number): Field {
  return (x, y, z) => {
    const u = Math.abs(x - cx) - halfX + rounding;
    const v = Math.abs(y - cy) - halfY + rounding;
    const w = Math.abs(z - cz) - halfZ + rounding;
    return length(Math.max(u, 0), Math.max(v, 0), Math.max(w, 0)) + Math.min(Math.max(u, v, w), 0) - rounding;
  };
}

export function blend(softness: number, ...fields: Field[]): Field {
  return (x, y, z) => {
    let distance = 1e3;
    for (const field of fields) distance = softMin(distance, field(x, y, z), softness);
    return distance;
  };
}

export function within(softness: number, shape: Field, region: Field): Field {
  return (x, y, z) => -softMin(-shape(x, y, z), -region(x, y, z), softness);
}

export function without(softness: number, shape: Field, hole: Field): Field {
  return (x, y, z) => -softMin(-shape(x, y, z), hole(x, y, z), softness);
}

export function grow(field: Field, metres: number): Field {
  return (x, y, z) => field(x, y, z) - metres;
}

/** The +X half on both sides. */
export function mirrored(field: Field): Field {
  return (x, y, z) => field(Math.abs(x), y, z);
}

/** Everything between `from` and `to` metres along the line from `start` to `end`: cuffs, bands, straps. */
export function slice([ax, ay, az]: Point, [bx, by, bz]: Point, from: number, to: number): Field {
  const size = length(bx - ax, by - ay, bz - az);
  return (x, y, z) => {
    const along = ((x - ax) * (bx - ax) + (y - ay) * (by - ay) + (z - az) * (bz - az)) / size;
    return Math.abs(along - (from + to) / 2) - (to - from) / 2;
  };
}

/** Everything between two heights. */
export function layer(low: number, high: number): Field {
  return (_x, y) => Math.max(low - y, y - high);
}

/** Cloth folds: ridges stretched sideways, as deep as `depth` says at that point. */
export function wrinkled(field: Field, depth: Field): Field {
  return (x, y, z) => {
    const distance = field(x, y, z);
    if (Math.abs(distance) > 0.03) return distance;
    return distance + depth(x, y, z) * noise(x * 11, y * 34 + x * 16 + z * 12, z * 11);
  };
}
