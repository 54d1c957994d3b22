/** What a shot is worth to the attempt, and what it does to its target. */
import { conf } from '#/core/conf';
import type { HitResult, ShotRecord, SimTarget } from '#/sim/engine/records';
import { burstBalloon, hideBalloonAWhile } from '#/sim/engine/targets/balloons';
import { isMoving } from '#/sim/engine/targets/motion';
import type { Vec3 } from '#/sim/engine/vectors';
import { challengeStore, headshotStore } from './attemptStore';
import { doomedBalloons, targetHpStore, zombieLastHit } from './combatStores';
import { setEntry, spawnTarget, takeOffField, targetById, targetFrom } from './field';
import { challengeMaybeFinishEmpty, finishChallenge } from './finish';
import { killTarget } from './kills';
import { rollOneTarget } from './levels/layout';
import type { ChallengeDef } from './levels/records';
import { attemptTotal, isSoldierPatrol } from './levels/rules';
import { activeIsSoldierPatrol, activeLevel, currentLevel, isAttemptActive, mayReplaceTarget } from './run';
import { type AttemptTally, applyShot, HEADSHOT_VALUE } from './scoring';
import { startSoldierReaction } from './soldiers';
import { startZombieReaction } from './zombies';

const { headshotScoreMult, legFactor } = conf.sim.challenges.zombie;

const isHead = ({ zoneId }: HitResult) => zoneId === 'head';
const isLeg = ({ zoneId }: HitResult) => zoneId.startsWith('leg');

function flinch({ targetId, kind, zoneId }: HitResult): void {
  const def = currentLevel();
  if (kind === 'soldier') startSoldierReaction(targetId, zoneId);
  else if (kind === 'zombie' && def) startZombieReaction(def, targetId);
}

export function onSolidHit(hit: HitResult, delayMs: number): void {
  if (!hit.scores) return;
  const { targetId, kind } = hit;
  const hp = targetHpStore.get()[targetId];
  if (!hp) {
    if (kind === 'soldier') flinch(hit);
    return;
  }
  if (kind === 'zombie') zombieLastHit.set(targetId, Date.now());
  if (isHead(hit)) headshotStore.set((count) => count + 1);
  const damage = kind === 'zombie' && isLeg(hit) ? legFactor : 1;
  const cur = isHead(hit) ? 0 : hp.cur - damage;
  setEntry(targetHpStore, targetId, { ...hp, cur });
  if (cur <= 0) killTarget(hit, delayMs);
  else flinch(hit);
}

function zombieZoneFactor(hit: HitResult): number {
  if (isHead(hit)) return headshotScoreMult;
  return isLeg(hit) ? legFactor : 1;
}

function tallyAfter(def: ChallengeDef, before: AttemptTally, hit: HitResult | null): AttemptTally {
  const worth = (value: (hit: HitResult) => number, moving = isMoving(def.motion)) =>
    applyShot(before, hit && { dist: hit.dist, value: value(hit) }, def.windMaxKmh, moving);

  // Its goals are counted as the zombies are killed.
  if (def.type === 'zombie') return { ...worth(zombieZoneFactor, false), hits: before.hits };
  if (!isSoldierPatrol(def)) return worth((scored) => (isHead(scored) ? HEADSHOT_VALUE : 1));
  const tally = worth(() => 1);
  return { ...tally, hits: Math.min(tally.hits, attemptTotal(def)) };
}

export function challengeOnShot({ hit }: Pick<ShotRecord, 'hit'>): void {
  const def = activeLevel();
  if (!def) return;
  if (hit?.kind === 'balloon') doomedBalloons.add(hit.targetId);
  const before = challengeStore.get();
  const scored = hit?.scores ? hit : null;
  const tally = tallyAfter(def, before, scored);
  challengeStore.patch({
    ...tally,
    shotsFired: before.shotsFired + 1,
    shotsOnTarget: before.shotsOnTarget + (scored ? 1 : 0),
    bestCombo: Math.max(before.bestCombo, tally.combo),
  });
  const endsAtLastGoal = def.type === 'zombie' || activeIsSoldierPatrol();
  if (endsAtLastGoal && tally.hits >= attemptTotal(def)) finishChallenge();
  else if (tally.shotsLeft === 0) finishChallenge('ammo');
}

export function popBalloon(balloon: SimTarget, pos: Vec3): void {
  burstBalloon(pos);
  doomedBalloons.delete(balloon.id);
  if (!isAttemptActive()) {
    hideBalloonAWhile(balloon);
    return;
  }
  const def = activeLevel();
  if (!def || !targetById(balloon.id)) return;
  takeOffField(balloon.id);
  if (mayReplaceTarget()) spawnTarget(targetFrom(rollOneTarget(def, Math.random)));
  else challengeMaybeFinishEmpty();
}
