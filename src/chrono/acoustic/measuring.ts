import { energyJ, mpsFromFps } from '#/ballistics/physics';
import { conf } from '#/core/conf';
import type { DianaProfile, MarcadoraAcousticProfile } from '#/equipment/registry/acousticProfile';
import type { ImpactSearch } from './detector';
import { armedBy } from './learning';
import { STEEL_SUSTAIN, snippetSustain } from './rises';
import { resonanceScore } from './signatures';
import { applyCalibration, deltaWindow, isPlausibleReading, isValidDelta, measureShot } from './solver';

const { signature, continuous } = conf.chronograph;

export interface MeasureSetup {
  /** Muzzle to plate, m. */
  d: number;
  /** Muzzle to phone, sideways, m. */
  offsetXm: number;
  tempC: number;
  massG: number;
  diameterMm: number;
  /** Taken off every delay. */
  shotOffsetMs?: number;
  /** Added to every speed. */
  opticalOffsetFps?: number | null;
}

export interface Reading {
  fps: number;
  joules: number;
  dtMs: number;
}

/** Null for a delay that no replica gives. */
export function readDelay(heardMs: number, setup: MeasureSetup): Reading | null {
  const { shotOffsetMs = 0, opticalOffsetFps, d, offsetXm, tempC } = setup;
  const { humidityPct, altitudeM } = conf.tools.defaults.atmos;
  const dtMs = heardMs - (Number.isFinite(shotOffsetMs) ? shotOffsetMs : 0);
  if (!isValidDelta(dtMs / 1000, d, offsetXm, tempC)) return null;
  const { v0Mps, fps, joules } = measureShot({ ...setup, deltaTs: dtMs / 1000, humidity: humidityPct, altitudeM });
  // The search found no speed. With a mistyped, tiny mass its limit would pass the test of the energy.
  if (v0Mps > conf.chronograph.v0SearchMaxMps - 1) return null;
  return isPlausibleReading(fps, joules) ? corrected({ fps, joules, dtMs }, opticalOffsetFps ?? 0, setup.massG) : null;
}

/** The energy goes with the speed, or it would name another power class than the log. */
export function corrected<Row extends Reading>(reading: Row, offsetFps: number, massG: number): Row {
  const fps = applyCalibration(reading.fps, offsetFps);
  return { ...reading, fps, joules: energyJ(massG, mpsFromFps(fps)) };
}

/** Read from the stored strike. Where that is drowned by another sound, the plate is taken for ordinary steel. */
function plateSustainOf(diana: DianaProfile | null): number {
  if (!diana?.clip) return 0;
  const { clip, clipRateHz, impact } = diana;
  const isClear = resonanceScore(clip, clipRateHz, impact.resonanceHz) >= signature.measureMinResonanceRatio;
  return isClear ? snippetSustain(clip, clipRateHz, impact.resonanceHz) : STEEL_SUSTAIN;
}

/** `onShot` hears of each of the replica's shots about a second after it: its reading, or null when it gave none. */
export function measureSearch(
  marcadora: MarcadoraAcousticProfile | null,
  diana: DianaProfile | null,
  setup: MeasureSetup,
  onShot: (reading: Reading | null, shotMs: number) => void,
): ImpactSearch {
  const resonanceHz = diana?.impact.resonanceHz ?? null;
  return {
    ...armedBy(marcadora),
    minWinMs: deltaWindow(setup.d, setup.offsetXm, setup.tempC).minS * 1000,
    maxWinMs: continuous.armWindowMs,
    resonanceHz,
    minResonanceScore: resonanceHz ? signature.measureMinResonanceRatio : null,
    plateSustain: plateSustainOf(diana),
    onImpact: (shot, impact) => onShot(impact && readDelay(impact.tMs - shot.tMs, setup), shot.tMs),
  };
}
