import { mpsFromFps } from '#/ballistics/physics';
import { classifyRauIn, type RauCategory } from '#/ballistics/rau';
import { corrected, type Reading } from '#/chrono/acoustic/measuring';
import { flagOutliers, type SessionStats, sessionStats } from '#/chrono/acoustic/statistics';
import { conf } from '#/core/conf';
import type { Marcadora } from '#/equipment/registry/repository';
import { regulationCategories } from '#/tools/rules/regulation';
import { isSameRun, type Run } from './bench';

const { continuous, outlier } = conf.chronograph;

export interface ChronoRow extends Reading {
  n: number;
}

export interface Session {
  /** Newest first. They last through any number of starts. */
  rows: ChronoRow[];
  /** What all of the rows were measured with. */
  run: Run | null;
  /** Shots of the replica since the last start, and those of them that gave no reading. */
  detected: number;
  failed: number;
  /** What heard the last of them. */
  micSource: string | null;
  isDemo: boolean;
}

export const NO_SESSION: Session = { rows: [], run: null, detected: 0, failed: 0, micSource: null, isDemo: false };

export const started = (session: Session): Session => ({ ...session, detected: 0, failed: 0 });

export const emptied = (session: Session): Session => ({ ...session, rows: [], run: null });

export function withShot(session: Session, run: Run, reading: Reading | null): Session {
  const detected = session.detected + 1;
  // A mistyped optical offset can be larger than the speed.
  if (!reading || reading.fps <= 0) return { ...session, detected, failed: session.failed + 1 };
  // A mean over two masses or two replicas would be true of neither.
  const earlier = session.run && isSameRun(session.run, run) ? session.rows : [];
  const row = { n: (earlier[0]?.n ?? 0) + 1, ...reading };
  return { ...session, detected, run, rows: [row, ...earlier].slice(0, continuous.maxRows) };
}

/** An offset that is stored or cleared later holds for the readings that are there already, too. */
export function anchored(session: Session, { id, opticalOffsetFps }: Marcadora): Session {
  const { run, rows } = session;
  if (run?.marcadoraId !== id || run.opticalOffsetFps === opticalOffsetFps) return session;
  const change = (opticalOffsetFps ?? 0) - (run.opticalOffsetFps ?? 0);
  return {
    ...session,
    run: { ...run, opticalOffsetFps },
    rows: rows.map((row) => corrected(row, change, run.bench.bbMassG)),
  };
}

export interface Summary {
  /** Of the rows that are kept. */
  stats: SessionStats;
  /** For each row, whether it lies in the cluster. */
  keep: boolean[];
  clusterCenterFps: number;
  dropped: number;
  tooFew: boolean;
  inconsistent: boolean;
}

export function summarise(rows: ChronoRow[]): Summary {
  const speeds = rows.map(({ fps }) => fps);
  const { keep, center } = flagOutliers(speeds, outlier);
  const stats = sessionStats(speeds.filter((_, row) => keep[row]));
  const dropped = rows.length - stats.n;
  const tooFew = stats.n < outlier.minSamples;
  const inconsistent = !tooFew && dropped / rows.length > outlier.maxDropFrac;
  return { stats, keep, clusterCenterFps: center, dropped, tooFew, inconsistent };
}

/** Null where no rules are known, and above every limit. */
export const powerClass = ({ meanFps }: SessionStats, massG: number): RauCategory | null =>
  classifyRauIn(regulationCategories() ?? [], massG, mpsFromFps(meanFps));
