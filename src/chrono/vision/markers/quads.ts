import type { Point } from '#/chrono/vision/contract';
import { areaOf, convexHull, sidesOf, turn } from '#/chrono/vision/pixels/geometry';
import { dilate, erode, smooth } from '#/chrono/vision/pixels/morphology';
import { emptyPlane, halve, type Plane, planeOf } from '#/chrono/vision/pixels/picture';

const TILE = 8;
/** Where the brightest and the darkest pixel differ by less, there is only noise. */
const MIN_CONTRAST = 20;
const MIN_SIDE_PX = 8;

/** The darkest and the brightest value in and next to each tile. */
function tileRanges({ width, height, values }: Plane): { low: Plane; high: Plane } {
  const tiles = { width: Math.ceil(width / TILE), height: Math.ceil(height / TILE) };
  const low = planeOf(tiles, () => 255);
  const high = emptyPlane(tiles);
  // Every other pixel tells enough.
  for (let y = 0; y < height; y += 2) {
    for (let x = 0, tile = Math.floor(y / TILE) * tiles.width; x < width; x += TILE, tile++) {
      let darkest = low.values[tile];
      let brightest = high.values[tile];
      for (let i = y * width + x, end = y * width + Math.min(width, x + TILE); i < end; i += 2) {
        if (values[i] < darkest) darkest = values[i];
        if (values[i] > brightest) brightest = values[i];
      }
      low.values[tile] = darkest;
      high.values[tile] = brightest;
    }
  }
  return { low: erode(low, 1.5), high: dilate(high, 1.5) };
}

/** Stretches of dark pixels in reading order, four numbers each. */
const ROW = 0;
const START = 1;
const END = 2;
/** An earlier run of the same blob, or the run itself. */
const PARENT = 3;
const RUN = 4;

function darkRuns({ width, height, values }: Plane, thresholds: Plane, tileSize: number): Int32Array {
  // Grass has a run on every eighth pixel. Room that stays unused costs nothing, and to copy a list so long does.
  let runs = new Int32Array(RUN * width + ((RUN * width * height) >> 3));
  let size = 0;
  for (let y = 0; y < height; y++) {
    if (size + RUN * width > runs.length) {
      const larger = new Int32Array(2 * runs.length);
      larger.set(runs);
      runs = larger;
    }
    const line = y * width;
    let inRun = false;
    for (let left = 0, tile = Math.floor(y / tileSize) * thresholds.width; left < width; left += tileSize, tile++) {
      const threshold = thresholds.values[tile];
      if (threshold === 0 && !inRun) continue;
      for (let x = left, end = Math.min(width, left + tileSize); x < end; x++) {
        if (values[line + x] < threshold === inRun) continue;
        inRun = !inRun;
        if (inRun) {
          runs[size + ROW] = y;
          runs[size + START] = x;
          runs[size + END] = width;
          runs[size + PARENT] = size;
          size += RUN;
        } else runs[size - RUN + END] = x;
      }
    }
  }
  return runs.subarray(0, size);
}

/** Afterwards each run's parent is the first run of its blob. */
function joinRuns(runs: Int32Array): void {
  const rootOf = (run: number) => {
    let root = run;
    while (runs[root + PARENT] !== root) root = runs[root + PARENT] = runs[runs[root + PARENT] + PARENT];
    return root;
  };
  for (let run = 0, above = 0; run < runs.length; run += RUN) {
    const row = runs[run + ROW] - 1;
    while (runs[above + ROW] < row || (runs[above + ROW] === row && runs[above + END] <= runs[run + START])) {
      above += RUN;
    }
    for (let other = above; runs[other + ROW] === row && runs[other + START] < runs[run + END]; other += RUN) {
      const a = rootOf(run);
      const b = rootOf(other);
      runs[Math.max(a, b) + PARENT] = Math.min(a, b);
    }
  }
  for (let run = 0; run < runs.length; run += RUN) runs[run + PARENT] = runs[runs[run + PARENT] + PARENT];
}

