import { logError } from '#/core/diagnostics/log';
import { toDeg } from '#/core/math';
import { accelerometer } from '#/platform/sensors/accelerometer';
import type { Acceleration } from '#/platform/sensors/contract';
import type { Unsubscribe } from '#/platform/unsubscribe';
import { resetSim } from '#/sim/engine/session';
import { tooFlatStore } from '#/sim/engine/state';
import { FLAT_SAMPLE_MS, WARN_FLAT_DEG, WARN_FLAT_HYST } from '#/sim/engine/tuning';
import { getSimView } from './views';

function judgeTilt({ x, y, z }: Acceleration): void {
  const tiltDeg = toDeg(Math.asin(Math.min(1, Math.abs(z) / (Math.hypot(x, y, z) || 1))));
  if (!tooFlatStore.get()) {
    if (tiltDeg > WARN_FLAT_DEG) tooFlatStore.set(true);
  } else if (tiltDeg < WARN_FLAT_DEG - WARN_FLAT_HYST) {
    tooFlatStore.set(false);
    if (getSimView() === 'fp') resetSim();
  }
}

/** Warns while the phone lies too flat, and anchors the field anew when it is raised again. */
export function startFlatGuard(): Unsubscribe {
  let stopped = false;
  const watching = accelerometer
    .watch(FLAT_SAMPLE_MS, (sample) => {
      if (!stopped) judgeTilt(sample);
    })
    .catch((error) => logError('sim.flat.sensor', error));
  return () => {
    stopped = true;
    watching.then((unwatch) => unwatch?.()).catch(() => {});
  };
}
