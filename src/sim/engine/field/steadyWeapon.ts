/** Keeps the weapon calm before the camera, and hides it while the camera shakes. */
import { log } from '#/core/diagnostics/log';
import type { WeaponPose } from '#/sim/engine/records';
import { WEAPON_POSE_DEADBAND_POS_M, WEAPON_POSE_DEADBAND_ROT_DEG, WEAPON_POSE_TAU_MS } from '#/sim/engine/tuning';
import type { Vec3 } from '#/sim/engine/vectors';
import { emaAlpha, isPoseJittering, poseWithinBand, rotDist, smoothPose } from './poseFilters';
import { getPoseStable, poseStableStore, weaponPoseStore } from './poseState';

const RING_LENGTH = 20;
const JITTER_PATH_DEG = 30;
const JITTER_RATIO = 6;
const CALM_MS = 500;
const STEP_MS = 16;

let ring: Vec3[] = [];
let calmAt = 0;
let smoothed: WeaponPose | null = null;
let steppedAt = 0;

export function resetSteadying(): void {
  ring = [];
  calmAt = 0;
  smoothed = null;
  poseStableStore.set(true);
}

export function guardJitter(rot: Vec3, now: number): void {
  ring.push(rot);
  if (ring.length > RING_LENGTH) ring.shift();
  if (isPoseJittering(ring, JITTER_PATH_DEG, JITTER_RATIO)) {
    calmAt = now + CALM_MS;
    if (!getPoseStable()) return;
    poseStableStore.set(false);
    log.action('sim.pose', 'jitter → unstable (hiding weapon)');
  } else if (!getPoseStable() && now >= calmAt) {
    poseStableStore.set(true);
    log.action('sim.pose', 'pose calm → stable (restoring)');
  }
}

/** Only the position is filtered: a weapon that trails a turn looks loose. */
export function followCamera(pos: Vec3, rot: Vec3, now: number): void {
  const elapsedMs = now - steppedAt;
  if (elapsedMs <= STEP_MS) return;
  steppedAt = now;
  smoothed = { pos: smoothPose(smoothed, { pos, rot }, emaAlpha(elapsedMs, WEAPON_POSE_TAU_MS)).pos, rot };
  if (!poseWithinBand(smoothed, weaponPoseStore.get(), WEAPON_POSE_DEADBAND_POS_M, WEAPON_POSE_DEADBAND_ROT_DEG)) {
    weaponPoseStore.set(smoothed);
  }
}

export function jitterStats() {
  const steps = ring.slice(1).map((rot, i) => rotDist(ring[i], rot));
  return {
    n: ring.length,
    pathDeg: steps.reduce((sum, step) => sum + step, 0),
    maxStepDeg: Math.max(0, ...steps),
    netDeg: ring.length > 0 ? rotDist(ring[0], ring[ring.length - 1]) : 0,
    stable: getPoseStable(),
  };
}
