/** Publishes where the moving targets and props are, for as long as the stage is open and something moves. */
import { isStageOpen } from '#/core/navigation/stage';
import type { Store } from '#/core/store';
import { challengePropsStore } from '#/sim/engine/field/props';
import type { Movable, TargetSnap } from '#/sim/engine/records';
import { MOTION_TICK_MS } from '#/sim/engine/tuning';
import { DEFAULT_MOTION_LIMITS, isMoving, type MotionLimits, targetAt } from './motion';
import { isPopped, motionSnapStore, NO_SNAPS, propSnapStore, type Snaps, targetsStore } from './targetState';

/**
 * Wider than the limits for targets. At 89 degrees the cone allows about 57 m sideways per metre
 * of distance, so beyond the first metre only the field's half width holds a prop back.
 */
const PROP_MOTION_LIMITS: MotionLimits = { distMax: 105, fieldHalfW: 50, coneHalfDeg: 89 };

type Mover = Movable & { id: number; dist: number; lateral: number; base?: number };

/**
 * The pending animation frame. Null means the clock is stopped, and ensureMotionClock relies on
 * that to keep a second loop from starting.
 */
let frame: number | null = null;
let computedAt = 0;

const moves = ({ motion }: Movable) => isMoving(motion);
const anythingMoves = () => targetsStore.get().some(moves) || challengePropsStore.get().some(moves);

/**
 * A mover without `t0` counts as having begun just now, so its elapsed time stays zero. With no
 * movers the shared NO_SNAPS comes back, which lets publish recognise an unchanged empty result.
 */
function snapsOf(movers: readonly Mover[], nowS: number, limits: MotionLimits): Snaps {
  if (movers.length === 0) return NO_SNAPS;
  const snaps: Record<number, TargetSnap> = {};
  for (const { id, dist, lateral, base = 0, motion, phase = 0, t0 = nowS } of movers) {
    snaps[id] = targetAt(motion, { dist, lateral, base }, nowS - t0, phase, limits);
  }
  return snaps;
}

function publish(store: Store<Snaps>, snaps: Snaps): void {
  if (store.get() !== snaps) store.set(snaps);
}

/**
 * Ends its own loop once the stage is closed or nothing moves; after that only ensureMotionClock
 * starts it again.
 */
function tick(): void {
  if (!isStageOpen() || !anythingMoves()) {
    stopMotionClock();
    return;
  }
  // Asked for first, so that a listener that stops the clock cancels it.
  frame = requestAnimationFrame(tick);
  const now = Date.now();
  // Frames come faster than positions are published. At 60 frames a second and a 40 ms tick, about
  // every third frame gets past this line.
  if (now - computedAt < MOTION_TICK_MS) return;
  computedAt = now;
  const targets = targetsStore.get().filter((target) => moves(target) && !isPopped(target.id));
  publish(motionSnapStore, snapsOf(targets, now / 1000, DEFAULT_MOTION_LIMITS));
  publish(propSnapStore, snapsOf(challengePropsStore.get().filter(moves), now / 1000, PROP_MOTION_LIMITS));
}

/**
 * May be called repeatedly. The target or prop has to be in its store first, or this finds nothing
 * that moves and returns.
 */
export function ensureMotionClock(): void {
  if (frame !== null || !anythingMoves()) return;
  computedAt = 0;
  frame = requestAnimationFrame(tick);
}

/**
 * Empties both snap stores too, so that no position from the last tick outlives the clock.
 */
export function stopMotionClock(): void {
  if (frame !== null) cancelAnimationFrame(frame);
  frame = null;
  publish(motionSnapStore, NO_SNAPS);
  publish(propSnapStore, NO_SNAPS);
}
