/*
 * Handles what follows a balloon hit: the bang with its short-lived confetti, and the balloon's
 * absence until it returns. Both effects live in stores, and a timer takes each entry out again by
 * its id.
 */
import { createStore } from '#/core/store';
import { audio } from '#/sim/audio/bus';
import type { SimTarget } from '#/sim/engine/records';
import { distanceVolume } from '#/sim/engine/shot/distanceVolume';
import { later } from '#/sim/engine/timers';
import { BALLOON_RESPAWN_MS, POP_LIFE_MS, POP_MAX, SFX_ATTEN } from '#/sim/engine/tuning';
import type { Vec3 } from '#/sim/engine/vectors';
import { isPopped, poppedStore, removeMarksOf } from './targetState';

export interface BalloonBurst {
  id: number;
  /** In the field frame. */
  pos: Vec3;
}

/** Newest first. */
export const burstsStore = createStore<readonly BalloonBurst[]>([]);
export const useBursts = burstsStore.use;

let lastBurstId = 0;

/** The bang and the confetti. */
export function burstBalloon(pos: Vec3): void {
  // Loudness falls with distance over the ground; height is left out.
  audio.play('sim.balloon', { volume: distanceVolume(Math.hypot(pos[0], pos[2]), SFX_ATTEN) });
  const id = ++lastBurstId;
  // Beyond `POP_MAX` the oldest burst is dropped early, and its timer then finds nothing to
  // remove.
  burstsStore.set((bursts) => [{ id, pos }, ...bursts].slice(0, POP_MAX));
  later(POP_LIFE_MS, () => burstsStore.set((bursts) => bursts.filter((burst) => burst.id !== id)));
}

/** Outside an attempt a burst balloon comes back. */
export function hideBalloonAWhile({ id }: SimTarget): void {
  // A second hit during the absence must not list the id twice or start another timer.
  if (isPopped(id)) return;
  poppedStore.set((ids) => [...ids, id]);
  removeMarksOf(id);
  later(BALLOON_RESPAWN_MS, () => poppedStore.set((ids) => ids.filter((popped) => popped !== id)));
}
