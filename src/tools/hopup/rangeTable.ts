import type { TrajectoryMetrics } from '#/ballistics/solvers';
import { dropAt, energyAt, speedAt, type Trajectory } from '#/ballistics/trajectory';
import { conf } from '#/core/conf';

const { chartMaxM, rangeTableStepM } = conf.tools;

export interface RangeTableRow {
  x: number;
  /** Positive above the line of sight. */
  dropCm: number;
  speed: number;
  energy: number;
}

/** One row every `stepM`; beyond the end of the flight its last values stand. */
export function rangeTable(trajectory: Trajectory, maxM: number, stepM: number): RangeTableRow[] {
  const rows: RangeTableRow[] = [];
  if (!(stepM > 0)) return rows;
  for (let x = stepM; x <= maxM + 1e-6; x += stepM)
    rows.push({
      x,
      dropCm: dropAt(trajectory, x) * 100,
      speed: speedAt(trajectory, x),
      energy: energyAt(trajectory, x),
    });
  return rows;
}

/** The part of the range table that the BB flies; `atZero` marks where it crosses the line of sight for the last time. */
export function flownTable(trajectory: Trajectory, { groundRangeM, zeroFarM }: TrajectoryMetrics) {
  const end = Math.ceil(groundRangeM / rangeTableStepM) * rangeTableStepM;
  const nearZero = chartMaxM <= 40 ? 2.6 : 5.1;
  return rangeTable(trajectory, Math.min(chartMaxM, end), rangeTableStepM)
    .filter(({ x }) => x <= groundRangeM + 0.5)
    .map((row) => ({ ...row, atZero: Math.abs(row.x - zeroFarM) < nearZero }));
}
