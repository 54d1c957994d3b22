/** How well the camera was tracked during one visit to the range. */
import { conf } from '#/core/conf';
import { roundTo } from '#/core/math';
import { TRACKING_NORMAL } from '#/platform/ar/contract';
import type { Vec3 } from '#/sim/engine/vectors';

const { stallMs, poseEpsilon, minFramesToReport, maxTransitions } = conf.sim.telemetry;

const REASONS: Record<number, string> = { 1: 'none', 2: 'excessive_motion', 3: 'insufficient_features' };
const reasonName = (code: number) => REASONS[code] ?? `reason_${code}`;

interface Frozen {
  episodes: number;
  totalMs: number;
  maxMs: number;
}

interface Transition {
  tMs: number;
  state: number;
  reason: string;
}

export interface SimTelemetrySnapshot {
  sessionMs: number;
  frames: number;
  everNormal: boolean;
  /** From the start until tracking was first normal. */
  revealMs: number | null;
  transitions: number;
  normalRatio: number;
  frozen: Frozen;
  lastReason: string;
  light: { min: number; avg: number } | null;
  timeline: Transition[];
}

const freshSession = (startedAt: number | null) => ({
  startedAt,
  frames: 0,
  normalFrames: 0,
  transitions: 0,
  revealedAt: null as number | null,
  /** Position and forward of the last frame, in steps of `poseEpsilon`. */
  pose: new Float64Array(6).fill(Number.NaN),
  movedAt: startedAt ?? 0,
  stalled: false,
  frozen: { episodes: 0, totalMs: 0, maxMs: 0 },
  lastReason: 1,
  light: { min: Number.POSITIVE_INFINITY, sum: 0, count: 0 },
  timeline: [] as Transition[],
});

let session = freshSession(null);

const sinceStart = (nowMs: number) => nowMs - (session.startedAt ?? nowMs);

export function simTelemetryReset(nowMs: number): void {
  session = freshSession(nowMs);
}

/** Notes the pose, and tells whether it differs from the one before. */
function notePose(pos: Vec3, fwd: Vec3): boolean {
  let moved = false;
  for (let i = 0; i < 6; i++) {
    const steps = Math.round((i < 3 ? pos[i] : fwd[i - 3]) / poseEpsilon);
    if (steps !== session.pose[i]) moved = true;
    session.pose[i] = steps;
  }
  return moved;
}

/** The episodes that are over, and the one that is still open. */
function frozenUntil(nowMs: number): Frozen {
  const { frozen, stalled, movedAt } = session;
  if (!stalled) return frozen;
  const lengthMs = Math.round(nowMs - movedAt);
  return { episodes: frozen.episodes + 1, totalMs: frozen.totalMs + lengthMs, maxMs: Math.max(frozen.maxMs, lengthMs) };
}

export function simTelemetryOnCam(pos: Vec3, fwd: Vec3, nowMs: number, normal: boolean): void {
  session.frames += 1;
  if (normal) session.normalFrames += 1;
  if (notePose(pos, fwd)) {
    session.frozen = frozenUntil(nowMs);
    session.stalled = false;
    session.movedAt = nowMs;
  } else if (nowMs - session.movedAt >= stallMs) {
    session.stalled = true;
  }
}

export function simTelemetryOnTrack(state: number, reason: number, nowMs: number): void {
  session.transitions += 1;
  session.lastReason = reason;
  if (state === TRACKING_NORMAL) session.revealedAt ??= nowMs;
  session.timeline.push({ tMs: sinceStart(nowMs), state, reason: reasonName(reason) });
  if (session.timeline.length > maxTransitions) session.timeline.shift();
}

export function simTelemetryOnLight(intensity: number): void {
  if (!(intensity >= 0)) return;
  const { light } = session;
  light.min = Math.min(light.min, intensity);
  light.sum += intensity;
  light.count += 1;
}

export function simTelemetrySnapshot(nowMs: number): SimTelemetrySnapshot {
  const { frames, normalFrames, revealedAt, transitions, lastReason, light, timeline } = session;
  return {
    sessionMs: sinceStart(nowMs),
    frames,
    everNormal: revealedAt !== null,
    revealMs: revealedAt === null ? null : sinceStart(revealedAt),
    transitions,
    normalRatio: frames > 0 ? roundTo(normalFrames / frames, 3) : 0,
    frozen: frozenUntil(nowMs),
    lastReason: reasonName(lastReason),
    light: light.count > 0 ? { min: roundTo(light.min, 1), avg: roundTo(light.sum / light.count, 1) } : null,
    timeline: [...timeline],
  };
}

export const simTelemetryWorthReporting = () => session.frames >= minFramesToReport;
