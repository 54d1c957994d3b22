/** The range's settings and switches. They live for the whole run; `loadout.ts` and `weapon.ts` change them. */
import { createStore } from '#/core/store';
import { marcadoraById } from '#/equipment/registry/store';
import { simAssets } from '#/sim/registry/simAssets';
import { DEFAULT_ZERO_M } from './shot/flight';
import { FIELD_NEAR0, floorDropForShotHeight, SHOOTER_H_DEFAULT, WEAPON_ENABLED } from './tuning';
import { defaultPlacement, type ViewmodelPlacement } from './weaponPlacements';
import { ACTIVE_WEAPON, WEAPONS, type WeaponKey, type WeaponProfile } from './weaponProfiles';

export interface SimCal extends ViewmodelPlacement {
  /** From the shooter to the near edge of the drawn field, m. */
  near: number;
  /** Scale and height offset of the environment model. */
  envS: number;
  envY: number;
  fps: number;
  /** Percent. */
  hop: number;
  /** Grams. */
  bb: number;
  zeroM: number;
  /** The muzzle above the ground. */
  shooterMuzzleM: number;
  /** From the trigger to the vibration, ms. */
  vibDelay: number;
  reticle: boolean;
  showTraj: boolean;
  hideWeapon: boolean;
  shotLevel: boolean;
  devPanel: boolean;
}

export const calStore = createStore<SimCal>({
  ...defaultPlacement(ACTIVE_WEAPON),
  near: FIELD_NEAR0,
  envS: 1,
  envY: 0,
  fps: 330,
  hop: 0,
  bb: 0.2,
  zeroM: DEFAULT_ZERO_M,
  shooterMuzzleM: SHOOTER_H_DEFAULT,
  vibDelay: 350,
  reticle: true,
  showTraj: false,
  hideWeapon: false,
  shotLevel: true,
  devPanel: true,
});
export const useCal = calStore.use;
export const getCal = calStore.get;
export const useShooterHeightM = () => calStore.useSelector((cal) => cal.shooterMuzzleM);

/** The camera's height above the field's floor. */
export const floorDrop = () => floorDropForShotHeight(getCal().shooterMuzzleM);
export const useFloorDrop = () => floorDropForShotHeight(useShooterHeightM());

const weaponFromProfile = (profile: WeaponProfile) => ({
  src: simAssets[profile.model],
  idle: profile.idleClip,
  shot: profile.shotClip,
  reload: profile.reloadClip,
  reloadMs: profile.reloadMs,
  loopIdle: profile.loopIdle,
  magSize: profile.magSize,
});
export type WeaponRig = ReturnType<typeof weaponFromProfile>;

const RIGS = new Map(Object.values(WEAPONS).map((profile) => [profile.key, weaponFromProfile(profile)]));
export const rigOf = (key: WeaponKey): WeaponRig | null => (WEAPON_ENABLED && RIGS.get(key)) || null;

export const activeWeaponStore = createStore<WeaponKey>(ACTIVE_WEAPON);
export const useActiveWeapon = activeWeaponStore.use;
export const getActiveWeapon = activeWeaponStore.get;
export const useWeapon = () => activeWeaponStore.useSelector(rigOf);

export const SIM_SOURCE_CUSTOM = 'custom';

/** Whose values are fired: the user's own, or those of the replica with this id. */
export const simSourceStore = createStore<string>(SIM_SOURCE_CUSTOM);
export const useSimSource = simSourceStore.use;
export const getSimSource = simSourceStore.get;
export const simMarcadora = () => (getSimSource() === SIM_SOURCE_CUSTOM ? null : marcadoraById(getSimSource()));

export interface SavedLoadout extends Pick<SimCal, 'fps' | 'hop' | 'bb' | 'zeroM'> {
  weapon: WeaponKey;
}

/** What a challenge or a zeroing put aside; null while neither imposes its loadout. */
export const beforeOverrideStore = createStore<SavedLoadout | null>(null);

/** The prompt to place the weapon on the screen is up. */
export const calibratingStore = createStore(false);
export const useCalibrating = calibratingStore.use;

const calPanelOpen = createStore(true);
export const useCalPanelOpen = calPanelOpen.use;
export const setCalPanelOpen = (open: boolean) => calPanelOpen.set(open);

const clipTest = createStore({ clip: '', n: 0 });
export const useWeaponAnimTest = clipTest.use;
export const playWeaponClip = (clip: string) => clipTest.set(({ n }) => ({ clip, n: n + 1 }));

/** The sky is drawn. */
export const escenaStore = createStore(true);
export const useEscena = escenaStore.use;
export const toggleEscena = () => escenaStore.set((on) => !on);

const debugHitVol = createStore(false);
export const useDebugHitVol = debugHitVol.use;
export const toggleDebugHitVol = () => debugHitVol.set((on) => !on);

export const envStore = createStore<{ src: { uri: string } } | null>(null);
export const useEnv = envStore.use;

/** The scene is keyed by it. */
export const simNonceStore = createStore(0);
export const useSimNonce = simNonceStore.use;

export const tooFlatStore = createStore(false);
export const useTooFlat = tooFlatStore.use;
