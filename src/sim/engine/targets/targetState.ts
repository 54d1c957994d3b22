/** What stands on the field, and what has become of it. Challenges write these stores too. */
import { createStore } from '#/core/store';
import type { ApproachResult, HitResult, SimTarget, TargetMark, TargetSnap } from '#/sim/engine/records';
import { TARGET_MARKS_MAX } from '#/sim/engine/tuning';

export const targetsStore = createStore<readonly SimTarget[]>([]);
export const useTargets = targetsStore.use;

let lastTargetId = 0;

/** Never the same twice in a run, so a late timer can't touch a newer target. */
export const nextTargetId = () => ++lastTargetId;

/** Newest first. */
export const marksStore = createStore<readonly TargetMark[]>([]);
export const useTargetMarks = marksStore.use;

export const markOf = ({ targetId, u, w, d, zoneId }: HitResult, n: number): TargetMark => ({
  targetId,
  u,
  w,
  n,
  d,
  zoneId,
});

export const addMarks = (newest: readonly TargetMark[]) =>
  marksStore.set((marks) => [...newest, ...marks].slice(0, TARGET_MARKS_MAX));

export const removeMarksOf = (id: number) => marksStore.set((marks) => marks.filter((mark) => mark.targetId !== id));

export const approachStore = createStore<ApproachResult | null>(null);
export const useApproach = approachStore.use;

/** Ids of the targets that are out of play: burst balloons and fallen figures. */
export const poppedStore = createStore<readonly number[]>([]);
export const usePopped = poppedStore.use;
export const isPopped = (id: number) => poppedStore.get().includes(id);

export const tauntStore = createStore(0);
export const useTaunt = tauntStore.use;

/** Where what moves is now, by its id. */
export type Snaps = Readonly<Record<number, TargetSnap>>;
export const NO_SNAPS: Snaps = {};

export const motionSnapStore = createStore(NO_SNAPS);
export const useTargetSnap = motionSnapStore.use;

export const propSnapStore = createStore(NO_SNAPS);
export const usePropSnap = propSnapStore.use;
