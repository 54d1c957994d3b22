/**
 * Whose values are fired. A replica puts the user's own aside, a challenge or a zeroing whatever was in force; each
 * gives back what it found, and only the user's own are ever stored.
 */
import { mpsFromFps } from '#/ballistics/physics';
import { classifyRau } from '#/ballistics/rau';
import { isStageOpen } from '#/core/navigation/stage';
import type { Marcadora } from '#/equipment/registry/repository';
import { marcadoraById } from '#/equipment/registry/store';
import { saveCalPrefs } from './prefs';
import {
  beforeOverrideStore,
  calStore,
  getActiveWeapon,
  getCal,
  getSimSource,
  type SavedLoadout,
  SIM_SOURCE_CUSTOM,
  type SimCal,
  simSourceStore,
} from './state';
import { keepPlacement, maybePromptCalibration, swapWeaponProfile } from './weapon';
import { PLACEMENT_FIELDS } from './weaponPlacements';
import { ACTIVE_WEAPON, WEAPON_KEYS, WEAPONS, type WeaponKey } from './weaponProfiles';

export const SCOPED_WEAPON = WEAPON_KEYS.find((key) => WEAPONS[key].scope) ?? ACTIVE_WEAPON;
const RIFLE = WEAPON_KEYS.find((key) => key !== ACTIVE_WEAPON && !WEAPONS[key].scope) ?? SCOPED_WEAPON;

const PREF_FIELDS = ['fps', 'hop', 'bb', 'zeroM', 'shooterMuzzleM', 'showTraj', 'shotLevel', 'hideWeapon', 'devPanel'];

let beforeReplica: SavedLoadout | null = null;

function loadoutInForce(): SavedLoadout {
  const { fps, hop, bb, zeroM } = getCal();
  return { fps, hop, bb, zeroM, weapon: getActiveWeapon() };
}

function putInForce({ weapon, ...values }: SavedLoadout): void {
  calStore.patch(values);
  if (weapon !== getActiveWeapon()) swapWeaponProfile(weapon);
}

function persistCalPrefs(): void {
  const own = beforeReplica ?? beforeOverrideStore.get() ?? loadoutInForce();
  const { showTraj, shotLevel, hideWeapon, devPanel, shooterMuzzleM } = getCal();
  void saveCalPrefs({ ...own, showTraj, shotLevel, hideWeapon, devPanel, shooterMuzzleM });
}

export function setCal(fields: Partial<SimCal>): void {
  calStore.patch(fields);
  if (PREF_FIELDS.some((name) => name in fields)) persistCalPrefs();
  if (PLACEMENT_FIELDS.some((name) => name in fields)) keepPlacement();
}

export function setActiveWeapon(key: string): void {
  if (!swapWeaponProfile(key)) return;
  persistCalPrefs();
  if (isStageOpen()) maybePromptCalibration();
}

function weaponFor({ kind, setup: { fps, bbMassG } }: Marcadora): WeaponKey {
  if (kind === 'secondary') return ACTIVE_WEAPON;
  if (fps == null || bbMassG == null) return RIFLE;
  return classifyRau(bbMassG, mpsFromFps(fps))?.key === 'r5' ? SCOPED_WEAPON : RIFLE;
}

/** What the replica's setup leaves open stays as it is. */
export function shotValuesOf({ setup }: Marcadora): Pick<SimCal, 'fps' | 'hop' | 'bb'> {
  const { fps, hop, bb } = getCal();
  return { fps: setup.fps ?? fps, hop: setup.hopPct ?? hop, bb: setup.bbMassG ?? bb };
}

export function setSimSource(id: string): void {
  if (id === getSimSource()) return;
  if (id === SIM_SOURCE_CUSTOM) {
    if (beforeReplica) putInForce(beforeReplica);
    beforeReplica = null;
  } else {
    const replica = marcadoraById(id);
    if (!replica) return;
    beforeReplica ??= loadoutInForce();
    const zeroM = replica.sight?.zeros[0]?.distM ?? getCal().zeroM;
    putInForce({ ...shotValuesOf(replica), zeroM, weapon: weaponFor(replica) });
  }
  simSourceStore.set(id);
}

export function applyChallengeMarcadora(
  fps: number,
  hop: number,
  bb: number,
  weapon: WeaponKey = getActiveWeapon(),
  zeroM: number = getCal().zeroM,
): void {
  if (!beforeOverrideStore.get()) beforeOverrideStore.set(loadoutInForce());
  putInForce({ fps, hop, bb, zeroM, weapon });
}

export function restoreUserMarcadora(): void {
  const before = beforeOverrideStore.get();
  if (!before) return;
  beforeOverrideStore.set(null);
  putInForce(before);
}
