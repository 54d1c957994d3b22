/** Where a moving target or prop is at a time. The scene and the hit test both ask here, so they cannot disagree. */
import { clamp, toRad } from '#/core/math';
import type { MotionStep, TargetSnap } from '#/sim/engine/records';

/** Keeps what moves on the field and in front of the shooter. */
export interface MotionLimits {
  distMax: number;
  fieldHalfW: number;
  coneHalfDeg: number;
}

export const DEFAULT_MOTION_LIMITS: MotionLimits = { distMax: 45, fieldHalfW: 50, coneHalfDeg: 75 };

/** The editor cycles through them in this order. */
export const MOTION_PRESET_IDS = ['S', 'L1', 'L2', 'L3', 'V1', 'LV', 'LV2', 'R1', 'LVR'] as const;
export type MotionPresetId = (typeof MOTION_PRESET_IDS)[number];

const sway = (amp: number, period: number): MotionStep => ({ kind: 'swayX', amp, period });
const bob = (amp: number, period: number): MotionStep => ({ kind: 'bobY', amp, period });
const recede = (rate: number, cap: number): MotionStep => ({ kind: 'recede', rate, cap });

export const MOTION_PRESETS: Readonly<Record<MotionPresetId, readonly MotionStep[]>> = {
  S: [{ kind: 'static' }],
  L1: [sway(0.5, 4)],
  L2: [sway(0.5, 2.5)],
  L3: [sway(1, 3)],
  V1: [bob(0.3, 3)],
  LV: [sway(0.5, 3), bob(0.3, 3)],
  LV2: [sway(1, 2.5), bob(0.4, 2.5)],
  R1: [recede(1, 15)],
  LVR: [sway(0.8, 3), bob(0.35, 3), recede(0.8, 15)],
};

export const isMoving = (motion: readonly MotionStep[] | undefined): boolean =>
  motion?.some((step) => step.kind !== 'static') ?? false;

const wave = (period: number, t: number, phase: number) => Math.sin((2 * Math.PI * t) / period + phase);

/** Back and forth about the middle of the span, from its near end. */
function shuttleOffset(travelled: number, span: number): number {
  const lap = 2 * span;
  const intoLap = lap > 0 ? ((travelled % lap) + lap) % lap : 0;
  return (intoLap <= span ? intoLap : lap - intoLap) - span / 2;
}

function moveAlong(place: TargetSnap, headingDeg: number, metres: number): void {
  const heading = toRad(headingDeg);
  place.dist += Math.cos(heading) * metres;
  place.lateral += Math.sin(heading) * metres;
}

function applyStep(place: TargetSnap, step: MotionStep, start: TargetSnap, t: number, phase: number): void {
  const elapsed = Math.max(0, t);
  switch (step.kind) {
    case 'swayX':
      place.lateral += step.amp * wave(step.period, t, phase);
      break;
    case 'bobY':
      place.base += step.amp * wave(step.period, t, phase);
      break;
    case 'recede':
      place.dist += Math.min(step.rate * t, step.cap);
      break;
    case 'slideX':
      place.lateral += step.rate * t;
      break;
    case 'lineMove':
      moveAlong(place, step.headingDeg, Math.min(step.rate * elapsed, step.dist));
      break;
    case 'shuttle':
      moveAlong(place, step.headingDeg, shuttleOffset(step.speed * elapsed, step.span));
      break;
    case 'approach': {
      const range = Math.hypot(start.lateral, start.dist) || 1;
      const share = Math.max(step.minDist, range - step.rate * elapsed) / range;
      place.lateral = start.lateral * share;
      place.dist = start.dist * share;
      break;
    }
  }
}

/** `t` is in seconds since the motion began, `phase` in radians. */
export function targetAt(
  motion: readonly MotionStep[] | undefined,
  start: TargetSnap,
  t: number,
  phase: number,
  limits = DEFAULT_MOTION_LIMITS,
): TargetSnap {
  const place = { dist: start.dist, lateral: start.lateral, base: start.base };
  if (motion) for (const step of motion) applyStep(place, step, start, t, phase);

  // What starts beyond the limit may stay there, or it would jump forward with its first step.
  place.dist = Math.min(place.dist, Math.max(limits.distMax, start.dist));
  const halfW = Math.min(limits.fieldHalfW, Math.abs(place.dist) * Math.tan(toRad(limits.coneHalfDeg)));
  place.lateral = clamp(place.lateral, -halfW, halfW);
  return place;
}
