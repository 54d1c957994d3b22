import { clamp } from '#/core/math';
import { patchUserWind } from './field/wind';
import { setActiveWeapon } from './loadout';
import { type CalPrefs, loadCalPrefs, loadWindPrefs } from './prefs';
import { calStore, getActiveWeapon, getCal } from './state';
import { SHOOTER_H_MAX, SHOOTER_H_MIN } from './tuning';
import { adoptCalibrations, preloadWeapon } from './weapon';
import { loadCalibratedWeapons, loadWeaponCals } from './weaponPlacements';

function adoptPrefs({ weapon, shooterMuzzleM = getCal().shooterMuzzleM, ...values }: Partial<CalPrefs>): void {
  calStore.patch({ ...values, shooterMuzzleM: clamp(shooterMuzzleM, SHOOTER_H_MIN, SHOOTER_H_MAX) });
  if (weapon && weapon !== getActiveWeapon()) setActiveWeapon(weapon);
}

async function restore(): Promise<void> {
  const [prefs, placements, calibrated, wind] = await Promise.all([
    loadCalPrefs(),
    loadWeaponCals(),
    loadCalibratedWeapons(),
    loadWindPrefs(),
  ]);
  // First, or the stored weapon would ask to be calibrated again.
  adoptCalibrations(placements, calibrated);
  adoptPrefs(prefs);
  patchUserWind(wind);
  preloadWeapon(getActiveWeapon());
}

/**
 * The stored settings are in force. The engine loads when the range first opens, so whatever depends on them at an
 * opening has to wait for this.
 */
export const simRestored = restore();
