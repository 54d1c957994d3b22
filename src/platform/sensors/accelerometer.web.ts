import type { Accelerometer } from './contract';

const STANDARD_GRAVITY = 9.80665;

export const accelerometer: Accelerometer = {
  async watch(intervalMs, listener) {
    if (typeof DeviceMotionEvent === 'undefined') return null;
    let last = Number.NEGATIVE_INFINITY;
    const report = ({ accelerationIncludingGravity: force, timeStamp }: DeviceMotionEvent) => {
      if (!force || force.x === null || force.y === null || force.z === null || timeStamp - last < intervalMs) return;
      last = timeStamp;
      listener({ x: force.x / STANDARD_GRAVITY, y: force.y / STANDARD_GRAVITY, z: force.z / STANDARD_GRAVITY });
    };
    addEventListener('devicemotion', report);
    return () => removeEventListener('devicemotion', report);
  },
};
