/** Puts an attempt's targets on the field, moves them and takes them off. */
import { batch, type Store } from '#/core/store';
import type { MotionStep, SimTarget, TargetSnap } from '#/sim/engine/records';
import { isMoving } from '#/sim/engine/targets/motion';
import { ensureMotionClock } from '#/sim/engine/targets/motionClock';
import { isPopped, motionSnapStore, nextTargetId, removeMarksOf, targetsStore } from '#/sim/engine/targets/targetState';
import { type ByTarget, dyingStore, storesByTarget, targetHpStore, zombieLastHit } from './combatStores';
import type { TargetPlacement } from './levels/layout';
import { run } from './run';

export function setEntry<Value>(store: Store<ByTarget<Value>>, id: number, value: Value): void {
  store.set((entries) => ({ ...entries, [id]: value }));
}

export function dropEntry<Value>(store: Store<ByTarget<Value>>, id: number): void {
  const { [id]: dropped, ...others } = store.get();
  if (dropped !== undefined) store.set(others);
}

export const targetById = (id: number) => targetsStore.get().find((target) => target.id === id);

export const standingTargets = () => targetsStore.get().filter(({ id }) => !isPopped(id));

/** Only what moves has one. */
export const livePlace = (id: number): TargetSnap | undefined => motionSnapStore.get()[id];

export const rangeOf = ({ lateral, dist }: TargetSnap) => Math.hypot(lateral, dist);

/** An approach ends on its limit only to within rounding. */
export const hasClosedTo = (place: TargetSnap, metres: number) => rangeOf(place) <= metres + 0.001;

const startingNow = (step: MotionStep) => ({ motion: [step], phase: 0, t0: Date.now() / 1000 });

export function targetFrom({ motion, phase, ...place }: TargetPlacement): SimTarget {
  return { id: nextTargetId(), ...place, ...(isMoving(motion) && { motion, phase, t0: Date.now() / 1000 }) };
}

/** Counts against the attempt's budget. Without `hp` no hit wears it down. */
export function spawnTarget(target: SimTarget, hp?: number): void {
  if (hp !== undefined) setEntry(targetHpStore, target.id, { cur: hp, max: hp });
  targetsStore.set((targets) => [...targets, target]);
  run.spawned += 1;
  ensureMotionClock();
}

function changeTarget(id: number, change: (target: SimTarget) => SimTarget): void {
  targetsStore.set((targets) => targets.map((target) => (target.id === id ? change(target) : target)));
}

/** From where the target last stood still. */
export function setInMotion(id: number, step: MotionStep): void {
  changeTarget(id, (target) => ({ ...target, ...startingNow(step) }));
  ensureMotionClock();
}

export function freeze(id: number, place = livePlace(id)): void {
  changeTarget(id, ({ motion, phase, t0, ...target }) => ({ ...target, ...place }));
}

export function takeOffField(id: number): void {
  batch(() => {
    targetsStore.set((targets) => targets.filter((target) => target.id !== id));
    dyingStore.set((dying) => dying.filter((entry) => entry.id !== id));
    removeMarksOf(id);
    for (const store of storesByTarget) dropEntry(store as Store<ByTarget<unknown>>, id);
    zombieLastHit.delete(id);
  });
}
