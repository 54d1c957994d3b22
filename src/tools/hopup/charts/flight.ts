import type { Trajectory, TrajectorySample } from '#/ballistics/trajectory';

/** Distance shown of a chart, when it is asked for none. */
const DEFAULT_RANGE_M = 100;
const DEFAULT_LAUNCH_M = 1.5;
/** Nearer than this to either end, the drop-off would only be a line upon another. */
const MIN_DROP_OFF_M = 0.5;

export const chartRange = (maxRangeM: number) => (maxRangeM > 0 ? maxRangeM : DEFAULT_RANGE_M);
export const launchHeight = (metres: number) => (Number.isFinite(metres) ? metres : DEFAULT_LAUNCH_M);

export function samplesWithin({ samples }: Trajectory, rangeM: number): TrajectorySample[] {
  const beyond = samples.findIndex(({ x }) => x > rangeM);
  return beyond < 0 ? samples : samples.slice(0, beyond);
}

/** One sample in every `step`, and always the last. */
export function thinned(samples: readonly TrajectorySample[], step: number): TrajectorySample[] {
  const every = Math.max(1, Math.floor(step));
  const last = samples.length - 1;
  return samples.filter((_, i) => i % every === 0 || i === last);
}

export const hasDropOff = (effectiveM: number, endM: number) =>
  effectiveM > MIN_DROP_OFF_M && effectiveM < endM - MIN_DROP_OFF_M;

/** The path up to the drop-off and the path beyond it, which share a point; without a drop-off all of it is the first. */
export function splitAt(points: TrajectorySample[], dropOffM: number | null): [TrajectorySample[], TrajectorySample[]] {
  const k = dropOffM === null ? -1 : points.findIndex(({ x }) => x >= dropOffM);
  return k > 0 ? [points.slice(0, k + 1), points.slice(k)] : [points, []];
}

export function nearest(samples: readonly TrajectorySample[], x: number): TrajectorySample | undefined {
  let best = samples[0];
  for (const sample of samples) if (Math.abs(sample.x - x) < Math.abs(best.x - x)) best = sample;
  return best;
}
