/*
 * Prepares a session's figures for the log, adding the angular group size, and sets the number of
 * impacts from which a session is reported.
 */
import { conf } from '#/core/conf';
import type { PrecisionSession } from '#/equipment/registry/logs';
import { angularMrad } from './groupMetrics';

/** A saved session in figures, without its single impacts. */
export interface MarksmanshipTelemetry
  extends Omit<PrecisionSession, 'id' | 'marcadoraId' | 'impacts' | 'mpiX' | 'mpiY' | 'measuredAt' | 'notes'> {
  hasMarcadora: boolean;
  angularMrad: number | null;
}

/**
 * The angle is derived from the record itself, so it can't disagree with its group size and
 * distance.
 */
export const buildMarksmanshipTelemetry = (
  record: Omit<MarksmanshipTelemetry, 'angularMrad'>,
): MarksmanshipTelemetry => ({ ...record, angularMrad: angularMrad(record.groupCm, record.distanceM) });

export const marksmanshipWorthReporting = (impactCount: number): boolean =>
  impactCount >= conf.precision.telemetry.minShotsToReport;
