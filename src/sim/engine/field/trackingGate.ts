/** Decides which camera frames can be trusted. */
import { log } from '#/core/diagnostics/log';
import { TRACK_RECOVER_MS, WEAPON_SETTLE_MS } from '#/sim/engine/tuning';
import { trackingStore } from './poseState';

let firstFrameAt: number | null = null;
let settledAt: number | null = null;
let lostAt: number | null = null;
let trustingLive = false;

export function restartWaiting(): void {
  firstFrameAt = null;
  settledAt = null;
}

/** Tracking that falters while it settles has to settle anew. */
export function restartSettling(): void {
  settledAt = null;
}

/** A camera that never tracks normally is taken all the same after a while: a shaky field is better than none. */
function admitsFirst(normal: boolean, now: number): boolean {
  firstFrameAt ??= now;
  if (!normal && now - firstFrameAt < TRACK_RECOVER_MS) return false;
  settledAt ??= now + WEAPON_SETTLE_MS;
  if (now < settledAt) return false;
  firstFrameAt = null;
  lostAt = normal ? null : now - TRACK_RECOVER_MS;
  trustingLive = !normal;
  trackingStore.set({ normal, everNormal: true });
  return true;
}

function admitsLater(normal: boolean, now: number): boolean {
  if (normal) {
    if (lostAt !== null) log.action('sim.track', 'tracking recovered to NORMAL');
    lostAt = null;
    trustingLive = false;
    return true;
  }
  if (lostAt === null) {
    lostAt = now;
    log.action('sim.track', 'pose !normal — gating (grace)');
  }
  if (now - lostAt < TRACK_RECOVER_MS) return false;
  if (!trustingLive) log.action('sim.track', `pose !normal ${now - lostAt}ms — trusting live pose (camUpdate alive)`);
  trustingLive = true;
  return true;
}

export function admitsFrame(now: number): boolean {
  const { normal, everNormal } = trackingStore.get();
  return everNormal ? admitsLater(normal, now) : admitsFirst(normal, now);
}
