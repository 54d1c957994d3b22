/** With `SIM_TRACE` on, logs how much the camera moves in the first seconds after an opening or a reset. */
import { log } from '#/core/diagnostics/log';
import { mean } from '#/core/math';
import { TRACKING_NORMAL } from '#/platform/ar/contract';
import type { WeaponPose } from '#/sim/engine/records';
import { SIM_TRACE, SIM_TRACE_MS, SIM_TRACE_WIN } from '#/sim/engine/tuning';
import { len, sub, type Vec3 } from '#/sim/engine/vectors';
import { rotDist } from './poseFilters';
import { trackingStore } from './poseState';

interface Trace {
  startedAt: number;
  loggedAt: number;
  last?: WeaponPose;
  stepsMm: number[];
  stepsDeg: number[];
}

let trace: Trace | null = null;

export function restartTrace(now: number): void {
  if (SIM_TRACE) trace = { startedAt: now, loggedAt: now, stepsMm: [], stepsDeg: [] };
}

const summary = (steps: number[]) => `max=${Math.max(0, ...steps).toFixed(2)} mean=${mean(steps).toFixed(2)}`;

export function traceFrame(pos: Vec3, rot: Vec3, admitted: boolean, now: number): void {
  if (!trace) return;
  const { startedAt, loggedAt, last, stepsMm, stepsDeg } = trace;
  if (now - startedAt >= SIM_TRACE_MS) {
    log.debug('sim.trace', 'end');
    trace = null;
    return;
  }
  if (last) {
    stepsMm.push(len(sub(pos, last.pos)) * 1000);
    stepsDeg.push(rotDist(rot, last.rot));
  }
  trace.last = { pos, rot };
  if (now - loggedAt < SIM_TRACE_WIN) return;
  const state = `t=${now - startedAt} normal=${trackingStore.get().normal} passed=${admitted} frames=${stepsMm.length}`;
  log.debug('sim.trace', `${state} mm ${summary(stepsMm)} deg ${summary(stepsDeg)}`);
  trace = { ...trace, loggedAt: now, stepsMm: [], stepsDeg: [] };
}

export function traceTracking(state: number, now: number): void {
  if (trace) log.debug('sim.trace', `t=${now - trace.startedAt} state=${state} normal=${state === TRACKING_NORMAL}`);
}
