import type { MeasureSetup } from '#/chrono/acoustic/measuring';
import { isDistanceAllowed } from '#/chrono/acoustic/solver';
import { knowsPlate, knowsShot, type Profiles } from '#/chrono/profiles';
import { conf } from '#/core/conf';
import { fmt, num } from '#/i18n/numbers';

const { defaultDistanceM, defaultPhoneOffsetCm, shotAnchorOffsetMs } = conf.chronograph;
const { atmos, bbMassG } = conf.tools.defaults;

/** What the player sets up, in the units of the fields. */
export interface Bench {
  bbMassG: number;
  distanceM: number;
  tempC: number;
  /** From the muzzle, sideways. */
  phoneCm: number;
  /** Taken off every delay. */
  shotOffsetMs: number;
}

export type BenchTexts = Record<keyof Bench, string>;

/** All that a reading depends on. */
export interface Run {
  marcadoraId: string;
  bench: Bench;
  diameterMm: number;
  opticalOffsetFps: number | null;
}

const isSameBench = (a: Bench, b: Bench): boolean =>
  (Object.keys(a) as (keyof Bench)[]).every((figure) => a[figure] === b[figure]);

export const isSameRun = (a: Run, b: Run): boolean =>
  a.marcadoraId === b.marcadoraId &&
  a.diameterMm === b.diameterMm &&
  a.opticalOffsetFps === b.opticalOffsetFps &&
  isSameBench(a.bench, b.bench);

export const firstTexts = (seedMassG: number): BenchTexts => ({
  bbMassG: fmt(seedMassG > 0 ? seedMassG : bbMassG),
  distanceM: String(defaultDistanceM),
  tempC: String(atmos.tempC),
  phoneCm: String(defaultPhoneOffsetCm),
  shotOffsetMs: String(shotAnchorOffsetMs),
});

export const readBench = (texts: BenchTexts): Bench => ({
  bbMassG: num(texts.bbMassG),
  distanceM: num(texts.distanceM),
  tempC: num(texts.tempC),
  phoneCm: Math.max(0, num(texts.phoneCm) || 0),
  shotOffsetMs: num(texts.shotOffsetMs) || 0,
});

export const canMeasure = (bench: Bench, { marcadora, diana }: Profiles): boolean =>
  bench.bbMassG > 0 &&
  isDistanceAllowed(bench.distanceM) &&
  Number.isFinite(bench.tempC) &&
  knowsShot(marcadora) &&
  knowsPlate(diana);

export const setupOf = ({ bench, diameterMm, opticalOffsetFps }: Run): MeasureSetup => ({
  d: bench.distanceM,
  offsetXm: bench.phoneCm / 100,
  tempC: bench.tempC,
  massG: bench.bbMassG,
  diameterMm,
  shotOffsetMs: bench.shotOffsetMs,
  opticalOffsetFps,
});
