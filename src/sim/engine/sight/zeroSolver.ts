/** The clicks that zero a sight, and how level the replica must be held for them to mean anything. */
import { effectiveRangeM, REACH_TOLERANCE_M } from '#/ballistics/solvers';
import type { conf } from '#/core/conf';
import { lerp, toRad } from '#/core/math';
import { NO_WIND } from '#/sim/engine/field/fieldWind';
import type { SightUnit } from '#/sim/engine/records';
import { launchFlight, NO_GROUND, shotParams, zeroSuperElevDeg } from '#/sim/engine/shot/flight';
import { clicksToRad, radToClicks, residualCm } from './clicks';

const PITCH_STEP_DEG = 0.25;

export interface ZeroContext {
  fps: number;
  hopFrac: number;
  bbG: number;
  sightHeightM: number;
}

export interface ZeroClicks {
  reachable: boolean;
  effRangeM: number;
  elevClicks: number;
  windageClicks: number;
  /** The exact super-elevation, and what whole clicks leave of it. */
  elevDeg: number;
  residualRad: number;
  residualCm: number;
}

/** The tilts that move the impact by no more than `budgetCm`. */
export interface LevelWindow {
  budgetCm: number;
  cantTolDeg: number;
  pitchTolDeg: number;
}

export function clicksForZero(context: ZeroContext, distM: number, unit: SightUnit, clickValue: number): ZeroClicks {
  const { fps, hopFrac, bbG, sightHeightM } = context;
  const effRangeM = effectiveRangeM(shotParams(0, fps, hopFrac, 0, bbG));
  const reachable = distM <= effRangeM + REACH_TOLERANCE_M;
  const elevDeg = reachable ? zeroSuperElevDeg(fps, hopFrac, bbG, distM, sightHeightM) : 0;
  const { clicks, residualRad } = radToClicks(toRad(elevDeg), unit, clickValue);
  return {
    reachable,
    effRangeM,
    elevClicks: clicks,
    windageClicks: 0,
    elevDeg,
    residualRad,
    residualCm: residualCm(residualRad, distM),
  };
}

/** Where the BB passes `distM` along a tilted bore: centimetres above that line and to its right. */
function slantProbe({ fps, hopFrac, bbG }: ZeroContext, distM: number, pitchDeg: number, cantDeg: number) {
  const flight = launchFlight(shotParams(pitchDeg, fps, hopFrac, cantDeg, bbG, NO_WIND, NO_GROUND));
  const cos = Math.cos(toRad(pitchDeg));
  const sin = Math.sin(toRad(pitchDeg));
  const read = () => ({
    along: flight.x * cos + flight.z * sin,
    up: flight.z * cos - flight.x * sin,
    right: -flight.y,
  });

  let before = read();
  let after = before;
  let flying = true;
  while (flying && after.along < distM) {
    flying = flight.advance();
    before = after;
    after = read();
  }
  const fraction = after.along < distM ? 1 : (distM - before.along) / (after.along - before.along || 1);
  return { upCm: lerp(before.up, after.up, fraction) * 100, rightCm: lerp(before.right, after.right, fraction) * 100 };
}

export const pitchErrorCm = (context: ZeroContext, distM: number, pitchDeg: number): number =>
  Math.abs(slantProbe(context, distM, pitchDeg, 0).upCm - slantProbe(context, distM, 0, 0).upCm);

export const cantErrorCm = (context: ZeroContext, distM: number, cantDeg: number): number =>
  Math.abs(slantProbe(context, distM, 0, cantDeg).rightCm - slantProbe(context, distM, 0, 0).rightCm);

/** Flies up to 26 shots: keep the result until an argument changes. */
export function levelWindow(
  context: ZeroContext,
  distM: number,
  unit: SightUnit,
  clickValue: number,
  { budgetClicks, pitchMaxDeg, cantMaxDeg }: typeof conf.sim.zeroHold,
): LevelWindow {
  const budgetCm = residualCm(clicksToRad(Math.abs(budgetClicks), unit, clickValue), distM);
  if (!(distM > 0 && budgetCm > 0)) return { budgetCm: 0, cantTolDeg: 0, pitchTolDeg: 0 };
  const level = slantProbe(context, distM, 0, 0);

  const cmPerCantDeg = Math.abs(slantProbe(context, distM, 0, 1).rightCm - level.rightCm);
  const cantTolDeg = cmPerCantDeg > 1e-9 ? Math.min(cantMaxDeg, budgetCm / cmPerCantDeg) : cantMaxDeg;

  for (let pitch = PITCH_STEP_DEG; pitch <= pitchMaxDeg; pitch += PITCH_STEP_DEG) {
    const errorCm = Math.abs(slantProbe(context, distM, pitch, 0).upCm - level.upCm);
    if (errorCm > budgetCm) return { budgetCm, cantTolDeg, pitchTolDeg: pitch - PITCH_STEP_DEG };
  }
  return { budgetCm, cantTolDeg, pitchTolDeg: pitchMaxDeg };
}

export const holdInWindow = (pitchDeg: number, cantDeg: number, window: LevelWindow): boolean =>
  Math.abs(pitchDeg) <= window.pitchTolDeg && Math.abs(cantDeg) <= window.cantTolDeg;
