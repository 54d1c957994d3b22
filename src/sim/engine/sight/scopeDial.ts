import { createStore } from '#/core/store';
import type { ScopeDial, SightUnit } from '#/sim/engine/records';
import { sightSuperElev, zeroSuperElevDeg } from '#/sim/engine/shot/flight';
import type { SimCal } from '#/sim/engine/state';
import { type BoreOffset, composeBore } from './clicks';
import { getZeroing } from './zeroingState';

const UNTOUCHED: ScopeDial = { elev: 0, windage: 0, unit: 'mrad', clickValue: 0.1, fromMemory: false };

const dial = createStore(UNTOUCHED);
export const useScopeDial = dial.use;
export const getScopeDial = dial.get;

export const resetScopeDial = () => dial.set(UNTOUCHED);
export const stepScopeDialElev = (step: number) => dial.patch({ elev: dial.get().elev + Math.sign(step) });
export const stepScopeDialWindage = (step: number) => dial.patch({ windage: dial.get().windage + Math.sign(step) });
export const setScopeDialScale = (unit: SightUnit, clickValue: number) => dial.patch({ unit, clickValue });

export const loadScopeDialFromMemory = (elev: number, windage: number, unit: SightUnit, clickValue: number) =>
  dial.set({ elev, windage, unit, clickValue, fromMemory: true });

/**
 * What a shot adds to the camera's angles. While zeroing that is nothing: the clicks shift the picture, and the
 * shooter raises the bore as behind a real sight.
 */
export function activeBoreOffset(
  { fps, hop, bb, zeroM }: Pick<SimCal, 'fps' | 'hop' | 'bb' | 'zeroM'>,
  sightHeightM: number | null = null,
): BoreOffset {
  if (getZeroing().active) return { elevDeg: 0, azDeg: 0 };
  const superElevDeg =
    sightHeightM === null
      ? sightSuperElev(fps, hop / 100, bb, zeroM)
      : zeroSuperElevDeg(fps, hop / 100, bb, zeroM, sightHeightM);
  return composeBore(superElevDeg, dial.get());
}
