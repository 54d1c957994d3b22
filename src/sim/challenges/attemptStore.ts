import { createStore } from '#/core/store';
import type { ChallengeDef } from './levels/records';

export type AttemptPhase = 'idle' | 'active' | 'result';
export type FailReason = 'ammo' | 'timeout' | 'overrun';

export interface AttemptResult {
  stars: number;
  hits: number;
  score: number;
  total: number;
  passed: boolean;
  timeUsedMs: number;
  shotsUsed: number;
  shotsOnTarget: number;
  bestCombo: number;
  /** Only when the attempt was not passed. */
  reason?: FailReason;
}

export interface AttemptState {
  /** Played, or its result is shown: as it was at the start, should its pack be updated or removed meanwhile. */
  level: ChallengeDef | null;
  phase: AttemptPhase;
  /** `Infinity` where ammunition is unlimited. */
  shotsLeft: number;
  /** Goals reached: scoring hits by their value, or kills on a zombie level. */
  hits: number;
  score: number;
  combo: number;
  shotsFired: number;
  /** Those that scored, each once, whatever it was worth. */
  shotsOnTarget: number;
  bestCombo: number;
  startedAt: number;
  endsAt: number | null;
  total: number;
  result: AttemptResult | null;
}

export const CHALLENGE_IDLE: Readonly<AttemptState> = {
  level: null,
  phase: 'idle',
  shotsLeft: 0,
  hits: 0,
  score: 0,
  combo: 0,
  shotsFired: 0,
  shotsOnTarget: 0,
  bestCombo: 0,
  startedAt: 0,
  endsAt: null,
  total: 0,
  result: null,
};

export const challengeStore = createStore<AttemptState>({ ...CHALLENGE_IDLE });
export const useChallenge = challengeStore.use;

/** Stays true under the result card, so that night does not end before the player leaves. */
export const useZombieChallengeActive = () => challengeStore.useSelector(({ level }) => level?.type === 'zombie');

/** Only grows: the headshot flash answers its growth. */
export const headshotStore = createStore(0);
export const useHeadshot = headshotStore.use;
