/*
 * Builds papers and their surroundings as strings of SVG, for the camera to rasterise. A paper
 * pairs its size in millimetres with a drawing whose origin is its middle, and overlays such as
 * holes and ink are passed in as finished strings that go on top. The background is drawn in
 * pixels of the photo instead, from its top left corner. Whatever is random comes from the
 * caller's dice, so the order of the calls decides the picture as much as the seed does.
 */
import type { Point } from '#/chrono/vision/contract';
import { CELLS, CODES, isWhite } from '#/chrono/vision/markers/dictionary';
import { conf } from '#/core/conf';
import type { Chance } from './chance';

// Drawn in millimetres from the middle of the paper, y down. Colours are the shares of light that come back.

export interface Paper {
  widthMm: number;
  heightMm: number;
  svg: string;
}

/**
 * One argument gives a grey: 0.85 becomes 217 in each channel. The numbers are linear light,
 * because the camera applies its tone curve only afterwards.
 */
export const reflecting = (red: number, green = red, blue = red) =>
  `rgb(${[red, green, blue].map((share) => Math.round(255 * share))})`;

export const WHITE = reflecting(0.85);
const TONER = reflecting(0.05);

/**
 * Only dark cells are drawn, all in one path, so white cells show whatever lies beneath. The unit
 * is the caller's: millimetres on a paper, pixels in a plain picture.
 */
export function markerSvg(code: number, centre: Point, side: number): string {
  const cell = side / CELLS;
  let path = '';
  for (let row = 0; row < CELLS; row++) {
    for (let column = 0; column < CELLS; column++) {
      if (isWhite(code, column, row)) continue;
      path += `M${centre.x - side / 2 + column * cell} ${centre.y - side / 2 + row * cell}h${cell}v${cell}h${-cell}z`;
    }
  }
  return `<path d="${path}" fill="${TONER}"/>`;
}

/**
 * The margin counts on both sides: a 40 mm marker with a margin of 4 mm needs a paper of 48 mm.
 */
export function markerPaper(id: number, sideMm: number, marginMm: number): Paper {
  const size = sideMm + 2 * marginMm;
  return { widthMm: size, heightMm: size, svg: markerSvg(CODES[id], { x: 0, y: 0 }, sideMm) };
}

/** `over` is drawn on top of the print. */
export function targetPaper(over: string, hiddenMarkers: number[] = []): Paper {
  const { ringsCm, outerRadiusCm, bullRadiusCm, markerIds, markerCentersCm, markerSizeCm } = conf.precision;
  const ring = (radiusCm: number, width: number) => `<circle r="${10 * radiusCm}" stroke-width="${width}"/>`;
  const markers = markerIds.map((id, i) => {
    const [x, y] = markerCentersCm[i];
    // The configuration is in centimetres with y up, so (2, 3) becomes (20, -30) here. A hidden
    // marker yields an empty string rather than being filtered out first, because the index must
    // keep matching ids to centres.
    return hiddenMarkers.includes(id) ? '' : markerSvg(CODES[id], { x: 10 * x, y: -10 * y }, 10 * markerSizeCm);
  });
  // The bracket at the bottom runs from x = -25 to 25 and has to stay as long as its label says.
  // The cross leaves 3 mm free on each side of the middle. `over` comes last, so that holes and
  // ink cover the print.
  const svg = `<g fill="none" stroke="${TONER}">
      ${ringsCm.map((radius) => ring(radius, 0.2)).join('')}${ring(outerRadiusCm, 0.3)}${ring(bullRadiusCm, 1.9)}
      <path d="M-12 0h9M3 0h9M0 -12v9M0 3v9M-25 125.5v2.5h50v-2.5" stroke-width="0.4"/>
    </g>
    <g fill="${TONER}" font-family="sans-serif" text-anchor="middle">
      <circle r="0.5"/><text y="-139.5" font-size="4" font-weight="bold">Halvorex · PRECISION TARGET</text>
      <text y="124" font-size="3">50 mm</text>
    </g>${markers.join('')}${over}`;
  // A4, upright. The camera takes its view box from this size, so x runs from -105 to 105 and y
  // from -148.5 to 148.5.
  return { widthMm: 210, heightMm: 297, svg };
}

/** Scores along the rings and a note, as a player adds with a pen. */
export function numbers(dice: Chance): string {
  const text = (x: number, y: number, size: number, words: string) =>
    `<text x="${x}" y="${y}" font-size="${size}" font-family="sans-serif" fill="${reflecting(0.06, 0.06, 0.15)}">${words}</text>`;
  // Ring 3 gets a 5 at x = 33 and an 8 at y = -33; ring 7 gets a 1 at x = 73 and an 8 at y = -73.
  const scores = [3, 4, 5, 6, 7].map(
    (ring) => text(10 * ring + 3, 2, 6, `${8 - ring}`) + text(-2, -10 * ring - 3, 6, '8'),
  );
  return scores.join('') + text(dice.between(-60, 0), dice.between(40, 70), 9, '0.28 g 20 m');
}

/**
 * Gives the points of a polygon or polyline, 15 degrees apart. With 0.88 turns there are 21 steps,
 * which leave a gap of 45 degrees; with 1.15 there are 28, which overlap by 60.
 */
