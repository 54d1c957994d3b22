import { two } from '#/i18n/dates';
import { t } from '#/i18n/t';
import { type ChallengeCategory, challengesInGroup } from '#/sim/challenges/levels/catalog';
import type { ChallengeDef, Tier } from '#/sim/challenges/levels/records';
import {
  attemptShots,
  attemptTimeMs,
  attemptTotal,
  categoryOf,
  effDistMax,
  effDistMin,
} from '#/sim/challenges/levels/rules';

const KB = 1024;
const MB = KB * KB;

export const categoryName = (lang: string, category: ChallengeCategory) => t(lang, `sim.chal_cat_${category}`);
export const tierName = (lang: string, tier: Tier) => t(lang, `sim.chal_diff_${tier}`);

/** Its place in its tier's list. A pack's level stands in none and reads "00". */
export const levelNumber = (def: ChallengeDef) =>
  two(challengesInGroup(categoryOf(def), def.tier).findIndex(({ id }) => id === def.id) + 1);

export const clockText = (seconds: number) => `${Math.floor(seconds / 60)}:${two(seconds % 60)}`;

/** A hit in a zombie's leg can leave half a point. */
export const scoreText = (score: number) => String(score).replace(/\B(?=(\d{3})+\b)/g, ',');

export function distanceText(def: ChallengeDef): string {
  const [nearest, farthest] = [effDistMin(def), effDistMax(def)];
  return nearest === farthest ? `${nearest} m` : `${nearest}–${farthest} m`;
}

/** `Infinity` where ammunition is unlimited. */
export const roundsText = (rounds: number) => (Number.isFinite(rounds) ? String(rounds) : '∞');

// A level that has no such thing gets no text, and so no chip.

/** Balloons, rounds and time, as the attempt will have them. */
export const waveText = (def: ChallengeDef) =>
  def.format.mode === 'wave'
    ? `${attemptTotal(def)}·${roundsText(attemptShots(def))}·${attemptTimeMs(def) / 1000}s`
    : '';

export const windText = ({ windMaxKmh }: ChallengeDef) => (windMaxKmh > 0 ? `≤${windMaxKmh} km/h` : '');

export const fileSizeText = (bytes: number) =>
  bytes >= MB ? `${(bytes / MB).toFixed(1)} MB` : `${Math.max(1, Math.round(bytes / KB))} KB`;
