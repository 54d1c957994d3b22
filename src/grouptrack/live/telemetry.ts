/*
 * Turns the figures of a finished session into one log entry and counts the session as usage.
 * Sessions shorter than the configured minimum leave neither.
 */
import { conf } from '#/core/conf';
import { log } from '#/core/diagnostics/log';
import { recordUsageSession } from '#/core/diagnostics/satisfaction';
import type { Role } from '#/grouptrack/protocol/events';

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

/**
 * Callers can't pass the kilometres, which are always derived from `distanceM`.
 */
type Figures = Omit<GroupGpsTelemetry, 'distanceKm'>;

/**
 * Rounds to hundredths of a kilometre: 1234 m gives 123.4, rounded to 123, and so 1.23 km.
 */
export const buildGroupGpsTelemetry = (figures: Figures): GroupGpsTelemetry => ({
  ...figures,
  distanceKm: Math.round(figures.distanceM / 10) / 100,
});

export const groupGpsWorthReporting = (durationSec: number): boolean =>
  durationSec >= conf.groupTrack.telemetry.minSessionSec;

export function reportSession(figures: Figures): void {
  if (!groupGpsWorthReporting(figures.durationSec)) return;
  log.info('groupgps.telemetry.session', 'group gps', { ...buildGroupGpsTelemetry(figures) });
  void recordUsageSession();
}
