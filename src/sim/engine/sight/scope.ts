/** Looking through the weapon's scope, or through the sight of the replica that is fired. */
import { clamp } from '#/core/math';
import { createStore } from '#/core/store';
import { isSightDistance, type SightSpec, zeroAt } from '#/equipment/registry/sightZeros';
import { useEquipment } from '#/equipment/registry/store';
import type { SightUnit } from '#/sim/engine/records';
import {
  beforeOverrideStore,
  calStore,
  getActiveWeapon,
  getCal,
  simMarcadora,
  useActiveWeapon,
  useSimSource,
} from '#/sim/engine/state';
import { SIGHT_SCOPE_LEVELS } from '#/sim/engine/tuning';
import { WEAPONS, type WeaponKey } from '#/sim/engine/weaponProfiles';
import { loadScopeDialFromMemory, resetScopeDial, setScopeDialScale, useScopeDial } from './scopeDial';
import { useZeroing } from './zeroingState';

const scoped = createStore(false);
export const useScoped = scoped.use;
export const getScoped = scoped.get;

export const scopeMagIndexStore = createStore(0);
export const useScopeMagIndex = scopeMagIndexStore.use;

const reticleOffset = createStore({ dx: 0, dy: 0 });
export const useScopeOffset = reticleOffset.use;
export const setScopeReticleOffset = (dx: number, dy: number) => reticleOffset.set({ dx, dy });

export const sourceSight = () => simMarcadora()?.sight ?? null;

export function useSourceSight(): SightSpec | null {
  const source = useSimSource();
  return useEquipment().list.find(({ id }) => id === source)?.sight ?? null;
}

const NO_LEVELS: readonly number[] = [];

const levelsOf = (weapon: WeaponKey, sight: SightSpec | null) =>
  WEAPONS[weapon].scope?.levels ?? (sight ? SIGHT_SCOPE_LEVELS : NO_LEVELS);

export const activeScopeLevels = () => levelsOf(getActiveWeapon(), sourceSight());
export const useActiveScopeLevels = () => levelsOf(useActiveWeapon(), useSourceSight());

/** An imposed loadout leaves the user's sight at home. */
const hasScope = (weapon: WeaponKey, sight: SightSpec | null, imposed: boolean) =>
  WEAPONS[weapon].scope !== undefined || (!imposed && sight !== null);

export const simScopeAvailable = () => hasScope(getActiveWeapon(), sourceSight(), beforeOverrideStore.get() !== null);

export const useSimScopeAvailable = () =>
  hasScope(useActiveWeapon(), useSourceSight(), beforeOverrideStore.use() !== null);

export function stepScopeMag(direction: number): void {
  const { length } = activeScopeLevels();
  if (length > 0) scopeMagIndexStore.set((index) => clamp(index + Math.sign(direction), 0, length - 1));
}

export function useScopeMag(): number {
  const on = useScoped();
  const levels = useActiveScopeLevels();
  const index = useScopeMagIndex();
  return on && levels.length > 0 ? levels[clamp(index, 0, levels.length - 1)] : 1;
}

function loadDialFromSight(): void {
  const sight = sourceSight();
  if (!sight) return;
  const { zeroM } = getCal();
  // The stored clicks fit the replica's own flight, not that of an imposed loadout.
  const zero = isSightDistance(zeroM) && !beforeOverrideStore.get() ? zeroAt(sight, zeroM) : null;
  if (zero) {
    loadScopeDialFromMemory(zero.elevClicks, zero.windageClicks, sight.unit, sight.clickValue);
  } else {
    resetScopeDial();
    setScopeDialScale(sight.unit, sight.clickValue);
  }
}

export function setScoped(on: boolean): void {
  if (on && !simScopeAvailable()) return;
  if (on) loadDialFromSight();
  else resetScopeDial();
  scoped.set(on);
}

export const toggleScope = () => setScoped(!getScoped());

/** Unlike `setCal`, it stores nothing. */
export function setScopeZeroM(zeroM: number): void {
  calStore.patch({ zeroM });
  loadDialFromSight();
}

export interface ScopeShiftParams {
  active: boolean;
  distM: number;
  /** The clicks that move the picture and not the bore. */
  elevClicks: number;
  unit: SightUnit;
  clickValue: number;
}

const NO_SHIFT: ScopeShiftParams = { active: false, distM: 30, elevClicks: 0, unit: 'mrad', clickValue: 0.1 };

export function useScopeShiftParams(): ScopeShiftParams {
  const zeroing = useZeroing();
  const on = useScoped();
  const sight = useSourceSight();
  const dial = useScopeDial();
  const zeroM = calStore.useSelector((cal) => cal.zeroM);
  if (zeroing.active) {
    const { distM, elev, unit, clickValue } = zeroing;
    return { active: true, distM, elevClicks: elev, unit, clickValue };
  }
  if (!on || !sight) return NO_SHIFT;
  const { unit, clickValue } = sight;
  return { active: true, distM: zeroM, elevClicks: dial.fromMemory ? dial.elev : 0, unit, clickValue };
}
