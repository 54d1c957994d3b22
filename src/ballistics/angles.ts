import { toDeg, toRad } from '#/core/math';

export interface CompassPoint {
  /** Text key of namespace "tools". */
  key: string;
  /** Clockwise from north. */
  deg: number;
}

export const COMPASS_16: readonly CompassPoint[] = [
  'card_n',
  'card_nne',
  'card_ne',
  'card_ene',
  'card_e',
  'card_ese',
  'card_se',
  'card_sse',
  'card_s',
  'card_ssw',
  'card_sw',
  'card_wsw',
  'card_w',
  'card_wnw',
  'card_nw',
  'card_nnw',
].map((key, i) => ({ key, deg: i * 22.5 }));

export const COMPASS_8 = COMPASS_16.filter((_, i) => i % 2 === 0);

/** Folds an angle into 0 up to but not including 360. */
export const normDeg = (deg: number): number => ((deg % 360) + 360) % 360;

/** Halfway between two points the earlier one of the list counts. */
export function nearestCompass(points: readonly CompassPoint[], bearingDeg: number): CompassPoint {
  const gap = (point: CompassPoint) => Math.abs(normDeg(point.deg - bearingDeg + 180) - 180);
  return points.reduce((nearest, point) => (gap(point) < gap(nearest) ? point : nearest));
}

export interface HeadingSample {
  /** Time in ms. */
  t: number;
  deg: number;
}

/** Mean direction of the samples no older than `windowMs`; `r` is 1 when all agree and near 0 when they scatter. */
export function circularMean(
  samples: readonly HeadingSample[],
  windowMs: number,
  nowMs: number,
): { deg: number; r: number } | null {
  let sin = 0;
  let cos = 0;
  let count = 0;
  for (const { t, deg } of samples) {
    if (nowMs - t > windowMs) continue;
    const angle = toRad(deg);
    sin += Math.sin(angle);
    cos += Math.cos(angle);
    count += 1;
  }
  if (count === 0) return null;
  return { deg: normDeg(toDeg(Math.atan2(sin, cos))), r: Math.hypot(sin, cos) / count };
}
