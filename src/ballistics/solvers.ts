import { conf } from '#/core/conf';
import { clamp, roundTo } from '#/core/math';
import { energyJ, mpsForEnergy } from './physics';
import { airDensity, driftAt, Flight, losAt, PHYS, type ShotParams, type Trajectory, timeAt } from './trajectory';

const { sim, maxHoldoverDeg, effRangeNeutralHop } = conf.ballistics;
const BISECTIONS = 22;
/** A path that ends this close to a distance counts as getting there. */
export const REACH_TOLERANCE_M = 0.5;
/** Impact energy below which a hit no longer counts. */
export const EFFECTIVE_ENERGY_J = conf.regulation.minImpactEnergyJ;

export interface TrajectoryMetrics {
  maxHeightM: number;
  maxHeightAtX: number;
  /** Where the path first crosses the line of sight, when it does so more than once. */
  zeroNearM: number | null;
  zeroFarM: number;
  /** Where the flight ended. */
  groundRangeM: number;
  driftAtZeroM: number;
  timeToZeroS: number;
}

export interface ShotAdvice {
  suggestAngleDeg: number | null;
  suggestMassG: number | null;
}

export interface CoachTip {
  severity: 'good' | 'warn' | 'bad';
  /** Text key. */
  key: string;
  /** By placeholder; a value that begins with "tools." is a text key itself. */
  vars?: Record<string, string>;
}

const solverFlight = (params: ShotParams, maxX = Number.POSITIVE_INFINITY) =>
  new Flight(params, sim.dtFastS, sim.sampleEveryFastM, maxX);

/** Whether the BB gets to `distanceM` at `heightM` or above. */
function clears(flight: Flight, hopFraction: number, inclineDeg: number, distanceM: number, heightM: number): boolean {
  flight.launch(hopFraction, inclineDeg);
  return flight.heightAt(distanceM) >= heightM && flight.x >= distanceM - REACH_TOLERANCE_M;
}

/** The smallest value up to `max` that holds, rounded to 1/`parts`; null when not even `max` does. */
function smallest(max: number, parts: number, holds: (value: number) => boolean): number | null {
  if (!holds(max)) return null;
  const round = (value: number) => Math.round(value * parts) / parts;
  let lo = 0;
  let hi = max;
  // Once both ends round to the same value, so does everything between them.
  for (let i = 0; i < BISECTIONS && round(lo) !== round(hi); i++) {
    const mid = (lo + hi) / 2;
    if (holds(mid)) hi = mid;
    else lo = mid;
  }
  return round((lo + hi) / 2);
}

/** The smallest launch angle that carries the BB to a distance at a height, in tenths of a degree. */
export function solveLaunchAngle(params: ShotParams, distanceM: number, heightM: number): number | null {
  if (!(distanceM > 0)) return null;
  const flight = solverFlight(params);
  return smallest(maxHoldoverDeg, 10, (angle) => clears(flight, params.hopFraction, angle, distanceM, heightM));
}

/** The smallest hop that does the same with a level bore, in hundredths. */
export function targetHopFraction(params: ShotParams, distanceM: number, heightM: number): number | null {
  if (!(distanceM > 0)) return null;
  const flight = solverFlight(params);
  return smallest(1, 100, (hop) => clears(flight, hop, 0, distanceM, heightM));
}

/** Where lift carries the weight at the muzzle. */
export function muzzleFlatHopFraction(params: ShotParams): number {
  const r = params.diameterMm / 2000;
  const m = params.massG / 1000;
  const dynamicForce = 0.5 * airDensity(params.atmos) * Math.PI * r * r * params.v0 * params.v0;
  const lift = Math.min(PHYS.CL_MAX, (m * PHYS.G) / dynamicForce);
  return clamp(lift / PHYS.CL_SLOPE / PHYS.S_MAX, 0, 1);
}