function roughCircle(dice: Chance, { x, y }: Point, radius: number, roughness: number, turns = 1): string {
  const start = dice.between(0, 2 * Math.PI);
  const oval = dice.between(0, 0.08);
  const points = Array.from({ length: Math.round(24 * turns) + 1 }, (_, i) => {
    const angle = (2 * Math.PI * i) / 24;
    // The cosine of twice the angle peaks at two opposite points, which makes an oval whose long
    // axis lies along `start`. The jitter is drawn anew for each point.
    const reach = radius * (1 + oval * Math.cos(2 * angle) + dice.between(-roughness, roughness));
    return `${x + reach * Math.cos(start + angle)},${y + reach * Math.sin(start + angle)}`;
  });
  return points.join(' ');
}

/** With a ragged rim, and often a tear or a flap of paper that hangs in. */
export function hole(dice: Chance, at: Point, backing: string): string {
  // A triangle from a base at `inner` to a tip at `outer`, turned at random about the hole. It
  // points outwards if `outer` is the larger, and inwards otherwise.
  const wedge = (inner: number, outer: number, halfWidth: number, fill: string) =>
    `<path d="M${inner} ${-halfWidth}L${outer} 0L${inner} ${halfWidth}z" fill="${fill}"
      transform="translate(${at.x} ${at.y}) rotate(${dice.between(0, 360)})"/>`;
  return [
    `<polygon points="${roughCircle(dice, at, dice.between(2.75, 3.2), 0.13)}" fill="${backing}"/>`,
    dice.happens(0.5) ? wedge(2, dice.between(4, 7), dice.between(0.5, 1.2), backing) : '',
    dice.happens(0.25) ? wedge(2.9, dice.between(1.3, 2.2), 0.9, reflecting(0.6)) : '',
  ].join('');
}

/** Ink only takes light away, so the print shows through it. */
export function redMark(dice: Chance, at: Point, style: 'dot' | 'ring'): string {
  const ink = reflecting(dice.between(0.55, 0.8), dice.between(0.04, 0.09), dice.between(0.05, 0.1));
  const blend = 'style="mix-blend-mode:multiply"';
  if (style === 'dot')
    return `<polygon points="${roughCircle(dice, at, dice.between(2, 4.5), 0.08)}" fill="${ink}" ${blend}/>`;
  // A polyline stays open where a polygon would close itself, so a ring may have a gap or
  // overlapping ends, as a hand draws it.
  const line = roughCircle(dice, at, dice.between(4.5, 6.5), 0.03, dice.between(0.88, 1.15));
  return `<polyline points="${line}" fill="none" stroke="${ink}" stroke-width="${dice.between(0.5, 1.3)}" ${blend}/>`;
}

/** Leaves, fences, windows, signs and grids: much that has four corners and is no marker. */
export function clutter(dice: Chance, width: number, height: number): string {
  const colour = () => {
    // Squaring makes dark colours more frequent than bright ones.
    const level = dice.between(0.15, 0.85) ** 2;
    return reflecting(level * dice.between(0.6, 1), level * dice.between(0.7, 1), level * dice.between(0.4, 1));
  };
  const box = (x: number, y: number, w: number, h: number, fill: string) =>
    `<rect x="${x}" y="${y}" width="${w}" height="${h}" fill="${fill}"/>`;
  const grid = (size: number) => {
    // The choices skip 6, the number of cells across a marker, so a grid never has a marker's cell
    // count.
    const cells = dice.oneOf([5, 7, 8, 9, 12]);
    const cell = size / cells;
    const squares = Array.from({ length: (cells - 2) ** 2 }, (_, i) =>
      dice.happens(0.5)
        ? box(cell * (1 + (i % (cells - 2))), cell * (1 + Math.floor(i / (cells - 2))), cell, cell, WHITE)
        : '',
    );
    return box(-cell, -cell, size + 2 * cell, size + 2 * cell, WHITE) + box(0, 0, size, size, TONER) + squares.join('');
  };
  const windowOf = (size: number) => {
    const panes = [0.12, 0.54].flatMap((x) =>
      [0.12, 0.54].map((y) => box(x * size, y * size, size / 3, size / 3, colour())),
    );
    return box(0, 0, size, size, TONER) + panes.join('');
  };
  const sign = (size: number) =>
    `${box(0, 0, size, size, TONER)}<text x="${size / 5}" y="${0.8 * size}" font-size="${0.85 * size}" font-family="sans-serif"
      font-weight="bold" fill="${WHITE}">${dice.oneOf([...'AEFHPRS2457'])}</text>`;
  const scatter = (count: number, draw: (size: number) => string) =>
    Array.from({ length: count }, () => {
      const place = `translate(${dice.between(0, width)} ${dice.between(0, height)}) rotate(${dice.between(0, 360)})`;
      // Sizes run from 10 to 80 pixels, with 10 to 20 as likely as 40 to 80.
      return `<g transform="${place}">${draw(10 * 2 ** dice.between(0, 3))}</g>`;
    }).join('');
  // Later shapes cover earlier ones, so the dark squares, grids, windows and signs come last,
  // where leaves can't hide them.
  return [
    box(0, 0, width, height, colour()),
    scatter(40, (size) => box(0, 0, 8 * size, dice.between(1, 6) * size, colour())),
    scatter(2500, (size) => `<ellipse rx="${size / 5}" ry="${size / 12}" fill="${colour()}"/>`),
    scatter(50, (size) => box(0, 0, 6 * size, size / 12, colour())),
    scatter(40, (size) => box(0, 0, size, size * dice.between(0.7, 1.3), TONER)),
    scatter(12, grid),
    scatter(12, windowOf),
    scatter(12, sign),
  ].join('');
}
