/** How far the player has come: in the catalogue, in the attempt's time, and by its result. */
import { clamp } from '#/core/math';
import type { AttemptResult } from '#/sim/challenges/attemptStore';
import { allBests, bestOf, type ChallengePrefs, challengeUnlocked } from '#/sim/challenges/bestResults';
import { nextInCategory } from '#/sim/challenges/levels/catalog';
import type { ChallengeDef } from '#/sim/challenges/levels/records';

/**
 * The positions of a level's stars from the left. The length also serves as the most stars a level
 * can give, in starTally and in the label of StarRow.
 */
export const STAR_PLACES = [0, 1, 2];

/**
 * Indexed by the stars of a result, from 0 to 3, so it needs one entry more than STAR_PLACES.
 */
const RANKS = ['—', 'B', 'A', 'S'];
const LOW_TIME_SHARE = 0.34;
const PULSE_MS_PER_RAD = 230;

/**
 * A whole of zero gives 0 rather than NaN, and a part above the whole gives 1.
 */
export const shareOf = (part: number, whole: number) => (whole > 0 ? clamp(part / whole, 0, 1) : 0);

const sum = (values: number[]) => values.reduce((total, value) => total + value, 0);

/** Zombie and pack levels count too, so this may pass the goal. */
export const totalStars = (prefs: ChallengePrefs) => sum(allBests(prefs).map(({ bestStars }) => bestStars));

/**
 * Bests of 3, 0 and 1 give 4 earned of 9 possible, and 2 starred.
 */
export function starTally(prefs: ChallengePrefs, levels: readonly ChallengeDef[]) {
  const stars = levels.map(({ id }) => bestOf(prefs, id).bestStars);
  const [earned, possible] = [sum(stars), STAR_PLACES.length * levels.length];
  return { earned, possible, share: shareOf(earned, possible), starred: stars.filter((count) => count > 0).length };
}

/**
 * Follows the order of the given list and passes over locked levels. The result is undefined when
 * no unlocked level is without a star.
 */
export const firstUnstarred = (prefs: ChallengePrefs, levels: readonly ChallengeDef[]) =>
  levels.find(({ id, order }) => challengeUnlocked(order) && bestOf(prefs, id).bestStars === 0);

/**
 * With 60000 ms in total and a warnSec of 10, 30000 ms left is green, 15000 ms is a share of 0.25
 * and amber, and 9400 ms rounds up to 10 seconds and is danger.
 */
export function countdownAt(now: number, endsAt: number, totalMs: number, warnSec: number) {
  const leftMs = Math.max(0, endsAt - now);
  const seconds = Math.ceil(leftMs / 1000);
  const share = shareOf(leftMs, totalMs);
  const warning = seconds <= warnSec;
  const calmTone = share < LOW_TIME_SHARE ? 'amber' : 'green';
  // The pulse swings between 0.6 and 1, about once in 1.4 seconds, and stands still at 1 when the
  // time is up.
  const opacity = warning && seconds > 0 ? 0.8 + 0.2 * Math.cos(now / PULSE_MS_PER_RAD) : 1;
  return { seconds, share, opacity, tone: warning ? 'danger' : calmTone } as const;
}

export const rankOf = ({ stars }: AttemptResult) => RANKS[stars];

/**
 * No shots used gives 0, and 3 of 7 gives 43.
 */
export const accuracyPct = ({ shotsOnTarget, shotsUsed }: AttemptResult) =>
  Math.round(100 * shareOf(shotsOnTarget, shotsUsed));

export const secondsUsed = ({ timeUsedMs }: AttemptResult) => Math.max(0, Math.round(timeUsedMs / 1000));

/** The best results hold this attempt already. */
export const isRecordScore = (prefs: ChallengePrefs, { id }: ChallengeDef, { score }: AttemptResult) =>
  prefs.has(id) && score > 0 && score >= bestOf(prefs, id).bestScore;

/**
 * The last level of a category has no next one, so nothing is offered after it even when passed.
 */
export function offersNext(def: ChallengeDef, { passed }: AttemptResult): boolean {
  const next = nextInCategory(def);
  return passed && next !== undefined && challengeUnlocked(next.order);
}
