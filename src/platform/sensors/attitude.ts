import { DeviceMotion } from 'expo-sensors';
import { appState } from '#/platform/system/appState';
import type { Attitude } from './contract';

/** Shorter than any frame, so that each has a reading of its own. */
const INTERVAL_MS = 8;
/** Nearer to upright than this, the system's angles are mostly rounding noise, or NaN. */
const LEAST_TILT_RAD = 6e-4;
/** Long enough for the package to have started all that it is then to stop. */
const HUSH_MS = 1000;

/**
 * Once it has had a listener, the package starts five sensors at full rate whenever the app returns to the front.
 * Only a listener that leaves stops them.
 */
function hush(): void {
  const subscription = DeviceMotion.addListener(() => {});
  setTimeout(() => subscription.remove(), HUSH_MS);
}

let watchedBefore = false;

export const attitude: Attitude = {
  watch(listener) {
    if (!watchedBefore) appState.onChange((active) => active && hush());
    watchedBefore = true;

    let firstTimestamp: number | undefined;
    DeviceMotion.setUpdateInterval(INTERVAL_MS);
    const subscription = DeviceMotion.addListener(({ rotation, orientation }) => {
      if (!rotation) return;
      const { alpha, beta, gamma, timestamp } = rotation;
      // Until the sensor has woken, the package repeats the reading that it had when it was last stopped.
      firstTimestamp ??= timestamp;
      if (timestamp === firstTimestamp) return;
      // A tablet's upright picture may be a quarter turn from the axes of its sensors.
      const screen = (orientation * Math.PI) / 180;
      if (Math.cos(beta) > LEAST_TILT_RAD) listener({ alpha, beta, gamma, screen });
    });
    return () => subscription.remove();
  },
};
