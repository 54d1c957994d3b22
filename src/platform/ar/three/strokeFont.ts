import type { Vector } from '#/platform/ar/contract';

// The phone has no canvas to set text on, so signs are drawn as lines.

/** A sign is its strokes, and a stroke its points: two digits each, x from 0 to 4 and y from 0 to 6 upwards. */
const SIGNS: Record<string, string[]> = {
  0: ['10 30 41 45 36 16 05 01 10'],
  1: ['15 26 20', '10 30'],
  2: ['05 16 36 45 44 00 40'],
  3: ['05 16 36 45 44 33 23', '33 42 41 30 10 01'],
  4: ['30 36 02 42'],
  5: ['46 06 04 34 43 41 30 10 01'],
  6: ['36 26 04 01 10 30 41 42 33 03'],
  7: ['06 46 10'],
  8: ['13 04 05 16 36 45 44 33 13 02 01 10 30 41 42 33'],
  9: ['10 20 42 45 36 16 05 04 13 43'],
  A: ['00 04 26 44 40', '02 42'],
  B: ['00 06 36 45 44 33 03', '33 42 41 30 00'],
  C: ['45 36 16 05 01 10 30 41'],
  D: ['00 06 26 44 42 20 00'],
  E: ['46 06 00 40', '03 33'],
  F: ['46 06 00', '03 33'],
  G: ['45 36 16 05 01 10 40 43 23'],
  H: ['06 00', '46 40', '03 43'],
  I: ['16 36', '26 20', '10 30'],
  J: ['46 41 30 10 01'],
  K: ['06 00', '46 13 40', '03 13'],
  L: ['06 00 40'],
  M: ['00 06 23 46 40'],
  N: ['00 06 40 46'],
  O: ['10 30 41 45 36 16 05 01 10'],
  P: ['00 06 36 45 44 33 03'],
  Q: ['10 20 42 45 36 16 05 01 10', '22 40'],
  R: ['00 06 36 45 44 33 03', '23 40'],
  S: ['45 36 16 05 04 13 33 42 41 30 10 01'],
  T: ['06 46', '26 20'],
  U: ['06 01 10 30 41 46'],
  V: ['06 20 46'],
  W: ['06 10 23 30 46'],
  X: ['06 40', '00 46'],
  Y: ['06 23 46', '23 20'],
  Z: ['06 46 00 40'],
  m: ['00 04 34 43 40', '24 20'],
  '-': ['13 33'],
  '.': ['10 20 21 11 10'],
  '◈': ['20 43 26 03 20', '22 24'],
};

/** In units of the grid. */
const EM = 8.5;
const ADVANCE = 5.6;
const CENTRE = { x: 2, y: 3 };

/** Both widths are shares of the em. */
export const STROKE_WIDTH = 0.1;
export const OUTLINE_WIDTH = 0.2;

/** Centred on the origin. A sign that the font lacks leaves a gap. */
export function strokesOf(text: string, em: number): Vector[][] {
  const unit = em / EM;
  return [...text].flatMap((sign, index) => {
    const left = (index - (text.length - 1) / 2) * ADVANCE - CENTRE.x;
    const pointOf = (digits: string): Vector => [
      (left + Number(digits[0])) * unit,
      (Number(digits[1]) - CENTRE.y) * unit,
      0,
    ];
    return (SIGNS[sign] ?? []).map((stroke) => stroke.split(' ').map(pointOf));
  });
}
