/** Photos with known truth. What a caller doesn't fix is drawn from the seed, up to as bad as a real photo gets. */
import sharp from 'sharp';
import type { Marker, Point } from '#/chrono/vision/contract';
import { distance } from '#/chrono/vision/pixels/geometry';
import type { Photo } from '#/chrono/vision/pixels/picture';
import { conf } from '#/core/conf';
import { FOCAL_RATIO, photograph, projection, type Shot } from './camera';
import { type Chance, chance } from './chance';
import { hole, markerPaper, numbers, redMark, reflecting, targetPaper } from './prints';

const SIZES = [
  [1200, 1600],
  [1080, 1920],
  [1944, 2592],
  [2448, 3264],
  [3000, 4000],
];
const CORNERS = [
  [-1, -1],
  [1, -1],
  [1, 1],
  [-1, 1],
];

/** Upright, square-on and well lit; a browser's camera can show it. */
export const EASY: Partial<Shot> = {
  width: 1200,
  height: 1600,
  at: { x: 0.5, y: 0.5 },
  rollDeg: 0,
  tiltDeg: 0,
  curlMm: 0,
  blurPx: 0.7,
  shadow: 0,
  glare: 0,
  warmth: 0,
  exposure: 1,
  exifOrientation: 1,
};

function anyShot(dice: Chance): Omit<Shot, 'distanceM' | 'at'> {
  const [short, long] = dice.oneOf(SIZES);
  return {
    ...(dice.happens(0.7) ? { width: short, height: long } : { width: long, height: short }),
    rollDeg: dice.oneOf([0, 0, 90, 180, 270]) + dice.between(-15, 15),
    tiltDeg: dice.between(0, 40),
    tiltAxisDeg: dice.between(0, 360),
    curlMm: 0,
    blurPx: dice.between(0.5, 1.3),
    noise: dice.between(2, 7),
    shadow: dice.happens(0.5) ? dice.between(0.3, 0.75) : 0,
    glare: dice.happens(0.25) ? dice.between(0.05, 0.2) : 0,
    warmth: dice.happens(0.3) ? dice.between(0, 1) : 0,
    exposure: dice.between(0.35, 1.25),
    sharpened: dice.happens(0.5),
    exifOrientation: dice.oneOf([1, 3, 6, 8] as const),
    quality: 60,
  };
}

const cornersAround = (centre: Point, sideMm: number) =>
  CORNERS.map(([dx, dy]) => ({ x: centre.x + (dx * sideMm) / 2, y: centre.y + (dy * sideMm) / 2 }));

export interface MarkerScene extends Partial<Shot> {
  id?: number;
  /** Sets the distance so that the marker, were it square-on, is this wide. */
  sidePx?: number;
  /** The white paper round it. */
  marginMm?: number;
}

/** The rangefinder's marker. */
export async function markerPhoto(seed: number, scene: MarkerScene = {}) {
  const dice = chance(seed);
  const { markerId, markerMm } = conf.chronograph.rangefinder;
  const { id = markerId, marginMm = 30, sidePx = 18 * 2 ** dice.between(0, 4), ...fixed } = scene;
  const drawn = { ...anyShot(dice), at: { x: dice.between(0.35, 0.65), y: dice.between(0.35, 0.65) }, ...fixed };
  const shot = { distanceM: (FOCAL_RATIO * Math.min(drawn.width, drawn.height) * markerMm) / 1000 / sidePx, ...drawn };
  const paper = markerPaper(id, markerMm, marginMm);
  const markers: Marker[] = [{ id, corners: cornersAround({ x: 0, y: 0 }, markerMm).map(projection(paper, shot)) }];
  return { jpeg: await photograph(paper, shot, dice), shot, markers };
}

export interface TargetScene extends Partial<Shot> {
  /** In centimetres from the centre, y up. */
  impacts?: Point[];
  /** What shows through the holes. */
  backing?: 'dark' | 'light';
  marks?: 'dot' | 'ring';
  hiddenMarkers?: number[];
}

