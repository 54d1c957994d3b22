import { conf } from '#/core/conf';
import type { PlaybackTrack } from '#/grouptrack/map/contract';
import { type Encounter, encountersAmong } from '#/grouptrack/tracks/encounters';
import {
  groupByOperator,
  type OperatorTrack,
  operatorMetrics,
  type TrackPoint,
  timeSpan,
} from '#/grouptrack/tracks/operators';
import { simplifyTrack } from '#/grouptrack/tracks/paths';
import { type DwellStop, detectStops } from '#/grouptrack/tracks/stops';
import type { TimeWindow } from '#/grouptrack/tracks/time';

const OWN_COLOR = '#8ef0b0';
const PALETTE = ['#d9a441', '#5ab0ff', '#ff5a5a', '#c98bff', '#48d6c2', '#ffa24b', '#57f08a', '#f06ba3'];

export interface OperatorEntry {
  track: OperatorTrack;
  color: string;
  distanceM: number;
  maxSpeedMps: number;
  /** The simplified path. */
  simp: TrackPoint[];
  /** Every point, for the playback. */
  raw: PlaybackTrack['pts'];
  stops: DwellStop[];
}

export interface Replay {
  operators: OperatorEntry[];
  encounters: Encounter[];
  span: TimeWindow | null;
}

function entryOf(track: OperatorTrack, position: number): OperatorEntry {
  const { distanceM, maxSpeedMps } = operatorMetrics(track);
  return {
    track,
    color: track.isSelf ? OWN_COLOR : (PALETTE[position] ?? `hsl(${(47 * position) % 360}, 70%, 62%)`),
    distanceM,
    maxSpeedMps,
    simp: simplifyTrack(track.points, conf.groupTrack.record.simplifyToleranceM),
    raw: track.points.map(({ lat, lon, t }) => [lat, lon, t]),
    stops: detectStops(track),
  };
}

/** All that the replay needs of a recording, worked out once. */
export function analyseRecording(points: readonly TrackPoint[]): Replay {
  const tracks = groupByOperator(points);
  return { operators: tracks.map(entryOf), encounters: encountersAmong(tracks), span: timeSpan(points) };
}
