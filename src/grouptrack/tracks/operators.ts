import { conf } from '#/core/conf';
import { haversineM, type LatLon } from '#/core/geo';
import type { TimeWindow } from './time';

export interface Operator {
  pubkey: string;
  alias: string;
  isSelf: boolean;
}

/** One observed position of one participant. */
export interface TrackPoint extends Operator, LatLon {
  /** Accuracy in metres. */
  acc?: number;
  /** Degrees clockwise from north. */
  hdg?: number;
  /** m/s */
  spd?: number;
  /** Metres. */
  alt?: number;
  /** Whole epoch seconds. */
  t: number;
}

export interface OperatorTrack extends Operator {
  /** In strictly rising time. */
  points: TrackPoint[];
}

export interface OperatorMetrics extends Operator {
  pointCount: number;
  firstT: number;
  lastT: number;
  durationSec: number;
  distanceM: number;
  movingSec: number;
  maxSpeedMps: number;
  avgSpeedMps: number;
  bbox: { minLat: number; minLon: number; maxLat: number; maxLon: number } | null;
}

interface MetricsOptions {
  /** A shorter step is the receiver's jitter. */
  minMoveM?: number;
  /** A faster step is a jump of the position. */
  maxJumpMps?: number;
}

export const operatorName = ({ alias, pubkey }: Pick<Operator, 'alias' | 'pubkey'>) => alias || pubkey.slice(0, 8);

/** Of points with the same time the later one stays. */
function inTimeOrder(points: TrackPoint[]): TrackPoint[] {
  // As they come from the store, they need no sorting, which is slow on the phone.
  if (points.every((point, index) => index === 0 || points[index - 1].t < point.t)) return points;
  return [...new Map(points.map((point) => [point.t, point])).values()].sort((a, b) => a.t - b.t);
}

/** The own track first, then the others by their latest alias. */
export function groupByOperator(points: readonly TrackPoint[]): OperatorTrack[] {
  const byKey = new Map<string, TrackPoint[]>();
  for (const point of points) {
    const known = byKey.get(point.pubkey);
    if (known) known.push(point);
    else byKey.set(point.pubkey, [point]);
  }
  const tracks = [...byKey.values()].map(inTimeOrder).map((ordered) => {
    const { pubkey, alias, isSelf } = ordered[ordered.length - 1];
    return { pubkey, alias, isSelf, points: ordered };
  });
  return tracks.sort((a, b) => Number(b.isSelf) - Number(a.isSelf) || a.alias.localeCompare(b.alias));
}

function extent(points: readonly LatLon[]): OperatorMetrics['bbox'] {
  if (points.length === 0) return null;
  const [first] = points;
  const box = { minLat: first.lat, minLon: first.lon, maxLat: first.lat, maxLon: first.lon };
  for (const { lat, lon } of points) {
    if (lat < box.minLat) box.minLat = lat;
    if (lat > box.maxLat) box.maxLat = lat;
    if (lon < box.minLon) box.minLon = lon;
    if (lon > box.maxLon) box.maxLon = lon;
  }
  return box;
}

export function operatorMetrics({ points, ...operator }: OperatorTrack, options: MetricsOptions = {}): OperatorMetrics {
  const { minMoveM = conf.groupTrack.record.minMoveM, maxJumpMps = conf.groupTrack.record.maxJumpMps } = options;
  let distanceM = 0;
  let movingSec = 0;
  let maxSpeedMps = 0;
  for (let index = 1; index < points.length; index++) {
    const metres = haversineM(points[index - 1], points[index]);
    const seconds = points[index].t - points[index - 1].t;
    const speed = metres / seconds;
    if (metres < minMoveM || speed > maxJumpMps) continue;
    distanceM += metres;
    movingSec += seconds;
    if (speed > maxSpeedMps) maxSpeedMps = speed;
  }
  const firstT = points[0]?.t ?? 0;
  const lastT = points[points.length - 1]?.t ?? 0;
  return {
    ...operator,
    pointCount: points.length,
    firstT,
    lastT,
    durationSec: Math.max(0, lastT - firstT),
    distanceM,
    movingSec,
    maxSpeedMps,
    avgSpeedMps: movingSec > 0 ? distanceM / movingSec : 0,
    bbox: extent(points),
  };
}

export const windowTrack = (track: OperatorTrack, fromT: number, toT: number): OperatorTrack => ({
  ...track,
  points: track.points.filter(({ t }) => t >= fromT && t <= toT),
});

/** An operator without a point in the window stays, with all figures zero. */
export function summarize(
  points: readonly TrackPoint[],
  window?: TimeWindow | null,
  options?: MetricsOptions,
): OperatorMetrics[] {
  return groupByOperator(points).map((track) =>
    operatorMetrics(window ? windowTrack(track, window.fromT, window.toT) : track, options),
  );
}

export function timeSpan(points: readonly { t: number }[]): TimeWindow | null {
  if (points.length === 0) return null;
  const span = { fromT: points[0].t, toT: points[0].t };
  for (const { t } of points) {
    if (t < span.fromT) span.fromT = t;
    if (t > span.toT) span.toT = t;
  }
  return span;
}