/** A group in which some holes lie on the thick ring and some touch, but none is nearer to another than `apartCm`. */
function anyGroup(dice: Chance, apartCm: number): Point[] {
  const around = ({ x, y }: Point, radius: number) => {
    const angle = dice.between(0, 2 * Math.PI);
    return { x: x + radius * Math.cos(angle), y: y + radius * Math.sin(angle) };
  };
  const bull = { x: 0, y: 0 };
  const aim = around(bull, dice.between(0, 3));
  const spread = dice.between(2.5, 5.5);
  const group = [around(bull, conf.precision.bullRadiusCm + dice.between(-0.4, 0.4))];
  while (group.length < 12) {
    const next = dice.happens(0.2)
      ? around(dice.oneOf(group), apartCm * dice.between(1, 1.5))
      : around(aim, spread * Math.sqrt(dice.between(0, 1)));
    if (distance(next, bull) < 8.7 && group.every((other) => distance(other, next) >= apartCm)) group.push(next);
  }
  return group;
}

/** The marksmanship target, shot at. */
export async function targetPhoto(seed: number, scene: TargetScene = {}) {
  const dice = chance(seed);
  const {
    marks,
    backing = dice.oneOf(['dark', 'dark', 'light']),
    hiddenMarkers = [],
    impacts: given,
    ...fixed
  } = scene;
  const impacts = given ?? anyGroup(dice, marks ? { dot: 0.7, ring: 0.9 }[marks] : 0.42);
  const level = backing === 'dark' ? dice.between(0.02, 0.12) : dice.between(0.25, 0.5);
  const onPaper = impacts.map(({ x, y }) => ({ x: 10 * x, y: -10 * y }));
  const drawing = [
    dice.happens(0.4) ? numbers(dice) : '',
    ...onPaper.map((at) => (marks ? redMark(dice, at, marks) : '')),
    // A dot covers the dent of a BB that didn't go through.
    ...onPaper.map((at) => (marks === 'dot' ? '' : hole(dice, at, reflecting(level, 0.85 * level, 0.65 * level)))),
  ];
  const paper = targetPaper(drawing.join(''), hiddenMarkers);
  const shot: Shot = {
    ...anyShot(dice),
    at: { x: dice.between(0.48, 0.52), y: dice.between(0.48, 0.52) },
    distanceM: dice.between(0.42, 0.7),
    curlMm: dice.happens(0.5) ? dice.between(-6, 6) : 0,
    blurPx: dice.between(0.6, 1.8),
    quality: 60,
    ...fixed,
  };
  const { markerIds, markerCentersCm, markerSizeCm } = conf.precision;
  const markers: Marker[] = markerIds
    .map((id, i) => {
      const [x, y] = markerCentersCm[i];
      return { id, corners: cornersAround({ x: 10 * x, y: -10 * y }, 10 * markerSizeCm).map(projection(paper, shot)) };
    })
    .filter(({ id }) => !hiddenMarkers.includes(id));
  return { jpeg: await photograph(paper, shot, dice), shot, markers, impacts };
}

/** Upright, as a canvas would give it. */
export async function pixelsOf(image: Buffer): Promise<Photo> {
  const { data, info } = await sharp(image)
    .rotate()
    .toColourspace('srgb')
    .ensureAlpha()
    .raw()
    .toBuffer({ resolveWithObject: true });
  return { width: info.width, height: info.height, data };
}

const { precision } = conf;
const redParams = [precision.blobMinAreaCm2, precision.blobMaxAreaCm2, 20, precision.outerRadiusCm];

/** What the impact detectors are told about the sheet. */
export const SEARCH = {
  ids: precision.markerIds,
  corners: precision.markerCentersCm
    .flatMap(([x, y]) => cornersAround({ x, y: -y }, precision.markerSizeCm))
    .flatMap(({ x, y }) => [x, -y]),
  params: [...redParams, precision.autoBlockSize, precision.autoC, precision.autoMinCircularity],
  ringsCm: precision.ringsCm,
};
export const RED_HSV = Object.values(precision.redHsv).flat();

/** Pairs each true impact with a found one within 3 mm, nearest first. The errors are in millimetres. */
export function compareImpacts(truth: Point[], found: Point[]) {
  const pairs = truth.flatMap((real) => found.map((seen) => ({ real, seen, mm: 10 * distance(real, seen) })));
  const paired = new Set<Point>();
  const errors: number[] = [];
  for (const { real, seen, mm } of pairs.sort((a, b) => a.mm - b.mm)) {
    if (mm > 3 || paired.has(real) || paired.has(seen)) continue;
    paired.add(real).add(seen);
    errors.push(mm);
  }
  const unpaired = (points: Point[]) => points.filter((point) => !paired.has(point));
  return { errors, missed: unpaired(truth), phantoms: unpaired(found) };
}
