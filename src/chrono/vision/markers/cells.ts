import type { Point } from '#/chrono/vision/contract';
import { dot, leastSquares, mean, residual } from '#/chrono/vision/pixels/fit';
import type { Mapping } from '#/chrono/vision/pixels/geometry';
import { type Plane, sample } from '#/chrono/vision/pixels/picture';
import { CELLS, CODES, isBorder, isWhite } from './dictionary';
import { cellSizeOf, gridOf } from './edges';

const MIDDLE = (CELLS - 1) / 2;
const ALL_CELLS = Array.from({ length: CELLS * CELLS }, (_, i) => ({
  column: i % CELLS,
  row: Math.floor(i / CELLS),
}));
const INNER = ALL_CELLS.flatMap(({ column, row }, i) => (isBorder(column, row) ? [] : [i]));
const MIN_CONTRAST = 10;

/** For each code, +1 and −1 for its inner cells, less their mean. */
const TEMPLATES = CODES.map((code) => {
  const signs = INNER.map((i) => (isWhite(code, ALL_CELLS[i].column, ALL_CELLS[i].row) ? 1 : -1));
  const centred = signs.map((sign) => sign - mean(signs));
  return centred.map((value) => value / Math.sqrt(dot(centred, centred)));
});

/** The same cells when the marker is read from its next corner. */
const turned = (cells: number[]) => ALL_CELLS.map(({ column, row }) => cells[column * CELLS + CELLS - 1 - row]);

/** A cheap look at a rough quad, which turns away most leaves and stones: is it lighter inside than along its rim? */
export function hasDarkRim(grey: Plane, [a, b, c, d]: Point[]): boolean {
  let rim = 0;
  let rimSquares = 0;
  let inside = 0;
  for (const { column, row } of ALL_CELLS) {
    const u = (column + 0.5) / CELLS;
    const v = (row + 0.5) / CELLS;
    const x = (1 - v) * (a.x + u * (b.x - a.x)) + v * (d.x + u * (c.x - d.x));
    const y = (1 - v) * (a.y + u * (b.y - a.y)) + v * (d.y + u * (c.y - d.y));
    const value = sample(grey, x, y);
    if (isBorder(column, row)) {
      rim += value;
      rimSquares += value * value;
    } else inside += value;
  }
  const rimCount = ALL_CELLS.length - INNER.length;
  const rimSpread = Math.sqrt(Math.max(0, rimSquares / rimCount - (rim / rimCount) ** 2));
  return inside / INNER.length - rim / rimCount > Math.max(4, 0.5 * rimSpread);
}

/** The brightness in the four quarters of each cell's middle. */
const readQuarters = (grey: Plane, grid: Mapping) =>
  ALL_CELLS.map(({ column, row }) =>
    [
      [-0.17, -0.17],
      [0.17, -0.17],
      [0.17, 0.17],
      [-0.17, 0.17],
    ].map(([dx, dy]) => {
      const { x, y } = grid(column - MIDDLE + dx, row - MIDDLE + dy);
      return sample(grey, x, y);
    }),
  );

/** The cells as they would be in even light, judged by the paper round the marker. */
function unshaded(grey: Plane, grid: Mapping, cells: number[]): number[] {
  const beyond = MIDDLE + 1;
  const paper = (u: number, v: number) => {
    const { x, y } = grid(u, v);
    return sample(grey, x, y);
  };
  return ALL_CELLS.map(({ column, row }, i) => {
    const u = column - MIDDLE;
    const v = row - MIDDLE;
    const around = [paper(-beyond, v), paper(beyond, v), paper(u, -beyond), paper(u, beyond)];
    const nearness = [u, -u, v, -v].map((offset) => 1 / (beyond + offset) ** 2);
    return (cells[i] * 200 * 4 * mean(nearness)) / Math.max(1e-3, dot(around, nearness));
  });
}

/** Blur makes a lone cell grey; taking off a part of its neighbours brings it back. */
const sharpened = (cells: number[]) =>
  INNER.map((i) => cells[i] - 0.12 * (cells[i - 1] + cells[i + 1] + cells[i - CELLS] + cells[i + CELLS]));

function likeliest(asRead: number[]) {
  let best = { id: 0, turns: 0, cells: asRead, score: -Infinity };
  for (let turns = 0, cells = asRead; turns < 4; turns++, cells = turned(cells)) {
    const inner = sharpened(cells);
    for (const [id, template] of TEMPLATES.entries()) {
      const score = dot(template, inner);
      if (score > best.score) best = { id, turns, cells, score };
    }
  }
  return best;
}

/**
 * Whether the code explains the cells, allowing for blur, tone curve and a slope of the light. One cell may be in
 * doubt, but none plainly wrong: one random pattern in twenty is a single bit away from a marker.
 */
function explains(code: number, cells: number[]): boolean {
  const equations = ALL_CELLS.map(({ column, row }, i) => {
    const white = (dx: number, dy: number) => Number(isWhite(code, column + dx, row + dy));
    const own = white(0, 0);
    const neighbours = white(1, 0) + white(-1, 0) + white(0, 1) + white(0, -1) - 2;
    const outside = [column, row].filter((index) => index % (CELLS - 1) === 0).length;
    return { terms: [own, 1, neighbours, own * neighbours, outside, column, row], value: cells[i] };
  });
  const model = leastSquares(equations, 1e-3);
  const [contrast] = model;
  if (contrast < MIN_CONTRAST) return false;
  const misses = equations.map((equation) => Math.abs(residual(equation, model)) / contrast).sort((a, b) => b - a);
  return misses[0] < 0.55 && misses[1] < 0.4 && mean(misses) < 0.15;
}

/** A window with one bright pane has the outline of some codes, but no step where their lone cells should be. */
function hasEveryStep(code: number, cells: number[]): boolean {
  const white = (i: number) => isWhite(code, ALL_CELLS[i].column, ALL_CELLS[i].row);
  const steps = INNER.filter(white).flatMap((i) =>
    [i - 1, i + 1, i - CELLS, i + CELLS].filter((next) => !white(next)).map((next) => cells[i] - cells[next]),
  );
  const largest = Math.max(...steps);
  return steps.filter((step) => step < 0.28 * largest).length <= 2;
}

/** A finer pattern, such as print or a QR code, can have the right averages, but not within the cells. */
function areUniform(quarters: number[][], cells: number[], cellPx: number): boolean {
  const range = (values: number[]) => Math.max(...values) - Math.min(...values);
  const limit = (cellPx < 6 ? 0.55 : 0.4) * range(cells);
  return quarters.filter((values) => range(values) > limit).length <= 3;
}

/** The marker within these corners, and the corners from its own top left on. */
export function readMarker(grey: Plane, corners: Point[]): { id: number; corners: Point[] } | null {
  const grid = gridOf(corners);
  const quarters = readQuarters(grey, grid);
  const cells = quarters.map(mean);
  if (!areUniform(quarters, cells, cellSizeOf(corners))) return null;
  const reading = [cells, unshaded(grey, grid, cells)]
    .map(likeliest)
    .find((it) => hasEveryStep(CODES[it.id], it.cells) && explains(CODES[it.id], it.cells));
  return reading ? { id: reading.id, corners: corners.map((_, i) => corners[(i + reading.turns) % 4]) } : null;
}
