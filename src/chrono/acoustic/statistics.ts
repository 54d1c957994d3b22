export interface SessionStats {
  n: number;
  meanFps: number;
  sdFps: number;
  spreadFps: number;
}

export interface OutlierFlags {
  keep: boolean[];
  /** NaN while there are too few values to tell a cluster. */
  center: number;
}

interface OutlierRule {
  minSamples: number;
  bandFps: number;
  bandFrac: number;
}

export const meanOf = (values: readonly number[]): number =>
  values.reduce((sum, value) => sum + value, 0) / values.length;

/** Of the population. */
export function deviationOf(values: readonly number[]): number {
  const mean = meanOf(values);
  return Math.sqrt(meanOf(values.map((value) => (value - mean) ** 2)));
}

export function medianOf(values: readonly number[]): number {
  const sorted = [...values].sort((a, b) => a - b);
  return (sorted[(sorted.length - 1) >> 1] + sorted[sorted.length >> 1]) / 2;
}

export function sessionStats(fps: readonly number[]): SessionStats {
  const values = fps.filter(Number.isFinite);
  const spreadFps = values.length > 0 ? Math.max(...values) - Math.min(...values) : Number.NaN;
  return { n: values.length, meanFps: meanOf(values), sdFps: deviationOf(values), spreadFps };
}

/** Keeps the densest cluster; of two as dense, the one that comes first in the list. */
export function flagOutliers(fps: readonly number[], { minSamples, bandFps, bandFrac }: OutlierRule): OutlierFlags {
  const values = fps.filter(Number.isFinite);
  if (values.length < minSamples) return { keep: fps.map(Number.isFinite), center: Number.NaN };
  const band = Math.max(bandFps, bandFrac * medianOf(values));
  const near = (center: number) => (value: number) => Math.abs(value - center) <= band;
  const clusters = values.map((seed) => values.filter(near(seed)));
  const center = medianOf(clusters.reduce((best, cluster) => (cluster.length > best.length ? cluster : best), []));
  return { keep: fps.map(near(center)), center };
}
