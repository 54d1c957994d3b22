/** The scripts by which the figures of an authored level walk, turn and pose. */
import { normDeg } from '#/ballistics/angles';
import { conf } from '#/core/conf';
import { isPopped } from '#/sim/engine/targets/targetState';
import { createTicker } from './clocks';
import { isDeadPending, soldierClipStore } from './combatStores';
import { freeze, setEntry, setInMotion } from './field';
import { CLIP_SETS, type ClipKind } from './figureClips';
import type { ChoreoProgram, ChoreoStep, PlacedTarget } from './levels/records';
import { isAttemptActive } from './run';

export const CHOREO = conf.sim.customLevels.choreo;

const TICK_MS = 100;
const TO_THE_RIGHT = 90;
const TO_THE_SHOOTER = 180;

interface ChoreoRun extends ChoreoProgram {
  /** The current step. */
  i: number;
  startedAt: number;
  kind: ClipKind;
}

const runs = new Map<number, ChoreoRun>();
const ticker = createTicker(TICK_MS, tick);

const walk = (heading: number, dist: number): ChoreoStep => ({ kind: 'move', heading, dist, gait: 'walk' });

/** Out to one end of the span, over to the other, and back to the middle. */
function pacing(out: number, spanM: number): ChoreoProgram {
  const back = normDeg(out + 180);
  const turn = (heading: number): ChoreoStep => ({ kind: 'turn', heading });
  return { loop: true, steps: [walk(out, spanM / 2), turn(back), walk(back, spanM), turn(out), walk(out, spanM / 2)] };
}

export function targetChoreo({ behavior, choreo, dist, spanM }: PlacedTarget): ChoreoProgram | null {
  if (!behavior || behavior === 'static') return null;
  if (behavior === 'choreo') return choreo?.steps.length ? choreo : null;
  if (behavior === 'approach') {
    const way = dist - CHOREO.approachStopM;
    return { loop: false, steps: way > 0 ? [walk(TO_THE_SHOOTER, way)] : [] };
  }
  return pacing(
    behavior === 'sentinel' ? TO_THE_RIGHT : TO_THE_SHOOTER,
    spanM ?? conf.sim.customLevels.soldierDefaultSpanM,
  );
}

const speedOf = (gait?: string) => (gait === 'run' ? CHOREO.runSpeed : CHOREO.walkSpeed);

function durationMs(step: ChoreoStep): number {
  if (step.kind === 'move') return (step.dist / speedOf(step.gait)) * 1000;
  return step.kind === 'turn' ? CHOREO.turnMs : step.ms;
}

function clipFor(step: ChoreoStep, kind: ClipKind): { clip: string; loop: boolean } {
  const clips = CLIP_SETS[kind];
  if (step.kind === 'move') return { clip: step.gait === 'run' ? clips.run : clips.walk, loop: true };
  if (step.kind === 'turn') return { clip: clips.turn, loop: false };
  return { clip: clips.gestures.find((gesture) => gesture === step.clip) ?? clips.idle, loop: step.clip === 'idle' };
}

function animate(id: number, step: ChoreoStep, kind: ClipKind): void {
  const yaw = step.kind === 'hold' ? (soldierClipStore.get()[id]?.yaw ?? 0) : normDeg(180 - step.heading);
  setEntry(soldierClipStore, id, { ...clipFor(step, kind), yaw, phase: 'walking', dir: 1 });
}

function launch(id: number, program: ChoreoProgram, kind: ClipKind, i: number): void {
  const step = program.steps[i];
  if (step.kind === 'move') {
    setInMotion(id, { kind: 'lineMove', headingDeg: step.heading, rate: speedOf(step.gait), dist: step.dist });
  }
  animate(id, step, kind);
  runs.set(id, { ...program, kind, i, startedAt: Date.now() });
}

function advance(id: number, current: ChoreoRun): void {
  const { steps, i, loop, kind } = current;
  if (steps[i].kind === 'move') freeze(id);
  if (loop || i + 1 < steps.length) {
    launch(id, current, kind, (i + 1) % steps.length);
    return;
  }
  animate(id, { kind: 'hold', ms: 0, clip: 'idle' }, kind);
  runs.delete(id);
}

function tick(): void {
  if (!isAttemptActive()) {
    stopChoreoRuntime();
    return;
  }
  for (const [id, current] of runs) {
    const isOver = Date.now() - current.startedAt >= durationMs(current.steps[current.i]);
    if (isOver && !isPopped(id) && !isDeadPending(id)) advance(id, current);
  }
}

export function seedChoreo(id: number, program: ChoreoProgram, kind: ClipKind): void {
  if (program.steps.length === 0) return;
  launch(id, program, kind, 0);
  ticker.start();
}

export const forgetChoreo = (id: number): void => void runs.delete(id);

export function stopChoreoRuntime(): void {
  ticker.stop();
  runs.clear();
}
