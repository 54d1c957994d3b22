import type { Point } from '#/chrono/vision/contract';
import { median } from '#/chrono/vision/pixels/fit';
import { centreOf, distance } from '#/chrono/vision/pixels/geometry';
import { flood, opening } from '#/chrono/vision/pixels/morphology';
import { emptyPlane, levelOf, type Plane, sample, toGrey } from '#/chrono/vision/pixels/picture';
import { type Blob, blobOf, centresOf, circularityOf, depthAt, MAX_BLOB_CM2, type Spot, spotsOf } from './discs';
import { darknessOf, heavyPrint, ringPattern, type Target } from './target';

export interface HoleRule {
  /** The paper's brightness is judged over so many pixels. */
  blockPx: number;
  /** A hole is at least so much darker than the paper, of 255. */
  minDarkness: number;
  minCircularity: number;
}

/** Half of 3.5 mm: nothing printed is that wide, and a BB makes 6 mm. */
const PRINT_RADIUS_CM = 0.165;
const EDGE_CM = 0.1;
/** Blurred writing gets this dark. A hole as faint must be even inside, where writing has strokes. */
const FAINT = 58;
/** A crease gets this dark where it crosses the thick ring. A hole as faint must be even beside the ring. */
const FAINT_ON_PRINT = 90;
const MIN_FLATNESS = 0.89;
const MIN_RELATIVE_RADIUS = 0.68;

const total = ({ values }: Plane, indices: number[]) => indices.reduce((sum, i) => sum + values[i], 0);

/** Patches round the darkest spots, each out to half of its own darkness, so that faint and black holes measure alike. */
function darkPatches(solid: Plane, floor: Plane, minDarkness: number): { indices: number[]; peak: number }[] {
  const { values } = solid;
  const seeds: number[] = [];
  for (let i = 0; i < values.length; i++) if (values[i] > floor.values[i] + minDarkness) seeds.push(i);
  const taken = emptyPlane(solid);
  const patches = [];
  for (const seed of seeds.sort((a, b) => values[b] - values[a])) {
    if (taken.values[seed]) continue;
    const peak = values[seed];
    let isSkirt = false;
    const indices = flood(taken, seed, (i) => values[i] > (peak + floor.values[i]) / 2);
    for (const i of indices) {
      isSkirt ||= [i - 1, i + 1, i - solid.width, i + solid.width].some((next) => values[next] > peak);
    }
    if (!isSkirt) patches.push({ indices, peak });
  }
  return patches;
}

/** How much the darkness falls across the outline. Paper tears sharply; stains and the shadows of leaves fade out. */
function edgeStep(darkness: Plane, { free, pixels }: Blob, reachPx: number): number {
  const steps = free.map((point) => {
    const inward = centreOf(pixels.filter((pixel) => distance(pixel, point) < 2 * reachPx));
    const scale = reachPx / (distance(inward, point) || 1);
    const dx = (inward.x - point.x) * scale;
    const dy = (inward.y - point.y) * scale;
    return sample(darkness, point.x + dx, point.y + dy) - sample(darkness, point.x - dx, point.y - dy);
  });
  return median(steps) ?? 0;
}

/** Holes in a row are pinched between each other; a strip of tape is not. */
function hasWaist(blob: Blob, centres: Point[]): boolean {
  const waisted = centres.filter((centre) => {
    const [, next] = [...centres].sort((a, b) => distance(a, centre) - distance(b, centre));
    return (
      next && depthAt(blob, centreOf([centre, next])) < 0.85 * Math.min(depthAt(blob, centre), depthAt(blob, next))
    );
  });
  return waisted.length > 0;
}

export function findHoles({ picture, pxPerCm }: Target, { blockPx, minDarkness, minCircularity }: HoleRule): Spot[] {
  const darkness = darknessOf(toGrey(picture), 1.3 * blockPx);
  const print = heavyPrint(darkness, pxPerCm);
  const solid = opening(darkness, PRINT_RADIUS_CM * pxPerCm);
  // Blur leaves a trace of the thick ring, which must not count. Where holes fill most of a circle, they must.
  const floor = ringPattern(solid);
  const usual = levelOf(floor, 0.5);
  floor.values.forEach((value, i) => {
    if (!print.values[i]) floor.values[i] = Math.min(value, usual + 2 * minDarkness);
  });
  const minPx = Math.PI * (PRINT_RADIUS_CM * pxPerCm) ** 2;
  return darkPatches(solid, floor, minDarkness).flatMap(({ indices, peak }) => {
    if (indices.length > MAX_BLOB_CM2 * pxPerCm ** 2) return [];
    const blob = blobOf(indices, print);
    if (edgeStep(darkness, blob, EDGE_CM * pxPerCm) < Math.max(1.5 * minDarkness, 0.5 * (peak - usual))) return [];
    const bare = indices.filter((i) => !print.values[i]);
    const isFlat = bare.length > minPx && total(solid, bare) > MIN_FLATNESS * total(darkness, bare);
    const faint = bare.length < indices.length ? FAINT_ON_PRINT : FAINT;
    if (indices.length < minPx || (peak - usual < faint && !isFlat)) return [];
    const centres = centresOf(blob, MIN_RELATIVE_RADIUS);
    if (circularityOf(blob) < minCircularity && !hasWaist(blob, centres)) return [];
    return spotsOf(blob, centres);
  });
}
