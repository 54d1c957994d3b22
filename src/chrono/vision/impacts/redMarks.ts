import { areaOf, type Circle, contains, convexHull, distance } from '#/chrono/vision/pixels/geometry';
import { blobsOf, dilate, erode, fillHollows, opening } from '#/chrono/vision/pixels/morphology';
import { type Plane, planeOf, pointAt } from '#/chrono/vision/pixels/picture';
import { blobOf, centresOf, circularityOf, MAX_BLOB_CM2, type Spot, spotsOf } from './discs';
import { findPenRings, LINE_CM } from './penRings';
import { type Band, inkedParts, redInk } from './redInk';
import { heavyPrint, type Target } from './target';

/** Half the widest gap in a mark that is bridged: on paper, and where black print runs through it. */
const GAP_CM = 0.08;
const PRINT_GAP_CM = 0.2;
const EDGE_CM = 0.1;
/** Dots by hand differ in size far more than holes do. */
const MIN_RELATIVE_RADIUS = 0.42;
/** Below this area, what is not round is a bit of a line. */
const SCRAP_CM2 = 0.15;
const MIN_DOT_RADIUS_CM = 0.13;

/** A cross or a hook stands for the area that it spans. */
function spanned(indices: number[], plane: Plane): number[] {
  const ordered = [...indices].sort((a, b) => a - b);
  const hull = convexHull(ordered.map((i) => pointAt(plane, i)));
  if (indices.length >= 0.5 * areaOf(hull)) return indices;
  const inside: number[] = [];
  for (let i = ordered[0]; i <= ordered[ordered.length - 1]; i++) if (contains(hull, pointAt(plane, i))) inside.push(i);
  return inside;
}

/** The ink that the rings don't account for. Near one, only a dot counts: a thin line is where the pen ran on. */
function withoutRings(ink: Plane, rings: Circle[], pxPerCm: number): Plane {
  const solid = opening(ink, MIN_DOT_RADIUS_CM * pxPerCm).values;
  return planeOf(ink, (i) => {
    if (!ink.values[i]) return 0;
    const beyondCm = Math.min(...rings.map((ring) => distance(pointAt(ink, i), ring) - ring.radius)) / pxPerCm;
    if (beyondCm < LINE_CM) return 0;
    return beyondCm < 3 * LINE_CM ? solid[i] : 255;
  });
}

function findPatches(ink: Plane, print: Plane, pxPerCm: number): Spot[] {
  const near = dilate(ink, GAP_CM * pxPerCm).values;
  const far = dilate(ink, PRINT_GAP_CM * pxPerCm).values;
  const joined = fillHollows(planeOf(ink, (i) => near[i] | (far[i] & print.values[i])));
  const filled = erode(joined, GAP_CM * pxPerCm).values;
  return blobsOf(joined).flatMap((group) => {
    const own = group.filter((i) => filled[i]);
    if (own.length === 0 || own.length > MAX_BLOB_CM2 * pxPerCm ** 2) return [];
    const blob = blobOf(spanned(own, ink), print);
    const isScrap = blob.pixels.length < SCRAP_CM2 * pxPerCm ** 2 && circularityOf(blob) < 0.75;
    if (isScrap && blob.free.length === blob.outline.length) return [];
    return spotsOf(blob, centresOf(blob, MIN_RELATIVE_RADIUS));
  });
}

export function findRedMarks({ picture, pxPerCm }: Target, bands: Band[]): Spot[] {
  const ink = redInk(picture, bands, pxPerCm);
  const print = heavyPrint(ink.darkness, pxPerCm);
  const rings = findPenRings(ink, print, pxPerCm);
  const bare = planeOf(print, (i) => (print.values[i] ? 0 : ink.darkness.values[i]));
  const inked = inkedParts(bare, ink.red, EDGE_CM * pxPerCm).values;
  const marks = planeOf(print, (i) => (print.values[i] ? ink.red.values[i] : inked[i]));
  return [
    ...rings.map(({ x, y, radius }) => ({ x, y, areaPx: Math.PI * radius ** 2 })),
    ...findPatches(withoutRings(marks, rings, pxPerCm), print, pxPerCm),
  ];
}
