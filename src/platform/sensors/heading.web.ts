import { bearingOf } from './bearing';
import type { Heading } from './contract';

const EVENT = 'deviceorientationabsolute';
const RADIANS = Math.PI / 180;

/** Desktop browsers know the event but never fill it in. */
function firstReading(): Promise<boolean> {
  return new Promise((resolve) => {
    const finish = (found: boolean) => {
      removeEventListener(EVENT, check);
      clearTimeout(timer);
      resolve(found);
    };
    const check = (event: Event) => {
      if ((event as DeviceOrientationEvent).alpha !== null) finish(true);
    };
    const timer = setTimeout(() => finish(false), 1000);
    addEventListener(EVENT, check);
  });
}

export const heading: Heading = {
  isAvailable: async () => `on${EVENT}` in window && firstReading(),
  async watch(listener) {
    if (!(await heading.isAvailable())) return null;
    const report = (event: Event) => {
      const { alpha, beta, gamma } = event as DeviceOrientationEvent;
      if (alpha === null || beta === null || gamma === null) return;
      const turned = window.screen.orientation?.angle ?? 0;
      const angles = { alpha: alpha * RADIANS, beta: beta * RADIANS, gamma: gamma * RADIANS, screen: turned * RADIANS };
      listener(bearingOf(angles));
    };
    addEventListener(EVENT, report);
    return () => removeEventListener(EVENT, report);
  },
};
