import { conf } from '#/core/conf';
import { fmt } from '#/i18n/numbers';

/** The last shot that a visit to the hop-up lab looked at. */
export interface HopUpSnapshot {
  fps: number;
  massG: number;
  targetM: number;
  hopFraction: number;
  hopMode: 'auto' | 'manual';
  effRangeM: number;
  reachesTarget: boolean;
  windMps: number;
  tempC: number;
  altitudeM: number;
  chronoLock: boolean;
}

export interface HopUpTelemetry extends HopUpSnapshot {
  /** How far the effective range goes beyond the target; negative when it ends before. */
  marginM: number;
  hasWind: boolean;
}

export const buildHopUpTelemetry = (snapshot: HopUpSnapshot): HopUpTelemetry => ({
  ...snapshot,
  marginM: Number(fmt(snapshot.effRangeM - snapshot.targetM, 1)),
  hasWind: snapshot.windMps > 0,
});

export const hopUpWorthReporting = (solves: number): boolean => solves >= conf.ballistics.telemetry.minSolvesToReport;
