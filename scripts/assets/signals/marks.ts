import { area, COLORS, merged, type Point, path, place, rod, stroke } from './shapes';

const C = COLORS;

export const arc = ([cx, cy]: Point, rx: number, ry: number, from: number, to: number): Point[] =>
  Array.from({ length: 33 }, (_, i) => {
    const a = ((from + ((to - from) * i) / 32) * Math.PI) / 180;
    return [cx + rx * Math.cos(a), cy + ry * Math.sin(a)];
  });

/** The corners of a straight movement, as x and y in turn. */
export const via = (...numbers: number[]): Point[] =>
  numbers.flatMap((x, i) => (i % 2 ? [] : [[x, numbers[i + 1] ?? 0] as const]));

const head = (tip: Point, before: Point, size: number) => {
  const a = Math.atan2(tip[1] - before[1], tip[0] - before[0]);
  const corner = (turn: number, r: number): Point => [tip[0] + r * Math.cos(a + turn), tip[1] + r * Math.sin(a + turn)];
  return { d: path([corner(0, size), corner(2.2, size), corner(-2.2, size)], true), fill: C.motion };
};

/** The way a hand moves. */
export function arrow(
  points: readonly Point[],
  { both = false, width = 7.5, cap }: { both?: boolean; width?: number; cap?: 'butt' } = {},
): string {
  const [a, b] = points;
  const [y, z] = points.slice(-2);
  if (!a || !b || !y || !z) throw new Error('An arrow needs two points');
  const size = width * 1.6;
  return merged([{ ...rod(points, width, C.motion), cap }, head(z, y, size), ...(both ? [head(a, b, size)] : [])], 2.4);
}

/** A circling movement around something: the far half belongs behind it, the near half before it. */
export const circling = (centre: Point, rx: number, ry: number) => ({
  far: merged([rod(arc(centre, rx, ry, 180, 390), 7.5, C.motion)], 2.4),
  near: arrow(arc(centre, rx, ry, 10, 165), { cap: 'butt' }),
});

/** Short strokes that fan out to the right, up to `spread` degrees from level, where something strikes or fires. */
export const burst = ([x, y]: Point, spread: number, count: number, inner: number, outer: number): string =>
  Array.from({ length: count }, (_, i) => {
    const a = (spread * ((2 * i) / (count - 1) - 1) * Math.PI) / 180;
    const on = (r: number): Point => [x + r * Math.cos(a), y + r * Math.sin(a)];
    return merged([rod([on(inner), on(outer)], 5, C.motion)], 2);
  }).join('');

/** A person who is meant, not the one who signals. */
export const person = (x: number, top: number, size: number, color: string = C.ghost) =>
  `<g transform="translate(${x} ${top}) scale(${size})">${area(
    'M0 0C15 0 24 11 24 26C24 42 14 54 0 54C-14 54 -24 42 -24 26C-24 11 -15 0 0 0ZM-20 60Q0 68 20 60Q46 64 48 92V400H-48V92Q-46 64 -20 60Z',
    color,
  )}</g>`;

/** A thing that the figure only mimes to hold or to outline. */
export const prop = (d: string, outline = 2.4) => merged([{ d, fill: C.prop }], outline);

/** A sign for what is meant, beside the figure. */
export const symbol = (d: string, at: Point = [108, -88]) => place(stroke(d, C.ghost, 8), at);
