export type Point = readonly [x: number, y: number];

/** Every colour has to stand out on a near-black and on a near-white card. */
export const COLORS = {
  line: '#17231a',
  glove: '#f2c46d',
  gloveShade: '#d79f3f',
  skin: '#c98a63',
  skinShade: '#ab6d49',
  shirt: '#7f9f6c',
  shirtShade: '#678556',
  vest: '#4b6a44',
  pouch: '#5f8155',
  helmet: '#5c7d52',
  helmetShade: '#4a6842',
  lens: '#d5ece4',
  motion: '#4fe38a',
  ghost: '#7e9a86',
  prop: '#a9bdb0',
  alert: '#d3502f',
} as const;

const OUTLINE = 3;

/** One piece of a drawing: a closed area, or a line as thick as a finger when `width` is given. */
export type Piece = { d: string; fill: string; width?: number; cap?: 'butt' | 'round' };

const round = (n: number) => Math.round(n * 100) / 100;
const at = ([x, y]: Point) => `${round(x)} ${round(y)}`;

export const path = (points: readonly Point[], closed = false) => `M${points.map(at).join('L')}${closed ? 'Z' : ''}`;

export const rod = (points: readonly Point[], width: number, fill: string): Piece => ({ d: path(points), width, fill });

/** A limb between two joints of different thickness. */
export function limb([ax, ay]: Point, [bx, by]: Point, ra: number, rb: number, fill: string): Piece {
  const length = Math.hypot(bx - ax, by - ay) || 1;
  const along = Math.atan2(by - ay, bx - ax);
  const lean = Math.acos(Math.max(-1, Math.min(1, (ra - rb) / length)));
  const on = (x: number, y: number, r: number, angle: number): Point => [
    x + r * Math.cos(angle),
    y + r * Math.sin(angle),
  ];
  const [a1, b1] = [on(ax, ay, ra, along + lean), on(bx, by, rb, along + lean)];
  const [a2, b2] = [on(ax, ay, ra, along - lean), on(bx, by, rb, along - lean)];
  return {
    d: `M${at(a1)}L${at(b1)}A${rb} ${rb} 0 ${rb > ra ? 1 : 0} 0 ${at(b2)}L${at(a2)}A${ra} ${ra} 0 ${rb > ra ? 0 : 1} 0 ${at(a1)}Z`,
    fill,
  };
}

/** Pieces that share one outline: they merge where they overlap, and the outline shows through where they part. */
export function merged(pieces: readonly Piece[], outline = OUTLINE): string {
  const draw = ({ d, width, cap = 'round' }: Piece, color: string, grow: number) =>
    width
      ? `<path d="${d}" fill="none" stroke="${color}" stroke-width="${width + grow}" stroke-linecap="${cap}" stroke-linejoin="round"/>`
      : `<path d="${d}" fill="${color}"${grow ? ` stroke="${color}" stroke-width="${grow}" stroke-linejoin="round"` : ''}/>`;
  return pieces.map((p) => draw(p, COLORS.line, outline * 2)).join('') + pieces.map((p) => draw(p, p.fill, 0)).join('');
}

export const stroke = (d: string, color: string, width: number, extra = '') =>
  `<path d="${d}" fill="none" stroke="${color}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round" ${extra}/>`;

export const area = (d: string, fill: string, extra = '') => `<path d="${d}" fill="${fill}" ${extra}/>`;

export const place = (svg: string, [x, y]: Point, turn = 0, scaleX = 1, scaleY = scaleX) =>
  `<g transform="translate(${round(x)} ${round(y)}) rotate(${round(turn)}) scale(${scaleX} ${scaleY})">${svg}</g>`;
