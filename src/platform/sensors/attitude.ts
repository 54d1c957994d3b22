import { DeviceMotion } from 'expo-sensors';
import type { Attitude } from './contract';

/** Shorter than any frame, so that each has a reading of its own. */
const INTERVAL_MS = 8;

export const attitude: Attitude = {
  watch(listener) {
    DeviceMotion.setUpdateInterval(INTERVAL_MS);
    const subscription = DeviceMotion.addListener(({ rotation }) => {
      // With the phone exactly upright the system's arc sine may give NaN.
      if (rotation && Number.isFinite(rotation.beta)) listener({ ...rotation, screen: 0 });
    });
    return () => subscription.remove();
  },
};
