import { distanceM, focalRatioFromCalibration, positiveOrNull, shareOfPhoto } from '#/chrono/rangefinder/pinhole';
import type { ImpactResult } from '#/chrono/vision/contract';
import { HalvorexAruco } from '#/chrono/vision/HalvorexAruco';
import { conf } from '#/core/conf';
import { gap, meanPoint } from './groupMetrics';
import { markerLayout, type TargetImpact } from './target';

// What marker vision reads from a photo of the printed target. Photos are JPEGs as base64 text.
// No export rejects: whatever goes wrong gives null.

export interface ImpactDetection {
  /** False when the photo shows too little of the sheet to measure on it. */
  rectOk: boolean;
  impacts: TargetImpact[];
}

export interface TargetMarkerImage {
  id: number;
  /** As base64 text. */
  png: string;
}

/** From the centre of one marker to that of another. */
interface TargetSpan {
  /** In the photo, as a share of its shorter side. */
  frac: number;
  /** On the sheet. */
  spanM: number;
}

const { dictionary, exportPx, redHsv, blobMinAreaCm2, blobMaxAreaCm2, outerRadiusCm } = conf.precision;
const { autoBlockSize, autoC, autoMinCircularity } = conf.precision;

const VISION_PX_PER_CM = 20;
const LAYOUT = markerLayout();
const IDS = LAYOUT.map(({ id }) => id);
const CORNERS = LAYOUT.flatMap(({ cornersCm }) => cornersCm).flatMap(({ x, y }) => [x, y]);
const HSV = [redHsv.loLow, redHsv.loHigh, redHsv.hiLow, redHsv.hiHigh].flat();
const RED_PARAMS = [blobMinAreaCm2, blobMaxAreaCm2, VISION_PX_PER_CM, outerRadiusCm];
const AUTO_PARAMS = [...RED_PARAMS, autoBlockSize, autoC, autoMinCircularity];

/** The longest first: a pixel's error weighs least in it. */
const MARKER_PAIRS = LAYOUT.flatMap((a, place) =>
  LAYOUT.slice(place + 1).map((b) => ({
    a: a.id,
    b: b.id,
    spanM: gap(meanPoint(a.cornersCm), meanPoint(b.cornersCm)) / 100,
  })),
).sort((one, other) => other.spanM - one.spanM);

async function orNull<Result>(job: () => Promise<Result>): Promise<Result | null> {
  try {
    return await job();
  } catch {
    return null;
  }
}

/** All four in the order of their ids, or null. */
export const generateTargetMarkers = (): Promise<TargetMarkerImage[] | null> =>
  orNull(async () => {
    const images = [];
    for (const id of IDS) images.push({ id, png: await HalvorexAruco.generate(id, exportPx, dictionary) });
    return images;
  });

const detectionOf = ({ rectOk, impacts }: ImpactResult): ImpactDetection => ({
  rectOk,
  impacts: rectOk ? impacts.map(({ x, y }) => ({ x, y })) : [],
});

export const detectImpactsRed = (photo: string): Promise<ImpactDetection | null> =>
  orNull(() => HalvorexAruco.detectImpactsRed(photo, dictionary, IDS, CORNERS, HSV, RED_PARAMS).then(detectionOf));

export const detectImpactsAuto = (photo: string): Promise<ImpactDetection | null> =>
  orNull(() => HalvorexAruco.detectImpactsAuto(photo, dictionary, IDS, CORNERS, AUTO_PARAMS).then(detectionOf));

async function detectTargetSpan(photo: string): Promise<TargetSpan | null> {
  const detection = await HalvorexAruco.detect(photo, dictionary);
  const centres = new Map(detection.markers.map(({ id, corners }) => [id, meanPoint(corners)]));
  for (const { a, b, spanM } of MARKER_PAIRS) {
    const from = centres.get(a);
    const to = centres.get(b);
    if (from && to) return { frac: shareOfPhoto(gap(from, to), detection), spanM };
  }
  return null;
}

export async function measureTargetDistanceM(photo: string, focalRatio: number): Promise<number | null> {
  const span = await orNull(() => detectTargetSpan(photo));
  return span && positiveOrNull(distanceM(span.frac, focalRatio, span.spanM));
}

/** The camera's focal ratio, from a photo taken at a known distance. */
export async function calibrateTargetFocal(photo: string, knownDistanceM: number): Promise<number | null> {
  const span = await orNull(() => detectTargetSpan(photo));
  return span && positiveOrNull(focalRatioFromCalibration(span.frac, knownDistanceM, span.spanM));
}
