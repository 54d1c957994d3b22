import { clamp } from '#/core/math';
import { getDronePose, resetDrone, setDronePose } from '#/sim/engine/field/views';
import { DRON_ALT_MAX, DRON_ALT_MIN } from '#/sim/engine/tuning';

const METRES_PER_POINT = 0.06;
const DOUBLE_TAP_MS = 300;

/** Dragging up and down sets the drone's height; a double tap takes it back to where it started. */
export function altitudeGesture() {
  let start: { y: number; alt: number } | null = null;
  let lastTapMs = 0;
  return {
    touch() {
      start = null;
    },
    move(y: number) {
      if (!start) start = { y, alt: getDronePose().alt };
      else setDronePose({ alt: clamp(start.alt - (y - start.y) * METRES_PER_POINT, DRON_ALT_MIN, DRON_ALT_MAX) });
    },
    release(nowMs: number) {
      if (start) return;
      const second = nowMs - lastTapMs < DOUBLE_TAP_MS;
      lastTapMs = second ? 0 : nowMs;
      if (second) resetDrone();
    },
  };
}
