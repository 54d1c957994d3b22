/**
 * Turns points into SVG path strings with one decimal; separate strokes can be joined by
 * concatenation, since each starts with its own move.
 */
export type Point = readonly [x: number, y: number];

/**
 * NaN and infinities become 0, keeping the path parseable.
 */
const onScreen = (value: number) => (Number.isFinite(value) ? value : 0).toFixed(1);

/** SVG path data. */
export const polyline = (points: readonly Point[]) =>
  points.map(([x, y], i) => `${i ? 'L' : 'M'}${onScreen(x)} ${onScreen(y)}`).join('');

export const segment = (from: Point, to: Point) => polyline([from, to]);

export const cross = ([x, y]: Point, arm: number) =>
  segment([x - arm, y - arm], [x + arm, y + arm]) + segment([x - arm, y + arm], [x + arm, y - arm]);
