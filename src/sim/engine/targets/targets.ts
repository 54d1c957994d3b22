/** Puts targets on the field and takes them away. */
import { clamp } from '#/core/math';
import { batch } from '#/core/store';
import { challengePropsStore, stopRegistryAmbient } from '#/sim/engine/field/props';
import type { MotionStep, SimTarget, TargetKind, TargetMark } from '#/sim/engine/records';
import { referee } from '#/sim/engine/referee';
import { shotLocalPts } from '#/sim/engine/shot/flight';
import { resetShotState, shotLogStore } from '#/sim/engine/shot/shotState';
import { FIELD_W, LIST_HUMANOID_KEY, TARGET_MAX } from '#/sim/engine/tuning';
import { burstsStore } from './balloons';
import { testShotHit } from './hitTests';
import { isMoving } from './motion';
import { ensureMotionClock, stopMotionClock } from './motionClock';
import { buildPattern, footprintsOverlap, type PatternId, patternMotion } from './patterns';
import {
  addMarks,
  approachStore,
  markOf,
  marksStore,
  nextTargetId,
  poppedStore,
  removeMarksOf,
  targetsStore,
} from './targetState';

const isFull = () => targetsStore.get().length >= TARGET_MAX;

/** A target put up where earlier shots flew shows what they would have hit. */
function markEarlierMisses(target: SimTarget): void {
  const marks: TargetMark[] = [];
  const shots = shotLogStore.get().map((shot) => {
    // A shot that already has a hit keeps it; only misses are flown again, against the new target
    // alone.
    const hit = shot.hit ? null : testShotHit(shotLocalPts(shot, shot.origin), [target]);
    if (!hit) return shot;
    marks.push(markOf(hit, shot.n));
    return { ...shot, hit };
  });
  if (marks.length === 0) return;
  shotLogStore.set(shots);
  addMarks(marks);
}

/**
 * The target goes into the store first, because ensureMotionClock looks there for something that
 * moves. Earlier misses are marked only on still plates and bodies, not on balloons or moving
 * targets.
 */
function putUp(target: SimTarget): void {
  targetsStore.set((targets) => [...targets, target]);
  if (target.motion) ensureMotionClock();
  else if (target.kind !== 'balloon') markEarlierMisses(target);
}

/** Does nothing when the field is full or another target stands in that place. */
export function addTarget(
  kind: TargetKind,
  dist: number,
  base = 0,
  motion?: readonly MotionStep[],
  registrySkin?: string,
  lateral = 0,
): void {
  // Clamped before the overlap test, so the place that is checked is the one that is used: a
  // lateral of 60 becomes 50.
  const place = { kind, dist, base, lateral: clamp(lateral, -FIELD_W / 2, FIELD_W / 2) };
  if (isFull() || targetsStore.get().some((other) => footprintsOverlap(place, other))) return;
  // A preset that is only static is not stored, so putUp treats the target as still. The random
  // phase keeps targets with the same preset from swinging in step, and `t0` is in seconds, as the
  // motion clock expects.
  putUp({
    id: nextTargetId(),
    ...place,
    ...(registrySkin && { registrySkin }),
    ...(isMoving(motion) && { motion, phase: Math.random() * 2 * Math.PI, t0: Date.now() / 1000 }),
  });
}

/**
 * Unlike addTarget, this does not check whether the place is taken; only the limit on the number
 * of targets applies.
 */
export function placeCenteredTarget(kind: TargetKind, dist: number): void {
  if (!isFull()) putUp({ id: nextTargetId(), kind, dist, lateral: 0, base: 0 });
}

/**
 * Shots that hit this target stay in the log but become misses again, so a target put up later can
 * claim them through markEarlierMisses.
 */
export function removeTarget(id: number): void {
  targetsStore.set((targets) => targets.filter((target) => target.id !== id));
  removeMarksOf(id);
  const shots = shotLogStore.get();
  if (!shots.some(({ hit }) => hit?.targetId === id)) return;
  shotLogStore.set(shots.map((shot) => (shot.hit?.targetId === id ? { ...shot, hit: null } : shot)));
}

export function clearTargets(): void {
  batch(() => {
    // Stopping the clock cancels its pending frame and empties the snaps, so no positions remain
    // for targets about to go.
    stopMotionClock();
    referee().resetChallengeField();
    stopRegistryAmbient();
    challengePropsStore.set([]);
    burstsStore.set([]);
    targetsStore.set([]);
    marksStore.set([]);
    poppedStore.set([]);
    approachStore.set(null);
  });
}

export function applyPattern(id: PatternId): void {
  batch(() => {
    clearTargets();
    // Has to come before the new targets, since putUp tests still plates and bodies against
    // whatever the shot log holds.
    resetShotState();
    for (const slot of buildPattern(id, TARGET_MAX)) {
      const skin = slot.humanoid ? LIST_HUMANOID_KEY : undefined;
      // Slots pass through addTarget's checks, so one that overlapped an earlier slot would be
      // left out without notice.
      addTarget(slot.kind, slot.dist, slot.base, patternMotion(slot), skin, slot.lateral);
    }
  });
}
