import { Accelerometer as Sensor } from 'expo-sensors';
import type { Accelerometer } from './contract';

export const accelerometer: Accelerometer = {
  async watch(intervalMs, listener) {
    if (!(await Sensor.isAvailableAsync())) return null;
    Sensor.setUpdateInterval(intervalMs);
    const subscription = Sensor.addListener(listener);
    return () => subscription.remove();
  },
};
