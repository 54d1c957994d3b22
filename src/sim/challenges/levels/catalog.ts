/** Finds the built-in levels. Those of a pack are listed with it. */
import { ALL_CHALLENGES } from './levels';
import type { ChallengeDef, Tier } from './records';
import { categoryOf } from './rules';

/** "scenarios" is no level's category: it lists the levels of the packs. */
export const CHALLENGE_CATEGORIES = ['balloon', 'figure', 'zombie', 'scenarios'] as const;
export type ChallengeCategory = (typeof CHALLENGE_CATEGORIES)[number];

/** The launcher counts the stars earned against this. */
export const META_STARS = 300;

const byOrder = new Map(ALL_CHALLENGES.map((def) => [def.order, def]));

export const challengeByOrder = (order: number): ChallengeDef | undefined => byOrder.get(order);

export const challengesInCategory = (category: ChallengeCategory): ChallengeDef[] =>
  ALL_CHALLENGES.filter((def) => categoryOf(def) === category);

export const challengesInGroup = (category: ChallengeCategory, tier: Tier): ChallengeDef[] =>
  challengesInCategory(category).filter((def) => def.tier === tier);

export const orderedInCategory = (category: ChallengeCategory): ChallengeDef[] =>
  challengesInCategory(category).sort((a, b) => a.order - b.order);

function neighbour(def: ChallengeDef, step: 1 | -1): ChallengeDef | undefined {
  const levels = orderedInCategory(categoryOf(def));
  const index = levels.findIndex(({ id }) => id === def.id);
  return index < 0 ? undefined : levels[index + step];
}

export const prevInCategory = (def: ChallengeDef) => neighbour(def, -1);
export const nextInCategory = (def: ChallengeDef) => neighbour(def, 1);

export function isLevelUnlocked(def: ChallengeDef, isCompleted: (id: string) => boolean): boolean {
  const previous = prevInCategory(def);
  return !previous || isCompleted(previous.id);
}
