import type { Point } from '#/chrono/vision/contract';
import { clamp } from '#/core/math';

// Pixel (0, 0) covers the square from (0, 0) to (1, 1): its centre is at (0.5, 0.5).

/** Red, green, blue and alpha of each pixel, as a canvas gives them. */
export interface Photo {
  width: number;
  height: number;
  data: Uint8Array | Uint8ClampedArray;
}

/** One byte for each pixel. */
export interface Plane {
  width: number;
  height: number;
  values: Uint8Array;
}

export const emptyPlane = ({ width, height }: { width: number; height: number }): Plane => ({
  width,
  height,
  values: new Uint8Array(width * height),
});

/** A plane of the size of `like`, from the value at each index. */
export function planeOf(like: { width: number; height: number }, valueAt: (index: number) => number): Plane {
  const plane = emptyPlane(like);
  for (let i = 0; i < plane.values.length; i++) plane.values[i] = valueAt(i);
  return plane;
}

export const pointAt = ({ width }: Plane, index: number): Point => ({
  x: (index % width) + 0.5,
  y: Math.floor(index / width) + 0.5,
});

/** The value that this share of what a histogram has counted doesn't exceed. */
export function levelIn(counts: Int32Array, share: number): number {
  const wanted = share * counts.reduce((sum, count) => sum + count, 0);
  let level = 0;
  for (let below = counts[0]; below < wanted; below += counts[level]) level++;
  return level;
}

export function levelOf({ values }: Plane, share: number): number {
  const counts = new Int32Array(256);
  for (let i = 0; i < values.length; i++) counts[values[i]]++;
  return levelIn(counts, share);
}

export function toGrey(photo: Photo | Plane): Plane {
  if ('values' in photo) return photo;
  const { data } = photo;
  const grey = emptyPlane(photo);
  const { values } = grey;
  for (let i = 0, at = 0; i < values.length; i++, at += 4) {
    values[i] = (77 * data[at] + 150 * data[at + 1] + 29 * data[at + 2]) >> 8;
  }
  return grey;
}

export function halve({ width, height, values }: Plane): Plane {
  const half = emptyPlane({ width: width >> 1, height: height >> 1 });
  const out = half.values;
  for (let y = 0, i = 0; y < half.height; y++) {
    for (let at = 2 * y * width, end = i + half.width; i < end; i++, at += 2) {
      out[i] = (values[at] + values[at + 1] + values[at + width] + values[at + width + 1] + 2) >> 2;
    }
  }
  return half;
}

/** Between the four nearest pixels. Beyond the edge the outermost ones go on. */
export function sample({ width, height, values }: Plane, x: number, y: number): number {
  const column = clamp(x - 0.5, 0, width - 1.001);
  const row = clamp(y - 0.5, 0, height - 1.001);
  const across = column - (column | 0);
  const at = (row | 0) * width + (column | 0);
  const upper = values[at] + across * (values[at + 1] - values[at]);
  const lower = values[at + width] + across * (values[at + width + 1] - values[at + width]);
  return upper + (row - (row | 0)) * (lower - upper);
}
