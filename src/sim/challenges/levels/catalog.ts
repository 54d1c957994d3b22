/** Finds levels: the built-in ones, the authored one being played, and those of the installed packs. */
import { installedStore } from '#/sim/packs/installed';
import { ALL_CHALLENGES } from './levels';
import { levelsOfPack } from './packLevels';
import type { ChallengeDef, Tier } from './records';
import { categoryOf } from './rules';

/** "scenarios" is no level's category: it lists the levels of the packs. */
export const CHALLENGE_CATEGORIES = ['balloon', 'figure', 'zombie', 'scenarios'] as const;
export type ChallengeCategory = (typeof CHALLENGE_CATEGORIES)[number];

/** The launcher counts the stars earned against this. */
export const META_STARS = 300;

const builtIn = new Map(ALL_CHALLENGES.map((def) => [def.id, def]));
const byOrder = new Map(ALL_CHALLENGES.map((def) => [def.order, def]));
const custom = new Map<string, ChallengeDef>();
const ofPacks = new Map<string, { def: ChallengeDef; owner: string }>();

export const challengeById = (id: string | null): ChallengeDef | undefined =>
  id === null ? undefined : (builtIn.get(id) ?? custom.get(id) ?? ofPacks.get(id)?.def);

export const challengeByOrder = (order: number): ChallengeDef | undefined => byOrder.get(order);

export const registerCustomDef = (def: ChallengeDef): void => void custom.set(def.id, def);
export const clearCustomDefs = (): void => custom.clear();

export function registerPackDefs(packId: string, defs: readonly ChallengeDef[]): void {
  for (const def of defs) ofPacks.set(def.id, { def, owner: packId });
}

export function unregisterPackDefs(packId: string): void {
  for (const [id, { owner }] of ofPacks) if (owner === packId) ofPacks.delete(id);
}

export const packDefs = (): ChallengeDef[] => [...ofPacks.values()].map(({ def }) => def);
export const packOwnerOf = (id: string): string | undefined => ofPacks.get(id)?.owner;

export const challengesInCategory = (category: ChallengeCategory): ChallengeDef[] =>
  category === 'scenarios' ? packDefs() : ALL_CHALLENGES.filter((def) => categoryOf(def) === category);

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

let followed = installedStore.get();

/** All anew, so that a level which another pack's had hidden returns when that pack goes. */
function followPacks(): void {
  for (const { id } of followed) unregisterPackDefs(id);
  followed = installedStore.get();
  for (const pack of followed) registerPackDefs(pack.id, levelsOfPack(pack));
}

followPacks();
installedStore.subscribe(followPacks);
