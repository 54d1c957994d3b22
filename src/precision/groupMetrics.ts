/*
 * Turns a list of impacts into the figures of a group. `computeMetrics` finds the mean point
 * first, because the mean and median radius are taken about it; the spread compares the impacts
 * with each other, and the radius of a single impact is measured from the bull. The functions are
 * pure and lengths are in centimetres. An empty list gives zeros.
 */
import { clamp, mean, median } from '#/core/math';
import type { TargetImpact } from './target';

export interface MpiDirection {
  horizontal: 'left' | 'center' | 'right';
  vertical: 'down' | 'center' | 'up';
}

export interface GroupMetrics {
  count: number;
  /** `rCm` is the distance from the bull. */
  perImpact: (TargetImpact & { rCm: number })[];
  /** The mean point of impact. */
  mpi: TargetImpact;
  /**
   * How far the mean point lies from the bull; the side is told by `mpiDirection` alone.
   */
  mpiOffsetCm: number;
  mpiDirection: MpiDirection;
  groupSizeCm: number;
  meanRadiusCm: number;
  cepCm: number;
}

const BULL = { x: 0, y: 0 };
/**
 * An offset of exactly this size still counts as centred, since `side` compares strictly.
 */
const DEADBAND_CM = 0.3;

export const gap = (a: TargetImpact, b: TargetImpact): number => Math.hypot(a.x - b.x, a.y - b.y);

const radii = (impacts: TargetImpact[], centre: TargetImpact) => impacts.map((impact) => gap(impact, centre));

/**
 * Marker vision also uses this to get a marker's centre from its corners, so a change here reaches
 * the distance measurement.
 */
export const meanPoint = (impacts: TargetImpact[]): TargetImpact => ({
  x: mean(impacts.map(({ x }) => x)),
  y: mean(impacts.map(({ y }) => y)),
});

/** The extreme spread, from centre to centre. */
export const groupSizeCm = (impacts: TargetImpact[]): number =>
  Math.max(0, ...impacts.map((impact) => Math.max(...radii(impacts, impact))));

export const meanRadiusCm = (impacts: TargetImpact[], centre: TargetImpact): number => mean(radii(impacts, centre));

/** The radius about `centre` that holds half of the impacts. */
export const cepCm = (impacts: TargetImpact[], centre: TargetImpact): number => median(radii(impacts, centre));

function side<Side>(offset: number, deadband: number, below: Side, above: Side): Side | 'center' {
  if (offset > deadband) return above;
  return offset < -deadband ? below : 'center';
}

export const mpiDirection = ({ x, y }: TargetImpact, deadband = DEADBAND_CM): MpiDirection => ({
  horizontal: side(x, deadband, 'left', 'right'),
  vertical: side(y, deadband, 'down', 'up'),
});

/**
 * The dead band affects only the words for the direction: a mean point at (0.3, -0.3) is centred
 * on both axes, yet its offset is still 0.424.
 */
export function computeMetrics(impacts: TargetImpact[], deadband = DEADBAND_CM): GroupMetrics {
  const mpi = meanPoint(impacts);
  return {
    count: impacts.length,
    perImpact: impacts.map((impact) => ({ ...impact, rCm: gap(impact, BULL) })),
    mpi,
    mpiOffsetCm: gap(mpi, BULL),
    mpiDirection: mpiDirection(mpi, deadband),
    groupSizeCm: groupSizeCm(impacts),
    meanRadiusCm: meanRadiusCm(impacts, mpi),
    cepCm: cepCm(impacts, mpi),
  };
}

/** Null when no shots were declared. */
export const onSheetRate = (impactCount: number, shotsDeclared: number): number | null =>
  shotsDeclared > 0 ? clamp(impactCount / shotsDeclared, 0, 1) : null;

/**
 * Centimetres times 10 are millimetres, and millimetres per metre are milliradians: 3 cm at 10 m
 * gives 3. A NaN distance fails the comparison and gives null.
 */
export const angularMrad = (groupCm: number, distanceM: number | null): number | null =>
  distanceM !== null && distanceM > 0 ? (10 * groupCm) / distanceM : null;
