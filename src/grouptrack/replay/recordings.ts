import * as sessionStore from '#/grouptrack/session/sessionStore';
import { type OperatorMetrics, summarize, type TrackPoint, timeSpan } from '#/grouptrack/tracks/operators';
import { appendBatch, type RecordingSummary, recordedGroups } from '#/grouptrack/tracks/trackStore';
import { exposeToDriver } from '#/platform/system/testDriver';

// No test can spend an afternoon making a recording.
exposeToDriver({ appendBatch, recordSession: sessionStore.record });

export interface Recording extends RecordingSummary {
  /** Empty when the group has none, or is no longer stored. */
  name: string;
}

export async function listRecordings(): Promise<Recording[]> {
  const [summaries, groups] = await Promise.all([recordedGroups(), sessionStore.list()]);
  const names = new Map(groups.map(({ group_id, name }) => [group_id, name]));
  return summaries.map((summary) => ({ ...summary, name: names.get(summary.groupId) ?? '' }));
}

export const RANGES = [
  { key: 'all', minutes: 0, label: 'grouptrack.range_all' },
  { key: 'm60', minutes: 60, label: 'grouptrack.range_60' },
  { key: 'm30', minutes: 30, label: 'grouptrack.range_30' },
  { key: 'm15', minutes: 15, label: 'grouptrack.range_15' },
] as const;

/** Of each operator who has a point in the range, which counts back from the recording's end. */
export function figuresInRange(points: readonly TrackPoint[], rangeKey: string): OperatorMetrics[] {
  const minutes = RANGES.find(({ key }) => key === rangeKey)?.minutes;
  const span = timeSpan(points);
  const window = span && minutes ? { fromT: span.toT - minutes * 60, toT: span.toT } : null;
  return summarize(points, window).filter(({ pointCount }) => pointCount > 0);
}
