import type { Facet, Point } from './meshFiles';

/**
 * A phone holder beside an accessory rail, in millimetres: x across the rail, y along it, z up from its top face.
 * The clamp slides on from the rail's end, and a cable tie through its cross slot holds it in one of the rail's grooves.
 * It prints without supports lying on its back (the plane y = 40).
 */
type Box = [x0: number, x1: number, y0: number, y1: number, z0: number, z1: number];

const RAIL = { half: 10.75, halfAtTop: 8, depth: 5.5 };
const CLAMP_HALF = 17;
const FLOOR = 6;
const BRACE = { from: CLAMP_HALF, to: 52 };

const SOLID: Box[] = [
  [-CLAMP_HALF, CLAMP_HALF, 0, 40, -RAIL.depth, FLOOR], // clamp
  [BRACE.from, BRACE.to, 28, 40, -RAIL.depth, FLOOR], // brace under the arm, cut to a wedge below
  [-CLAMP_HALF, 107, 21, 40, FLOOR, 11], // arm and floor of the tray
  [21, 24, 21, 40, 11, 26], // sides
  [104, 107, 21, 40, 11, 26],
  [21, 46, 21, 24, 11, 21], // front lips, apart so that they leave the screen's lower edge free
  [82, 107, 21, 24, 11, 21],
  [21, 107, 36, 40, 11, 61], // back
];
const HOLLOW: Box[] = [
  [-RAIL.half, RAIL.half, 0, 40, -RAIL.depth, 0], // rail
  [-CLAMP_HALF, CLAMP_HALF, 8, 13, -RAIL.depth / 2, 0], // slot for the cable tie
  [56, 72, 24, 36, FLOOR, 11], // charging plug
];

const contains = ([x0, x1, y0, y1, z0, z1]: Box, [x, y, z]: Point) =>
  x > x0 && x < x1 && y > y0 && y < y1 && z > z0 && z < z1;

const isSolid = (at: Point) => SOLID.some((box) => contains(box, at)) && !HOLLOW.some((box) => contains(box, at));

/** Bends the straight-edged body: the rail's flanks lean by 45 degrees, and the brace runs out to nothing. */
function bend([x, y, z]: Point): Point {
  if (x > BRACE.from && z < FLOOR) {
    const left = Math.max(0, (BRACE.to - x) / (BRACE.to - BRACE.from));
    return [x, y, FLOOR - (FLOOR - z) * left];
  }
  if (Math.abs(x) >= CLAMP_HALF || z >= FLOOR) return [x, y, z];
  const fromWidest = z > 0 ? (FLOOR - z) / FLOOR : Math.abs(z + RAIL.depth / 2) / (RAIL.depth / 2);
  const half = RAIL.half - (RAIL.half - RAIL.halfAtTop) * fromWidest;
  const size = Math.abs(x);
  const bent =
    size <= RAIL.half
      ? (size / RAIL.half) * half
      : half + ((size - RAIL.half) / (CLAMP_HALF - RAIL.half)) * (CLAMP_HALF - half);
  return [Math.sign(x) * bent, y, z];
}

/** Every plane in which a box begins or ends, with more in between so that no step is longer than `step`. */
function planes(axis: 0 | 1 | 2, step: number): number[] {
  const edges = [...new Set([...SOLID, ...HOLLOW].flatMap((box) => [box[axis * 2], box[axis * 2 + 1]] as number[]))];
  edges.sort((a, b) => a - b);
  return edges.flatMap((edge, index) => {
    const next = edges[index + 1];
    if (next === undefined) return [edge];
    const parts = Math.max(1, Math.ceil((next - edge) / step));
    return Array.from({ length: parts }, (_, part) => edge + ((next - edge) * part) / parts);
  });
}

/** For each side of a cell: the step to its neighbour, and its corners counter-clockwise seen from outside. */
const SIDES: { step: Point; corners: Point[] }[] = [
  {
    step: [1, 0, 0],
    corners: [
      [1, 0, 0],
      [1, 1, 0],
      [1, 1, 1],
      [1, 0, 1],
    ],
  },
  {
    step: [-1, 0, 0],
    corners: [
      [0, 0, 0],
      [0, 0, 1],
      [0, 1, 1],
      [0, 1, 0],
    ],
  },
  {
    step: [0, 1, 0],
    corners: [
      [0, 1, 0],
      [0, 1, 1],
      [1, 1, 1],
      [1, 1, 0],
    ],
  },
  {
    step: [0, -1, 0],
    corners: [
      [0, 0, 0],
      [1, 0, 0],
      [1, 0, 1],
      [0, 0, 1],
    ],
  },
  {
    step: [0, 0, 1],
    corners: [
      [0, 0, 1],
      [1, 0, 1],
      [1, 1, 1],
      [0, 1, 1],
    ],
  },
  {
    step: [0, 0, -1],
    corners: [
      [0, 0, 0],
      [0, 1, 0],
      [1, 1, 0],
      [1, 0, 0],
    ],
  },
];

const isSame = (a: Point, b: Point) => a.every((value, axis) => value === b[axis]);

/**
 * The closed surface of the holder for the right ("r") or left ("l") side of the rail, as triangles.
 * `step` is the longest edge of a surface cell; `paint` colours a cell by its place.
 */
export function phoneMount(hand: 'r' | 'l', step = Number.POSITIVE_INFINITY, paint?: (at: Point) => Point): Facet[] {
  const [xs, ys, zs] = [planes(0, step), planes(1, step), planes(2, step)];
  const middle = (values: number[], index: number) => ((values[index] ?? NaN) + (values[index + 1] ?? NaN)) / 2;
  const cell = (i: number, j: number, k: number): Point => [middle(xs, i), middle(ys, j), middle(zs, k)];

  const facets: Facet[] = [];
  for (let i = 0; i < xs.length - 1; i++) {
    for (let j = 0; j < ys.length - 1; j++) {
      for (let k = 0; k < zs.length - 1; k++) {
        const centre = cell(i, j, k);
        if (!isSolid(centre)) continue;
        const colour = paint?.(centre);
        for (const { step: to, corners } of SIDES) {
          if (isSolid(cell(i + to[0], j + to[1], k + to[2]))) continue;
          const quad = corners.map(([a, b, c]) => {
            const [x, y, z] = bend([xs[i + a], ys[j + b], zs[k + c]] as Point);
            return (hand === 'r' ? [x, y, z] : [-x, y, z]) as Point;
          });
          if (hand === 'l') quad.reverse();
          const [a, b, c, d] = quad as [Point, Point, Point, Point];
          for (const points of [
            [a, b, c],
            [a, c, d],
          ] as [Point, Point, Point][]) {
            // Where the wedge runs out, a cell's side has shrunk to a line or a point.
            const [p, q, r] = points;
            if (!isSame(p, q) && !isSame(q, r) && !isSame(r, p)) facets.push({ points, colour });
          }
        }
      }
    }
  }
  return facets;
}
