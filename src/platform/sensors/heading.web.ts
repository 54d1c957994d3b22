import type { Heading } from './contract';

const EVENT = 'deviceorientationabsolute';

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
      const { alpha } = event as DeviceOrientationEvent;
      // The event turns counter-clockwise, a compass clockwise.
      if (alpha !== null) listener((360 - alpha) % 360);
    };
    addEventListener(EVENT, report);
    return () => removeEventListener(EVENT, report);
  },
};
