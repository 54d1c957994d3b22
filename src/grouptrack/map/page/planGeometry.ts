import type { LatLonPair } from '#/grouptrack/map/contract';

type Vector = [number, number, number];
/** By rows. */
type Matrix = Vector[];
export interface Pixel {
  x: number;
  y: number;
}

/** Clockwise from the top left; null when there are neither three nor four. */
export function fourCorners(corners: LatLonPair[]): LatLonPair[] | null {
  if (corners.length !== 3) return corners.length === 4 ? corners : null;
  const [topLeft, topRight, bottomLeft] = corners;
  const opposite = (axis: 0 | 1) => topRight[axis] + bottomLeft[axis] - topLeft[axis];
  return [topLeft, topRight, [opposite(0), opposite(1)], bottomLeft];
}

const dot = (a: Vector, b: Vector) => a[0] * b[0] + a[1] * b[1] + a[2] * b[2];
const cross = (a: Vector, b: Vector): Vector => [
  a[1] * b[2] - a[2] * b[1],
  a[2] * b[0] - a[0] * b[2],
  a[0] * b[1] - a[1] * b[0],
];

/** The rows of the adjugate of the matrix with these columns. */
const adjugate = ([a, b, c]: Vector[]): Matrix => [cross(b, c), cross(c, a), cross(a, b)];

/** The columns of the matrix that takes the projective basis to four points. */
function fromBasis(points: Pixel[]): Vector[] {
  const [a, b, c, d] = points.map(({ x, y }): Vector => [x, y, 1]);
  const weights = adjugate([a, b, c]).map((row) => dot(row, d));
  return [a, b, c].map((column, index) => column.map((value) => value * weights[index]) as Vector);
}

/** The CSS transform that takes four points to four others; null when no projective one does. */
export function projectiveTransform(from: Pixel[], to: Pixel[]): string | null {
  const toBasis = adjugate(fromBasis(from));
  const target = fromBasis(to);
  const at = (row: number, column: number) =>
    target.reduce((sum, vector, index) => sum + vector[row] * toBasis[index][column], 0);
  const scale = at(2, 2);
  if (scale === 0) return null;
  const column = (index: number) => [at(0, index) / scale, at(1, index) / scale, 0, at(2, index) / scale];
  return `matrix3d(${[...column(0), ...column(1), 0, 0, 1, 0, ...column(2)].join(',')})`;
}
