import type { Point } from '#/chrono/vision/contract';
import { dot, type Equation, mean, residual, robustFit } from '#/chrono/vision/pixels/fit';
import { distance, homography, type Mapping, sidesOf } from '#/chrono/vision/pixels/geometry';
import { type Plane, sample } from '#/chrono/vision/pixels/picture';
import { clamp } from '#/core/math';
import { CELLS, isWhite } from './dictionary';

const HALF = CELLS / 2;
const SQUARE = [
  { x: -HALF, y: -HALF },
  { x: HALF, y: -HALF },
  { x: HALF, y: HALF },
  { x: -HALF, y: HALF },
];
const MIN_STEP = 6;
const MAX_PROFILE_STEPS = 128;

/** From cells, counted from the marker's centre, to pixels. */
export const gridOf = (corners: Point[]): Mapping => homography(SQUARE, corners);

export const cellSizeOf = (corners: Point[]) => mean(sidesOf(corners)) / CELLS;

/** The middle of a black cell's side, and the direction of the white beyond it. */
interface Edge extends Point {
  dx: number;
  dy: number;
}

function edgesOf(code: number): Edge[] {
  const edges: Edge[] = [];
  for (let row = 0; row < CELLS; row++) {
    for (let column = 0; column < CELLS; column++) {
      if (isWhite(code, column, row)) continue;
      for (const [dx, dy] of [
        [1, 0],
        [0, 1],
        [-1, 0],
        [0, -1],
      ]) {
        if (!isWhite(code, column + dx, row + dy)) continue;
        edges.push({ x: column - HALF + (1 + dx) / 2, y: row - HALF + (1 + dy) / 2, dx, dy });
      }
    }
  }
  return edges;
}

const OUTER_EDGES = edgesOf(0);
const profile = new Float64Array(MAX_PROFILE_STEPS + 1);

/** Where black turns to white between two points, from −1 at the first to 1 at the second; null where it doesn't. */
function crossing(grey: Plane, from: Point, to: Point): number | null {
  const middle = clamp(Math.ceil(distance(from, to) / 2), 8, MAX_PROFILE_STEPS / 2);
  for (let i = 0; i <= 2 * middle; i++) {
    const share = i / (2 * middle);
    profile[i] = sample(grey, from.x + share * (to.x - from.x), from.y + share * (to.y - from.y));
  }
  let darkest = middle;
  let brightest = middle;
  for (let i = 1; i <= middle; i++) {
    if (profile[middle - i] < profile[darkest]) darkest = middle - i;
    if (profile[middle + i] > profile[brightest]) brightest = middle + i;
  }
  const step = profile[brightest] - profile[darkest];
  if (step < MIN_STEP) return null;
  // Adding up how dark the slope is averages its noise away; its foot and its shoulder are left out.
  let position = darkest + 0.5;
  for (let i = darkest + 1; i < brightest; i++)
    position += clamp((0.8 - (profile[i] - profile[darkest]) / step) / 0.6, 0, 1);
  return position / middle - 1;
}

/** How a point moves along (dx, dy) with each of the eight ways in which a perspective can change a little. */
function motion(x: number, y: number, dx: number, dy: number): number[] {
  const outward = x * dx + y * dy;
  return [dx, dx * x, dx * y, dy, dy * x, dy * y, outward * x, outward * y];
}

interface Search {
  edges: Edge[];
  /** Profiles across each edge. */
  probes: number;
  /** How far they go to either side, in cells. */
  reach: number;
}

export interface EdgeFit {
  corners: Point[];
  /** The share of the edges that lie where they should. */
  agreement: number;
}

function fitEdges(grey: Plane, corners: Point[], { edges, probes, reach }: Search): EdgeFit | null {
  const grid = gridOf(corners);
  const equations: Equation[] = [];
  for (const { dx, dy, ...middle } of edges) {
    for (let probe = 0; probe < probes; probe++) {
      const along = 0.6 * ((probe + 0.5) / probes - 0.5);
      const x = middle.x + along * dy;
      const y = middle.y + along * dx;
      const from = grid(x - reach * dx, y - reach * dy);
      const to = grid(x + reach * dx, y + reach * dy);
      const offset = crossing(grey, from, to);
      if (offset === null) continue;
      // Blur and a camera's tone curve let white eat into black, by half a pixel or more: that is 5 % of a far
      // marker. The inner edges face both ways, so with them the amount is one more unknown.
      const bleed = edges === OUTER_EDGES ? 0 : (2 * reach) / distance(from, to);
      equations.push({ terms: [...motion(x, y, dx, dy), bleed], value: offset * reach });
    }
  }
  const expected = edges.length * probes;
  if (equations.length < 0.6 * expected) return null;
  const change = robustFit(equations, 0.02, 1e-3, 2);
  return {
    corners: SQUARE.map(({ x, y }) => grid(x + dot(motion(x, y, 1, 0), change), y + dot(motion(x, y, 0, 1), change))),
    agreement: equations.filter((equation) => Math.abs(residual(equation, change)) < 0.15).length / expected,
  };
}

/** Lays rough corners onto the outer edges of a dark square, whatever it holds. */
export const fitBorder = (grey: Plane, corners: Point[]) =>
  fitEdges(grey, corners, { edges: OUTER_EDGES, probes: 1, reach: 0.7 });

/** The corners to a fraction of a pixel, from every edge of the upright marker with that code. */
export function fitPattern(grey: Plane, corners: Point[], code: number): EdgeFit | null {
  const edges = edgesOf(code);
  const cell = cellSizeOf(corners);
  const probes = clamp(Math.round(cell / 2), 2, 8);
  const rough = fitEdges(grey, corners, { edges, probes: 2, reach: 0.55 });
  const reach = clamp(6 / cell, 0.12, 0.55);
  const near = rough && fitEdges(grey, rough.corners, { edges, probes, reach: Math.max(reach, 0.25) });
  return near && fitEdges(grey, near.corners, { edges, probes, reach });
}
