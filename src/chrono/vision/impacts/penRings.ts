import { type Circle, distance, fitCircle } from '#/chrono/vision/pixels/geometry';
import { blobsOf, dilate, opening } from '#/chrono/vision/pixels/morphology';
import { type Plane, planeOf, pointAt } from '#/chrono/vision/pixels/picture';
import { type Ink, inkedParts } from './redInk';
import { ringPattern } from './target';

const MIN_RADIUS_CM = 0.4;
const MAX_RADIUS_CM = 1.15;
/** From the middle of a pen's line to the clean paper beside it, however the hand shook. */
export const LINE_CM = 0.2;
const MAX_HALF_WIDTH_CM = 0.165;
const DOT_DARKNESS = 70;
const MIN_SCORE = 0.48;
/** A pen leaves at least one ring as clear as this. Where there is none, noise made the others. */
const CLEAR_SCORE = 0.64;
const DIRECTIONS = Array.from({ length: 32 }, (_, i) => (i * Math.PI) / 16).map((angle) => ({
  x: Math.cos(angle),
  y: Math.sin(angle),
}));

// What a pixel says for a ring through it, where a red line says 255: a line whose colour JPEG has dropped, and
// black print or another ring's line, which could hide one.
const COLOURLESS = 150;
const HIDDEN = 80;
const MIN_COLOURED = 0.3;

/** The mean of the plane along a circle, from 0 to 1. */
function cover({ width, values }: Plane, x: number, y: number, radius: number): number {
  let sum = 0;
  for (const direction of DIRECTIONS) {
    const at = ((y + radius * direction.y) | 0) * width + ((x + radius * direction.x) | 0);
    if (at >= 0 && at < values.length) sum += values[at];
  }
  return sum / (255 * DIRECTIONS.length);
}

/** The circles of a pen ring's size that run along enough of the lines to be worth a closer look. */
function circlesAlong(lines: Plane, pxPerCm: number): Circle[] {
  const circles: Circle[] = [];
  const near = dilate(lines, 0.8 * MAX_RADIUS_CM * pxPerCm).values;
  for (let i = 0; i < near.length; i++) {
    if (!near[i]) continue;
    const { x, y } = pointAt(lines, i);
    if ((x + y) % 2 === 0) continue;
    for (let radius = MIN_RADIUS_CM * pxPerCm; radius <= MAX_RADIUS_CM * pxPerCm; radius *= 1.11) {
      if (cover(lines, x, y, radius) >= MIN_COLOURED) circles.push({ x, y, radius });
    }
  }
  return circles;
}

/** A line that belongs to one ring is no evidence for the next. */
function claim(evidence: Plane, ring: Circle, reachPx: number): void {
  const { width, values } = evidence;
  const rows = ring.radius + reachPx;
  const end = Math.min(values.length, Math.ceil(ring.y + rows) * width);
  for (let i = Math.max(0, Math.floor(ring.y - rows) * width); i < end; i++) {
    const miss = Math.abs(distance(pointAt(evidence, i), ring) - ring.radius);
    if (values[i] > HIDDEN && miss < reachPx) values[i] = HIDDEN;
  }
}

/** What is dark and thin, less the print. */
function strokesOf({ darkness, tinted }: Ink, solid: Plane, print: Plane): Plane {
  // A pen ring round the very centre runs as the printed ones do: only its colour tells it from them.
  const printed = ringPattern(planeOf(darkness, (i) => (tinted.values[i] ? 0 : darkness.values[i]))).values;
  return planeOf(darkness, (i) =>
    print.values[i] ? 0 : Math.max(0, darkness.values[i] - Math.max(solid.values[i], printed[i])),
  );
}

/** Circles drawn in ink, also where they cross each other or the pen left them open. */
export function findPenRings(ink: Ink, print: Plane, pxPerCm: number): Circle[] {
  const { darkness, tinted, red } = ink;
  const linePx = LINE_CM * pxPerCm;
  const solid = dilate(opening(darkness, MAX_HALF_WIDTH_CM * pxPerCm), 1);
  const strokes = strokesOf(ink, solid, print);
  const anywhere = planeOf(print, () => 255);
  const lines = inkedParts(strokes, anywhere, 0.75 * linePx);
  const nearLine = dilate(lines, 1).values;
  const inked = inkedParts(strokes, tinted, 0.75 * linePx).values;
  const coloured = dilate(
    planeOf(print, (i) => inked[i] & tinted.values[i]),
    1,
  );
  const evidence = planeOf(print, (i) => coloured.values[i] || nearLine[i] & COLOURLESS || print.values[i] & HIDDEN);
  const dots = opening(
    planeOf(print, (i) => (solid.values[i] > DOT_DARKNESS ? red.values[i] : 0)),
    MAX_HALF_WIDTH_CM * pxPerCm,
  );
  // Ink inside or just outside speaks for a dot, a scribble or the gap between some marks.
  const scoreOf = ({ x, y, radius }: Circle) =>
    cover(evidence, x, y, radius) -
    0.5 * cover(lines, x, y, radius + linePx) -
    cover(dots, x, y, radius) -
    cover(dots, x, y, radius - linePx);

  const candidates = circlesAlong(coloured, pxPerCm)
    .map((ring) => ({ ring, score: scoreOf(ring) }))
    .filter(({ score }) => score > MIN_SCORE)
    .sort((a, b) => b.score - a.score);
  if (!(candidates[0]?.score > CLEAR_SCORE)) return [];
  const linePixels = blobsOf(lines).flat();
  const rings: Circle[] = [];
  for (const { ring: rough } of candidates) {
    if (rings.some((ring) => distance(ring, rough) < 0.7 * ring.radius) || scoreOf(rough) < MIN_SCORE) continue;
    const nearby = linePixels
      .map((i) => pointAt(lines, i))
      .filter((point) => distance(point, rough) < 2 * rough.radius);
    const ring = fitCircle(rough, nearby, linePx);
    rings.push(ring);
    claim(evidence, ring, 0.7 * linePx);
  }
  return rings;
}
