/*
 * Finds the places where an operator stayed and turns such stops into a timeline of stops and
 * moves. Detection works on one track at a time and relies on its points being in rising time,
 * which groupByOperator provides. The timeline needs just the time windows of the stops, cut to
 * the span asked for.
 */
import { conf } from '#/core/conf';
import { haversineM, type LatLon } from '#/core/geo';
import { mean } from '#/core/math';
import { groupByOperator, type Operator, type OperatorTrack, type TrackPoint } from './operators';
import type { TimeWindow } from './time';

export interface DwellStop extends Operator, LatLon, TimeWindow {
  durationSec: number;
  pointCount: number;
}

export interface ActivitySegment extends TimeWindow {
  state: 'move' | 'stop';
}

interface StopOptions {
  radiusM?: number;
  minDwellSec?: number;
}

/**
 * The position is the mean of the run, so it need not be a point that was observed. The run must
 * not be empty.
 */
function stopOver(run: TrackPoint[], operator: Operator): DwellStop {
  const fromT = run[0].t;
  const toT = run[run.length - 1].t;
  return {
    ...operator,
    lat: mean(run.map(({ lat }) => lat)),
    lon: mean(run.map(({ lon }) => lon)),
    fromT,
    toT,
    durationSec: toT - fromT,
    pointCount: run.length,
  };
}

/** A stop is a run of points that stays within the radius of its first one for long enough. */
export function detectStops({ points, ...operator }: OperatorTrack, options: StopOptions = {}): DwellStop[] {
  const { dwellRadiusM, dwellMinSec } = conf.groupTrack.trackView;
  const { radiusM = dwellRadiusM, minDwellSec = dwellMinSec } = options;
  const stops: DwellStop[] = [];
  let anchor = 0;
  while (anchor < points.length) {
    let last = anchor;
    // Measured from the anchor and not from the previous point, so a slow drift ends the run as
    // well. The first point outside ends it, even if the next one is back inside.
    while (last + 1 < points.length && haversineM(points[anchor], points[last + 1]) <= radiusM) last++;
    // A single point is never a stop, even with a minimum of 0 s.
    const dwelt = last > anchor && points[last].t - points[anchor].t >= minDwellSec;
    if (dwelt) stops.push(stopOver(points.slice(anchor, last + 1), operator));
    // After a stop the search goes on behind it, so no point belongs to two stops. Otherwise it
    // moves on by one point, because a run from the next anchor may still last long enough.
    anchor = dwelt ? last + 1 : anchor + 1;
  }
  return stops;
}

export const detectStopsAll = (points: readonly TrackPoint[], options?: StopOptions): DwellStop[] =>
  groupByOperator(points).flatMap((track) => detectStops(track, options));

/** The span as one operator's stops and the moves between them. */
export function activityFromStops(fromT: number, toT: number, stops: readonly TimeWindow[]): ActivitySegment[] {
  const segments: ActivitySegment[] = [];
  let cursor = fromT;
  for (const stop of [...stops].sort((a, b) => a.fromT - b.fromT)) {
    // For a span of 0 to 100 with stops 10–30 and 20–40, the second starts at the cursor, 30. The
    // result is move 0–10, stop 10–30, stop 30–40, move 40–100.
    const start = Math.max(cursor, stop.fromT);
    const end = Math.min(toT, stop.toT);
    // Skips a stop that ends before the cursor, lies within an earlier one, or begins after the
    // span.
    if (end <= cursor || start > end) continue;
    if (start > cursor) segments.push({ fromT: cursor, toT: start, state: 'move' });
    segments.push({ fromT: start, toT: end, state: 'stop' });
    cursor = end;
  }
  if (cursor < toT) segments.push({ fromT: cursor, toT, state: 'move' });
  return segments;
}
