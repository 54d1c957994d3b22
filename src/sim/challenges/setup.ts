/** What every start of an attempt does to the range, and what clears it again. */
import { flatHopFraction } from '#/ballistics/solvers';
import { toSI } from '#/ballistics/units';
import { batch } from '#/core/store';
import { audio } from '#/sim/audio/bus';
import { resetSimPose } from '#/sim/engine/field/poseIntake';
import { challengePropsStore, syncRegistryAmbient } from '#/sim/engine/field/props';
import { viewStore } from '#/sim/engine/field/views';
import { applyChallengeWind } from '#/sim/engine/field/wind';
import { applyChallengeMarcadora } from '#/sim/engine/loadout';
import { shotParams } from '#/sim/engine/shot/flight';
import { resetShotState } from '#/sim/engine/shot/shotState';
import { ensureMotionClock } from '#/sim/engine/targets/motionClock';
import { clearTargets } from '#/sim/engine/targets/targets';
import { ZERO_MIN } from '#/sim/engine/tuning';
import { CHALLENGE_IDLE, challengeStore } from './attemptStore';
import { stopChoreoRuntime } from './choreo';
import { clearZombieLastHit, doomedBalloons, dyingStore, storesByTarget } from './combatStores';
import type { ChallengeDef, LevelProp } from './levels/records';
import { attemptShots, attemptTimeMs, attemptTotal, effDistMax, loadoutFor } from './levels/rules';
import { run } from './run';
import { stopSoldierBehavior } from './soldiers';
import { stopZombieBehavior, ZOMBIE_AMBIENCE } from './zombies';

export function stopBehaviours(): void {
  stopZombieBehavior();
  stopSoldierBehavior();
  stopChoreoRuntime();
}

/** The engine calls this whenever it clears its targets, and removes props and bursts itself. */
export function resetChallengeField(): void {
  audio.stop(ZOMBIE_AMBIENCE);
  stopBehaviours();
  batch(() => {
    for (const store of storesByTarget) store.set({});
    dyingStore.set([]);
  });
  clearZombieLastHit();
  doomedBalloons.clear();
}

/** Hop and sight are set for the level's far end, or for what an authored level gives as `aimedAtM`. */
export function imposeLoadout(def: ChallengeDef, aimedAtM?: number): void {
  const { fps, bb, weapon } = loadoutFor(def);
  const zeroM = Math.max(ZERO_MIN, Math.min(aimedAtM ?? Number.POSITIVE_INFINITY, effDistMax(def)));
  const hop = Math.round(100 * flatHopFraction({ ...shotParams(0, fps, 0, 0, bb), zeroM }));
  applyChallengeMarcadora(fps, hop, bb, weapon, zeroM);
}

export function imposeWind(speedKmh: number): void {
  applyChallengeWind({
    shotDirDeg: 0,
    windFromDeg: Math.floor(Math.random() * 360),
    speedMps: toSI.wind(speedKmh, 'metric'),
    enabled: speedKmh > 0,
    source: 'manual',
  });
}

/** Makes the attempt active on a field that holds the props and no target yet. */
export function openAttempt(def: ChallengeDef, props: readonly LevelProp[], budget: number): void {
  clearTargets();
  resetShotState();
  resetSimPose();
  viewStore.set('fp');
  challengePropsStore.set(props.map((prop, id) => ({ ...prop, id })));
  syncRegistryAmbient();
  ensureMotionClock();

  run.spawned = 0;
  run.budget = budget;
  run.authoredQueue = [];
  const startedAt = Date.now();
  challengeStore.set({
    ...CHALLENGE_IDLE,
    level: def,
    phase: 'active',
    shotsLeft: attemptShots(def),
    startedAt,
    endsAt: startedAt + attemptTimeMs(def),
    total: attemptTotal(def),
  });
}
