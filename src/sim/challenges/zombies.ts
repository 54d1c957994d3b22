/** How zombies rise, come for the shooter, flinch and attack, and how loud they are. */
import { log } from '#/core/diagnostics/log';
import { createStore } from '#/core/store';
import { vibration } from '#/platform/media/vibration';
import { audio } from '#/sim/audio/bus';
import { hapticsEnabled } from '#/sim/engine/appSettings';
import type { SimTarget } from '#/sim/engine/records';
import { distanceVolume } from '#/sim/engine/shot/distanceVolume';
import {
  ZOMBIE_AMBIENT_ATTEN,
  ZOMBIE_ATTACK_CLIPS,
  ZOMBIE_ATTACK_DIST,
  ZOMBIE_ATTACK_MS,
  ZOMBIE_BEHAVIOR_TICK_MS,
  ZOMBIE_IDLE_CLIP,
  ZOMBIE_IDLE_MS,
  ZOMBIE_MAX_MOVING,
  ZOMBIE_REACTION_CLIP,
  ZOMBIE_REACTION_MS,
  ZOMBIE_RISE_JITTER_MS,
  ZOMBIE_RUN_CLIP,
  ZOMBIE_RUN_SPEED,
  ZOMBIE_STANDUP_MS,
  ZOMBIE_TERMINAL_DIST,
  ZOMBIE_TERMINAL_SPEED,
  ZOMBIE_WALK_AFTER_MS,
  ZOMBIE_WALK_CLIPS,
  ZOMBIE_WALK_SPEED,
} from '#/sim/engine/tuning';
import { createTargetTimers, createTicker } from './clocks';
import {
  isDeadPending,
  isDying,
  type ZombieClip,
  zombieClipStore,
  zombieLastHit,
  zombieRiseStore,
} from './combatStores';
import {
  dropEntry,
  freeze,
  hasClosedTo,
  livePlace,
  rangeOf,
  setEntry,
  setInMotion,
  spawnTarget,
  standingTargets,
  targetById,
} from './field';
import type { ChallengeDef } from './levels/records';
import { targetHpFor } from './levels/rules';
import { activeLevel, run } from './run';

export const ZOMBIE_AMBIENCE = 'sim.ambient';

const ATTACK_VIBRATION_MS = [0, 70, 60, 170];
const VOLUME_TRACE_STEPS = 20;

/** Grows with every attack that lands. */
export const hitFlashStore = createStore(0);
export const useHitFlash = hitFlashStore.use;

const zombieReactTimers = createTargetTimers();
const zombieAttackTimers = createTargetTimers();
const ticker = createTicker(ZOMBIE_BEHAVIOR_TICK_MS, tick);
let onOverrun = () => {};

const clipOf = (id: number): ZombieClip | undefined => zombieClipStore.get()[id];
const play = (id: number, clip: ZombieClip) => setEntry(zombieClipStore, id, clip);
const isAlive = (id: number) => !isDying(id) && !isDeadPending(id);
const liveZombies = () => standingTargets().filter(({ id, kind }) => kind === 'zombie' && isAlive(id));

/** Walking, or only held up by a hit. */
const isOnItsWay = (id: number) => clipOf(id)?.phase === 'walking' || clipOf(id)?.resumeWalk === true;

/** Keeps zombies from rising in step. */
export const zombieJitter = (id: number): number => (id * 149) % ZOMBIE_RISE_JITTER_MS;

export function raiseZombie(def: ChallengeDef, zombie: SimTarget, afterMs: number): void {
  const delayMs = afterMs + zombieJitter(zombie.id);
  setEntry(zombieRiseStore, zombie.id, delayMs);
  zombieLastHit.set(zombie.id, Date.now() + delayMs + ZOMBIE_STANDUP_MS);
  spawnTarget(zombie, targetHpFor(def));
}

const walkClip = (variant: number) => ZOMBIE_WALK_CLIPS[variant % ZOMBIE_WALK_CLIPS.length];
const approach = (id: number, rate: number) => setInMotion(id, { kind: 'approach', rate, minDist: ZOMBIE_ATTACK_DIST });

function startWalking({ tier }: ChallengeDef, id: number): void {
  const runs = tier === 'hard';
  approach(id, runs ? ZOMBIE_RUN_SPEED : ZOMBIE_WALK_SPEED);
  play(id, { clip: runs ? ZOMBIE_RUN_CLIP : walkClip(id), loop: true, phase: 'walking' });
}

/** The last metre is slow, and shows it by another gait. */
function closeIn(id: number): void {
  freeze(id);
  approach(id, ZOMBIE_TERMINAL_SPEED);
  const clip = clipOf(id)?.clip === walkClip(id) ? walkClip(id + 1) : walkClip(id);
  play(id, { clip, loop: true, phase: 'walking', terminal: true });
}

