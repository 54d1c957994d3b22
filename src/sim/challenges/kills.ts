/** What follows the loss of a target's last hit point: its fall, its removal, and who comes in its place. */
import type { HitResult } from '#/sim/engine/records';
import { poppedStore } from '#/sim/engine/targets/targetState';
import { later } from '#/sim/engine/timers';
import {
  FIGURE_DROP_DELAY_MS,
  SOLDIER_DEATH_TAIL_MS,
  SOLDIER_DEMAT_MS,
  ZOMBIE_DEATH_CLIPS,
  ZOMBIE_DEATH_TAIL_MS,
  ZOMBIE_REPLACE_RISE_MS,
} from '#/sim/engine/tuning';
import { challengeStore } from './attemptStore';
import { spawnAuthoredNext } from './authored';
import { forgetChoreo } from './choreo';
import { dyingStore, isDying, soldierSpawnStore } from './combatStores';
import { freeze, standingTargets, takeOffField, targetById, targetFrom } from './field';
import { deathClipOf, hitClipMs } from './figureClips';
import { challengeMaybeFinishEmpty } from './finish';
import { rollOneTarget } from './levels/layout';
import { isAuthored, ZOMBIE_SQUAD } from './levels/rules';
import { activeLevel, mayReplaceTarget } from './run';
import { respawnSoldier } from './soldierSpawns';
import { dismissSoldier } from './soldiers';
import { raiseZombie, silenceZombie, updateZombieAmbientVolume } from './zombies';

const SHORTEST_DEATH_MS = 400;

/** The field may have been cleared while the BB flew: then there is nobody left to die, nor to be replaced. */
function playDeath(id: number, clip: string, clipMs: number, remove: (id: number) => void): void {
  if (!targetById(id)) return;
  const stayMs = Math.max(SHORTEST_DEATH_MS, clipMs);
  freeze(id);
  dyingStore.set((dying) => [...dying, { id, clip, demat: false }]);
  later(Math.max(0, stayMs - SOLDIER_DEMAT_MS), () =>
    dyingStore.set((dying) => dying.map((entry) => (entry.id === id ? { ...entry, demat: true } : entry))),
  );
  later(stayMs, () => isDying(id) && remove(id));
}

function zombieRemoved(id: number): void {
  takeOffField(id);
  const def = activeLevel();
  if (def?.type !== 'zombie') return;
  while (mayReplaceTarget() && standingTargets().length < ZOMBIE_SQUAD) {
    raiseZombie(def, targetFrom(rollOneTarget(def, Math.random)), ZOMBIE_REPLACE_RISE_MS);
  }
  updateZombieAmbientVolume();
  challengeMaybeFinishEmpty();
}

function zombieDies(id: number, delayMs: number): void {
  const { name, ms } = ZOMBIE_DEATH_CLIPS[Math.floor(Math.random() * ZOMBIE_DEATH_CLIPS.length)];
  silenceZombie(id);
  later(delayMs, () => playDeath(id, name, ms - ZOMBIE_DEATH_TAIL_MS, zombieRemoved));
}

function soldierRemoved(id: number): void {
  const role = soldierSpawnStore.get()[id];
  takeOffField(id);
  forgetChoreo(id);
  const def = activeLevel();
  if (def && isAuthored(def)) spawnAuthoredNext();
  else if (def?.type === 'soldier' && role && mayReplaceTarget()) respawnSoldier(def, role);
  challengeMaybeFinishEmpty();
}

function soldierDies(id: number, delayMs: number, zoneId: string): void {
  const clip = deathClipOf(targetById(id) ?? {}, zoneId);
  dismissSoldier(id);
  later(delayMs, () => playDeath(id, clip, hitClipMs(zoneId) - SOLDIER_DEATH_TAIL_MS, soldierRemoved));
}

function figureFalls(id: number, delayMs: number): void {
  later(delayMs + FIGURE_DROP_DELAY_MS, () => {
    if (!targetById(id)) return;
    poppedStore.set((ids) => [...ids, id]);
    challengeMaybeFinishEmpty();
  });
}

/** A zombie level's goals are kills, of whatever figures its author placed. */
function countKill(): void {
  challengeStore.patch({ hits: challengeStore.get().hits + 1 });
  updateZombieAmbientVolume();
}

/** At the moment of the shot. The BB arrives after `delayMs`. */
export function killTarget({ targetId, kind, zoneId }: HitResult, delayMs: number): void {
  if (activeLevel()?.type === 'zombie') countKill();
  if (kind === 'zombie') zombieDies(targetId, delayMs);
  else if (kind === 'soldier') soldierDies(targetId, delayMs, zoneId);
  else figureFalls(targetId, delayMs);
}
