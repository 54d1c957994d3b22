/** The running attempt, as far as no screen follows it. */
import { challengeStore } from './attemptStore';
import { challengeById } from './levels/catalog';
import type { ChallengeDef, PlacedTarget } from './levels/records';
import { isSoldierPatrol } from './levels/rules';

export interface ChallengeRun {
  /** Targets placed so far. */
  spawned: number;
  /** How many may be placed in all. */
  budget: number;
  authoredDef: ChallengeDef | null;
  /** Figures that wait to enter. */
  authoredQueue: PlacedTarget[];
  /** The ambience volume that was logged last. */
  ambientVolTrace: number;
}

export const run: ChallengeRun = { spawned: 0, budget: 0, authoredDef: null, authoredQueue: [], ambientVolTrace: -1 };

export const isAttemptActive = () => challengeStore.get().phase === 'active';

/** The level being played, or whose result is shown. */
export const currentLevel = () => challengeById(challengeStore.get().activeId);

export const activeLevel = () => (isAttemptActive() ? currentLevel() : undefined);

export function activeIsSoldierPatrol(): boolean {
  const def = activeLevel();
  return def !== undefined && isSoldierPatrol(def);
}

/** An authored level places nothing but what its author did. */
export const mayReplaceTarget = () => !run.authoredDef && run.spawned < run.budget;
