/** How soldiers patrol across the field, pace toward the shooter and back, and flinch. */
import { clamp } from '#/core/math';
import type { MotionStep, TargetSnap } from '#/sim/engine/records';
import {
  HUMANOID_TURN_CLIP,
  HUMANOID_WALK_CLIP,
  SOLDIER_BEHAVIOR_TICK_MS,
  SOLDIER_PATROL_YAW,
  SOLDIER_TURN_MS,
} from '#/sim/engine/tuning';
import { createTargetTimers, createTicker } from './clocks';
import { isDeadPending, type SoldierClip, type SoldierPhase, soldierClipStore } from './combatStores';
import {
  dropEntry,
  freeze,
  hasClosedTo,
  livePlace,
  rangeOf,
  setEntry,
  setInMotion,
  standingTargets,
  targetById,
} from './field';
import { hitClipMs, hitClipOf } from './figureClips';
import type { ChallengeDef } from './levels/records';
import { patrolCountOf } from './levels/rules';
import { activeLevel } from './run';

export const SOLDIER_PATROL_HALF = 5;
export const SOLDIER_PATROL_SPEED = 1.3;
export const SOLDIER_APPROACH_SPEED = 1.3;
export const SOLDIER_APPROACH_MIN = 6;
const CIRCUIT_FAR_M = 30;

export type Direction = SoldierClip['dir'];
type Leg = 'advancing' | 'receding';

/** A soldier turns or flinches, never both. */
const pauses = createTargetTimers();
const ticker = createTicker(SOLDIER_BEHAVIOR_TICK_MS, tick);

const clipOf = (id: number): SoldierClip | undefined => soldierClipStore.get()[id];
const play = (id: number, clip: SoldierClip) => setEntry(soldierClipStore, id, clip);

export const isSoldierGuardTarget = (id: number) => clipOf(id) !== undefined;
export const patrolHalfOf = (def: ChallengeDef) => def.patrolHalf ?? SOLDIER_PATROL_HALF;
export const soldierFacingYaw = (dir: Direction) => dir * SOLDIER_PATROL_YAW;

export function walkPatrol(id: number, dir: Direction): void {
  setInMotion(id, { kind: 'slideX', rate: dir * SOLDIER_PATROL_SPEED });
  play(id, { clip: HUMANOID_WALK_CLIP, loop: true, yaw: soldierFacingYaw(dir), phase: 'walking', dir });
}

export function walkCircuit(
  id: number,
  leg: Leg,
  { minD = SOLDIER_APPROACH_MIN, maxD = CIRCUIT_FAR_M }: Pick<SoldierClip, 'minD' | 'maxD'>,
): void {
  const rate = SOLDIER_APPROACH_SPEED;
  const advances = leg === 'advancing';
  const step: MotionStep = advances ? { kind: 'approach', rate, minDist: minD } : { kind: 'recede', rate, cap: maxD };
  setInMotion(id, step);
  play(id, { clip: HUMANOID_WALK_CLIP, loop: true, yaw: advances ? 0 : 180, phase: leg, dir: -1, minD, maxD });
}

function pause(id: number, phase: SoldierPhase, ms: number, then: () => void): void {
  pauses.arm(id, ms, () => {
    if (clipOf(id)?.phase === phase) then();
  });
}

function turn(id: number, record: SoldierClip, place: TargetSnap, then: () => void): void {
  freeze(id, place);
  play(id, { ...record, clip: HUMANOID_TURN_CLIP, loop: false, phase: 'turning' });
  pause(id, 'turning', SOLDIER_TURN_MS, then);
}

function turnAtEnd(id: number, record: SoldierClip, place: TargetSnap, half: number): void {
  const { phase, dir, minD = SOLDIER_APPROACH_MIN, maxD = CIRCUIT_FAR_M } = record;
  if (phase === 'walking' && dir * place.lateral >= half) {
    const onEdge = { ...place, lateral: clamp(place.lateral, -half, half) };
    turn(id, record, onEdge, () => walkPatrol(id, dir === 1 ? -1 : 1));
  } else if (phase === 'advancing' && hasClosedTo(place, minD)) {
    turn(id, record, place, () => walkCircuit(id, 'receding', record));
  } else if (phase === 'receding' && rangeOf(place) >= maxD) {
    turn(id, record, place, () => walkCircuit(id, 'advancing', record));
  }
}

export const soldiersWalkOn = (def: ChallengeDef): boolean =>
  patrolCountOf(def) > 0 || (def.soldiers ?? []).some(({ approach }) => approach);

function tick(): void {
  const def = activeLevel();
  if (!def || !soldiersWalkOn(def)) {
    stopSoldierBehavior();
    return;
  }
  for (const { id } of standingTargets()) {
    const record = clipOf(id);
    const place = livePlace(id);
    if (record && place && !isDeadPending(id)) turnAtEnd(id, record, place, patrolHalfOf(def));
  }
}

export const startSoldierBehavior = ticker.start;

export function stopSoldierBehavior(): void {
  ticker.stop();
  pauses.cancelAll();
}

/** For one that was killed. */
export function dismissSoldier(id: number): void {
  dropEntry(soldierClipStore, id);
  pauses.cancel(id);
}

/** A second hit only prolongs the flinch. */
export function startSoldierReaction(id: number, zoneId: string): void {
  const record = clipOf(id);
  if (!record || record.phase === 'turning') return;
  const reactResume = record.phase === 'reacting' ? record.reactResume : record.phase;
  if (record.phase !== 'reacting') {
    freeze(id);
    play(id, { ...record, clip: hitClipOf(targetById(id) ?? {}, zoneId), loop: false, phase: 'reacting', reactResume });
  }
  pause(id, 'reacting', hitClipMs(zoneId), () => {
    if (reactResume === 'advancing' || reactResume === 'receding') walkCircuit(id, reactResume, record);
    else walkPatrol(id, record.dir);
  });
}
