import { log } from '#/core/diagnostics/log';
import { recordUsageSession } from '#/core/diagnostics/satisfaction';
import { addPrecision } from '#/equipment/registry/logs';
import { num, wholeNum } from '#/i18n/numbers';
import { computeMetrics, onSheetRate } from './groupMetrics';
import { buildMarksmanshipTelemetry, marksmanshipWorthReporting } from './marksmanshipTelemetry';
import type { TargetImpact } from './target';

export type DistanceSource = 'typed' | 'measured';

/** How the impacts were found: by hand, by their red marks, or as holes. */
export type MarkMode = 'tap' | 'red' | 'auto';

/** One group, as the shooter has described it. */
export interface Practice {
  distanceM: number | null;
  distanceSource: DistanceSource;
  bbWeightG: number | null;
  shotsDeclared: number | null;
  mode: MarkMode;
  impacts: TargetImpact[];
}

/** A typed distance or mass; null unless it is a number above 0. */
export const amountOf = (text: string): number | null => (num(text) > 0 ? num(text) : null);

/** As `amountOf`, for a number of shots. */
export const shotsOf = (text: string): number | null => (wholeNum(text) > 0 ? wholeNum(text) : null);

/** A reading of the rangefinder for the distance field: to the centimetre, without trailing zeros. */
export const distanceText = (metres: number): string => String(Number(metres.toFixed(2)));

/** Enters the group in the replica's marksmanship log. Only what was stored is reported. */
export async function savePractice(marcadoraId: string, { impacts, ...conditions }: Practice): Promise<void> {
  const { count, mpi, mpiOffsetCm, groupSizeCm, meanRadiusCm, cepCm } = computeMetrics(impacts);
  const figures = {
    ...conditions,
    impactsDetected: count,
    onSheetRate: onSheetRate(count, conditions.shotsDeclared ?? 0),
    groupCm: groupSizeCm,
    meanRadiusCm,
    cepCm,
    mpiOffsetCm,
  };
  await addPrecision(marcadoraId, { ...figures, mpiX: mpi.x, mpiY: mpi.y, impacts });

  if (!marksmanshipWorthReporting(count)) return;
  const telemetry = buildMarksmanshipTelemetry({ ...figures, hasMarcadora: true });
  log.info('marksmanship.telemetry.session', `marks ${marcadoraId}`, { ...telemetry });
  void recordUsageSession();
}
