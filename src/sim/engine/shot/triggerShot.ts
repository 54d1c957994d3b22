import { batch } from '#/core/store';
import { vibration } from '#/platform/media/vibration';
import { audio } from '#/sim/audio/bus';
import { hapticsEnabled } from '#/sim/engine/appSettings';
import { catchUpAim } from '#/sim/engine/field/poseIntake';
import type { HitResult } from '#/sim/engine/records';
import { referee } from '#/sim/engine/referee';
import { getActiveWeapon, getCal, rigOf } from '#/sim/engine/state';
import { targetsStore, tauntStore } from '#/sim/engine/targets/targetState';
import { later } from '#/sim/engine/timers';
import {
  RELOAD_DELAY_MS,
  ROUND_SIZE,
  SFX_ATTEN,
  SHOT_LOG_MAX,
  SHOT_VIBRATE_MS,
  TAUNT_MISS_STREAK,
} from '#/sim/engine/tuning';
import { distanceVolume } from './distanceVolume';
import { landShot } from './impact';
import { launchShot } from './launch';
import { coarseRicochet } from './ricochets';
import {
  fireNonceStore,
  isSimShotSuppressed,
  reloadingStore,
  reloadNonceStore,
  roundStore,
  shotLogStore,
} from './shotState';
import { fireBb } from './tracer';
import { probeZero } from './zeroProbe';

const RELOAD_WITHOUT_RIG_MS = 2000;

let missStreak = 0;

function vibrate(): void {
  try {
    vibration.vibrate(SHOT_VIBRATE_MS);
  } catch {}
}

function kick(): void {
  if (!isSimShotSuppressed()) audio.play('sim.shot');
  if (hapticsEnabled()) later(getCal().vibDelay, vibrate);
  fireNonceStore.set((nonce) => nonce + 1);
}

function refill(): void {
  roundStore.set(0);
  reloadNonceStore.set((nonce) => nonce + 1);
  audio.play(`sim.reload.${getActiveWeapon()}`);
}

function spendRound(): void {
  const rig = rigOf(getActiveWeapon());
  roundStore.set((fired) => fired + 1);
  if (roundStore.get() < (rig?.magSize ?? ROUND_SIZE)) return;
  reloadingStore.set(true);
  later(RELOAD_DELAY_MS, refill);
  later(RELOAD_DELAY_MS + (rig?.reloadMs ?? RELOAD_WITHOUT_RIG_MS), () => reloadingStore.set(false));
}

function tauntAfterMisses(hit: HitResult | null): void {
  const soldiers = targetsStore.get().filter(({ kind }) => kind === 'soldier');
  if (soldiers.length === 0 || referee().isAttemptActive()) return;
  missStreak = hit?.scores ? 0 : missStreak + 1;
  if (missStreak < TAUNT_MISS_STREAK) return;
  missStreak = 0;
  tauntStore.set((nonce) => nonce + 1);
  audio.play('sim.taunt', { volume: distanceVolume(Math.min(...soldiers.map(({ dist }) => dist)), SFX_ATTEN) });
}

/** Fires one shot, unless the weapon is reloading. All that it changes is published together. */
export function triggerShot(): void {
  if (reloadingStore.get()) return;
  batch(() => {
    kick();
    catchUpAim();
    const launch = launchShot();
    probeZero(launch);
    const { hit, flown, ricochet } = landShot(launch);
    fireBb(flown);
    const shot = { ...launch.record, hit, ...(ricochet && { ricochet: coarseRicochet(ricochet.pts) }) };
    shotLogStore.set((shots) => [shot, ...shots].slice(0, SHOT_LOG_MAX));
    spendRound();
    referee().challengeOnShot(shot);
    tauntAfterMisses(hit);
  });
}