/** For each blob of a likely height, the two ends of each of its rows. One by one, as grass has a hundred thousand. */
function* outlinesOf(runs: Int32Array, maxSide: number): Generator<Point[]> {
  const next = new Int32Array(runs.length / RUN);
  const last = new Int32Array(runs.length / RUN);
  for (let run = 0; run < runs.length; run += RUN) {
    const first = runs[run + PARENT];
    if (run !== first) next[last[first / RUN] / RUN] = run;
    last[first / RUN] = run;
  }
  for (let first = 0; first < runs.length; first += RUN) {
    if (runs[first + PARENT] !== first) continue;
    const height = runs[last[first / RUN] + ROW] - runs[first + ROW] + 1;
    if (height < MIN_SIDE_PX || height > maxSide) continue;
    const ends: Point[] = [];
    let run = first;
    do {
      const y = runs[run + ROW];
      if (ends.length > 0 && ends[ends.length - 1].y === y) ends[ends.length - 1].x = runs[run + END];
      else ends.push({ x: runs[run + START], y }, { x: runs[run + END], y });
      run = next[run / RUN];
    } while (run !== 0);
    yield ends;
  }
}

/** Moves each corner in turn to where it adds most. */
function largestQuadIn(hull: Point[]): Point[] {
  const quad = [0, 1, 2, 3].map((corner) => hull[Math.floor((corner * hull.length) / 4)]);
  for (let step = 0; step < 12; step++) {
    const before = quad[(step + 3) % 4];
    const after = quad[(step + 1) % 4];
    for (const point of hull) {
      if (turn(before, point, after) > turn(before, quad[step % 4], after)) quad[step % 4] = point;
    }
  }
  return quad;
}

function quadOf(outline: Point[]): Point[] | null {
  const hull = convexHull(outline).map(({ x, y }) => ({ x, y: y + 0.5 }));
  const hullArea = areaOf(hull);
  if (hullArea < 1.5 * MIN_SIDE_PX ** 2) return null;
  const quad = largestQuadIn(hull);
  const sides = sidesOf(quad);
  const isSquat = Math.min(...sides) >= Math.max(MIN_SIDE_PX, Math.max(...sides) / 3.5);
  // Blur rounds the corners of a small marker; a circle would leave 0.64.
  return isSquat && areaOf(quad) > 0.73 * hullArea ? quad : null;
}

/** Each tile of four pixels is held against the mean round it, which follows the edge of a shadow closely. */
function localMeans(grey: Plane, contrast: Plane): Plane {
  const means = smooth(halve(halve(grey)));
  const thresholds = emptyPlane({ width: 2 * contrast.width, height: 2 * contrast.height });
  for (let y = 0; y < means.height; y++) {
    for (let x = 0; x < means.width; x++) {
      const range = contrast.values[(y >> 1) * contrast.width + (x >> 1)];
      if (range > 0) thresholds.values[y * thresholds.width + x] = Math.max(0, means.values[y * means.width + x] - 3);
    }
  }
  return thresholds;
}

/**
 * The four-cornered dark blobs, each clockwise. One search is by the local mean. There is one more for each of `cuts`,
 * in which dark ends that share of the way from the darkest to the brightest pixel nearby.
 */
export function findQuads(grey: Plane, cuts: number[], maxSide: number): Point[][] {
  const { low, high } = tileRanges(grey);
  const contrast = planeOf(low, (tile) => {
    const range = high.values[tile] - low.values[tile];
    return range < MIN_CONTRAST ? 0 : range;
  });
  const search = (thresholds: Plane, tileSize: number) => {
    const runs = darkRuns(grey, thresholds, tileSize);
    joinRuns(runs);
    return Array.from(outlinesOf(runs, maxSide), quadOf).filter((quad) => quad !== null);
  };
  const cutAt = (cut: number) =>
    planeOf(low, (tile) => contrast.values[tile] && low.values[tile] + cut * contrast.values[tile]);
  return [...cuts.flatMap((cut) => search(cutAt(cut), TILE)), ...search(localMeans(grey, contrast), TILE / 2)];
}
