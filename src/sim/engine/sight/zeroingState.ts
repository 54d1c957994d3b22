import { toRad } from '#/core/math';
import { createStore } from '#/core/store';
import type { SightUnit } from '#/sim/engine/records';
import type { SimCal } from '#/sim/engine/state';
import { boreFromClicks, residualCm } from './clicks';
import { clicksForZero } from './zeroSolver';

export interface ZeroingState {
  active: boolean;
  marcadoraId: string | null;
  distM: number;
  unit: SightUnit;
  clickValue: number;
  /** The sight above the bore. */
  heightCm: number;
  /** Clicks: up and right are positive. */
  elev: number;
  windage: number;
}

const NOT_ZEROING: ZeroingState = {
  active: false,
  marcadoraId: null,
  distM: 30,
  unit: 'mrad',
  clickValue: 0.1,
  heightCm: 4,
  elev: 0,
  windage: 0,
};

const zeroing = createStore(NOT_ZEROING);
export const useZeroing = zeroing.use;
export const getZeroing = zeroing.get;

/** The stage measures the picture's shift anew whenever it grows. */
const zeroTick = createStore(0);
export const useZeroTick = zeroTick.use;
export const bumpZeroTick = () => zeroTick.set((tick) => tick + 1);

export function beginZeroingState(fields: Omit<ZeroingState, 'active'>): void {
  zeroing.set({ ...fields, active: true });
  bumpZeroTick();
}

export const clearZeroingState = () => zeroing.set(NOT_ZEROING);

export function setZeroClicks(elev: number, windage: number): void {
  zeroing.patch({ elev, windage });
  bumpZeroTick();
}

export const stepZeroElev = (step: number) => setZeroClicks(getZeroing().elev + Math.sign(step), getZeroing().windage);

export const stepZeroWindage = (step: number) =>
  setZeroClicks(getZeroing().elev, getZeroing().windage + Math.sign(step));

export interface ZeroMiss {
  reachable: boolean;
  effRangeM: number;
  /** At the zeroing distance; positive is high. Even the ideal clicks leave a part of one. */
  missElevCm: number;
  /** Positive is right. */
  missWindCm: number;
  idealElev: number;
  idealWindage: number;
  zeroed: boolean;
}

/** How far the dialled clicks are from those that zero the sight. */
export function zeroMiss({ fps, hop, bb }: Pick<SimCal, 'fps' | 'hop' | 'bb'>): ZeroMiss {
  const { distM, unit, clickValue, heightCm, elev, windage } = getZeroing();
  const context = { fps, hopFrac: hop / 100, bbG: bb, sightHeightM: heightCm / 100 };
  const ideal = clicksForZero(context, distM, unit, clickValue);
  const dialled = boreFromClicks(elev, windage, unit, clickValue);
  return {
    reachable: ideal.reachable,
    effRangeM: ideal.effRangeM,
    missElevCm: residualCm(toRad(dialled.elevDeg - ideal.elevDeg), distM),
    missWindCm: residualCm(toRad(dialled.azDeg), distM),
    idealElev: ideal.elevClicks,
    idealWindage: ideal.windageClicks,
    zeroed: ideal.reachable && elev === ideal.elevClicks && windage === ideal.windageClicks,
  };
}
