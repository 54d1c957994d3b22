/** What the range knows of the camera. `poseIntake.ts` writes it. */
import { createStore } from '#/core/store';
import type { AimPose, EntryPose, WeaponPose } from '#/sim/engine/records';
import type { Vec3 } from '#/sim/engine/vectors';
import { fieldAzimuthDeg } from './frame';

export interface TrackingFlags {
  /** As the AR engine last reported it. */
  normal: boolean;
  /** A frame has been accepted since the last reset, be it without normal tracking. */
  everNormal: boolean;
}

export const UNTRACKED: TrackingFlags = { normal: false, everNormal: false };
export const DEFAULT_AIM: AimPose = { pos: [0, 1.5, 0], fwd: [0, 0, -1], up: [0, 1, 0] };
export const DEFAULT_WEAPON_POSE: WeaponPose = { pos: [0, 1.5, 0], rot: [0, 0, 0] };

export const trackingStore = createStore(UNTRACKED);
export const useTracking = trackingStore.use;
export const canMeasurePrincipal = () => trackingStore.get().everNormal;

export const entryPoseStore = createStore<EntryPose | null>(null);
export const useEntryPose = entryPoseStore.use;

/** The field's floor hangs below it, so the phone's real height plays no part. */
export const liveCamYStore = createStore(0);
export const useLiveCamY = liveCamYStore.use;

export const aimStore = createStore(DEFAULT_AIM);
export const useAim = aimStore.use;

export const weaponPoseStore = createStore(DEFAULT_WEAPON_POSE);
export const useWeaponPose = weaponPoseStore.use;

export const poseStableStore = createStore(true);
export const usePoseStable = poseStableStore.use;
export const getPoseStable = poseStableStore.get;

/** Degrees right of the field's downrange axis; 0 while the field is not anchored. */
export const aimAz = (fwd: Vec3) => fieldAzimuthDeg(fwd, entryPoseStore.get());
