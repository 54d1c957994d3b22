/** The end of an attempt. The field stays as it is, for the player to look at. */
import { log } from '#/core/diagnostics/log';
import { batch } from '#/core/store';
import { audio } from '#/sim/audio/bus';
import { simTelemetrySnapshot } from '#/sim/engine/field/telemetry';
import { simGameplaySnapshot } from '#/sim/engine/gameplaySnapshot';
import { poppedStore } from '#/sim/engine/targets/targetState';
import { type AttemptResult, challengeStore, type FailReason } from './attemptStore';
import { recordResult } from './bestResults';
import { standingTargets } from './field';
import type { ChallengeDef } from './levels/records';
import { activeLevel } from './run';
import { resultOf } from './scoring';
import { stopBehaviours } from './setup';
import { ZOMBIE_AMBIENCE } from './zombies';

function resultNow(def: ChallengeDef, reason: FailReason): AttemptResult {
  const attempt = challengeStore.get();
  const verdict = { ...resultOf(def, attempt), ...(reason === 'overrun' && { stars: 0, passed: false }) };
  return {
    ...verdict,
    // A busy phone notices the deadline late.
    timeUsedMs: Math.min(Date.now(), attempt.endsAt ?? Number.POSITIVE_INFINITY) - attempt.startedAt,
    shotsUsed: attempt.shotsFired,
    shotsOnTarget: attempt.shotsOnTarget,
    bestCombo: attempt.bestCombo,
    ...(!verdict.passed && { reason }),
  };
}

function report({ id, type }: ChallengeDef, { total, shotsOnTarget, bestCombo, ...outcome }: AttemptResult): void {
  log.info('sim.telemetry.challenge', `challenge ${id}`, {
    challengeId: id,
    challengeType: type,
    ...outcome,
    tracking: simTelemetrySnapshot(Date.now()),
    gameplay: simGameplaySnapshot(),
  });
}

/** An attempt that fails with nothing left to shoot at counts as out of ammunition. */
export function finishChallenge(reason: FailReason = 'ammo'): void {
  const def = activeLevel();
  if (!def) return;
  stopBehaviours();
  audio.stop(ZOMBIE_AMBIENCE);
  const result = resultNow(def, reason);
  batch(() => {
    recordResult(def.id, result);
    poppedStore.set([]);
    challengeStore.patch({ phase: 'result', result });
  });
  report(def, result);
}

export const challengeTimeUp = (): void => finishChallenge('timeout');

export function challengeMaybeFinishEmpty(): void {
  if (standingTargets().length === 0) finishChallenge();
}
