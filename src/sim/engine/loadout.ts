/**
 * Whose values are fired. A replica puts the user's own aside, a challenge or a zeroing whatever was in force; each
 * gives back what it found, and only the user's own are ever stored.
 */
import { mpsFromFps } from '#/ballistics/physics';
import { classifyRau } from '#/ballistics/rau';
import { isStageOpen } from '#/core/navigation/stage';
import { shotOf, strongestOf } from '#/equipment/registry/reading';
import type { Marcadora } from '#/equipment/registry/repository';
import { zeroAt } from '#/equipment/registry/sightZeros';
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
  simMarcadora,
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

/** The user's own, whatever is fired at the moment. */
const ownLoadout = () => beforeReplica ?? beforeOverrideStore.get() ?? loadoutInForce();

function putInForce({ weapon, ...values }: SavedLoadout): void {
  calStore.patch(values);
  if (weapon !== getActiveWeapon()) swapWeaponProfile(weapon);
}

function persistCalPrefs(): void {
  const { showTraj, shotLevel, hideWeapon, devPanel, shooterMuzzleM } = getCal();
  void saveCalPrefs({ ...ownLoadout(), showTraj, shotLevel, hideWeapon, devPanel, shooterMuzzleM });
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

function weaponFor({ kind, setup }: Marcadora): WeaponKey {
  if (kind === 'secondary') return ACTIVE_WEAPON;
  const { fps, bbMassG } = strongestOf(setup);
  return classifyRau(bbMassG, mpsFromFps(fps))?.key === 'r5' ? SCOPED_WEAPON : RIFLE;
}

/** What the setup leaves open is as in the user's own. */
export function shotValuesOf({ setup }: Marcadora): Pick<SimCal, 'fps' | 'hop' | 'bb'> {
  const own = ownLoadout();
  const { fps, bbMassG } = shotOf(setup);
  return { fps: fps ?? own.fps, hop: setup.hopPct ?? own.hop, bb: bbMassG ?? own.bb };
}

function takeUp(replica: Marcadora, zero = replica.sight?.zeros[0]): void {
  putInForce({ ...shotValuesOf(replica), zeroM: zero?.distM ?? ownLoadout().zeroM, weapon: weaponFor(replica) });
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
    takeUp(replica);
  }
  simSourceStore.set(id);
}

/** The source outlasts a visit, and its replica may have been tuned, zeroed or given away since. */
export function refreshSimSource(): void {
  const replica = simMarcadora();
  if (replica?.status !== 'active') setSimSource(SIM_SOURCE_CUSTOM);
  else takeUp(replica, (replica.sight && zeroAt(replica.sight, getCal().zeroM)) ?? undefined);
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
