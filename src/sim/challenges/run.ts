/** The running attempt, as far as no screen follows it. */
import { challengeStore } from './attemptStore';
import type { PlacedTarget } from './levels/records';
import { isAuthored, isSoldierPatrol } from './levels/rules';

export interface ChallengeRun {
  /** Targets placed so far. */
  spawned: number;
  /** How many may be placed in all. */
  budget: number;
  /** Figures that wait to enter. */
  authoredQueue: PlacedTarget[];
  /** The ambience volume that was logged last. */
  ambientVolTrace: number;
}

export const run: ChallengeRun = { spawned: 0, budget: 0, authoredQueue: [], ambientVolTrace: -1 };

export const isAttemptActive = () => challengeStore.get().phase === 'active';

/** The level being played, or whose result is shown. */
export const currentLevel = () => challengeStore.get().level;

export const activeLevel = () => (isAttemptActive() ? currentLevel() : null);

export function activeIsSoldierPatrol(): boolean {
  const def = activeLevel();
  return def !== null && isSoldierPatrol(def);
}

/** An authored level places nothing but what its author did. */
export function mayReplaceTarget(): boolean {
  const def = activeLevel();
  return def !== null && !isAuthored(def) && run.spawned < run.budget;
}
