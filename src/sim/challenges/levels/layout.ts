/** Where a level's targets stand. */
import { clamp, lerp, toRad } from '#/core/math';
import type { MotionStep, TargetKind, TargetSnap } from '#/sim/engine/records';
import { DEFAULT_MOTION_LIMITS } from '#/sim/engine/targets/motion';
import type { ChallengeDef } from './records';
import { effDistMax, effDistMin, MAX_BALLOONS, MAX_FIGURES, usesFigureMechanic, ZOMBIE_SQUAD } from './rules';

/** The heights between which a balloon's centre floats. */
export const BALLOON_FLOAT_BAND = [1.3, 3.2] as const;

/** Steps by the golden ratio fill a band evenly, however few they are. */
const DIST_STEP = 0.6180339887;
const HEIGHT_STEP = 0.3819660113;
/** The share of its slot in the fan over which a target's bearing varies. */
const JITTER_SHARE = 0.4;

export interface TargetPlacement extends TargetSnap {
  kind: TargetKind;
  motion: readonly MotionStep[];
  phase: number;
}

/** Yields numbers in [0, 1). */
type Random = () => number;

const kindOf = ({ type }: ChallengeDef): TargetKind => (type === 'wave' ? 'balloon' : type);

function placement(
  def: ChallengeDef,
  dist: number,
  bearingDeg: number,
  height: Random,
  random: Random,
): TargetPlacement {
  const { fieldHalfW, coneHalfDeg } = DEFAULT_MOTION_LIMITS;
  const halfW = Math.min(fieldHalfW, dist * Math.tan(toRad(coneHalfDeg)));
  const kind = kindOf(def);
  return {
    kind,
    dist,
    lateral: clamp(dist * Math.tan(toRad(bearingDeg)), -halfW, halfW),
    base: kind === 'balloon' ? lerp(...BALLOON_FLOAT_BAND, height()) : 0,
    motion: def.motion,
    phase: random() * 2 * Math.PI,
  };
}

function standingAtStart(def: ChallengeDef): number {
  const wanted = def.format.mode === 'wave' ? def.format.balloons : def.format.shots;
  if (def.type === 'zombie') return Math.min(wanted, ZOMBIE_SQUAD);
  return Math.min(wanted, usesFigureMechanic(def) ? MAX_FIGURES : MAX_BALLOONS);
}

/** Fills the fan from left to right. */
export function buildAttemptTargets(
  def: ChallengeDef,
  random: Random,
  count = standingAtStart(def),
): TargetPlacement[] {
  const slotDeg = (2 * def.spreadDeg) / count;
  return Array.from({ length: count }, (_, index) => {
    const centre = index + 0.5;
    const bearingDeg = -def.spreadDeg + (centre + (random() - 0.5) * JITTER_SHARE) * slotDeg;
    const dist = lerp(effDistMin(def), effDistMax(def), (centre * DIST_STEP) % 1);
    return placement(def, dist, bearingDeg, () => (centre * HEIGHT_STEP) % 1, random);
  });
}

export function rollOneTarget(
  def: ChallengeDef,
  random: Random,
  maxD = effDistMax(def),
  minD = effDistMin(def),
): TargetPlacement {
  const far = Math.max(1, maxD);
  const bearingDeg = (2 * random() - 1) * def.spreadDeg;
  return placement(def, lerp(Math.min(far, minD), far, random()), bearingDeg, random, random);
}
