import { mean } from '#/core/math';
import type { PrecisionSession } from '#/equipment/registry/logs';

type Session = Pick<PrecisionSession, 'groupCm' | 'meanRadiusCm' | 'onSheetRate' | 'bbWeightG' | 'measuredAt'>;

export interface PrecisionSummary {
  sessions: number;
  avgGroupCm: number;
  bestGroupCm: number;
  bestAt: string | null;
  avgMeanRadiusCm: number;
}

export interface BbComparison {
  /** Null for the sessions without a BB mass. */
  bbWeightG: number | null;
  sessions: number;
  avgGroupCm: number;
  bestGroupCm: number;
  avgMeanRadiusCm: number;
  avgOnSheet: number | null;
}

export function summarize(sessions: Session[]): PrecisionSummary {
  const best = sessions.reduce<Session | null>(
    (least, session) => (least && least.groupCm <= session.groupCm ? least : session),
    null,
  );
  return {
    sessions: sessions.length,
    avgGroupCm: mean(sessions.map(({ groupCm }) => groupCm)),
    bestGroupCm: best?.groupCm ?? 0,
    bestAt: best?.measuredAt ?? null,
    avgMeanRadiusCm: mean(sessions.map(({ meanRadiusCm }) => meanRadiusCm)),
  };
}

/** The BB with the tightest average group comes first. */
export function compareBbs(sessions: Session[]): BbComparison[] {
  const groups = new Map<number | null, Session[]>();
  for (const session of sessions) groups.set(session.bbWeightG, [...(groups.get(session.bbWeightG) ?? []), session]);
  return [...groups]
    .map(([bbWeightG, group]) => {
      const { bestAt: _, ...summary } = summarize(group);
      const rates = group.map(({ onSheetRate }) => onSheetRate).filter((rate) => rate !== null);
      return { bbWeightG, ...summary, avgOnSheet: rates.length ? mean(rates) : null };
    })
    .sort((a, b) => a.avgGroupCm - b.avgGroupCm);
}