/** The hop whose path stays closest to its line of sight up to the zero, in hundredths. */
export function flatHopFraction(params: ShotParams): number {
  const { zeroM, zeroZ, sightHeightM, inclineDeg } = params;
  const { hopScanCoarse: coarse, hopScanRefine: fine } = sim;
  const flight = solverFlight(params);
  const distances: number[] = [];
  for (let x = 0; x <= zeroM; x += Math.max(1, zeroM / 20)) distances.push(x);

  let best = 0;
  let bestGap = Number.POSITIVE_INFINITY;
  const tryHop = (hop: number) => {
    flight.launch(hop, inclineDeg);
    // Without a given end the line of sight ends on the path, which then has to be flown to the end first.
    const heights = zeroZ === undefined ? distances.map((x) => flight.heightAt(x)) : null;
    const slope = zeroM > 0 ? ((zeroZ ?? flight.heightAt(zeroM)) - sightHeightM) / zeroM : 0;
    let gap = 0;
    for (let i = 0; i < distances.length && gap < bestGap; i++) {
      const z = heights ? heights[i] : flight.heightAt(distances[i]);
      gap = Math.max(gap, Math.abs(z - sightHeightM - slope * distances[i]));
    }
    if (gap < bestGap) {
      best = hop;
      bestGap = gap;
    }
  };
  for (let hop = 0; hop <= 1.0001; hop += coarse) tryHop(hop);
  for (let hop = Math.max(0, best - coarse); hop <= Math.min(1, best + coarse) + 1e-9; hop += fine) tryHop(hop);
  return clamp(roundTo(best, 2), 0, 1);
}

export function effectiveRangeM(params: ShotParams, minEnergyJ = EFFECTIVE_ENERGY_J): number {
  const flight = solverFlight(params, sim.maxRangeM);
  flight.launch(effRangeNeutralHop, 0);
  while (energyJ(params.massG, flight.speed()) >= minEnergyJ && flight.advance());
  return flight.x;
}

/** The lightest heavier BB that some hop carries to the target with the same muzzle energy. */
export function heavierMass(
  params: ShotParams,
  distanceM: number,
  heightM: number,
  masses: readonly number[],
): number | null {
  if (!(distanceM > 0)) return null;
  const muzzleJ = energyJ(params.massG, params.v0);
  for (const massG of masses) {
    if (!(massG > params.massG)) continue;
    const heavier = { ...params, massG, v0: mpsForEnergy(massG, muzzleJ) };
    if (clears(solverFlight(heavier), 1, 0, distanceM, heightM)) return massG;
  }
  return null;
}

export function metrics(trajectory: Trajectory, params: ShotParams): TrajectoryMetrics {
  const { samples } = trajectory;
  let top = samples[0];
  let crossings = 0;
  let first = params.zeroM;
  let last = params.zeroM;
  let a = samples[0];
  let gapA = a.z - losAt(trajectory, a.x);
  for (let i = 1; i < samples.length; i++) {
    const b = samples[i];
    const gapB = b.z - losAt(trajectory, b.x);
    if (b.z > top.z) top = b;
    if (gapA === 0 || gapA * gapB < 0) {
      last = a.x + ((b.x - a.x) * -gapA) / (gapB - gapA || 1);
      if (crossings++ === 0) first = last;
    }
    a = b;
    gapA = gapB;
  }
  return {
    maxHeightM: top.z,
    maxHeightAtX: top.x,
    zeroNearM: crossings > 1 ? first : null,
    zeroFarM: last,
    groundRangeM: a.x,
    driftAtZeroM: driftAt(trajectory, params.zeroM),
    timeToZeroS: timeAt(trajectory, params.zeroM),
  };
}

export function flatShotAdvice(
  params: ShotParams,
  distanceM: number,
  heightM: number,
  masses: readonly number[],
): ShotAdvice {
  return {
    suggestAngleDeg: solveLaunchAngle(params, distanceM, heightM),
    suggestMassG: heavierMass(params, distanceM, heightM, masses),
  };
}

export function coach({ driftAtZeroM }: TrajectoryMetrics, params: ShotParams, flatHop: number): CoachTip[] {
  const { overUnder, maxed, heavierFlat, heavierMassG, windCm } = conf.tools.coach;
  const tips: CoachTip[] = [];

  // 0.5 − 0.42 comes out a trace above 0.08.
  const tolerance = overUnder + 1e-9;
  const excess = params.hopFraction - flatHop;
  if (excess > tolerance) tips.push({ severity: 'warn', key: 'tools.hop_tip_over' });
  else if (excess < -tolerance) tips.push({ severity: 'warn', key: 'tools.hop_tip_under' });
  else tips.push({ severity: 'good', key: 'tools.hop_tip_flat' });

  if (params.hopFraction > maxed) tips.push({ severity: 'bad', key: 'tools.hop_tip_maxed' });

  const driftCm = Math.abs(driftAtZeroM) * 100;
  if (driftCm >= windCm) {
    const side = driftAtZeroM > 0 ? 'tools.hop_left' : 'tools.hop_right';
    tips.push({ severity: 'warn', key: 'tools.hop_tip_wind', vars: { cm: String(Math.round(driftCm)), side } });
  }

  if (flatHop > heavierFlat && params.massG < heavierMassG)
    tips.push({ severity: 'warn', key: 'tools.hop_tip_heavier' });
  return tips;
}
