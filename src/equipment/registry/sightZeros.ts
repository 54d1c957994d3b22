export const SIGHT_DISTANCES: readonly number[] = [20, 30, 40, 50, 60, 70, 80];

/** The turret clicks that hit at a distance, and the setup they were found with. */
export interface SightZero {
  distM: number;
  elevClicks: number;
  windageClicks: number;
  fps: number;
  hopPct: number;
  bbMassG: number;
  heightCm: number;
  calibratedAt: string;
}

export interface SightSpec {
  /** Above the bore. */
  heightCm: number;
  unit: 'moa' | 'mrad';
  /** Angle of one click, in `unit`. */
  clickValue: number;
  /** Nearest first, one for each distance. */
  zeros: SightZero[];
}

/** How far a value may move before a zero taken with it no longer holds. */
const TOLERANCES = { fps: 0.5, hopPct: 0.5, bbMassG: 0.0001, heightCm: 0.001 };
export type ZeroConditions = { [Name in keyof typeof TOLERANCES]?: number | null };

export const emptySightSpec = (heightCm: number, unit: SightSpec['unit'], clickValue: number): SightSpec => ({
  heightCm,
  unit,
  clickValue,
  zeros: [],
});

export const removeZero = (spec: SightSpec, distM: number): SightSpec => ({
  ...spec,
  zeros: spec.zeros.filter((zero) => zero.distM !== distM),
});

export const upsertZero = (spec: SightSpec, zero: SightZero): SightSpec => ({
  ...spec,
  zeros: [...removeZero(spec, zero.distM).zeros, zero].sort((a, b) => a.distM - b.distM),
});

export const zeroAt = (spec: SightSpec | null, distM: number): SightZero | null =>
  spec?.zeros.find((zero) => zero.distM === distM) ?? null;

export const isSightDistance = (distM: number): boolean => SIGHT_DISTANCES.includes(distM);

export function isZeroStale(zero: SightZero, current: ZeroConditions): boolean {
  return (Object.keys(TOLERANCES) as (keyof typeof TOLERANCES)[]).some((name) => {
    const now = current[name];
    return now != null && Math.abs(now - zero[name]) > TOLERANCES[name];
  });
}

export function sanitizeSightSpec(spec: SightSpec | null): SightSpec | null {
  if (!spec || spec.zeros.every((zero) => isSightDistance(zero.distM))) return spec;
  return { ...spec, zeros: spec.zeros.filter((zero) => isSightDistance(zero.distM)) };
}
