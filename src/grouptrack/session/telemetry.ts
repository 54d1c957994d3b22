import { conf } from '#/core/conf';
import { log } from '#/core/diagnostics/log';
import { recordUsageSession } from '#/core/diagnostics/satisfaction';
import type { Role } from '#/grouptrack/protocol/events';
import { nowSec } from '#/grouptrack/tracks/time';
import type { ActiveGroup } from './activeGroup';

/** A session in figures, without a name or a place. */
export interface GroupGpsTelemetry {
  role: Role;
  durationSec: number;
  peers: number;
  distanceM: number;
  points: number;
  recording: boolean;
  groupRecording: boolean;
  connected: boolean;
  distanceKm: number;
}

export const buildGroupGpsTelemetry = (figures: Omit<GroupGpsTelemetry, 'distanceKm'>): GroupGpsTelemetry => ({
  ...figures,
  distanceKm: Math.round(figures.distanceM / 10) / 100,
});

export const groupGpsWorthReporting = (durationSec: number): boolean =>
  durationSec >= conf.groupTrack.telemetry.minSessionSec;

export function reportSession({ role, feed, recorder, startedAt }: ActiveGroup): void {
  const durationSec = nowSec() - startedAt;
  if (!groupGpsWorthReporting(durationSec)) return;
  const { members, groupRecording, connected } = feed.snapshot();
  const { selfDistanceM: distanceM, points, recording } = recorder.current();
  const figures = { role, durationSec, peers: members.length, distanceM, points, recording, groupRecording, connected };
  log.info('groupgps.telemetry.session', 'group gps', { ...buildGroupGpsTelemetry(figures) });
  void recordUsageSession();
}
