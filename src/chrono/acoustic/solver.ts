import { energyJ, fpsFromMps, mpsFromFps } from '#/ballistics/physics';
import { type Atmos, simulate, timeAt } from '#/ballistics/trajectory';
import { conf } from '#/core/conf';

const { chronograph } = conf;

interface HeardDelay {
  /** From the shot to the impact as the phone hears them, s. */
  deltaTs: number;
  /** Muzzle to plate, m. */
  d: number;
  /** Muzzle to phone, sideways, m. */
  offsetXm: number;
  tempC: number;
}

export interface MeasureShotInput extends HeardDelay, Atmos {
  massG: number;
  diameterMm: number;
}

export interface MeasuredShot {
  v0Mps: number;
  fps: number;
  joules: number;
  /** Over the whole flight. */
  vAvgMps: number;
  tFlightS: number;
}

export interface DeltaWindow {
  minS: number;
  maxS: number;
}

export const soundSpeedMps = (tempC: number): number =>
  chronograph.soundSpeedBaseMps + chronograph.soundSpeedTempCoef * tempC;

/** How much longer the plate's sound travels to the phone than the muzzle's. An unreadable offset counts as 0. */
function soundLagS(d: number, offsetXm: number, tempC: number): number {
  const beside = Math.max(0, offsetXm || 0);
  return (Math.hypot(d, beside) - beside) / soundSpeedMps(tempC);
}

export const netFlightTime = ({ deltaTs, d, offsetXm, tempC }: HeardDelay): number =>
  deltaTs - soundLagS(d, offsetXm, tempC);

const LEVEL_SHOT = {
  hopFraction: 0,
  zeroZ: 0,
  sightHeightM: 0,
  inclineDeg: 0,
  launchHeightM: conf.tools.defaults.shotHeightM,
  wind: { headwind: 0, crosswind: 0 },
};

export const flightTimeForV0 = (v0: number, d: number, massG: number, diameterMm: number, atmos: Atmos): number =>
  timeAt(simulate({ ...LEVEL_SHOT, v0, massG, diameterMm, atmos, zeroM: d }, { maxX: d + 2 }), d);

/** m/s. A time that no speed gives ends at a limit of the search. */
export function solveV0(tFlightS: number, d: number, massG: number, diameterMm: number, atmos: Atmos): number {
  let lo: number = chronograph.v0SearchMinMps;
  let hi: number = chronograph.v0SearchMaxMps;
  for (let i = 0; i < chronograph.v0BisectionIters; i++) {
    const mid = (lo + hi) / 2;
    if (flightTimeForV0(mid, d, massG, diameterMm, atmos) > tFlightS) lo = mid;
    else hi = mid;
  }
  return (lo + hi) / 2;
}

export function measureShot(input: MeasureShotInput): MeasuredShot {
  const { d, massG, diameterMm, tempC, humidity, altitudeM } = input;
  const tFlightS = netFlightTime(input);
  const v0Mps = solveV0(tFlightS, d, massG, diameterMm, { tempC, humidity, altitudeM });
  const vAvgMps = tFlightS > 0 ? d / tFlightS : Number.NaN;
  return { v0Mps, fps: fpsFromMps(v0Mps), joules: energyJ(massG, v0Mps), vAvgMps, tFlightS };
}

/** The heard delays that a replica can give, drag left aside. */
export function deltaWindow(d: number, offsetXm: number, tempC: number): DeltaWindow {
  const delayAt = (fps: number) => d / mpsFromFps(fps) + soundLagS(d, offsetXm, tempC);
  return { minS: delayAt(chronograph.plausibleV0FpsMax), maxS: delayAt(chronograph.plausibleV0FpsMin) };
}

export function isValidDelta(deltaTs: number, d: number, offsetXm: number, tempC: number): boolean {
  const { minS, maxS } = deltaWindow(d, offsetXm, tempC);
  return deltaTs >= minS && deltaTs <= maxS;
}

export const withinRegulationEnergy = (joules: number): boolean =>
  Number.isFinite(joules) && joules <= chronograph.maxEnergyJ;

export const aboveMinVelocity = (fps: number): boolean => Number.isFinite(fps) && fps >= chronograph.minV0Fps;

export const isPlausibleReading = (fps: number, joules: number): boolean =>
  aboveMinVelocity(fps) && withinRegulationEnergy(joules);

export const isDistanceAllowed = (d: number): boolean => d >= chronograph.minDistanceM && d <= chronograph.maxDistanceM;

export const calibrationOffsetFps = (referenceFps: number, acousticFps: number): number => referenceFps - acousticFps;

export const applyCalibration = (acousticFps: number, offsetFps: number): number => acousticFps + offsetFps;
