import { blobsOf, dilate, smooth } from '#/chrono/vision/pixels/morphology';
import { emptyPlane, levelOf, type Photo, type Plane, planeOf } from '#/chrono/vision/pixels/picture';
import { darknessOf } from './target';

/** Hue from 0 to 179, saturation and value from 0 to 255. */
type Hsv = readonly number[];

export interface Band {
  from: Hsv;
  to: Hsv;
}

const PAPER_BLOCK_CM = 2;
const NEIGHBOURHOOD_CM = 0.15;
/** The least difference between a pixel's channels that is colour and not the noise of JPEG. */
const MIN_CHROMA = 7;
const MIN_RED_CHROMA = 30;
const MIN_RED_DARKNESS = 60;
const MIN_DARKNESS = 10;
/** A pale colour's hue is unsure by so much. */
const HUE_SLACK = 4;

function toHsv(red: number, green: number, blue: number): Hsv {
  const value = Math.max(red, green, blue);
  const range = value - Math.min(red, green, blue);
  if (range === 0) return [0, 0, value];
  let sixths = 4 + (red - green) / range;
  if (value === red) sixths = 6 + (green - blue) / range;
  else if (value === green) sixths = 2 + (blue - red) / range;
  return [Math.round(30 * sixths) % 180, (255 * range) / value, value];
}

const isWithin = (hsv: Hsv, bands: Band[]) =>
  bands.some(({ from, to }) => hsv.every((part, i) => part >= from[i] && part <= to[i]));

/** JPEG smears colour over several pixels but keeps brightness sharp: colour says where ink is, darkness what shape. */
export interface Ink {
  /** How much of the green light each pixel takes. */
  darkness: Plane;
  /** The bands' hue, however pale: a pen's thin line mixes with the paper beside it. */
  tinted: Plane;
  /** The tinted patches that reach the bands themselves somewhere. */
  red: Plane;
}

export function redInk(picture: Photo, bands: Band[], pxPerCm: number): Ink {
  // Against the paper, which is orange in the evening sun and blue in its shadows.
  const absorbed = [0, 1, 2].map((channel) => {
    const light = planeOf(picture, (i) => picture.data[4 * i + channel]);
    return darknessOf(smooth(light), PAPER_BLOCK_CM * pxPerCm);
  });
  const [r, g, b] = absorbed.map(({ values }) => values);
  const balanced = (i: number) => toHsv(255 - r[i], 255 - g[i], 255 - b[i]);
  const asShot = (i: number) => toHsv(picture.data[4 * i], picture.data[4 * i + 1], picture.data[4 * i + 2]);

  const ranges = planeOf(picture, (i) => Math.max(r[i], g[i], b[i]) - Math.min(r[i], g[i], b[i]));
  const minChroma = Math.max(MIN_CHROMA, 1.3 * levelOf(ranges, 0.85));
  const chroma = planeOf(picture, (i) => {
    const range = ranges.values[i];
    // Where the paper is overexposed in one channel, even black print seems a little coloured.
    if (range < minChroma || range < 0.14 * g[i]) return 0;
    const [hue] = balanced(i);
    return bands.some(({ from, to }) => hue >= from[0] - HUE_SLACK && hue <= to[0] + HUE_SLACK / 2) ? range : 0;
  });
  const strongest = dilate(chroma, NEIGHBOURHOOD_CM * pxPerCm).values;
  const tinted = planeOf(picture, (i) => (chroma.values[i] > strongest[i] / 2 ? 255 : 0));

  const red = emptyPlane(picture);
  for (const patch of blobsOf(tinted)) {
    const vivid = patch.filter((i) => chroma.values[i] >= MIN_RED_CHROMA && g[i] >= MIN_RED_DARKNESS);
    const inBand = vivid.filter((i) => isWithin(asShot(i), bands) || isWithin(balanced(i), bands));
    if (inBand.length >= Math.max(3, vivid.length / 20)) for (const i of vivid) red.values[i] = 255;
  }
  return { darkness: absorbed[1], tinted, red };
}

/** The pixels that are at least half as dark as the darkest tinted one near them. */
export function inkedParts(darkness: Plane, tinted: Plane, reachPx: number): Plane {
  const coloured = planeOf(darkness, (i) => tinted.values[i] & darkness.values[i]);
  const darkest = dilate(coloured, reachPx).values;
  const minDarkness = Math.max(MIN_DARKNESS, 2 * levelOf(darkness, 0.8));
  return planeOf(darkness, (i) => (darkest[i] > minDarkness && darkness.values[i] > darkest[i] / 2 ? 255 : 0));
}