function landAttack(): void {
  hitFlashStore.set((count) => count + 1);
  audio.play('sim.roar');
  try {
    if (hapticsEnabled()) vibration.vibrate(ATTACK_VIBRATION_MS);
  } catch {}
  onOverrun();
}

function attack(def: ChallengeDef, id: number): void {
  play(id, { clip: ZOMBIE_ATTACK_CLIPS[id % ZOMBIE_ATTACK_CLIPS.length], loop: false, phase: 'attacking' });
  zombieAttackTimers.arm(id, ZOMBIE_ATTACK_MS, () => {
    if (activeLevel()?.id === def.id && targetById(id) && isAlive(id)) landAttack();
  });
}

function followWalk(def: ChallengeDef, id: number): void {
  const place = livePlace(id);
  if (!place) return;
  if (hasClosedTo(place, ZOMBIE_ATTACK_DIST)) attack(def, id);
  else if (!clipOf(id)?.terminal && rangeOf(place) <= ZOMBIE_TERMINAL_DIST) closeIn(id);
}

const hasRested = (id: number) =>
  Date.now() - (zombieLastHit.get(id) ?? Number.POSITIVE_INFINITY) >= ZOMBIE_WALK_AFTER_MS;

/** On the easy tier they only stand and flinch. */
export const zombiesAdvanceOn = ({ type, tier }: ChallengeDef) => type === 'zombie' && tier !== 'easy';

function tick(): void {
  const def = activeLevel();
  if (!def || !zombiesAdvanceOn(def)) {
    stopZombieBehavior();
    return;
  }
  const ids = liveZombies().map(({ id }) => id);
  let moving = ids.filter(isOnItsWay).length;
  for (const id of ids) {
    const phase = clipOf(id)?.phase ?? 'menace';
    if (phase === 'walking') followWalk(def, id);
    else if (phase === 'menace' && moving < ZOMBIE_MAX_MOVING && hasRested(id)) {
      startWalking(def, id);
      moving += 1;
    }
  }
  updateZombieAmbientVolume();
}

/** `overrun` is called when an attack lands. */
export function startZombieBehavior(overrun: () => void): void {
  onOverrun = overrun;
  ticker.start();
}

export function stopZombieBehavior(): void {
  ticker.stop();
  zombieReactTimers.cancelAll();
  zombieAttackTimers.cancelAll();
}

/** For one that was killed. */
export function silenceZombie(id: number): void {
  dropEntry(zombieClipStore, id);
  zombieReactTimers.cancel(id);
  zombieAttackTimers.cancel(id);
}

function recover(def: ChallengeDef, id: number, resumeWalk: boolean): void {
  play(id, { clip: ZOMBIE_IDLE_CLIP, loop: true, phase: 'recovering', resumeWalk });
  zombieReactTimers.arm(id, ZOMBIE_IDLE_MS, () => {
    if (clipOf(id)?.phase !== 'recovering') return;
    if (resumeWalk) startWalking(def, id);
    else play(id, { clip: ZOMBIE_IDLE_CLIP, loop: true, phase: 'menace' });
  });
}

/** Only a kill stops an attack. */
export function startZombieReaction(def: ChallengeDef, id: number): void {
  const phase = clipOf(id)?.phase;
  if (!isAlive(id) || phase === 'attacking') return;
  const resumeWalk = isOnItsWay(id);
  if (phase === 'walking') freeze(id);
  play(id, { clip: ZOMBIE_REACTION_CLIP, loop: false, phase: 'reacting', resumeWalk });
  zombieReactTimers.arm(id, ZOMBIE_REACTION_MS, () => {
    if (clipOf(id)?.phase === 'reacting') recover(def, id, resumeWalk);
  });
}

export function updateZombieAmbientVolume(): void {
  const ranges = liveZombies().map((zombie) => rangeOf(livePlace(zombie.id) ?? zombie));
  if (ranges.length === 0) return;
  const nearest = Math.min(...ranges);
  const volume = distanceVolume(nearest, ZOMBIE_AMBIENT_ATTEN);
  audio.setVolume(ZOMBIE_AMBIENCE, volume);

  const traced = Math.round(volume * VOLUME_TRACE_STEPS) / VOLUME_TRACE_STEPS;
  if (traced === run.ambientVolTrace) return;
  run.ambientVolTrace = traced;
  log.action('sim.ambient', `nearest ${nearest.toFixed(1)}m → vol ${volume.toFixed(2)}`);
}
