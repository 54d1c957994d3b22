/** Painted marks. All are flat, face +Z and are centred on the origin. */
import { type Color, Vector2 } from 'three';
import { clamp, vec } from '../kit/maths';
import type { Mesh } from '../kit/mesh';
import { PALETTE } from '../kit/palette';
import { lattice, painted, placed, plate, repeated } from './shapes';

/** How far paint stands off its ground, so that the depth buffer still tells the two apart far down the range. */
export const PAINT_LIFT = 0.015;

/** Strokes through a grid 4 wide and 8 high; a point is two digits, x then y. */
const GLYPHS: Record<string, string[]> = {
  0: ['20 10 01 07 18 38 47 41 30 20'],
  1: ['06 28 20'],
  2: ['06 07 18 38 47 45 02 00 40'],
  3: ['07 18 38 47 45 34 14', '34 43 41 30 10 01'],
  4: ['28 03 02 42', '35 30'],
  5: ['48 08 05 35 44 41 30 10 01'],
  6: ['47 38 18 07 01 10 30 41 44 35 05'],
  7: ['08 48 46 10'],
  A: ['00 06 18 38 46 40', '03 43'],
  B: ['04 08 38 47 45 34 04', '34 43 41 30 00 04'],
  C: ['46 47 38 18 07 01 10 30 41 42'],
  H: ['00 08', '40 48', '04 44'],
  X: ['00 48', '08 40'],
};
const GLYPH_HEIGHT = 8;
const GLYPH_ADVANCE = 6.6;
const PEN_WIDTH = 1.4;

/** A mitred line through `path`. */
function stroke(path: Vector2[], width: number, colour: Color): Mesh {
  const heading = (from: number) => path[from + 1].clone().sub(path[from]).normalize();
  const edge = (side: number) =>
    path.map((point, i) => {
      const before = heading(Math.max(0, i - 1));
      const tangent = heading(Math.min(i, path.length - 2)).add(before);
      const reach = (side * width) / 2 / tangent.dot(before);
      return painted(vec(point.x - tangent.y * reach, point.y + tangent.x * reach, 0), vec(0, 0, 1), colour);
    });
  return lattice([edge(-1), edge(1)]);
}

export function lettering(text: string, height: number, colour: Color): Mesh {
  const unit = height / GLYPH_HEIGHT;
  return [...text].flatMap((letter, i) => {
    const left = (i - (text.length - 1) / 2) * GLYPH_ADVANCE - 2;
    const point = ([x, y]: string) => new Vector2(left + Number(x), Number(y) - GLYPH_HEIGHT / 2).multiplyScalar(unit);
    return GLYPHS[letter].flatMap((line) => stroke(line.split(' ').map(point), PEN_WIDTH * unit, colour));
  });
}

/** Points upwards. */
export function chevron(width: number, colour: Color): Mesh {
  const path = [new Vector2(-0.5, -0.25), new Vector2(0, 0.25), new Vector2(0.5, -0.25)];
  const scaled = path.map((point) => point.multiplyScalar(width));
  return stroke(scaled, width * 0.24, colour);
}

/** Slanted warning stripes that fill a rectangle. */
export function hazardBand(width: number, height: number, light = PALETTE.lens): Mesh {
  const count = Math.max(2, Math.round(width / height));
  const edge = (stripe: number, y: number, colour: Color) =>
    painted(vec((clamp(stripe / count) - 0.5) * width, y, 0), vec(0, 0, 1), colour);
  return repeated(count + 1, (i) => {
    const colour = i % 2 ? PALETTE.charcoal : light;
    return lattice([
      [edge(i - 1, -height / 2, colour), edge(i, -height / 2, colour)],
      [edge(i, height / 2, colour), edge(i + 1, height / 2, colour)],
    ]);
  });
}

/** Lettering on a board of its own. */
export function signboard(text: string, height: number, ink: Color, ground: Color): Mesh {
  const width = ((text.length * GLYPH_ADVANCE + 2) / GLYPH_HEIGHT) * height;
  return [
    ...plate([0, 0, 0], width, height * 1.6, ground),
    ...placed(lettering(text, height, ink), [0, 0, PAINT_LIFT]),
  ];
}
