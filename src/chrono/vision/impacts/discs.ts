import type { Point } from '#/chrono/vision/contract';
import { type Circle, centreOf, distance, fitCircle } from '#/chrono/vision/pixels/geometry';
import { type Plane, pointAt } from '#/chrono/vision/pixels/picture';

/** A patch of pixels that may be one impact or several that touch. */
export interface Blob {
  pixels: Point[];
  /** The middle of each pixel side that faces outwards. */
  outline: Point[];
  /** The part of the outline that is the impact's own, not that of the print under it. */
  free: Point[];
}

/** An impact, in pixels of the rectified target. */
export interface Spot extends Point {
  areaPx: number;
}

/** Anything larger is no group of impacts, and would take long to split. */
export const MAX_BLOB_CM2 = 12;

export const spotsOf = ({ pixels }: Blob, centres: Point[]): Spot[] =>
  centres.map(({ x, y }) => ({ x, y, areaPx: pixels.length / centres.length }));

interface Disc extends Circle {
  /** The share of its rim that the outline follows. */
  support: number;
}

/** A disc must show so much of its rim. */
const MIN_SUPPORT = 0.25;
const MIN_RADIUS_PX = 3;
const SIDES = [
  [1, 0],
  [0, 1],
  [-1, 0],
  [0, -1],
];

export function blobOf(indices: number[], print: Plane): Blob {
  const { width } = print;
  const members = new Set(indices);
  const blob: Blob = { pixels: [], outline: [], free: [] };
  for (const index of indices) {
    const { x, y } = pointAt(print, index);
    blob.pixels.push({ x, y });
    for (const [dx, dy] of SIDES) {
      if (members.has(index + dy * width + dx)) continue;
      const point = { x: x + dx / 2, y: y + dy / 2 };
      blob.outline.push(point);
      if (!print.values[index]) blob.free.push(point);
    }
  }
  return blob;
}

/** 1 for a disc. An outline that follows the pixels is 4/π times as long as the curve. */
export const circularityOf = ({ pixels, outline }: Blob) => (64 * pixels.length) / (Math.PI * outline.length ** 2);

export function depthAt({ outline }: Blob, point: Point): number {
  let depth = Infinity;
  for (const edge of outline) depth = Math.min(depth, distance(edge, point));
  return depth;
}

const toleranceOf = (radius: number) => 0.5 + 0.13 * radius;

/** 1 on the rim, 0 from the tolerance on. */
const closeness = (miss: number, radius: number) => Math.max(0, 1 - (miss / toleranceOf(radius)) ** 2);

function discAt(centre: Point, radius: number, rim: Point[]): Disc {
  let sum = 0;
  for (const point of rim) sum += closeness(distance(point, centre) - radius, radius);
  return { x: centre.x, y: centre.y, radius, support: sum / (8 * radius) };
}

function fitted(start: Disc, rim: Point[]): Disc {
  const circle = fitCircle(start, rim, 2.5 * toleranceOf(start.radius));
  return discAt(circle, circle.radius, rim);
}

/** Takes the disc that best follows the outline, then the one that best follows the rest of it, and so on. */
function coverWithDiscs(blob: Blob, minRelativeRadius: number): Disc[] {
  const inner = blob.pixels.map((pixel) => ({ ...pixel, depth: depthAt(blob, pixel) }));
  const deepest = inner.reduce((most, { depth }) => Math.max(most, depth), 0);
  const centres = inner.filter(({ depth }) => depth > 0.75 * minRelativeRadius * deepest);
  const discs: Disc[] = [];
  for (let rim = blob.free; rim.length > 0; ) {
    let best: Disc | undefined;
    for (const centre of centres) {
      if (discs.some((disc) => distance(disc, centre) < 0.75 * disc.radius)) continue;
      // A torn rim reaches in here and there, so the disc may be larger than what fits.
      for (const slack of [1.06, 1.2]) {
        const disc = discAt(centre, slack * centre.depth, rim);
        if (discs.length > 0 && disc.radius < Math.max(MIN_RADIUS_PX, minRelativeRadius * discs[0].radius)) continue;
        if (!best || disc.support * Math.sqrt(disc.radius) > best.support * Math.sqrt(best.radius)) best = disc;
      }
    }
    if (!best || best.support < MIN_SUPPORT) break;
    const disc = fitted(best, rim);
    discs.push(disc);
    const rest = rim.filter((point) => distance(point, disc) > disc.radius + toleranceOf(disc.radius));
    if (rest.length === rim.length) break;
    rim = rest;
  }
  return discs;
}

/** The centre of each impact in a blob. A bulge too small beside the clearest of them is a tear or a smear. */
export function centresOf(blob: Blob, minRelativeRadius: number): Point[] {
  const discs = coverWithDiscs(blob, minRelativeRadius);
  if (discs.length > 1) {
    const beyond = (point: Point, disc: Disc) => distance(point, disc) - disc.radius;
    return discs.map((disc) => {
      const own = blob.free.filter((point) => discs.every((other) => beyond(point, disc) <= beyond(point, other)));
      return own.length > 0 ? fitted(disc, own) : disc;
    });
  }
  const isOnPrint = blob.free.length < blob.outline.length;
  return discs.length === 1 && (isOnPrint || discs[0].support > 0.6) ? discs : [centreOf(blob.pixels)];
}
