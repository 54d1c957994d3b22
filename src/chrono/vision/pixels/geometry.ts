import type { Point } from '#/chrono/vision/contract';
import { leastSquares, mean } from './fit';

/** Carries a point of one plane into another. */
export type Mapping = (x: number, y: number) => Point;

export const distance = (a: Point, b: Point) => Math.sqrt((a.x - b.x) ** 2 + (a.y - b.y) ** 2);

export const centreOf = (points: Point[]): Point => ({
  x: mean(points.map(({ x }) => x)),
  y: mean(points.map(({ y }) => y)),
});

/** Twice the triangle's area; positive when it runs clockwise in a picture. */
export const turn = (a: Point, b: Point, c: Point) => (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);

export function areaOf(polygon: Point[]): number {
  let twice = 0;
  for (let i = 2; i < polygon.length; i++) twice += turn(polygon[0], polygon[i - 1], polygon[i]);
  return twice / 2;
}

export const sidesOf = (polygon: Point[]) =>
  polygon.map((corner, i) => distance(corner, polygon[(i + 1) % polygon.length]));

/** For a convex polygon that runs clockwise. */
export const contains = (polygon: Point[], point: Point) =>
  polygon.every((corner, i) => turn(corner, polygon[(i + 1) % polygon.length], point) >= 0);

/** Clockwise. The points must come in reading order: by y, then by x. */
export function convexHull(points: Point[]): Point[] {
  const half = (ordered: Point[]) => {
    const chain: Point[] = [];
    for (const point of ordered) {
      while (chain.length > 1 && turn(chain[chain.length - 2], chain[chain.length - 1], point) <= 0) chain.pop();
      chain.push(point);
    }
    return chain.slice(0, -1);
  };
  return half(points).concat(half([...points].reverse()));
}

/** The perspective that takes four or more points as near as can be to their counterparts. */
export function homography(from: Point[], to: Point[]): Mapping {
  // Centred and scaled, or the equations would span twenty orders of magnitude.
  const origin = centreOf(to);
  const scale = distance(to[0], origin) || 1;
  const [a, b, c, d, e, f, g, h] = leastSquares(
    from.flatMap(({ x, y }, i) => {
      const u = (to[i].x - origin.x) / scale;
      const v = (to[i].y - origin.y) / scale;
      return [
        { terms: [x, y, 1, 0, 0, 0, -u * x, -u * y], value: u },
        { terms: [0, 0, 0, x, y, 1, -v * x, -v * y], value: v },
      ];
    }),
  );
  return (x, y) => {
    const w = scale / (g * x + h * y + 1);
    return { x: origin.x + (a * x + b * y + c) * w, y: origin.y + (d * x + e * y + f) * w };
  };
}

export interface Circle extends Point {
  radius: number;
}

/** Moves and sizes a circle onto the points near it. Those further than `reach` from its rim don't count. */
export function fitCircle(start: Circle, points: Point[], reach: number): Circle {
  let circle = start;
  for (let round = 0; round < 5; round++) {
    const equations = points
      .filter((point) => Math.abs(distance(point, circle) - circle.radius) < reach)
      .map((point) => {
        const length = distance(point, circle);
        const miss = length - circle.radius;
        const terms = [(point.x - circle.x) / (length || 1), (point.y - circle.y) / (length || 1), 1];
        return { terms, value: miss, weight: (1 - (miss / reach) ** 2) ** 2 };
      });
    if (equations.length === 0) break;
    const [dx, dy, growth] = leastSquares(equations, 2);
    circle = { x: circle.x + dx, y: circle.y + dy, radius: circle.radius + growth };
  }
  return circle;
}
