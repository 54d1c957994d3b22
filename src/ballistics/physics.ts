import { conf } from '#/core/conf';
import { toRad } from '#/core/math';

export const FPS_TO_MPS = 0.3048;
export const BB_MASSES = conf.ballistics.bbMasses;
/** The constant-voltage phase at the end of a charge takes longer than capacity ÷ current. */
export const CV_TOPOFF = conf.ballistics.lipoChargeTopoff;
export const LIPO_CELL = conf.regulation.lipoCell;

/** In the unit of the wind speed given. */
export interface WindComponents {
  /** Positive into the shooter's face. */
  headwind: number;
  /** Positive from the shooter's left to the right. */
  crosswind: number;
}

export const mpsFromFps = (fps: number): number => fps * FPS_TO_MPS;
export const fpsFromMps = (mps: number): number => mps / FPS_TO_MPS;

export const energyJ = (massG: number, mps: number): number => 0.5 * (massG / 1000) * mps * mps;

export const mpsForEnergy = (massG: number, joules: number): number =>
  massG > 0 ? Math.sqrt((2 * joules) / (massG / 1000)) : 0;

/** The speed of another BB from the same replica: the muzzle energy stays the same. */
export const fpsForMass = (refFps: number, refMassG: number, massG: number): number =>
  refFps > 0 && refMassG > 0 && massG > 0 ? refFps * Math.sqrt(refMassG / massG) : Number.NaN;

/** Power limits are written for a 0.20 g BB: its speed at the energy of the given one. */
export const fps020Equivalent = (massG: number, mps: number): number =>
  fpsFromMps(mpsForEnergy(0.2, energyJ(massG, mps)));

/** Lightest and heaviest BB that suit a muzzle energy, in grams. */
export function recommendedBb(joules: number): [number, number] {
  const bands = conf.regulation.recommendedBbBands;
  const { band } = bands.find(({ maxJ }) => joules < maxJ) ?? bands[bands.length - 1];
  return [band[0], band[1]];
}

/** Rule of thumb from the momentum, in metres; `effectiveRangeM` answers from the flight and an energy floor. */
export function effectiveRange(massG: number, mps: number): [number, number] {
  if (!(massG > 0 && mps > 0)) return [0, 0];
  const { rangeMomentumK, rangeMomentumB, rangeBandMargin } = conf.ballistics;
  const range = rangeMomentumK * (massG / 1000) * mps + rangeMomentumB;
  const toFive = (metres: number) => Math.round(metres / 5) * 5;
  return [toFive(range * (1 - rangeBandMargin)), toFive(range * (1 + rangeBandMargin))];
}

export const chargeTimeH = (capacityMah: number, currentMa: number): number =>
  currentMa <= 0 || capacityMah <= 0 ? 0 : (capacityMah / currentMa) * CV_TOPOFF;

export const chargeCurrentA = (capacityMah: number, rateC: number): number => (capacityMah / 1000) * rateC;

export function windComponents(shotDirDeg: number, windFromDeg: number, speed: number): WindComponents {
  const angle = toRad(shotDirDeg - windFromDeg);
  return { headwind: speed * Math.cos(angle), crosswind: speed * Math.sin(angle) };
}
