/** The weapon that is held before the camera, and its place on the screen. */
import { assetUri } from '#/platform/media/assetUri';
import { simAssets } from '#/sim/registry/simAssets';
import { viewStore } from './field/views';
import { resetMagazine } from './shot/shotState';
import { scopeMagIndexStore, setScoped } from './sight/scope';
import { activeWeaponStore, calibratingStore, calStore, getActiveWeapon, getCal } from './state';
import { WEAPON_ENABLED } from './tuning';
import { defaultPlacement, type Placements, saveCalibratedWeapons, saveWeaponCals } from './weaponPlacements';
import { isWeaponKey, WEAPONS, type WeaponKey } from './weaponProfiles';

let placements: Placements = {};
let calibrated = new Set<string>();

export function adoptCalibrations(storedPlacements: Placements, calibratedKeys: readonly string[]): void {
  placements = storedPlacements;
  calibrated = new Set(calibratedKeys);
  applyWeaponCal(getActiveWeapon());
}

const applyWeaponCal = (key: WeaponKey) => calStore.patch(placements[key] ?? defaultPlacement(key));

export const preloadWeapon = (key: WeaponKey) => void assetUri(simAssets[WEAPONS[key].model]).catch(() => {});

export function swapWeaponProfile(key: string): boolean {
  if (!WEAPON_ENABLED || !isWeaponKey(key)) return false;
  activeWeaponStore.set(key);
  if (!WEAPONS[key].scope) setScoped(false);
  scopeMagIndexStore.set(0);
  resetMagazine();
  applyWeaponCal(key);
  preloadWeapon(key);
  return true;
}

export function keepPlacement(): void {
  const { px, py, pz, rx, ry, rz, s } = getCal();
  placements = { ...placements, [getActiveWeapon()]: { px, py, pz, rx, ry, rz, s } };
  void saveWeaponCals(placements);
}

export function resetWeaponCal(): void {
  const weapon = getActiveWeapon();
  placements = Object.fromEntries(Object.entries(placements).filter(([key]) => key !== weapon));
  void saveWeaponCals(placements);
  applyWeaponCal(weapon);
}

export const isWeaponCalibrated = (key: string) => calibrated.has(key);

export function openWeaponCalibration(): void {
  viewStore.set('fp');
  calibratingStore.set(true);
}

export function maybePromptCalibration(): void {
  if (!isWeaponCalibrated(getActiveWeapon())) openWeaponCalibration();
}

export function finishWeaponCalibration(): void {
  calibrated.add(getActiveWeapon());
  void saveCalibratedWeapons([...calibrated]);
  calibratingStore.set(false);
}
