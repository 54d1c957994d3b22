/** The best result of every level. Memory and storage only ever meet by maxima, so neither can cost the other a star. */
import * as v from 'valibot';
import { isRecord, parseJson } from '#/core/json';
import { createStore } from '#/core/store';
import { storedStrictly } from '#/core/stored';
import { CHALLENGE_UNLOCK_ALL } from '#/sim/engine/tuning';
import type { AttemptResult } from './attemptStore';
import { challengeByOrder, isLevelUnlocked } from './levels/catalog';
import { ALL_CHALLENGES } from './levels/levels';
import { idOutsidePack } from './levels/packLevels';

const bestSchema = v.object({
  bestStars: v.number(),
  bestHits: v.number(),
  bestScore: v.number(),
  /** Passed at least once. */
  completed: v.boolean(),
});

export type ChallengeBest = v.InferOutput<typeof bestSchema>;
/** By level id. */
export type ChallengePrefs = ReadonlyMap<string, ChallengeBest>;

const UNPLAYED: ChallengeBest = { bestStars: 0, bestHits: 0, bestScore: 0, completed: false };

const device = storedStrictly<ChallengePrefs>('halvorex.sim.challenges', {
  parse(text) {
    const found = parseJson(text);
    const entries = isRecord(found) ? Object.entries(found) : [];
    return new Map(entries.filter((entry): entry is [string, ChallengeBest] => v.is(bestSchema, entry[1])));
  },
  format: (prefs) => JSON.stringify(Object.fromEntries(prefs)),
});

export const challengePrefsStore = createStore(device.fallback);
export const useChallengePrefs = challengePrefsStore.use;

const builtIn = new Set(ALL_CHALLENGES.map(({ id }) => id));

/** Where a pack's level stood while ids did not name the pack. What stands under a built-in level's id is that level's. */
function earlierId(id: string): string {
  const own = idOutsidePack(id);
  return builtIn.has(own) ? id : own;
}

export const bestOf = (prefs: ChallengePrefs, id: string): ChallengeBest =>
  prefs.get(id) ?? prefs.get(earlierId(id)) ?? UNPLAYED;

/** Of every level that was ever played, once each: a pack's level takes over what it had under its earlier id. */
export function allBests(prefs: ChallengePrefs): ChallengeBest[] {
  const takenOver = new Set([...prefs.keys()].filter((id) => earlierId(id) !== id).map(earlierId));
  return [...prefs].filter(([id]) => !takenOver.has(id)).map(([, best]) => best);
}

function merged(prefs: ChallengePrefs, more: ChallengePrefs): ChallengePrefs {
  const all = new Map(prefs);
  for (const [id, next] of more) {
    const old = bestOf(prefs, id);
    all.set(id, {
      bestStars: Math.max(old.bestStars, next.bestStars),
      bestHits: Math.max(old.bestHits, next.bestHits),
      bestScore: Math.max(old.bestScore, next.bestScore),
      completed: old.completed || next.completed,
    });
  }
  return all;
}

const adopt = (more: ChallengePrefs) => challengePrefsStore.set((prefs) => merged(prefs, more));

export const loadChallengePrefs = (): Promise<ChallengePrefs> => device.read().catch(() => device.fallback);

/** Never fails. What could not be written now goes with the next result. */
export const saveChallengePrefs = (prefs: ChallengePrefs): Promise<void> =>
  device.update((found) => merged(found, prefs)).then(adopt, () => {});

export function recordResult(id: string, { stars, hits, score, passed }: AttemptResult): void {
  adopt(new Map([[id, { bestStars: stars, bestHits: hits, bestScore: score, completed: passed }]]));
  void saveChallengePrefs(challengePrefsStore.get());
}

export function challengeUnlocked(order: number): boolean {
  if (CHALLENGE_UNLOCK_ALL) return true;
  const def = challengeByOrder(order);
  return def !== undefined && isLevelUnlocked(def, (id) => bestOf(challengePrefsStore.get(), id).completed);
}

void loadChallengePrefs().then(adopt);
