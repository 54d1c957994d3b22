/** Plays through the camera and the trigger alone. He knows his ballistics and the wind, and takes a second a shot. */
import { lerp, toDeg, toRad } from '#/core/math';
import { challengeStore } from '#/sim/challenges/attemptStore';
import { isDeadPending, zombieLastHit } from '#/sim/challenges/combatStores';
import { rangeOf, standingTargets } from '#/sim/challenges/field';
import { challengeTimeUp } from '#/sim/challenges/finish';
import { isAttemptActive } from '#/sim/challenges/run';
import { resolveFieldWind } from '#/sim/engine/field/fieldWind';
import { getWind } from '#/sim/engine/field/wind';
import type { SimTarget, TargetKind } from '#/sim/engine/records';
import { shotLocalPath } from '#/sim/engine/shot/flight';
import { firstCrossing } from '#/sim/engine/shot/paths';
import { reloadingStore } from '#/sim/engine/shot/shotState';
import { getCal } from '#/sim/engine/state';
import { TARGET_SPECS } from '#/sim/engine/targets/kinds';
import { targetAt } from '#/sim/engine/targets/motion';
import { fire, frame } from '#/sim/engine/testing/range';
import { ANCHOR } from '#/sim/engine/tuning';
import { turnRight } from '#/sim/engine/vectors';

const AIMING_MS = 1000;
const CORRECTIONS = 12;
const CLOSE_ENOUGH_DEG = 0.01;
/** An attempt without an end fails its test. */
const PATIENCE_MS = 400_000;

/** Heights above the target's base. A zombie's shoulders hide the lower half of its head. */
const HEAD: Record<TargetKind, number> = { balloon: 0, range: 1.765, soldier: 1.64, zombie: 1.62 };

function fly(az: number, elev: number) {
  const { fps, hop, bb, zeroM, shooterMuzzleM } = getCal();
  const wind = resolveFieldWind(getWind(), az);
  const muzzle = turnRight([0, shooterMuzzleM + ANCHOR.fwdM * Math.sin(toRad(elev)), -ANCHOR.fwdM], toRad(az));
  return shotLocalPath({ az, elev, fps, hop, bb, zeroM, cant: 0, launchH: shooterMuzzleM, ...wind }, muzzle);
}

/** Walks imagined shots onto the place where the target will be. */
function solve(target: SimTarget, height: number, firedAt: number) {
  const sinceStartS = firedAt / 1000 - (target.t0 ?? 0);
  const needsLead = !TARGET_SPECS[target.kind].volumes;
  let [az, elev, flightS] = [toDeg(Math.atan2(target.lateral, target.dist)), 0, 0];
  for (let round = 0; round < CORRECTIONS; round++) {
    const place = targetAt(target.motion, target, sinceStartS + flightS, target.phase ?? 0);
    const { pts, times } = fly(az, elev);
    const crossing = firstCrossing(pts, place.dist);
    if (!crossing) {
      elev += 2;
      continue;
    }
    const [x, y] = crossing.point;
    const right = toDeg(Math.atan2(place.lateral, place.dist) - Math.atan2(x, place.dist));
    const up = toDeg(Math.atan2(place.base + height - y, rangeOf(place)));
    az += right;
    elev += up;
    if (needsLead) flightS = lerp(times[crossing.index - 1], times[crossing.index], crossing.fraction);
    if (round > 0 && Math.hypot(right, up) < CLOSE_ENOUGH_DEG) break;
  }
  return { az, elev };
}

/** Lets time pass, and watches the deadline as the attempt's header does. */
export function wait(ms: number): void {
  jest.advanceTimersByTime(ms);
  if (Date.now() >= (challengeStore.get().endsAt ?? Number.POSITIVE_INFINITY)) challengeTimeUp();
}

export function waitUntil(condition: () => unknown, stepMs = 10): void {
  for (let waited = 0; !condition(); waited += stepMs) {
    if (waited > 60_000) throw new Error(`Never came true: ${condition}`);
    wait(stepMs);
  }
}

/** At the head, unless given another height above the target's base. */
export function shootAt(target: SimTarget, height = HEAD[target.kind], aimingMs = AIMING_MS) {
  // A start anchors the field anew, to wherever he looks next.
  frame();
  const look = solve(target, height, Date.now() + aimingMs);
  wait(aimingMs);
  frame(look);
  return fire();
}

const hasRisen = ({ id }: SimTarget) => (zombieLastHit.get(id) ?? 0) <= Date.now();

/** Always at the nearest target. */
export function playToTheEnd(shoot: (target: SimTarget) => unknown = (target) => shootAt(target)) {
  const giveUpAt = Date.now() + PATIENCE_MS;
  while (isAttemptActive() && Date.now() < giveUpAt) {
    const [target] = standingTargets()
      .filter((target) => !isDeadPending(target.id) && hasRisen(target))
      .sort((a, b) => a.dist - b.dist);
    if (!target || reloadingStore.get()) {
      wait(250);
      continue;
    }
    shoot(target);
  }
  return challengeStore.get().result;
}
