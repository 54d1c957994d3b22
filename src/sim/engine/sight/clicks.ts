/** A sight's clicks as angles. Elevation counts up, windage to the right. */
import { toDeg } from '#/core/math';
import type { ScopeDial, SightUnit } from '#/sim/engine/records';

export const MRAD_RAD = 0.001;
export const MOA_RAD = Math.PI / 180 / 60;
export const WINDAGE_SIGN = 1;

/** How far the bore points above and to the right of the aim. */
export interface BoreOffset {
  elevDeg: number;
  azDeg: number;
}

export const unitRad = (unit: SightUnit): number => (unit === 'mrad' ? MRAD_RAD : MOA_RAD);

export const clickRad = (unit: SightUnit, clickValue: number): number => clickValue * unitRad(unit);

export const clicksToRad = (clicks: number, unit: SightUnit, clickValue: number): number =>
  clicks * clickRad(unit, clickValue);

/** The nearest whole number of clicks, and the angle that they leave over. */
export function radToClicks(rad: number, unit: SightUnit, clickValue: number): { clicks: number; residualRad: number } {
  const click = clickRad(unit, clickValue);
  if (!(click > 0)) return { clicks: 0, residualRad: rad };
  // A small negative angle rounds to −0.
  const clicks = Math.round(rad / click) || 0;
  return { clicks, residualRad: rad - clicks * click };
}

export const residualCm = (rad: number, distM: number): number => rad * distM * 100;

export const boreFromClicks = (elev: number, windage: number, unit: SightUnit, clickValue: number): BoreOffset => ({
  elevDeg: toDeg(clicksToRad(elev, unit, clickValue)),
  azDeg: toDeg(clicksToRad(WINDAGE_SIGN * windage, unit, clickValue)),
});

/** The elevation of a stored zero shifts the scope's picture, so it must not raise the bore as well. */
export function composeBore(superElevDeg: number, dial: ScopeDial): BoreOffset {
  const { elevDeg, azDeg } = boreFromClicks(dial.elev, dial.windage, dial.unit, dial.clickValue);
  return { elevDeg: dial.fromMemory ? 0 : superElevDeg + elevDeg, azDeg };
}
