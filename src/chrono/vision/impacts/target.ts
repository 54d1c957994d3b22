import type { Marker, Point } from '#/chrono/vision/contract';
import { detect } from '#/chrono/vision/markers/detect';
import { distance, type Mapping } from '#/chrono/vision/pixels/geometry';
import { closing, dilate } from '#/chrono/vision/pixels/morphology';
import { levelIn, type Photo, type Plane, planeOf, pointAt, sample, toGrey } from '#/chrono/vision/pixels/picture';
import { clamp } from '#/core/math';
import { measureCurl } from './curl';
import { locateSheet, type Sheet } from './sheet';

/** Room for an impact on the outer ring. */
const MARGIN_CM = 0.9;
const MAX_SAMPLES = 4;
/** Within this radius a tight group can darken whole circles, as print does. */
const GROUP_CM = 2;
const MIN_PRINT_DARKNESS = 50;

/** The target seen square-on, with its centre in the middle. */
export interface Target {
  picture: Photo;
  pxPerCm: number;
  /** From the picture's pixels to the sheet's centimetres. */
  toSheet(pixel: Point): Point;
}

/** Each pixel is the mean of the photo's pixels under it; what lies beyond the photo's edge repeats that edge. */
function resample(photo: Photo | Plane, size: number, toPhoto: Mapping): Photo {
  const { width, height } = photo;
  const isGrey = 'values' in photo;
  const data = isGrey ? photo.values : photo.data;
  const [step, toGreen, toBlue] = isGrey ? [1, 0, 0] : [4, 1, 2];
  const out = new Uint8ClampedArray(4 * size * size).fill(255);
  const footprint = distance(toPhoto(size / 2, size / 2), toPhoto(size / 2 + 1, size / 2));
  const samples = clamp(Math.ceil(2 * footprint), 3, MAX_SAMPLES);
  const line = (y: number) => Array.from({ length: size + 1 }, (_, x) => toPhoto(x, y));
  for (let y = 0, upper = line(0), to = 0; y < size; y++) {
    const lower = line(y + 1);
    for (let x = 0; x < size; x++, to += 4) {
      const corner = upper[x];
      const right = upper[x + 1];
      const below = lower[x];
      let red = 0;
      let green = 0;
      let blue = 0;
      for (let v = 0.5 / samples; v < 1; v += 1 / samples) {
        for (let u = 0.5 / samples; u < 1; u += 1 / samples) {
          const column = clamp(corner.x + u * (right.x - corner.x) + v * (below.x - corner.x), 0, width - 1) | 0;
          const row = clamp(corner.y + u * (right.y - corner.y) + v * (below.y - corner.y), 0, height - 1) | 0;
          const from = step * (row * width + column);
          red += data[from];
          green += data[from + toGreen];
          blue += data[from + toBlue];
        }
      }
      out[to] = red / samples ** 2;
      out[to + 1] = green / samples ** 2;
      out[to + 2] = blue / samples ** 2;
    }
    upper = lower;
  }
  return { width: size, height: size, data: out };
}

/** Null when the photo doesn't show the sheet. */
export function rectify(photo: Photo | Plane, sheet: Sheet, pxPerCm: number): Target | null {
  const locate = (markers: Marker[]) => locateSheet(sheet, markers, { x: photo.width / 2, y: photo.height / 2 });
  const showsAll = (markers: Marker[]) => locate(markers)?.anchors.length === 4 * sheet.markers.length;
  const placement = locate(detect(photo, showsAll).markers);
  if (!placement) return null;
  const half = Math.ceil((sheet.radiusCm + MARGIN_CM) * pxPerCm);
  const toSheet = ({ x, y }: Point) => ({ x: (x - half) / pxPerCm, y: (half - y) / pxPerCm });
  const view = (bend: Mapping) =>
    resample(photo, 2 * half, (x, y) => {
      const printed = toSheet({ x, y });
      const seen = bend(printed.x, printed.y);
      return placement.toPhoto(seen.x, seen.y);
    });
  const flat = view((x, y) => ({ x, y }));
  const grey = toGrey(flat);
  const curl = measureCurl((x, y) => sample(grey, half + x * pxPerCm, half - y * pxPerCm), sheet, placement);
  return { picture: curl ? view(curl) : flat, pxPerCm, toSheet };
}

/**
 * How much darker than the paper each pixel is, from 0 to 255. The paper is what is left when all dark things
 * narrower than `blockPx` are filled in, so it follows a shadow right up to its edge.
 */
export function darknessOf(grey: Plane, blockPx: number): Plane {
  const paper = closing(grey, Math.round(blockPx / 2)).values;
  return planeOf(grey, (i) => 255 * (1 - (grey.values[i] + 1) / (paper[i] + 1)));
}

const fromCentre = (plane: Plane, index: number) =>
  distance(pointAt(plane, index), { x: plane.width / 2, y: plane.height / 2 });

/** What a plane mostly holds at each distance from the centre: the rings without the impacts. */
export function ringPattern(plane: Plane): Plane {
  const { width, values } = plane;
  const radii = new Uint16Array(values.length);
  const counts = Array.from({ length: width }, () => new Int32Array(256));
  for (let i = 0; i < values.length; i++) {
    radii[i] = Math.round(fromCentre(plane, i));
    counts[radii[i]][values[i]]++;
  }
  const medians = counts.map((histogram) => levelIn(histogram, 0.5));
  return planeOf(plane, (i) => medians[radii[i]]);
}

/** Where the thick ring hides the outline of an impact. */
export function heavyPrint(darkness: Plane, pxPerCm: number): Plane {
  const pattern = ringPattern(darkness);
  const rings = planeOf(pattern, (i) => (fromCentre(pattern, i) > GROUP_CM * pxPerCm ? pattern.values[i] : 0)).values;
  const threshold = Math.max(MIN_PRINT_DARKNESS, 0.55 * rings.reduce((darkest, value) => Math.max(darkest, value)));
  const heavy = planeOf(darkness, (i) => (rings[i] > threshold ? 255 : 0));
  return dilate(heavy, 1);
}
