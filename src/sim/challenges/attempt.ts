/** Into an attempt, on to the next, and back to free practice. */
import { batch } from '#/core/store';
import { audio } from '#/sim/audio/bus';
import { viewStore } from '#/sim/engine/field/views';
import { restoreUserWind } from '#/sim/engine/field/wind';
import { restoreUserMarcadora } from '#/sim/engine/loadout';
import { setScoped } from '#/sim/engine/sight/scope';
import { DEFAULT_PATTERN } from '#/sim/engine/targets/patterns';
import { applyPattern } from '#/sim/engine/targets/targets';
import { ZOMBIE_AMBIENT_VOL_FAR, ZOMBIE_RISE_STAGGER_MS } from '#/sim/engine/tuning';
import { CHALLENGE_IDLE, challengeStore } from './attemptStore';
import { startAuthoredDef } from './authored';
import { challengeUnlocked } from './bestResults';
import { spawnTarget, targetFrom } from './field';
import { finishChallenge } from './finish';
import { openChallengeLauncher } from './launcherStore';
import { nextInCategory } from './levels/catalog';
import { buildAttemptTargets } from './levels/layout';
import type { ChallengeDef } from './levels/records';
import { attemptBudget, isAuthored, targetHpFor, usesFigureMechanic } from './levels/rules';
import { currentLevel } from './run';
import { imposeLoadout, imposeWind, openAttempt } from './setup';
import { placeSoldiers } from './soldierSpawns';
import { soldiersWalkOn, startSoldierBehavior } from './soldiers';
import {
  raiseZombie,
  startZombieBehavior,
  updateZombieAmbientVolume,
  ZOMBIE_AMBIENCE,
  zombiesAdvanceOn,
} from './zombies';

/**
 * Draws on Math.random, so a retry of the same level may lay its targets out differently.
 */
const layOut = (def: ChallengeDef) => buildAttemptTargets(def, Math.random).map(targetFrom);

/**
 * Raises the zombies one after another: the first without delay, the third after two staggers. The
 * ambience starts at its far volume and is then adjusted to the zombies. Where they advance, the
 * behavior gets a callback that ends the attempt as overrun.
 */
function startZombies(def: ChallengeDef): void {
  for (const [index, zombie] of layOut(def).entries()) raiseZombie(def, zombie, index * ZOMBIE_RISE_STAGGER_MS);
  audio.startLoop(ZOMBIE_AMBIENCE, { volume: ZOMBIE_AMBIENT_VOL_FAR, restart: true });
  if (zombiesAdvanceOn(def)) startZombieBehavior(() => finishChallenge('overrun'));
  updateZombieAmbientVolume();
}

function startSoldiers(def: ChallengeDef): void {
  placeSoldiers(def);
  if (soldiersWalkOn(def)) startSoldierBehavior();
}

/**
 * Sets the loadout and wind, then opens the attempt, and only then brings on targets, so these
 * appear in an attempt that is already open.
 */
function startLaidOut(def: ChallengeDef): void {
  imposeLoadout(def);
  // The level gives only the upper limit: with 18 and a draw of 0.5 the wind is 9 km/h.
  imposeWind(Math.random() * def.windMaxKmh);
  openAttempt(def, def.props ?? [], attemptBudget(def));
  if (def.type === 'zombie') startZombies(def);
  else if (def.type === 'soldier') startSoldiers(def);
  else for (const target of layOut(def)) spawnTarget(target, usesFigureMechanic(def) ? targetHpFor(def) : undefined);
}

/** Replaces a running attempt without a result. False for a level that can't be played: then nothing changes. */
export function startChallenge(def: ChallengeDef): boolean {
  // Has to come before anything is touched, as a refused level must leave a running attempt or
  // practice as it was.
  if (def.unplayable) return false;
  batch(() => (isAuthored(def) ? startAuthoredDef(def) : startLaidOut(def)));
  return true;
}

/**
 * Does nothing when there is no current level.
 */
export function retryChallenge(): void {
  const def = currentLevel();
  if (def) startChallenge(def);
}

/**
 * Without a current level, without a next one, or when the next is still locked, this returns to
 * free practice.
 */
export function nextChallenge(): void {
  const def = currentLevel();
  const next = def && nextInCategory(def);
  if (next && challengeUnlocked(next.order)) startChallenge(next);
  else abortChallenge();
}

/**
 * Stores a copy, so the shared idle constant is never the store's own object.
 */
export const resetChallengeState = (): void => challengeStore.set({ ...CHALLENGE_IDLE });

/**
 * Doesn't go through finishChallenge, so no result comes of it. Besides the targets, it gives back
 * the player's own gear and wind, which the level had replaced, and the first-person view.
 */
export function abortChallenge(): void {
  batch(() => {
    resetChallengeState();
    applyPattern(DEFAULT_PATTERN);
    restoreUserMarcadora();
    restoreUserWind();
    viewStore.set('fp');
  });
}

export function exitChallengeToMenu(): void {
  abortChallenge();
  // The launcher can't be seen through a scope.
  setScoped(false);
  openChallengeLauncher();
}
