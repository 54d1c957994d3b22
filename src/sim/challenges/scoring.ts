import { conf } from '#/core/conf';
import type { AttemptResult, AttemptState } from './attemptStore';
import type { ChallengeDef } from './levels/records';
import { attemptTotal } from './levels/rules';

export const SCORE = conf.sim.challenges.score;
export const HEADSHOT_VALUE = conf.sim.challenges.headshotValue;

export type AttemptTally = Pick<AttemptState, 'shotsLeft' | 'hits' | 'combo' | 'score'>;

/** `combo` includes this hit. `windKmh` is the level's limit, so that a lucky calm costs no points. */
export function shotScore(distM: number, combo: number, windKmh: number, moving: boolean): number {
  const streak = SCORE.comboStep * Math.max(0, combo - 1);
  const conditions = SCORE.windPerKmh * windKmh + (moving ? SCORE.movingBonus : 0);
  return Math.round(SCORE.base + SCORE.perMetre * distM + streak + conditions);
}

export function applyShot(
  { shotsLeft, hits, combo, score }: AttemptTally,
  hit: { dist: number; value?: number } | null,
  windKmh: number,
  moving: boolean,
): AttemptTally {
  const left = Math.max(0, shotsLeft - 1);
  if (!hit) return { shotsLeft: left, hits, combo: 0, score };
  const { dist, value = 1 } = hit;
  const points = shotScore(dist, combo + 1, windKmh, moving) * value;
  return { shotsLeft: left, hits: hits + value, combo: combo + 1, score: score + points };
}

export function starsFor({ stars: [one, two, three] }: ChallengeDef, hits: number): number {
  if (hits >= three) return 3;
  if (hits >= two) return 2;
  return hits >= one ? 1 : 0;
}

export const passed = (def: ChallengeDef, hits: number): boolean => starsFor(def, hits) > 0;

export const resultOf = (
  def: ChallengeDef,
  { hits, score }: AttemptTally,
): Pick<AttemptResult, 'stars' | 'hits' | 'score' | 'total' | 'passed'> => ({
  stars: starsFor(def, hits),
  hits,
  score,
  total: attemptTotal(def),
  passed: passed(def, hits),
});
