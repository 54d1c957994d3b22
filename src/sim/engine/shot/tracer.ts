/** The BB in the air, shown in real time. There is only one: a new shot takes the last one's place. */
import { createStore } from '#/core/store';
import type { ShotPath } from '#/sim/engine/records';
import { BB_TRACER_ENABLED } from '#/sim/engine/tuning';
import type { Vec3 } from '#/sim/engine/vectors';
import { flightTime, pointAtTime } from './paths';

export const bbPosStore = createStore<{ pos: Vec3 } | null>(null);
export const useBbPos = bbPosStore.use;

let frame: number | null = null;

export function stopBb(): void {
  if (frame !== null) cancelAnimationFrame(frame);
  frame = null;
  if (bbPosStore.get()) bbPosStore.set(null);
}

export function fireBb(path: ShotPath): void {
  if (!BB_TRACER_ENABLED || path.pts.length < 2) return;
  stopBb();
  const start = Date.now();

  const fly = () => {
    const elapsed = (Date.now() - start) / 1000;
    if (elapsed >= flightTime(path)) return stopBb();
    // Asked for first, so that a listener that stops the BB stops this frame too.
    frame = requestAnimationFrame(fly);
    bbPosStore.set({ pos: pointAtTime(path, elapsed) });
  };
  frame = requestAnimationFrame(fly);
}
